// For developers: Page Down hides every canvas, for a clean picture, and brings them back.
#pragma once

#include "platform/platform.h"

struct CanVasStatus {
  Ref<Canvas> canvasItem;
  bool canvasStatus = false;
};

class CanvasController : public Component {
 public:
  DESCRIBED(CanvasController)

 protected:
  void onFrame() override;

 private:
  List<CanVasStatus> hidden_;
};
