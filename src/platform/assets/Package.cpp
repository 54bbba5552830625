/*
 * Opens package archives in the background and makes their files readable as "name:path". Once the
 * archive is open, done() builds the Package, which checks its package.json, then mounts the
 * archive as an asset source and lists the package as loaded. Releasing undoes this: the source
 * goes first, then the templates and cached assets under the package's prefix.
 */
#include "platform/assets/Package.h"

#include "platform/assets/Asset.h"
#include "platform/assets/PackageArchive.h"
#include "platform/assets/Templates.h"
#include "platform/basics/Log.h"
#include "platform/scene/Scene.h"

namespace platform {

namespace {

// The packages that are loaded and not yet released.
List<Shared<Package>>& loadedPackages() {
  static List<Shared<Package>> packages;
  return packages;
}

std::shared_ptr<PackageLoad> loadWith(std::function<std::shared_ptr<PackageArchive>()> open) {
  // A deferred future reports "deferred", not "timeout", so the first done() passes its check and
  // opens the archive itself, inside get().
  auto when = asyncLoading() ? std::launch::async : std::launch::deferred;
  return std::make_shared<PackageLoad>(std::async(when, std::move(open)));
}

}  // namespace

std::shared_ptr<PackageLoad> Package::load(std::string bytes, std::string label) {
  return loadWith([bytes = std::move(bytes), label] { return std::make_shared<PackageArchive>(bytes, label); });
}

std::shared_ptr<PackageLoad> Package::loadFile(std::string path) {
  return loadWith([path] { return std::make_shared<PackageArchive>(path); });
}

bool PackageLoad::done() {
  // get() empties the future, so later calls end here, after a failure too.
  if (!archive_.valid()) return true;
  if (archive_.wait_for(std::chrono::seconds(0)) == std::future_status::timeout) return false;
  try {
    Shared<Package> package = std::shared_ptr<Package>(new Package(archive_.get()));
    // A second package of the same name is dropped before it is mounted, which would replace the
    // first one's source.
    for (const Shared<Package>& other : loadedPackages())
      if (other->name() == package->name()) {
        logNote("The package " + package->name() + " is loaded already");
        return true;
      }
    // The source shares ownership of the archive, so a read under way outlasts a release.
    addAssetSource(package->name(),
                   [archive = package->archive_](std::string_view path) { return archive->read(path); });
    loadedPackages().add(package);
    package_ = package;
  } catch (const std::exception& error) {
    logError(error.what());
    damaged_ = true;
  }
  return true;
}

Package::Package(std::shared_ptr<PackageArchive> archive) : archive_(std::move(archive)) {
  auto manifest = archive_->read("package.json");
  if (!manifest) archive_->fail("it has no package.json");
  auto file = AssetFile::parse(archive_->label() + ", package.json", *manifest);
  AssetNode content = file->content();
  name_ = content["name"].text();
  // A colon in particular would break paths, which are split at their first one.
  for (char c : name_)
    if (!std::isalnum(static_cast<unsigned char>(c)) && c != '-' && c != '_' && c != '.')
      content["name"].fail("letters, digits and - _ . only");
  if (name_.empty()) content["name"].fail("a name");
  AssetNode objects = content["objects"];
  if (!objects.isObject()) objects.fail("the templates by their objects' names");
  for (std::size_t i = 0; i < objects.size(); ++i) {
    const std::string& path = objects.item(i).text();
    if (!archive_->has(path) && !archive_->has(path + ".json")) objects.item(i).failWith("there is no file " + path);
    // Both lists grow together, so one index serves name and path.
    objectNames_.add(std::string(objects.keyAt(i)));
    objectPaths_.add(path);
  }
}

Ref<SceneObject> Package::object(std::string_view name) const {
  int i = objectNames_.indexOf(std::string(name));
  return i < 0 || released() ? nullptr : findTemplate(name_ + ":" + objectPaths_[i]);
}

void Package::release(Objects objects) {
  if (released()) return;
  // A null archive marks the package as released, which makes a second call do nothing.
  archive_ = nullptr;
  removeAssetSource(name_);
  forgetTemplates(name_ + ":", objects == Objects::end);
  // With the colon in the prefix, "wap7:" doesn't match the assets of "wap70".
  forgetAssets(name_ + ":");
  // Loops over a copy, because remove() changes the list.
  for (const Shared<Package>& package : List<Shared<Package>>(loadedPackages()))
    if (package.get() == this) loadedPackages().remove(package);
}

void Package::clearCache() {
  for (const Shared<Package>& package : loadedPackages()) package->archive_->clearCache();
}

}  // namespace platform
