// File access for saves, preferences and downloads. Binary data is passed as std::string.
#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

namespace platform {

// This install's data folder, without a trailing slash. Its contents survive updates.
std::string dataFolder();
// Overrides the data folder, so that each test has an install of its own.
void useDataFolder(std::string folder);
// The player's pictures folder. With an overridden data folder it lies inside that.
std::string picturesFolder();

// Removes the characters that some file system rejects. The result may be empty.
std::string cleanFileName(std::string_view name);

bool fileExists(const std::filesystem::path& path);
std::string readFile(const std::filesystem::path& path);
// Replaces the file atomically and creates missing folders: after a kill it has either the old or the new content.
void writeFile(const std::filesystem::path& path, std::string_view bytes);
// Like writeFile, but on a background thread. The other functions here see the new content immediately. Failures are
// reported to the handler, on that thread.
void writeFileSoon(const std::filesystem::path& path, std::string bytes);
void whenWritingFails(std::function<void(const std::string& reason)> handler);
// Blocks until all queued writes are done. Returns false if any failed.
bool finishWriting();
// A missing file is not an error.
void deleteFile(const std::filesystem::path& path);
void deleteFileSoon(const std::filesystem::path& path);  // queued like writeFileSoon

bool folderExists(const std::filesystem::path& path);
void makeFolder(const std::filesystem::path& path);

}  // namespace platform
