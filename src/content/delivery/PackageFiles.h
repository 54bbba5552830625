// Package files on the device. A download streams into a folder of its own, and becomes an installed file by one
// rename after it has been checked, so an installed file is always whole. Its checksum is kept beside it.
#pragma once

#include "platform/assets/Package.h"
#include "platform/platform.h"
#include "platform/services/WebRequest.h"

ENUM(CheckResult, not_downloaded, downloaded, update_available)

namespace packageFiles {

// "<data folder>/assets/<folder><name>.assetBundles". No folder or name leads out of "assets".
std::string path(const std::string& folder, const std::string& name);
// False also for a package of another version: a newer game expects other content under the same name.
bool isInstalled(const std::string& path, const std::string& checksum);
bool remove(const std::string& path);  // returns false if the file system refuses

// `megabytes` is the expected size, or 0 if it is unknown; `stallLimit` is in real seconds.
WebRequest download(const std::string& address, float megabytes, double stallLimit);
// Whether a finished download is the expected file. Logs a warning if it is not.
bool hasChecksum(const WebRequest& download, const std::string& checksum);
// Moves a finished download into place. Throws an Error if that fails.
void install(const WebRequest& download, const std::string& path);
// Deletes the downloads that an earlier run left unfinished.
void removeLeftovers();

struct Opened {
  Shared<Package> package;  // null if the file is damaged, or its package is already loaded
  bool damaged = false;     // missing, no package, or a package without the wanted object
};
Sequence open(std::string path, std::string objectName, Opened& opened);

}  // namespace packageFiles
