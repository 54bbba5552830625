// The two cards of a chapter: a small one in the list, and a large one in the carousel.
#pragma once

#include "career/CareerWeekClassData.h"
#include "platform/interface/Effects.h"

class RequirementSampleCard;

// What both have in common. The card's last child is its cover, which shows while it flips.
class ChapterCard : public Component {
 public:
  Ref<Image> background;
  List<Ref<Image>> gradients;  // take the chapter's colour
  Ref<Label> actionWord, description;
  Ref<SceneObject> lockScreen;
  Ref<CanvasGroup> body;

  // Set by the list.
  Ref<::CareerWeekClassData> CareerWeekClassData;
  int cardIndex = 0;                         // its place among its siblings
  Ref<SceneObject> correctParent, otherObj;  // where it is shown, and where it is parked

  // A flip takes 0.3 s, and ends the one before it.
  void flipIn();
  void flipOut(bool isParentChanged);  // and is parked, if the parent is to change
  void CanvasGroupStatus(bool blockRayCast, float alphaStatus);

  DESCRIBED(ChapterCard)

 protected:
  void fill(const Ref<::CareerWeekClassData>& chapter, Color tint);

 private:
  Sequence StartAnimation(Ref<SceneObject> cardTransform);
  Sequence EndAnimation(Ref<SceneObject> cardTransform, bool isParentChanged);

  SequenceHandle flip;
};

class WeekSmallSampleCard : public ChapterCard {
 public:
  Ref<Image> foreground;
  Ref<Label> chapterName, tagText, cat_type, chapterCurrency;
  Ref<Button> wholeButton;
  Ref<SceneObject> TagObject;

  void FeedCardDetails(Ref<::CareerWeekClassData> chapter);

  DESCRIBED(WeekSmallSampleCard)
};

class WeekLargeSampleCard : public ChapterCard {
 public:
  Ref<Label> title, howToPlay, buttonText;
  Ref<SceneObject> requirementObj, requirementCardParent;
  List<Ref<RequirementSampleCard>> requirementSampleCards;
  Ref<Button> selectedButton, closeButton;
  Ref<ImageEffect> backgroundUiEfeects;  // greys the picture
  List<Ref<Image>> levelStatus;          // a row of day icons, if the layout has one
  List<Asset<Texture>> statusIcon;       // by LevelType

  void FeedCardDetails(Ref<::CareerWeekClassData> chapter);
  void CardStatus(Ref<::CareerWeekClassData> chapter);  // the entry line and the button's caption, or the locked look
  void LevelStatus();
  void Deactivate();  // the locked look

  DESCRIBED(WeekLargeSampleCard)

 private:
  void showEntry(const ::CareerWeekClassData& chapter);
};
