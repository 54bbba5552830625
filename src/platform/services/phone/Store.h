#pragma once

#include <functional>

namespace platform {

// In-app reviews and updates through the app store. A desktop has neither.
class Store {
 public:
  virtual ~Store() = default;

  // Call first; showReview works only after the answer was true.
  virtual void requestReview(std::function<void(bool ready)> answer) = 0;
  virtual void showReview(std::function<void()> closed) = 0;

  // 0 on other systems; only Android updates a running game.
  virtual int androidApiLevel() const { return 0; }
  // The answer is true if a newer version can be installed now.
  virtual void checkForUpdate(std::function<void(bool available)> answer) = 0;
  virtual void startUpdate(std::function<void()> ended) = 0;
};

}  // namespace platform
