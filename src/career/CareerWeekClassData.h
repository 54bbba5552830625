// A chapter of the career: what its cards show, how it is entered and what it pays. Its object also carries its
// generator, or the descriptor of its own content package.
#pragma once

#include "career/CareerVocabulary.h"
#include "platform/drawing/Texture.h"
#include "stage/TripType.h"

class CommonGenerationBasedOnWeek;

ENUM(Tags, None, New, PlayAgain, NeverTried, LeavingSoon)
ENUM(TypeOfSpend, Money, Gems, Ads, Free, ticket, Rp)
ENUM(CategoryType, AllCategories, Locomotive, Location, Experience, Coach, Goods, Railway, Competitive, Challenge, None)
ENUM(TabSelection, Categories, Recommended, computitive, challenge)
ENUM(InternetAvalability, internet_not_need, internet_need)

class CareerWeekClassData : public Component {
 public:
  std::string description;
  Asset<Texture> itemIcon;
  std::string titlename, actionWord;
  Tags cardTag = Tags::None;
  Color mainColor;
  TypeOfSpend typeOfSpend = TypeOfSpend::Money;
  CareerGenerationType chapterName = CareerGenerationType::none;
  Ref<CommonGenerationBasedOnWeek> chapterTypeClass;  // the generator on this object
  List<CategoryType> _categoryType;
  TypeOfEndScreen typeOfEndScreen = TypeOfEndScreen::commonEndScreen;
  InternetAvalability internetStatus = InternetAvalability::internet_not_need;
  float playableCash = 500;  // the entry price, unless the chapter is Free or Ads
  float rewardGems = 0;
  List<TabSelection> _tabSelection;

  bool IsAvailableCatory(CategoryType category) const { return _categoryType.contains(category); }
  bool IsRecommededChapter(TabSelection tab) const { return _tabSelection.contains(tab); }

  DESCRIBED(CareerWeekClassData)

 protected:
  void onCreated() override;
};
