#include "platform/interface/ColumnsLayout.h"

namespace platform {

DESCRIPTION(ColumnsLayout, GridLayout)

void ColumnsLayout::sizeChildren() {
  const auto columns = static_cast<float>(count);
  cellSize.x = (room().x - (columns - 1) * spacing.x) / columns;
  GridLayout::sizeChildren();
}

}  // namespace platform
