// A piece of content or a feature that a player can hold. Every permit is a component below the PermitController.
#pragma once

#include "core/records/StoredPermitData.h"
#include "platform/drawing/Texture.h"
#include "presentation/cameras/CameraVocabulary.h"

ENUM(PermitCategory, Feature, Driving, Loco, Coach, Location, Camera, Announcement, All)
ENUM(FeaturePermitType, AdvancedBraking, PassengerCamera, Horn, Cablight, Headlight, SignalCamera, Wiper, Speedometer,
     Pantograph, Reverser, DoorControl, Spotlight, FoodTray, Curtains, WashroomAccess, InstrLight, EmergencyBraking,
     LocoOnly, DoubleHeading, MultiTrip, RoundTrip, HoodSide, StopLimit, CustomTrip)
ENUM(AnnouncementType, None, English, Hindi, Tamil, Telugu, Kannada)
ENUM(LocoPermitType, Electric, HighSpeed, Cargo, Passenger, GermanICE3, GermanDB146Red, GermanDB294, OpenWagon,
     OpenHopper, CoilWagon, FlatWagon, CarTransporter, Diesel)
ENUM(Engine_type, engine, coach)

enum class AdSupport : int;

class Permit : public Component {
 public:
  PermitTag _permitStatus = PermitTag::Free;  // any other tag marks a paid permit
  std::string name;                           // in English, which is also its key among the texts
  int permitId = 0;
  int minimumDriverLevel = 0;  // from which it is offered
  PermitCategory permitCategory = PermitCategory::Feature;
  std::string description;
  int baseCreditValue = 0;
  int gems = 0;  // its price; 0 or less: none
  float price = 0;
  int creditRewarded = 0;
  Asset<Texture> icon;
  List<Ref<Permit>> dependency;
  List<int> assetBundleId;  // the content packages that it covers
  std::string assetBundleDescription;
  bool IsSerialized = false;  // a saved entry has been applied
  int novelty = 0, novaltyLimit = 10;
  bool isPurchased = false, isReward = false;
  AdSupport _adSupportCategory{};
  PermitState state = PermitState::dependent;

  PermitState getState() const { return state; }  // the game does not use it
  void setState(const PermitSaveData& permitData);

  bool needsDownload() const;  // at least one of its packages is neither built in nor installed
  // These three are false for a permit without packages.
  bool getAssetsPossibility() const { return !assetBundleId.empty(); }
  bool getBundleAvailablility() const;        // all are built in; the game does not use it
  bool getAssetsBundleAvailablility() const;  // none needs a download

  DESCRIBED(Permit)

 protected:
  void onStart() override;
};

class AnnouncementPermit : public Permit {
 public:
  AnnouncementType type_ = AnnouncementType::None;
  Asset<Texture> HUDIcon;

  DESCRIBED(AnnouncementPermit)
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
  int Range = 0;

  DESCRIBED(FeaturePermit)
};

struct MapPosition {
  Ref<SceneObject> MapPage;
  DESCRIBED_RECORD
};

class LocationPermit : public Permit {
 public:
  int cityId = 0;
  MapPosition mapPostion;

  DESCRIBED(LocationPermit)
};

// An engine or a coach.
class LocoPermit : public Permit {
 public:
  LocoPermitType type_ = LocoPermitType::Electric;
  List<PayloadType> payloadType;
  Engine_type enginetype = Engine_type::engine;
  int weight = 0;

  DESCRIBED(LocoPermit)
};

// The game has none.
class PayloadPermit : public Permit {
 public:
  PayloadType type_ = PayloadType::Passenger;

  DESCRIBED(PayloadPermit)
};
