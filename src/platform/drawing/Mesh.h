// The shape of a thing, in memory: what the screen draws, and what can be measured without one.
#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "platform/assets/Asset.h"
#include "platform/drawing/OnCard.h"

namespace platform {

struct Mesh : AssetData {
  // All that a model file holds, in one piece.
  static std::shared_ptr<Mesh> read(const std::string& bytes, const std::string& name);

  // The triangles of one material. Seen from outside their corners run counter-clockwise.
  struct Part {
    std::string material;
    List<std::uint32_t> corners;
  };
  // Up to four bones move a point.
  struct Grip {
    std::array<std::uint8_t, 4> bones{};
    std::array<float, 4> weights{1, 0, 0, 0};
  };

  std::string name;
  List<Vector3> positions;
  List<Vector3> normals;  // this one and those below: one for each position, or none at all
  List<Color> colors;     // linear, with the shade of corners and undersides in them
  List<Vector2> uvs;      // from the picture's top left
  List<Grip> grips;
  List<Matrix> toBones;  // for each bone: from the resting mesh to the bone's own space
  List<Part> parts;
  Box bounds;

  OnCard onCard;  // a mesh that was drawn stays as it is; make a new one for another shape

  int triangles() const;
  // Takes in another mesh, put into this place. Parts of the same material become one.
  void add(const Mesh& other, const Matrix& place);
  // Needed after the positions were changed.
  void measure();
  // Raises an Error that tells what doesn't fit: a corner without its position, a list of the wrong length.
  void check() const;
};

}  // namespace platform
