// Content that comes after the game was installed: a zip of files in the assets' own formats. Its package.json says
// what it is:
//   { "name": "wap7", "objects": { "WAP-7": "engine" } }     the template engine.json is the object "WAP-7"
// Inside, files name one another as in the game's own folder; from outside they are "wap7:engine". A plain path that
// the game's folder lacks is also looked up in the loaded packages. tools/pack-package makes packages.
//
//   auto load = Package::load(request.body(), "wap7.zip");
//   co_await until([&] { return load->done(); });
//   if (Shared<Package> package = load->package()) engine = package->object("WAP-7")->copy();
#pragma once

#include <future>
#include <memory>
#include <string>

#include "platform/basics/Shared.h"
#include "platform/scene/SceneObject.h"

namespace platform {

class PackageLoad;

class Package {
 public:
  // Both validate on a worker thread. The label appears in error messages.
  static std::shared_ptr<PackageLoad> load(std::string bytes, std::string label);
  static std::shared_ptr<PackageLoad> loadFile(std::string path);

  const std::string& name() const { return name_; }
  const List<std::string>& objectNames() const { return objectNames_; }
  // Returns the named template, or null if the package has no such object or was released.
  Ref<SceneObject> object(std::string_view name) const;

  // Whether release() also destroys the package's templates. Copies in scenes are never affected.
  enum class Objects { stay, end };
  void release(Objects objects);
  bool released() const { return !archive_; }

  // Frees the unpacked files of all packages; they are unpacked again on demand.
  static void clearCache();

 private:
  friend class PackageLoad;
  Package(std::shared_ptr<class PackageArchive> archive);

  std::shared_ptr<PackageArchive> archive_;
  std::string name_;
  List<std::string> objectNames_, objectPaths_;
};

class PackageLoad {
 public:
  explicit PackageLoad(std::future<std::shared_ptr<PackageArchive>> archive) : archive_(std::move(archive)) {}
  // Poll once a frame.
  bool done();
  // Valid once done. Null if the data is not a valid package (the reason is logged) or the package is already loaded.
  const Shared<Package>& package() const { return package_; }
  bool damaged() const { return damaged_; }  // false if the package was refused only because it is already loaded

 private:
  std::future<std::shared_ptr<PackageArchive>> archive_;
  Shared<Package> package_;
  bool damaged_ = false;
};

// Packs a folder that contains a package.json and returns the zip's bytes, reproducibly. Throws an Error if a file
// can't be packed.
std::string packFolder(const std::string& folder);

}  // namespace platform
