// One unit of the world holds two real metres: everything stands at half its true size. Code and assets say "metre"
// for the world's unit; only model files and route descriptions are in true metres.
#pragma once

namespace platform {

constexpr float unitsPerTrueMetre = 0.5f;

}  // namespace platform
