// Keyframe animation clips. They come from model files, or are written as text:
//
//   { "clips": [ {
//       "name": "open", "length": 0.5,
//       "tracks": [
//         { "object": "door/left", "value": "position", "keys": [[0, 0, 0, 0], [0.5, -0.8, 0, 0]], "ease": "outQuad" },
//         { "object": "lamp", "value": "active", "keys": [[0, 1], [0.2, 0]] },
//         { "value": "CanvasGroup.alpha", "keys": [[0, 1], [0.5, 0]] }  // or "Rectangle.size", "Lamp.colour" ...
//   ] } ] }
//
// A key is a time followed by the value's numbers. "object" is a descendant's name or path; without it the track
// animates the root. "value" is position, angles, scale, active, or a component's field.
#pragma once

#include "platform/assets/Asset.h"
#include "platform/motion/Ease.h"

namespace platform {

using FourNumbers = std::array<float, 4>;

struct ClipTrack {
  std::string object, value;
  Ease ease = Ease::linear;  // between two keys
  bool stepped = false;      // holds each value until the next key
  List<float> times;         // ascending, in seconds
  std::vector<FourNumbers> values;

  static ValueType valueType();
};

struct Clip {
  std::string name;
  float length = 0;  // seconds; defaults to the last key's time
  List<ClipTrack> tracks;
};

// All clips of one file.
class Clips : public AssetData {
 public:
  List<std::shared_ptr<const Clip>> all;
  // Returns null for an unknown name, and the first clip for an empty one.
  std::shared_ptr<const Clip> find(std::string_view name) const;

  static std::shared_ptr<Clips> read(const std::string& bytes, const std::string& name);
};

}  // namespace platform
