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

// The bytes of a file; none when there is none. Safe on any thread.
std::optional<std::string> readAssetBytes(std::string_view path);

// A further place to read from; all paths "name:..." go to it until it is taken out.
void addAssetSource(std::string name, std::function<std::optional<std::string>(std::string_view)> read);
void removeAssetSource(std::string_view name);

// A text asset, parsed. It is JSON with comments.
class AssetFile {
 public:
  // Raises an Error that names line and column when the text can't be read. Safe on any thread.
  static std::shared_ptr<AssetFile> parse(std::string name, std::string_view text);
  ~AssetFile();

  const std::string& name() const { return name_; }
  AssetNode content() const;
  // A path as this file means it: in the file's own package when it is there, otherwise among the game's assets.
  std::string pathFrom(std::string_view path) const;

  // What "@path" references of this file are looked up in.
  List<SceneObject*> roots;

  // Saves from other versions of the game may name fields that no longer exist.
  void passOverUnknownFields() { passOverUnknownFields_ = true; }
  bool passesOverUnknownFields() const { return passOverUnknownFields_; }
  // Records that stand in more than one place, by their number in the file.
  void keepSharedRecord(const AssetNode& number, std::shared_ptr<void> record, std::type_index type) const;
  std::shared_ptr<void> sharedRecord(const AssetNode& number, std::type_index type) const;

 private:
  friend class AssetNode;
  AssetFile() = default;

  std::string name_;
  std::unique_ptr<struct AssetText> text_;
  bool passOverUnknownFields_ = false;
  mutable std::map<std::int64_t, std::pair<std::shared_ptr<void>, std::type_index>> shared_;
};

}  // namespace platform
