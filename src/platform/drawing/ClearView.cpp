#include "platform/drawing/ClearView.h"

namespace platform {

DESCRIPTION(ClearView, Component, ahead)

}  // namespace platform
