/*
 * Takes a package file from its download to its loading. A download goes into a numbered file,
 * hasChecksum judges it, install moves it into place and open loads it. An installed package
 * consists of two files, itself and its checksum, which isInstalled compares and remove deletes
 * together. The incoming folder lies below the package folder, so a rename is enough to install.
 */
#include "content/delivery/PackageFiles.h"
#include "platform/services/Files.h"
#include "platform/services/SafeFiles.h"

namespace packageFiles {

namespace fs = std::filesystem;

namespace {

std::string packageFolder() { return dataFolder() + "/assets/"; }
std::string incomingFolder() { return packageFolder() + ".incoming/"; }
std::string checksumFile(const std::string& path) { return path + ".sha256"; }

}  // namespace

std::string path(const std::string& folder, const std::string& name) {
  std::string path = packageFolder();
  // Each part is cleaned by itself, and one that comes out empty adds no slash.
  for (const std::string& part : split(folder, '/'))
    if (std::string clean = cleanFileName(part); !clean.empty()) path += clean + "/";
  return path + cleanFileName(name) + ".assetBundles";
}

bool isInstalled(const std::string& path, const std::string& checksum) {
  try {
    return fileExists(path) && readFileIfPresent(checksumFile(path)) == checksum;
  } catch (const Error& error) {
    logWarning(error.what());
    return false;
  }
}

bool remove(const std::string& path) {
  // Only the package's own removal decides the result. A file that does not exist is no error, so
  // removing it twice succeeds.
  std::error_code error, ignored;
  fs::remove(path, error);
  fs::remove(checksumFile(path), ignored);
  return !error;
}

WebRequest download(const std::string& address, float megabytes, double stallLimit) {
  static int downloads = 0;
  std::error_code ignored;  // the request fails if its file cannot be created
  fs::create_directories(incomingFolder(), ignored);
  WebRequestOptions options{.stallLimit = stallLimit, .file = incomingFolder() + text(++downloads)};
  // The extra megabyte leaves room for rounding: 1.24 allows about 2.24 million bytes. For an
  // unknown size no limit is set here.
  if (megabytes > 0) options.largestBody = static_cast<std::int64_t>((megabytes + 1) * 1e6);  // sizes are rounded
  return WebRequest(address, options);
}

bool hasChecksum(const WebRequest& download, const std::string& checksum) {
  // A descriptor without a checksum accepts no download.
  if (!checksum.empty() && download.checksum() == checksum) return true;
  logWarning("A download is discarded: its checksum is " + download.checksum() + ", not \"" + checksum + "\"");
  return false;
}

void install(const WebRequest& download, const std::string& path) {
  makeFolder(fs::path(path).parent_path());
  std::error_code error;
  fs::rename(download.file(), path, error);
  if (error) throw Error("cannot write " + path + ": " + error.message());
  writeFile(checksumFile(path), download.checksum());  // last: after a kill the package is fetched again
}

void removeLeftovers() {
  std::error_code ignored;
  fs::remove_all(incomingFolder(), ignored);
}

// The texts are taken by value, as the sequence runs on over several frames; `opened` is a
// reference and must live until it ends. A package without the wanted object is released and
// reported as damaged, which makes LoadAssetFromLocal delete its file.
Sequence open(std::string path, std::string objectName, Opened& opened) {
  std::shared_ptr<PackageLoad> load = Package::loadFile(path);
  co_await until([&] { return load->done(); });
  opened = {load->package(), load->damaged()};
  if (!opened.package || opened.package->objectNames().contains(objectName)) co_return;
  logError("The package " + path + " has no object " + objectName);
  opened.package->release(Package::Objects::end);
  opened = {nullptr, true};
}

}  // namespace packageFiles
