// Defers a service's callback to the next frame, so that it never runs inside the request.
#pragma once

#include <functional>

namespace platform {

void inNextFrame(std::function<void()> answer);

}  // namespace platform
