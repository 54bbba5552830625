// Shows a download's progress. The download queue updates it.
#pragma once

#include "platform/interface/Canvas.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "ui/transitions/UIElement.h"

// Mostly a holder of references: the class itself only sets the first state of the detail bar, and
// the rest is written from outside, as when DynamicLoad clears the icon's texture after the
// downloads.
class DownloadLoadingItem : public Component {
 public:
  List<Ref<UIElement>> allElements;
  Ref<Image> currentDownloadIcon;
  Ref<Label> overallDownloadCount, currentDownloadObjName, currentDownloadingObjSize, downloadType;
  List<Ref<Image>> Indication;
  Ref<Image> progressBase, ProgressBar;
  Ref<SceneObject> detailBar;
  Ref<CanvasGroup> detailCanvasGroup;

  DESCRIBED(DownloadLoadingItem)

 protected:
  void onStart() override;
};
