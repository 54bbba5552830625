// The contents of a glTF model: nodes, meshes, skins and animation clips.
#pragma once

#include <memory>
#include <optional>
#include <span>

#include "platform/drawing/Mesh.h"

namespace platform {

struct Model {
  struct Node {
    std::string name;
    int parent = -1;  // always an earlier node; -1 for a root
    Vector3 position;
    Quaternion rotation;
    Vector3 scale{1, 1, 1};
    int mesh = -1;    // -1: none
    List<int> bones;  // the skin's joints, by bone index
  };
  enum class Property { position, rotation, scale };
  // The keyframes of one property of one node, linearly interpolated.
  struct Track {
    int node = 0;
    Property property = Property::position;
    bool stepped = false;  // holds each value until the next
    List<float> times;     // ascending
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

// Parses a binary glTF file. Throws an Error that mentions `name` if it is invalid.
Model readModel(std::span<const std::uint8_t> bytes, const std::string& name);

// Only its nodes and clips.
Model readModelAnimation(std::span<const std::uint8_t> bytes, const std::string& name);

// A whole model by its asset path, on any thread. Returns nothing if there is no such file.
std::optional<Model> readModelFile(const std::string& path);
// Merges all meshes in their rest pose.
Mesh merged(const Model& model, std::string name);

}  // namespace platform
