// A chapter card of the career.
#pragma once

#include "career/CareerVocabulary.h"
#include "freedrive/TripType.h"
#include "platform/drawing/Texture.h"

ENUM(Tags, None, New, PlayAgain, NeverTried, LeavingSoon)

// stand-in: the career's screens will bring the card's price, categories and generator
class CareerWeekClassData : public Component {
 public:
  std::string description;
  Asset<Texture> itemIcon;
  std::string titlename, actionWord;
  Tags cardTag = Tags::None;
  Color mainColor;
  CareerGenerationType chapterName = CareerGenerationType::none;
  TypeOfEndScreen typeOfEndScreen = TypeOfEndScreen::commonEndScreen;
  float playableCash = 500, rewardGems = 0;

  DESCRIBED(CareerWeekClassData)
};
