// The age of the main scene.
#pragma once

namespace platform {

// Game time since the main scene was opened.
float secondsSinceSceneOpened();

}  // namespace platform
