// The extras of an engine or coach model, in the garage and on a trip: its horns, the place for a cab prop, and the
// garlands that a story may hang on it.
#pragma once

#include "presentation/sound/EngineSoundInfo.h"

class AssetBundleClass;

class TrainElements : public Component {
 public:
  Ref<SceneObject> gameDecoration, propsPoint;
  bool isEnabled = false;                // the decoration is allowed on this trip
  List<Ref<SceneObject>> displayObject;  // alternatives, of which one is shown by chance
  List<HornSoundInfo> hornSoundMenu;     // by the garage's horn index; empty on a trip: the engine's own list serves

  // Count a trip and show the decoration on the first three; but careers, free drives and stories go without.
  void DecorationEngineStatus();
  void DecorationCoachStatus();
  void DecorationStatus(bool isOn);
  void DestoryDecaration();
  static bool IsDownloaded(Ref<AssetBundleClass> package);

  DESCRIBED(TrainElements)

 protected:
  void onCreated() override;

 private:
  void countTrip(int trainId);
};
