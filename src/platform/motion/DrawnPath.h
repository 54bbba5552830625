// A row of marks along a spline, partly visible: the path to the next level on a map.
#pragma once

#include "platform/motion/Spline.h"

namespace platform {

class DrawnPath : public Component {
 public:
  Ref<Spline> spline;
  Ref<SceneObject> mark;   // the template for each mark
  int marks = 40;          // a thousand at most
  bool areTurned = false;  // on a flat map: each mark's x axis points along the path
  // The visible part, as fractions of the length.
  float start = 0, end = 1;

  DESCRIBED(DrawnPath)

 protected:
  void onLateFrame() override;

 private:
  static constexpr int maxMarks = 1000;

  float fractionOf(int i) const;  // of mark i
  void place(int i);

  List<Ref<SceneObject>> laid_;  // null until it is first shown
  std::uint32_t version_ = 0;    // the spline's version when the marks were placed
};

}  // namespace platform
