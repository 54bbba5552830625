#include "platform/basics/Background.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace platform {
namespace {

class Workers {
 public:
  static Workers& get() {
    static Workers workers;
    return workers;
  }
  void add(BackgroundJob& job) {
    const std::lock_guard lock(mutex_);
    jobs_.push_back(&job);
    added_.notify_one();
  }
  void waitFor(const BackgroundJob& job) {
    std::unique_lock lock(mutex_);
    done_.wait(lock, [&] { return job.isDone.load(); });
  }

 private:
  Workers() {
    const unsigned count = std::clamp(std::thread::hardware_concurrency(), 4u, 8u);
    for (unsigned i = 0; i < count; ++i) threads_.emplace_back([this] { work(); });
  }
  // Begun jobs are finished. The others are over without a result: whoever still holds one only drops it.
  ~Workers() {
    {
      const std::lock_guard lock(mutex_);
      isEnding_ = true;
      for (BackgroundJob* job : jobs_) job->isDone = true;
      jobs_.clear();
      added_.notify_all();
    }
    threads_.clear();
  }
  void work() {
    std::unique_lock lock(mutex_);
    for (;;) {
      added_.wait(lock, [this] { return isEnding_ || !jobs_.empty(); });
      if (isEnding_) return;
      BackgroundJob& job = *jobs_.front();
      jobs_.pop_front();
      lock.unlock();
      job.run();
      lock.lock();
      job.isDone = true;
      done_.notify_all();
    }
  }

  std::mutex mutex_;
  std::condition_variable added_, done_;
  std::deque<BackgroundJob*> jobs_;  // that no thread has begun
  bool isEnding_ = false;
  std::vector<std::jthread> threads_;  // last, so that they end before what they use
};

}  // namespace

void queueForWorkers(BackgroundJob& job) { Workers::get().add(job); }

// What outlives the workers finds its jobs done.
void waitForWorkers(const BackgroundJob& job) {
  if (!job.isDone) Workers::get().waitFor(job);
}

}  // namespace platform
