// Hand-made career chapters with fixed levels. The game does not use them: its career generates each week.
#pragma once

#include "career/CareerVocabulary.h"
#include "content/Vocabulary.h"
#include "events/OnboardingVocabulary.h"
#include "network/RailVocabulary.h"
#include "platform/drawing/Texture.h"
#include "stage/TripType.h"

ENUM(ChapterDesignation, Tutorial, Region, Special, MiniGame)
ENUM(ChapterCategory, LocoPilotTraining, SouthIndia, WestIndia, NorthIndia, EastIndia, Freight, Rajdhani, Shatabdi,
     Duronto, GaribRath, Tejas, Amul, Maharaja, PalaceOnWheels, TajMahal, Weathered, VandeBharat, Diesel, DoubleDecker,
     Mahamana, JanShatabdi, Humsafar, DeccanOdyssey, Wag7)

// One stop of a level.
struct StationData {
  // The five choices start at their none value, so a stop that sets only some of them leaves the
  // others recognisable as unset.
  StationName cityId = StationName::None;
  TrainEngine engineId = TrainEngine::None;
  TrainCoach coachId = TrainCoach::None;
  Payload payload = Payload::None;
  StopState stopState = StopState::none;
  TrainState trainState = TrainState::none;
  // Separate from the level's own two flags: setting one here changes nothing there.
  bool isEngineOnly = false, is_DoubleEngine = false;
  DESCRIBED_RECORD
};

// One level of a chapter, with its stops in the order of StationList. The stops are records held
// by value, while chapters refer to levels as components, so two chapters can share a level but
// not a stop.
class LevelData : public Component {
 public:
  Asset<Texture> levelImage;
  std::string title, description;
  weatherCondition weather = weatherCondition::None;
  // Zero is also a valid time, so a departure that was not set looks like midnight.
  int departureHour = 0, departureMinute = 0;
  TripType _tripType = TripType::OneWay;
  onBoardCategory _onBoardCategory = onBoardCategory::None;
  int number_of_cars = 5, aiTrainSpawnCount = 8, platformId = -1;
  bool is_DoubleEngine = false, isOnlyEngine = false;
  List<StationData> StationList;
  List<TutorialType> levelOnboarding;
  SpriteType _spriteType = SpriteType::Engine;

  DESCRIBED(LevelData)
};

class ChapterData : public Component {
 public:
  ChapterDesignation chapterDesignation = ChapterDesignation::Tutorial;
  std::string title;
  int id = 0;
  std::string whatsIn, description;
  Asset<Texture> displayimage;
  Color baseCardColor;
  // A plain stored value: nothing in this class derives it from `dependencies`.
  AccessState chapterState = AccessState::locked;
  List<Ref<LevelData>> levelData;
  int rewardGems = 0;
  bool isBonus = false;
  // Nothing here keeps these references from forming a circle, so code that follows them must
  // allow for one.
  List<Ref<ChapterData>> dependencies;
  ChapterCategory chapterCategory = ChapterCategory::LocoPilotTraining;
  // What its levels may use.
  List<StationName> _station;
  // These lists are not tied to the stops of `levelData`; a change on one side does not reach the
  // other.
  List<TrainEngine> _trainEngine;
  List<TrainCoach> _trainCoach;
  List<Payload> _payload;
  List<weatherCondition> _weather;

  DESCRIBED(ChapterData)
};
