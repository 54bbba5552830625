/*
 * Puts packed meshes into OGRE vertex and index buffers and draws the full-screen triangle. If a
 * mesh has no live copy, gpu() packs and uploads it on the spot. A large joined mesh can avoid
 * that stall: isReadyToDraw() queues a background job for it, and a later uploadPackedMesh() turns
 * one finished job into the GpuMesh in the mesh's own handle, where gpu() finds it. The job list
 * and the shared buffers are GpuResources too, so they are emptied when the display closes and
 * made anew on next use.
 */
#include <algorithm>
#include <list>
#include <numeric>

#include "platform/basics/Background.h"
#include "platform/drawing/gpu/GpuMeshesInternal.h"
#include "platform/drawing/passes/DisplayInternal.h"

namespace platform::drawing {
namespace {

// The order and sizes must match what PackedMesh's constructor writes for each vertex. Position,
// normal and colour take 12 + 4 + 4 = 20 bytes; in a textured, skinned mesh the uvs start at 20,
// bone indices at 28 and weights at 32, for a stride of 36.
void declareVertex(const PackedMesh& mesh, Ogre::VertexDeclaration& declaration) {
  std::size_t offset = 0;
  const auto add = [&](Ogre::VertexElementType type, Ogre::VertexElementSemantic semantic) {
    offset += declaration.addElement(0, offset, type, semantic).getSize();
  };
  add(Ogre::VET_FLOAT3, Ogre::VES_POSITION);
  add(Ogre::VET_BYTE4_NORM, Ogre::VES_NORMAL);
  add(Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
  if (mesh.textured) add(Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES);
  if (mesh.skinned) {
    add(Ogre::VET_UBYTE4, Ogre::VES_BLEND_INDICES);
    add(Ogre::VET_UBYTE4_NORM, Ogre::VES_BLEND_WEIGHTS);
  }
  declaration.addElement(1, 0, Ogre::VET_FLOAT1, Ogre::VES_TEXTURE_COORDINATES, 7);
}

Ogre::HardwareVertexBufferSharedPtr emptyVertexBuffer(std::size_t stride, std::size_t count) {
  const auto buffer = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
      stride, count, Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
  countMemory(buffer);
  return buffer;
}

Ogre::HardwareVertexBufferSharedPtr vertexBuffer(const void* data, std::size_t stride, std::size_t count) {
  const auto buffer = emptyVertexBuffer(stride, count);
  buffer->writeData(0, stride * count, data, true);
  return buffer;
}

template <class Index>
Ogre::HardwareIndexBufferSharedPtr indexBuffer(const std::vector<Index>& indices) {
  const auto buffer = makeIndexBuffer(sizeof(Index), indices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
  buffer->writeData(0, indices.size() * sizeof(Index), indices.data(), true);
  return buffer;
}

// Null for an empty range.
std::unique_ptr<Ogre::IndexData> indexRange(const Ogre::HardwareIndexBufferSharedPtr& buffer, std::size_t first,
                                            std::size_t count) {
  if (count == 0) return nullptr;
  auto range = std::make_unique<Ogre::IndexData>();
  range->indexBuffer = buffer;
  range->indexStart = first;
  range->indexCount = count;
  return range;
}

// The buffers that all meshes and passes share.
class CommonBuffers final : public GpuResource {
 public:
  CommonBuffers() : fullScreenTriangle(std::make_unique<Ogre::VertexData>()) {
    std::array<float, GpuMesh::maxInstances> numbers;
    std::iota(numbers.begin(), numbers.end(), 0.0f);
    instanceNumbers = vertexBuffer(numbers.data(), sizeof(float), numbers.size());
    instanceNumbers->setIsInstanceData(true);
    instanceNumbers->setInstanceDataStepRate(1);

    // The viewport spans -1 to 1, and the edge from (3, -1) to (-1, 3) passes through its corner
    // (1, 1), so one triangle covers it.
    const Vector3 corners[] = {{-1, -1, 0}, {3, -1, 0}, {-1, 3, 0}};
    fullScreenTriangle->vertexCount = 3;
    fullScreenTriangle->vertexDeclaration->addElement(0, 0, Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    fullScreenTriangle->vertexBufferBinding->setBinding(0, vertexBuffer(corners, sizeof(Vector3), 3));
  }
  static CommonBuffers& get() {
    static const GpuHandle handle;
    return gpuResource<CommonBuffers>(handle);
  }

  Ogre::HardwareVertexBufferSharedPtr instanceNumbers;
  std::unique_ptr<Ogre::VertexData> fullScreenTriangle;

 private:
  void release() override {
    instanceNumbers.reset();
    fullScreenTriangle.reset();
  }
};

// The meshes that worker threads are packing.
struct Packing final : GpuResource {
  struct Job {
    // The worker reads the mesh through a plain pointer, so the job holds a share of it.
    std::shared_ptr<JoinedMesh> mesh;
    Background<PackedMesh> packed;
  };
  std::list<Job> jobs;

  static Packing& get() {
    static const GpuHandle handle;
    return gpuResource<Packing>(handle);
  }
  void release() override { jobs.clear(); }
};

}  // namespace

std::unique_ptr<Ogre::VertexData> allocateVertices(const PackedMesh& mesh) {
  if (mesh.indices.empty()) return nullptr;
  auto vertices = std::make_unique<Ogre::VertexData>();
  vertices->vertexCount = mesh.vertexCount;
  declareVertex(mesh, *vertices->vertexDeclaration);
  // The stride comes from the packed bytes: 2800 bytes for 100 vertices give 28. A mesh with
  // neither vertices nor indices has returned above, before it could divide by zero.
  vertices->vertexBufferBinding->setBinding(
      0, emptyVertexBuffer(mesh.vertices.size() / mesh.vertexCount, mesh.vertexCount));
  vertices->vertexBufferBinding->setBinding(1, CommonBuffers::get().instanceNumbers);
  return vertices;
}

Ogre::HardwareIndexBufferSharedPtr makeIndexBuffer(std::size_t indexSize, std::size_t count,
                                                   Ogre::HardwareBuffer::Usage usage) {
  const auto buffer = Ogre::HardwareBufferManager::getSingleton().createIndexBuffer(
      indexSize == 2 ? Ogre::HardwareIndexBuffer::IT_16BIT : Ogre::HardwareIndexBuffer::IT_32BIT, count, usage);
  countMemory(buffer);
  return buffer;
}

GpuMesh::GpuMesh(const PackedMesh& mesh) : vertices(allocateVertices(mesh)), textured(mesh.textured) {
  if (!vertices) return;
  vertices->vertexBufferBinding->getBuffer(0)->writeData(0, mesh.vertices.size(), mesh.vertices.data(), true);
  // With at most 65536 vertices the highest index is 65535, which still fits in 16 bits.
  const auto indices = mesh.hasShortIndices()
                           ? indexBuffer(std::vector<std::uint16_t>(mesh.indices.begin(), mesh.indices.end()))
                           : indexBuffer(mesh.indices);
  // Detail indices are the last of their range. With first 300, count 90 and detail 30, full
  // covers 300 to 389, coarse 300 to 359 and details 360 to 389, all in one shared buffer.
  for (const auto& [first, count, detail] : mesh.ranges)
    submeshes.push_back({indexRange(indices, first, count), indexRange(indices, first, count - detail),
                         indexRange(indices, first + count - detail, detail)});
  whole = indexRange(indices, 0, mesh.indices.size());
  if (mesh.ranges.size() < 2) return;
  // Ranges lie back to back, so one draw can span both: {0, 300, 0} and {300, 90, 30} give 300 +
  // 90 - 30 = 360 indices.
  firstTwo = indexRange(indices, 0, mesh.ranges[1].first + mesh.ranges[1].count - mesh.ranges[1].detail);
}

void GpuMesh::release() {
  vertices.reset();
  submeshes.clear();
  whole.reset();
  firstTwo.reset();
}

GpuMesh& gpu(const Mesh& mesh) { return gpuResource<GpuMesh>(mesh.gpu, mesh); }

bool isReadyToDraw(const std::shared_ptr<JoinedMesh>& mesh) {
  constexpr std::size_t packedAtOnce = 4000;  // vertices
  // Small meshes count as ready even before their upload, since gpu() packs them quickly enough. A
  // lost copy counts as none, so a large mesh is packed again after the display has closed.
  if (mesh->vertexCount <= packedAtOnce || (mesh->gpu.copy && !mesh->gpu.copy->isLost())) return true;
  std::list<Packing::Job>& jobs = Packing::get().jobs;
  if (std::ranges::find(jobs, mesh, &Packing::Job::mesh) != jobs.end()) return false;
  for (const Asset<Mesh>& part : mesh->parts) part->check();  // here, so that a damaged mesh throws in its own renderer
  jobs.push_back({mesh, inBackground([source = mesh.get()] { return PackedMesh(*source); })});
  return false;
}

void uploadPackedMesh() {
  std::list<Packing::Job>& jobs = Packing::get().jobs;
  const auto done = std::ranges::find_if(jobs, [](const Packing::Job& job) { return job.packed.isReady(); });
  if (done == jobs.end()) return;
  // Taken off the list first, so that an exception from get() or the upload can't leave the job to
  // be found again.
  Packing::Job job = std::move(*done);
  jobs.erase(done);
  // If gpu() has made a live copy in the meantime, that one stays and the packed data is dropped.
  gpuResource<GpuMesh>(job.mesh->gpu, job.packed.get());
}

void drawFullScreen(Ogre::Pass& pass, Ogre::Viewport& viewport) {
  Ogre::RenderOperation operation;
  operation.vertexData = CommonBuffers::get().fullScreenTriangle.get();
  operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
  operation.useIndexes = false;
  scene().manualRender(&operation, &pass, &viewport, Ogre::Affine3::IDENTITY, Ogre::Affine3::IDENTITY,
                       Ogre::Matrix4::IDENTITY);
}

}  // namespace platform::drawing
