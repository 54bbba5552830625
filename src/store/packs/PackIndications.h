// Badges for the card packs, and a counter of the wheel's winnings.
#pragma once

#include "platform/interface/Canvas.h"
#include "platform/interface/Control.h"
#include "platform/interface/Image.h"
#include "platform/interface/Label.h"

struct WheelItem;

// Hidden until it is started.
class PackIndication : public Component {
 public:
  Ref<Image> bg;
  List<Asset<Texture>> status;  // for bg: cooling down, ready
  Ref<Button> packButton;
  Ref<Label> timerText;
  Ref<CanvasGroup> indicationCanvas, openNow;
  SequenceHandle timerDisplay;

  DESCRIBED(PackIndication)

 protected:
  void onStart() override;
};

// On the main menu's store tile: the time until the classic pack is free. It starts whenever the main menu opens.
class ClassicPackIndication : public PackIndication {
 public:
  void PackTimerStart();
  void StopRoutine();
  void TimerStatus();       // "2H", "59M", "30S" or "Open Now"
  void ShowRewardScreen();  // opens the store, and a second later the pack's panel

  DESCRIBED(ClassicPackIndication)

 protected:
  void onCreated() override;
  void onFrame() override;

 private:
  Sequence keepCurrent();

  bool wasInView = false;
};

// For a video pack. The game does not use it.
class AdsPackIndication : public PackIndication {
 public:
  DESCRIBED(AdsPackIndication)
};

// Adds up the wheel's winnings on labels. The game does not use it.
class ResourceTracker : public Component {
 public:
  List<Ref<Label>> textMeshes;  // for Cash, JackPot and None

  void AddResources(const WheelItem& winningItem);

  DESCRIBED(ResourceTracker)
};
