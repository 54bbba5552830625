// The files that the game keeps on this device. Bytes travel as std::string.
#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

namespace platform {

// The folder of this install, without a slash at its end: saves, preferences and downloads outlive updates in it.
std::string dataFolder();
// Puts it elsewhere: each test plays as an install of its own.
void useDataFolder(std::string folder);
// Where the player keeps pictures. Those of a test's install stay inside it.
std::string picturesFolder();

// What a player typed as a name, without the characters that some file system refuses; it may end up empty.
std::string cleanFileName(std::string_view name);

bool fileExists(const std::filesystem::path& path);
std::string readFile(const std::filesystem::path& path);
// Replaces the whole file and makes missing folders. Whenever the game is killed, the file holds the old or the new.
void writeFile(const std::filesystem::path& path, std::string_view bytes);
// The same without waiting for the disk, which may take longer than a frame. All functions here see the new content at
// once. What the disk refuses is told to the handler, from another thread.
void writeFileSoon(const std::filesystem::path& path, std::string bytes);
void whenWritingFails(std::function<void(const std::string& reason)> handler);
// Waits for the disk. True when it has taken everything.
bool finishWriting();
// A missing one is no error.
void deleteFile(const std::filesystem::path& path);
void deleteFileSoon(const std::filesystem::path& path);  // as writeFileSoon

bool folderExists(const std::filesystem::path& path);
void makeFolder(const std::filesystem::path& path);

}  // namespace platform
