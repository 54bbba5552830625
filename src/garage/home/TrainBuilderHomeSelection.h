// The two sub-screens that stand behind the shared panel: the home with its page dots and the model, and the flat
// picture for a train whose model can't be shown.
#pragma once

#include "platform/interface/Effects.h"
#include "ui/ScreenType.h"

class TrainBuilderRequirements;

class TrainBuilderHomeSelection : public ScreenType {
 public:
  Ref<SceneObject> container;
  Ref<Image> sampleDot;             // copied as often as there are trains of a kind
  List<Ref<Image>> indicationIcon;  // the page dots

  void Init() override { showContainers(false); }
  void onOpen() override;
  void onClose() override;

  void Initialized();
  // Shows a dot for each train of the selected kind, and marks this one's.
  void IndicationSelection(Ref<TrainBuilderRequirements> record);
  void EngineDisplayMechanism(bool show);  // the shed with the model, if its package is there

  DESCRIBED(TrainBuilderHomeSelection)

 private:
  void showContainers(bool shown);
};

class TrainBuilderController : public ScreenType {
 public:
  Ref<SceneObject> container;
  Ref<Image> builderIcons;
  Ref<ImageEffect> builderIconEffects;
  Ref<CanvasGroup> builderIconsVanvas;
  Ref<Label> bluePrintCount;  // of a train that is not owned

  // Shows the picture in colour while the train's package is missing, and in grey while the train is not owned.
  void Initialized(Ref<TrainBuilderRequirements> record);

  DESCRIBED(TrainBuilderController)
};
