// How a save file frames the one text that it holds.
#pragma once

#include <string>
#include <string_view>

std::string toFramedText(std::string_view text);
// Whatever follows the frame's end is passed over. An Error that names the file when the frame is damaged.
std::string fromFramedText(std::string_view bytes, const std::string& fileName);
