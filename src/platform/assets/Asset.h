// Reference-counted assets (textures, meshes, sounds): loaded once by path, cached, and shared by all their users.
//
// A kind of asset is a class derived from AssetData with
//   static std::shared_ptr<Kind> read(const std::string& bytes, const std::string& name);   // an Error when damaged
#pragma once

#include <memory>
#include <string>
#include <typeindex>

#include "platform/assets/AssetFiles.h"
#include "platform/scene/Description.h"

namespace platform {

class AssetData {
 public:
  virtual ~AssetData() = default;
  std::string path;  // empty for an asset created by code
};

namespace detail {
using AssetReader = std::shared_ptr<AssetData> (*)(const std::string& bytes, const std::string& name);
std::shared_ptr<AssetData> loadAsset(std::type_index kind, const std::string& path, AssetReader read);
}  // namespace detail

template <class T>
class Asset {
 public:
  Asset() = default;
  Asset(std::nullptr_t) {}
  Asset(std::shared_ptr<T> data) : data_(std::move(data)) {}

  // Returns null if the file is missing or damaged, and logs the reason once.
  static Asset load(const std::string& path) {
    return std::static_pointer_cast<T>(detail::loadAsset(
        typeid(T), path, [](const std::string& bytes, const std::string& name) -> std::shared_ptr<AssetData> {
          return T::read(bytes, name);
        }));
  }

  explicit operator bool() const { return data_ != nullptr; }
  T* get() const { return data_.get(); }
  T* operator->() const {
    if (!data_) [[unlikely]]
      failMissing(typeid(T).name());
    return data_.get();
  }
  T& operator*() const { return *operator->(); }
  const std::shared_ptr<T>& shared() const { return data_; }
  friend bool operator==(const Asset&, const Asset&) = default;

  static ValueType valueType() {
    return {readableName(typeid(T).name()),
            [](void* at, const AssetNode& node) {
              Asset& asset = *static_cast<Asset*>(at);
              asset = nullptr;
              if (node.isNull()) return;
              asset = load(node.file().pathFrom(node.text()));
              if (!asset) node.failWith("there is no " + node.text() + ", or it is damaged");
            },
            [](const void* from, AssetWriter& writer) {
              const Asset& asset = *static_cast<const Asset*>(from);
              asset ? writer.text(asset->path) : writer.null();
            },
            [](void* to, const void* from) { *static_cast<Asset*>(to) = *static_cast<const Asset*>(from); }};
  }

 private:
  std::shared_ptr<T> data_;
};

// Drops the loaded assets that nothing refers to any more.
void releaseUnusedAssets();
// Drops cached assets whose path has this prefix, so that the next load reads the file again. Existing holders keep the
// old data.
void forgetAssets(std::string_view pathPrefix);

}  // namespace platform
