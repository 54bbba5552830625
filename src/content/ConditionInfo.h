// The driving conditions that permits unlock: times of day and weathers.
#pragma once

#include "content/IconInfoController.h"
#include "content/RewardVocabulary.h"

// One condition as plain data: this class has no logic of its own.
class ConditionClass : public Component {
 public:
  ConditionType conditionsType = ConditionType::None;
  DrivingPermitType conditions = DrivingPermitType::Clear;
  std::string description, title;
  int conditionId = 0;
  bool isavailable = false;
  float _startingRange = 0, _endRange = 0;

  DESCRIBED(ConditionClass)
};

class ConditionInfo : public Component {
 public:
  List<Ref<ConditionClass>> conditionClass;
  // Not part of the component's description; iconSet receives it on every lookup, and RemovedIcon
  // sets it to null.
  Ref<IconInfoController> iconInfoController;

  Asset<Texture> GetThumbnail(int id);
  // Runs the same iconSet call as GetThumbnail, but returns nothing.
  void IconControllerCheck();
  void RemovedIcon() { iconInfoController = nullptr; }

  DESCRIBED(ConditionInfo)
};
