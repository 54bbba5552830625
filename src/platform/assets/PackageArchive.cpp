/*
 * Opens a zip from memory or from a file and vets its entries before any can be read. Both
 * constructors end in open(), which hands over to checkEntries(); that maps paths to zip indexes,
 * unpacks every file once as a test and keeps some small contents. Later read() serves a kept
 * content or unpacks again, under the mutex that also guards clearCache(). The path map doesn't
 * change after construction, so has() needs no lock.
 */
#include "platform/assets/PackageArchive.h"

#include "platform/basics/Error.h"
#include "platform/basics/Text.h"

namespace platform {

namespace {

// Limit on the unpacked size: above any real package, and still safe on a phone.
constexpr std::uint64_t maxBytes = 256 << 20;
constexpr zip_int64_t mostFiles = 10000;
constexpr std::uint64_t cachedBytes = 8 << 20;  // at most this much stays unpacked after the check

// Whether the path is portable and can't escape the package.
bool isPlain(std::string_view path) {
  // Without the cast, the bytes of UTF-8 letters would be negative where char is signed, and would
  // count as control characters.
  for (char c : path)
    if (static_cast<unsigned char>(c) < ' ' || c == '\\' || c == ':') return false;
  for (const std::string& part : split(path, '/'))
    if (part.empty() || part == "." || part == "..") return false;
  return true;
}

}  // namespace

PackageArchive::PackageArchive(std::string bytes, std::string label)
    : label_(std::move(label)), bytes_(std::move(bytes)), zip_(nullptr, zip_discard) {
  if (bytes_.size() > maxBytes) fail("it is too large");
  zip_error_t error;
  zip_error_init(&error);
  // libzip reads straight from bytes_ without a copy, and the 0 leaves ownership here. So bytes_
  // must stay unchanged and outlive zip_; the member order sees to that on destruction.
  open(zip_source_buffer_create(bytes_.data(), bytes_.size(), 0, &error), error);
}

PackageArchive::PackageArchive(const std::string& path) : label_(path), zip_(nullptr, zip_discard) {
  std::FILE* file = std::fopen(path.c_str(), "rbe");
  if (!file) throw Error("There is no package " + path);
  zip_error_t error;
  zip_error_init(&error);
  zip_source_t* source = zip_source_filep_create(file, 0, -1, &error);  // takes the file over
  if (!source) std::fclose(file);
  open(source, error);
}

void PackageArchive::open(zip_source_t* source, zip_error_t& error) {
  if (source) zip_.reset(zip_open_from_source(source, ZIP_RDONLY, &error));
  if (!zip_) {
    std::string why = zip_error_strerror(&error);
    // zip_open_from_source takes the source over only on success.
    if (source) zip_source_free(source);
    fail(why);
  }
  checkEntries();
}

void PackageArchive::checkEntries() {
  zip_int64_t count = zip_get_num_entries(zip_.get(), 0);
  if (count > mostFiles) fail("it has too many files");
  std::uint64_t all = 0, cached = 0;
  for (std::size_t i = 0; i < static_cast<std::size_t>(count); ++i) {
    zip_stat_t entry;
    if (zip_stat_index(zip_.get(), i, 0, &entry) != 0 || !(entry.valid & ZIP_STAT_NAME) ||
        !(entry.valid & ZIP_STAT_SIZE))
      fail("its list of files is damaged");
    std::string path = entry.name;
    if (path.ends_with('/') && entry.size == 0) continue;  // a folder
    if (!isPlain(path)) fail("it has a file that would land elsewhere: " + path);
    if (!entries_.emplace(path, i).second) fail("it has two files " + path);
    // The single size is tested first, so the sum can't overflow: both terms are at most 256 MiB.
    if (entry.size > maxBytes || (all += entry.size) > maxBytes) fail("it is too large once unpacked");
    // With files of 5, 4 and 3 MiB, the first is kept, the second would make 9 and is only tested,
    // and the third makes exactly 8 and is kept.
    const bool keep = cached + entry.size <= cachedBytes;
    std::string content = unpack(i, keep);
    cached += content.size();
    if (keep) unpacked_[i] = std::move(content);
  }
}

std::string PackageArchive::unpack(std::size_t i, bool keep) {
  zip_stat_t entry;
  zip_stat_index(zip_.get(), i, 0, &entry);
  std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(zip_.get(), i, 0), zip_fclose);
  if (!file) fail(std::string(entry.name) + " can't be unpacked: " + zip_strerror(zip_.get()));
  // Grows with the data actually read, because the size in the zip's directory can't be trusted.
  std::string content;
  std::uint64_t size = 0;
  char part[1 << 16];
  for (zip_int64_t length; (length = zip_fread(file.get(), part, sizeof part)) != 0;) {
    if (length < 0) fail(std::string(entry.name) + " is damaged: " + zip_file_strerror(file.get()));
    if (keep) content.append(part, static_cast<std::size_t>(length));
    // Stops an entry that unpacks to more than it declares after at most one part too many; the
    // comparison below then rejects it.
    if ((size += static_cast<std::uint64_t>(length)) > entry.size) break;
  }
  if (size != entry.size) fail(std::string(entry.name) + " has another size than it says");
  return content;
}

std::optional<std::string> PackageArchive::read(std::string_view path) {
  std::lock_guard lock(mutex_);
  auto place = entries_.find(path);
  if (place == entries_.end()) return {};
  auto ready = unpacked_.find(place->second);
  // Content unpacked here isn't added to the cache, so after clearCache() each read unpacks anew.
  return ready == unpacked_.end() ? unpack(place->second) : ready->second;
}

void PackageArchive::clearCache() {
  std::lock_guard lock(mutex_);
  unpacked_.clear();
}

void PackageArchive::fail(const std::string& why) const {
  throw Error("The package " + label_ + " can't be used: " + why);
}

}  // namespace platform
