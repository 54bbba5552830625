// What a scene is about.
#pragma once

namespace platform {

// The layer of renderers that show at every quality from as far away as at quality 3. People on it are drawn in detail
// before all others.
inline constexpr int featuredLayer = 9;

}  // namespace platform
