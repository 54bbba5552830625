// Movements as assets: what the parts of an object do over time. A model file brings its own; others are written:
//
//   { "clips": [ {
//       "name": "open", "length": 0.5,
//       "tracks": [
//         { "object": "door/left", "value": "position", "keys": [[0, 0, 0, 0], [0.5, -0.8, 0, 0]], "ease": "outQuad" },
//         { "object": "lamp", "value": "active", "keys": [[0, 1], [0.2, 0]] },
//         { "value": "CanvasGroup.alpha", "keys": [[0, 1], [0.5, 0]] }  // or "Rectangle.size", "Lamp.colour" ...
//   ] } ] }
//
// A key is a time and the value's numbers. "object" is a part's name or the way to it; without one the whole is meant.
// "value" is the part's position, angles, scale or active, or a component's field.
#pragma once

#include "platform/assets/Asset.h"
#include "platform/motion/Ease.h"

namespace platform {

using FourNumbers = std::array<float, 4>;

struct ClipTrack {
  std::string object, value;
  Ease ease = Ease::linear;  // between two keys
  bool stepped = false;      // holds each value until the next key
  List<float> times;         // rising
  std::vector<FourNumbers> values;

  static ValueType valueType();
};

struct Clip {
  std::string name;
  float length = 0;  // left out: until the last key
  List<ClipTrack> tracks;
};

// All movements of one file.
class Clips : public AssetData {
 public:
  List<std::shared_ptr<const Clip>> all;
  // None when there is none of that name. The first one when the name is empty.
  std::shared_ptr<const Clip> find(std::string_view name) const;

  static std::shared_ptr<Clips> read(const std::string& bytes, const std::string& name);
};

}  // namespace platform
