// Answers of the phone's services reach the game in the next frame, never inside the question.
#pragma once

#include <functional>

namespace platform {

void inNextFrame(std::function<void()> answer);

}  // namespace platform
