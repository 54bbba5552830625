// The container format of a save file, which holds one text.
#pragma once

#include <string>
#include <string_view>

std::string toFramedText(std::string_view text);
// Ignores trailing bytes. Throws an Error that names the file if the frame is damaged.
std::string fromFramedText(std::string_view bytes, const std::string& fileName);
