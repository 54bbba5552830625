// A piece of content or a feature that a player can hold. Every permit is a component below the PermitController.
#pragma once

#include "core/records/StoredPermitData.h"
#include "platform/drawing/Texture.h"
#include "presentation/cameras/CameraVocabulary.h"

ENUM(PermitCategory, Feature, Driving, Loco, Coach, Location, Camera, Announcement, All)
ENUM(FeaturePermitType, AdvancedBraking, PassengerCamera, Horn, Cablight, Headlight, SignalCamera, Wiper, Speedometer,
     Pantograph, Reverser, DoorControl, Spotlight, FoodTray, Curtains, WashroomAccess, InstrLight, EmergencyBraking,
     LocoOnly, DoubleHeading, MultiTrip, RoundTrip, HoodSide, StopLimit, CustomTrip)

// stand-in: prices, packages and the kinds for trains and places come with the store
class Permit : public Component {
 public:
  PermitTag _permitStatus = PermitTag::Free;
  std::string name;  // in English, which is also its key among the texts
  int permitId = 0;
  PermitCategory permitCategory = PermitCategory::Feature;
  int novelty = 0;
  bool IsSerialized = false;  // a saved entry has been applied
  PermitState state = PermitState::dependent;

  void setState(const PermitSaveData& permitData);

  DESCRIBED(Permit)

 protected:
  void onStart() override;
};

// Offers the camera angles whose Angle_id is this permit's id.
class CameraPermit : public Permit {
 public:
  CameraPermitType type_ = CameraPermitType::Drone;
  Asset<Texture> HUDIcon;

  DESCRIBED(CameraPermit)
};

// A time of day or a weather.
class DrivingPermit : public Permit {
 public:
  DrivingPermitType type_ = DrivingPermitType::Clear;
  ConditionType condition = ConditionType::None;
  float rangeMin = 0, rangeMax = 0;  // hours, for a time of day

  DESCRIBED(DrivingPermit)
};

// Makes the buttons of a cab control work.
class FeaturePermit : public Permit {
 public:
  FeaturePermitType type_ = FeaturePermitType::AdvancedBraking;

  DESCRIBED(FeaturePermit)
};
