// A flag that is up while its scope runs, however the scope ends: an error or a stopped sequence lowers it too.
#pragma once

namespace platform {

class Raised {
 public:
  explicit Raised(bool& flag) : flag_(flag) { flag = true; }
  ~Raised() { flag_ = false; }
  Raised(const Raised&) = delete;
  Raised& operator=(const Raised&) = delete;

 private:
  bool& flag_;
};

}  // namespace platform
