// Content that comes after the game was installed: a zip of files in the assets' own formats. Its package.json says
// what it is:
//   { "name": "wap7", "objects": { "WAP-7": "engine" } }     the template engine.json is the object "WAP-7"
// Inside, files name one another as in the game's own folder; from outside they are "wap7:engine". tools/pack-package
// makes packages.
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
  // Unpacked and checked beside the frames. The label is for messages.
  static std::shared_ptr<PackageLoad> load(std::string bytes, std::string label);
  static std::shared_ptr<PackageLoad> loadFile(std::string path);

  const std::string& name() const { return name_; }
  const List<std::string>& objectNames() const { return objectNames_; }
  // A template, to be searched, changed and copied. None when the package has none of that name, or was released.
  Ref<SceneObject> object(std::string_view name) const;

  // Copies that stand in scenes stay whole either way.
  enum class Objects { stay, end };
  void release(Objects objects);
  bool released() const { return !archive_; }

  // Packages keep their files unpacked, to be quick. This gives the memory back; what is needed again is unpacked anew.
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
  // To be asked once a frame.
  bool done();
  // Once it is done. None when the data are no sound package (the log says why) or the package is loaded already.
  const Shared<Package>& package() const { return package_; }

 private:
  std::future<std::shared_ptr<PackageArchive>> archive_;
  Shared<Package> package_;
};

// The bytes of a package with all files of a folder, which has its package.json. Raises an Error when something in it
// can't be packed. The same files always give the same bytes.
std::string packFolder(const std::string& folder);

}  // namespace platform
