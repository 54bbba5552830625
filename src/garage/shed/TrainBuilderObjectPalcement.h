// The engine shed behind the garage's panel, and the model on its turntable.
#pragma once

#include "garage/shed/MenuModel.h"

class TrainElements;
struct DownloadResultDataNew;
namespace platform {
class Light;
}

class BuildingGarage : public Component {
 public:
  std::string hall;               // the template of the building, which is too large to be read with the menu
  Ref<SceneObject> surroundings;  // its parent
  Ref<SceneObject> rotate;        // the turntable
  Ref<Camera> cam;
  Ref<Light> directionLight;
  Ref<Image> bg;  // darkens the picture behind the top bar
  Color mainMenuColor, seasonMenuColor;

  void loadHall();  // over several frames; does nothing the second time
  void RotateStarted();
  void RotateStopped();  // at a three-quarter view
  void ChangeBgColor();

  DESCRIBED(BuildingGarage)

 protected:
  void onCreated() override;

 private:
  Sequence placeHall();

  SequenceHandle loadingHall;
};

class TrainBuilderObjectPalcement : public Component {
 public:
  Ref<SceneObject> trainHolder;  // on the turntable; scaled by the kind of train
  Ref<SceneObject> enviroment;

  Ref<SceneObject> menuObj, menuObjInst;  // the package's menu model, and its copy on the turntable
  Ref<TrainElements> trainElements;       // the copy's
  Ref<PartsDetail> partsDetail;           // the copy's
  int id = -1;                            // of the train that is placed
  bool isEngineDisplay = false;           // from the request for a model until its parts are drawn

  void SpawnCorrespondingObj(bool isPlaced);  // replaces the model with that of the selected train
  void DestoryMenuEngine();
  // Lets the part groups grow into view. A train that is not owned stays hidden.
  void EnableParts(Ref<TrainBuilderRequirements> record);
  void StopEnableParts() { std::exchange(drawTrain, nullptr).stop(); }
  void showModel(bool shown);
  Ref<ShowParts> GetShowParts(RequirementType type) const;  // null if the model has no such group

  DESCRIBED(TrainBuilderObjectPalcement)

 private:
  void ObjMenuClone(Ref<AssetBundleClass> package);
  Sequence loadBuiltIn(Ref<AssetBundleClass> package);
  void OnDownloadComplete(const DownloadResultDataNew& result);
  void MenuObjPlacement(Ref<SceneObject> content);
  void AllPartsClone();
  Sequence drawParts(Ref<TrainBuilderRequirements> record);
  void endLoading();

  SequenceHandle loading, drawTrain;
};
