// A model as its file has it: the tree of its parts, their shapes, skeletons and movements.
#pragma once

#include <memory>
#include <span>

#include "platform/drawing/Mesh.h"

namespace platform {

struct Model {
  struct Node {
    std::string name;
    int parent = -1;  // always an earlier node; -1 for one at the top
    Vector3 position;
    Quaternion rotation;
    Vector3 scale{1, 1, 1};
    int mesh = -1;    // none
    List<int> bones;  // the nodes that bend the mesh, as its skinWeights count them
  };
  enum class Moves { position, rotation, scale };
  // What one clip does to one node. One value for each time, straight lines (or arcs) between them.
  struct Track {
    int node = 0;
    Moves moves = Moves::position;
    bool stepped = false;  // holds each value until the next
    List<float> times;     // rising
    List<Vector3> vectors;
    List<Quaternion> rotations;
  };
  struct Clip {
    std::string name;
    float length = 0;
    List<Track> tracks;
  };

  List<Node> nodes;
  List<std::shared_ptr<const Mesh>> meshes;
  List<Clip> clips;
};

// From the bytes of a binary glTF file. Whatever is wrong in it raises an Error with the given name.
Model readModel(std::span<const std::uint8_t> bytes, const std::string& name);

// All its meshes as one, each where its node puts it.
Mesh merged(const Model& model, std::string name);

}  // namespace platform
