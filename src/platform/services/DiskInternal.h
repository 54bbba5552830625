// Blocking file operations, without the write queue. Each throws an Error that names the file.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace platform::disk {

// Returns nothing if the file doesn't exist. Throws UnreadableFile after three failed attempts.
std::optional<std::string> read(const std::filesystem::path& path);
// Atomic: writes "<path>.new", syncs it and renames it. Creates missing folders.
void replace(const std::filesystem::path& path, std::string_view bytes);
// A missing file is no error.
void remove(const std::filesystem::path& path);
// Makes the renames and removals in a folder survive a power cut.
void syncFolder(const std::filesystem::path& folder);

}  // namespace platform::disk
