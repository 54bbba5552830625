// An indexed triangle mesh in main memory.
#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "platform/assets/Asset.h"
#include "platform/drawing/gpu/GpuHandle.h"

namespace platform {

struct Mesh : AssetData {
  // Reads a model file with all its meshes merged into one.
  static std::shared_ptr<Mesh> read(const std::string& bytes, const std::string& name);

  // The triangles of one material. Front faces wind counter-clockwise.
  struct Submesh {
    std::string material;
    List<std::uint32_t> indices;
    std::size_t detailIndices = 0;  // how many at the end the middle level of detail leaves out
  };
  // Up to four bones per vertex.
  struct SkinWeights {
    std::array<std::uint8_t, 4> bones{};
    std::array<float, 4> weights{1, 0, 0, 0};
  };

  std::string name;
  List<Vector3> positions;
  List<Vector3> normals;  // this and the next three: one per vertex, or empty
  List<Color> colors;     // linear, with baked ambient occlusion
  List<Vector2> uvs;      // origin at the texture's top left
  List<SkinWeights> skinWeights;
  List<Matrix> inverseBindMatrices;  // per bone: from the bind pose to bone space
  List<float> featureSizes;  // per vertex, or empty: roughly the radius of the connected part that it belongs to
  List<Submesh> submeshes;
  Box bounds;

  GpuHandle gpu;  // uploaded on first draw; later changes don't reach the GPU

  int triangles() const;
  // Appends another mesh, transformed. Submeshes of the same material are merged.
  void add(const Mesh& other, const Matrix& transform);
  // Moves the triangles of small parts to the end of their submeshes, and sets detailIndices and featureSizes.
  void markDetail(float modelRadius);
  // Call after changing positions.
  void computeBounds();
  // Throws an Error if an index is out of range or an attribute list has the wrong length.
  void check() const;
};

// The unit normal after a transform that may stretch or mirror.
Vector3 transformNormal(const Matrix& transform, Vector3 normal);

}  // namespace platform
