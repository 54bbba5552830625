// A grid that fills its width.
#pragma once

#include "platform/interface/Layout.h"

namespace platform {

// `count` columns share the width equally, so longer screens have wider cells. Only the height of `cellSize` counts.
class ColumnsLayout : public GridLayout {
 public:
  DESCRIBED(ColumnsLayout)
  void sizeChildren() override;
};

}  // namespace platform
