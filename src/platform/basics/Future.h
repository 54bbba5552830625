// Results of work on other threads.
#pragma once

#include <future>

namespace platform {

// True if get() would return a result without waiting. False for a future without work.
template <class Result>
bool isReady(const std::future<Result>& future) {
  return future.valid() && future.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

}  // namespace platform
