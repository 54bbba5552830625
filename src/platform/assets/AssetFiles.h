// Where assets come from: the game's own folder, and content packages that were added to it. A path is written
// "models/coach.glb", or "package:models/coach.glb" for a file of a package.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>

#include "platform/assets/AssetNode.h"
#include "platform/basics/List.h"

namespace platform {

class SceneObject;

// The folder with the game's assets. Found beside the program or above it, unless set.
const std::string& assetFolder();
void setAssetFolder(std::string folder);

// Returns the file's bytes, or nothing if it doesn't exist. Thread-safe.
std::optional<std::string> readAssetBytes(std::string_view path);

// Mounts a source: paths of the form "name:..." are read through it until it is removed.
void addAssetSource(std::string name, std::function<std::optional<std::string>(std::string_view)> read);
void removeAssetSource(std::string_view name);

// A text asset, parsed. It is JSON with comments.
class AssetFile {
 public:
  // Throws an Error with line and column on a syntax error. Thread-safe.
  static std::shared_ptr<AssetFile> parse(std::string name, std::string_view text);
  ~AssetFile();

  const std::string& name() const { return name_; }
  AssetNode content() const;
  // Resolves a path named in this file: first in the file's own package, then among the game's assets.
  std::string pathFrom(std::string_view path) const;

  // The objects against which this file's "@path" references are resolved.
  List<SceneObject*> roots;

  // Saves from other versions of the game may name fields that no longer exist.
  void ignoreUnknownFields() { ignoreUnknownFields_ = true; }
  bool ignoresUnknownFields() const { return ignoreUnknownFields_; }
  // Records that are referenced more than once, by their id in the file.
  void keepSharedRecord(const AssetNode& number, std::shared_ptr<void> record, std::type_index type) const;
  std::shared_ptr<void> sharedRecord(const AssetNode& number, std::type_index type) const;

 private:
  friend class AssetNode;
  AssetFile() = default;

  std::string name_;
  std::unique_ptr<struct AssetText> text_;
  bool ignoreUnknownFields_ = false;
  mutable std::map<std::int64_t, std::pair<std::shared_ptr<void>, std::type_index>> shared_;
};

}  // namespace platform
