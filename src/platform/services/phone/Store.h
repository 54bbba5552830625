#pragma once

#include <functional>

namespace platform {

// What the store that delivered the game does inside it. A desktop has none: reviews and updates happen outside.
class Store {
 public:
  virtual ~Store() = default;

  // Asks for a review first; only after a yes can it be shown.
  virtual void requestReview(std::function<void(bool ready)> answer) = 0;
  virtual void showReview(std::function<void()> closed) = 0;

  // Yes when there is a newer version that can be installed at once.
  virtual void checkForUpdate(std::function<void(bool available)> answer) = 0;
  virtual void startUpdate(std::function<void()> ended) = 0;
};

}  // namespace platform
