// The link from a mesh, material or texture to its GPU resources. These are created on first draw, so the assets also
// work headless.
#pragma once

#include <memory>

namespace platform {

namespace drawing {
class GpuResource;
}

// Copying the owner does not copy its GPU resource: the copy starts without one.
class GpuHandle {
 public:
  GpuHandle() = default;
  GpuHandle(const GpuHandle&) {}
  GpuHandle& operator=(const GpuHandle&) {
    copy = nullptr;
    return *this;
  }

  mutable std::shared_ptr<drawing::GpuResource> copy;
};

}  // namespace platform
