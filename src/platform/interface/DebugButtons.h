// Immediate-mode buttons and labels for developers: they show in the frames in which they are called. Rectangles are in
// pixels from the screen's lower left corner.
//
//   if (debugButton({20, 20, 200, 60}, "Add coins")) AddCoins(1000);
#pragma once

#include <string>

#include "platform/basics/Maths.h"

namespace platform {

// True in the frame after it was tapped.
bool debugButton(Rect place, const std::string& text, bool enabled = true);
void debugLabel(Rect place, const std::string& text);

}  // namespace platform
