/*
 * Packs the regular files below a folder into a zip in memory and returns its bytes. libzip writes
 * into a buffer source, which is then read back into a string. Sorted paths and one fixed time
 * keep the result independent of directory order and file dates.
 */
#include <algorithm>
#include <filesystem>
#include <memory>

#include "platform/assets/Package.h"
#include "platform/assets/PackageArchive.h"

namespace platform {

std::string packFolder(const std::string& folder) {
  namespace fs = std::filesystem;
  std::vector<fs::path> files;
  if (!fs::is_directory(folder)) throw Error("There is no folder " + folder);
  for (const auto& entry : fs::recursive_directory_iterator(folder))
    if (entry.is_regular_file()) files.push_back(entry.path());
  std::sort(files.begin(), files.end());

  zip_error_t error;
  zip_error_init(&error);
  std::unique_ptr<zip_source_t, void (*)(zip_source_t*)> buffer(zip_source_buffer_create(nullptr, 0, 0, &error),
                                                                zip_source_free);
  // The archive takes over one reference and zip_close drops it; this second one keeps the buffer
  // alive for reading below.
  zip_source_keep(buffer.get());
  zip_t* zip = zip_open_from_source(buffer.get(), ZIP_TRUNCATE, &error);
  if (!zip) throw Error("The package can't be written: " + std::string(zip_error_strerror(&error)));
  for (const fs::path& path : files) {
    zip_source_t* source = zip_source_file(zip, path.c_str(), 0, 0);
    // Names are relative to the folder and use forward slashes: base/a/b.png in base becomes
    // a/b.png.
    zip_int64_t i = zip_file_add(zip, fs::relative(path, folder).generic_string().c_str(), source, ZIP_FL_ENC_UTF_8);
    constexpr std::time_t fixedTimestamp = 946684800;  // a fixed timestamp makes the output reproducible
    if (i < 0 || zip_file_set_mtime(zip, static_cast<zip_uint64_t>(i), fixedTimestamp, 0) != 0) {
      std::string why = zip_strerror(zip);
      zip_discard(zip);
      throw Error(path.string() + " can't be packed: " + why);
    }
  }
  // The files are read only now, so they must still be in place. A failed close leaves the archive
  // open, hence the discard.
  if (zip_close(zip) != 0) {
    std::string why = zip_strerror(zip);
    zip_discard(zip);
    throw Error("The package can't be written: " + why);
  }

  zip_stat_t whole;
  zip_source_stat(buffer.get(), &whole);
  std::string bytes(whole.size, '\0');
  zip_source_open(buffer.get());
  zip_source_read(buffer.get(), bytes.data(), bytes.size());
  zip_source_close(buffer.get());
  return bytes;
}

}  // namespace platform
