// Draws a unit model between its two points on the track, and parks the models of far AI trains out of sight.
#pragma once

#include "platform/platform.h"

class AITrainManager;
class TrainController;
class UnitRig;

class PhysicalPosition : public Component {
 public:
  // The model's +z looks from the first to the second. The first is normally the leading one, so a unit's front is
  // its -z; the templates turn the meshes to match.
  List<Ref<SceneObject>> reference{nullptr, nullptr};
  bool isAI = false;  // known three frames after the start
  bool isParked = false;
  Ref<AITrainManager> aitrainmanager;

  Ref<TrainController> train() const;  // none while it is being built, and for coaches without an engine
  bool isTurned() const;               // its front looks to the rear of the train, as an engine's or trainset's may

  DESCRIBED(PhysicalPosition)

 protected:
  void onStart() override;
  void onLateFrame() override;

 private:
  Sequence findDriver();

  Ref<UnitRig> rig_;
};
