// Work on other cores. The threads stay: making one for every job would cost the frame more than many jobs save.
#pragma once

#include <atomic>
#include <exception>
#include <memory>
#include <optional>

namespace platform {

class BackgroundJob {
 public:
  virtual ~BackgroundJob() = default;
  virtual void run() = 0;
  std::atomic<bool> isDone = false;  // set last of all: from then on the job belongs to the thread that asked for it
};
void queueForWorkers(BackgroundJob& job);
void waitForWorkers(const BackgroundJob& job);

template <class Result>
class JobWithResult : public BackgroundJob {
 public:
  std::optional<Result> result;
  std::exception_ptr error;
};

// What a job will return. Whoever drops it waits until the job is over, so a job may use what its owner owns; what the
// job itself holds is destroyed on the owner's thread.
template <class Result>
class Background {
 public:
  Background() = default;
  explicit Background(std::unique_ptr<JobWithResult<Result>> job) : job_(std::move(job)) { queueForWorkers(*job_); }
  Background(Background&&) = default;
  Background& operator=(Background&& other) {
    finish();
    job_ = std::move(other.job_);
    return *this;
  }
  ~Background() { finish(); }

  bool valid() const { return job_ != nullptr; }  // false without a job, and after get()
  bool isReady() const { return valid() && job_->isDone; }
  // Waits, and throws what the job threw.
  Result get() {
    finish();
    const std::unique_ptr<JobWithResult<Result>> job = std::move(job_);
    if (job->error) std::rethrow_exception(job->error);
    return std::move(*job->result);
  }

 private:
  void finish() {
    if (valid()) waitForWorkers(*job_);
  }
  std::unique_ptr<JobWithResult<Result>> job_;
};

// Runs the work on one of a few threads. It must not wait for other jobs, which might be queued behind it.
template <class Work>
auto inBackground(Work work) {
  using Result = std::invoke_result_t<Work&>;
  struct Job : JobWithResult<Result> {
    explicit Job(Work work) : work(std::move(work)) {}
    void run() override {
      try {
        this->result.emplace(work());
      } catch (...) {
        this->error = std::current_exception();
      }
    }
    Work work;
  };
  return Background<Result>(std::make_unique<Job>(std::move(work)));
}

}  // namespace platform
