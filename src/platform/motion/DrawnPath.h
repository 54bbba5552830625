// A path of equal marks along a spline, of which a part shows: the way to the next level on a map.
#pragma once

#include "platform/motion/Spline.h"

namespace platform {

class DrawnPath : public Component {
 public:
  Ref<Spline> spline;
  Ref<SceneObject> mark;  // copied along the way; stays as it is itself
  int marks = 40;         // a thousand at most
  // The part that shows, in shares of the length.
  float start = 0, end = 1;

  DESCRIBED(DrawnPath)

 protected:
  void onLateFrame() override;

 private:
  static constexpr int most = 1000;

  float shareAt(int i) const;  // of a mark
  void layMarks();

  List<Ref<SceneObject>> laid_;
  std::uint32_t version_ = 0;  // of the spline, when they were laid
};

}  // namespace platform
