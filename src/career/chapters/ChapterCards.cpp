/*
 * Fills the small and the large card of a chapter and runs the flips by which they appear and
 * leave. Both cards share the filling of their common parts and the flip in ChapterCard, and each
 * adds its own texts and its locked look. Before the first flip the owner must set the card's
 * place, its parent and its parking place, because a card coming back uses them to find its
 * position again. Whether a chapter is locked is asked of ChapterWeekScreenController, so the
 * cards and the entry follow the same rule.
 */
#include "career/chapters/ChapterCards.h"

#include "career/chapters/ChapterWeekScreenController.h"
#include "content/CareerInfo.h"
#include "core/start/MainController.h"
#include "platform/motion/Tween.h"
#include "ui/ScreenTools.h"

using namespace screens;

DESCRIPTION(ChapterCard, Component, background, gradients, actionWord, description, lockScreen, body)
DESCRIPTION(WeekSmallSampleCard, ChapterCard, foreground, chapterName, tagText, cat_type, chapterCurrency, wholeButton,
            TagObject)
DESCRIPTION(WeekLargeSampleCard, ChapterCard, title, howToPlay, buttonText, requirementObj, requirementCardParent,
            selectedButton, closeButton, backgroundUiEfeects, levelStatus, statusIcon)

namespace {

// Each flip has two such halves, and the waits between the turns must match them.
constexpr float halfFlip = 0.15f;  // seconds
constexpr Color lockedTint{40 / 255.0f, 40 / 255.0f, 40 / 255.0f, 1};

bool isPlayable(const Ref<CareerWeekClassData>& chapter) {
  return ChapterWeekScreenController::IsAvailableToPlay(*chapter);
}
Ref<SceneObject> coverOf(const Ref<SceneObject>& card) { return card->child(card->childCount() - 1); }
void turn(const Ref<SceneObject>& widget, float yaw) { turnTo(widget, {0, yaw, 0}, halfFlip); }

}  // namespace

// The field has the same name as its type, so inside these classes the type has to be written with
// a leading "::".
void ChapterCard::fill(const Ref<::CareerWeekClassData>& chapter, Color tint) {
  CareerWeekClassData = chapter;
  for (const Ref<Image>& gradient : gradients) gradient->color = tint;
  background->texture = MainController::careerInfo->GetCareerThumbnail(static_cast<int>(chapter->chapterName));
  actionWord->text = translated(chapter->actionWord);
  description->text = translated(chapter->description);
  // A parked card has its body at scale 0 and takes no touches; filling it undoes both, but
  // doesn't move it from where it is parked.
  CanvasGroupStatus(true, 1);
}

// In spite of its name, alphaStatus is used as the scale of the body: 0 makes it vanish, 1 shows
// it in full size.
void ChapterCard::CanvasGroupStatus(bool blockRayCast, float alphaStatus) {
  body->object().setScale(alphaStatus);
  body->blocksTouches = blockRayCast;
}

void ChapterCard::flipIn() {
  // Two flips at once would turn the same objects against each other, so the running one ends
  // first, wherever it stands.
  flip.stop();
  flip = start(StartAnimation(&object()));
}

void ChapterCard::flipOut(bool isParentChanged) {
  // A parked card has already been turned away and has nothing left to hide.
  if (object().parent() == otherObj) return;
  flip.stop();
  flip = start(EndAnimation(&object(), isParentChanged));
}

Sequence ChapterCard::StartAnimation(Ref<SceneObject> cardTransform) {
  // Only a card that was parked or has lost its place is moved. The parent comes before the index,
  // since the index counts among that parent's children.
  if (object().siblingIndex() != cardIndex || object().parent() == otherObj) {
    object().setParent(correctParent, Keep::local);
    object().setSiblingIndex(cardIndex);
    CanvasGroupStatus(true, 1);
  }
  // A card that left without being parked stands at scale 0, so it must be brought back to size
  // before the turn can be seen.
  cardTransform->setScale(1);
  turn(coverOf(cardTransform), 90);
  co_await seconds(halfFlip);
  coverOf(cardTransform)->setScale(0);
  turn(cardTransform, 0);
  co_await seconds(halfFlip);
}

Sequence ChapterCard::EndAnimation(Ref<SceneObject> cardTransform, bool isParentChanged) {
  turn(coverOf(cardTransform), -90);
  co_await seconds(halfFlip);
  coverOf(cardTransform)->setScale(1);
  turn(cardTransform, 90);
  co_await seconds(halfFlip);
  cardTransform->setScale(0);
  // A card that is still listed stays with its parent at scale 0 and so keeps its place. One that
  // is parked gets its own scale back, and is hidden by its body instead; StartAnimation undoes
  // that when it moves the card home.
  if (!isParentChanged) co_return;
  object().setParent(otherObj, Keep::local);
  object().setScale(1);
  CanvasGroupStatus(false, 0);
}

void WeekSmallSampleCard::FeedCardDetails(Ref<::CareerWeekClassData> chapter) {
  // The small card drops the transparency of the chapter's colour, while the large one uses the
  // colour as it is.
  Color opaque = chapter->mainColor;
  opaque.a = 1;
  fill(chapter, opaque);
  showPicture(foreground, chapter->itemIcon);
  chapterName->text = translated(chapter->titlename);
  // The names are appended one by one, so the label must be emptied first, or a second feeding
  // would repeat them.
  cat_type->text.clear();
  for (CategoryType category : chapter->_categoryType)
    if (category != CategoryType::AllCategories) cat_type->text += translated(nameOf(category));
  chapterCurrency->text = isPlayable(chapter) ? translated("FREE") : translated("LOCKED");
  lockScreen->setActive(!isPlayable(chapter));
  TagObject->setActive(chapter->cardTag != Tags::None);
  tagText->text = translated(nameOf(chapter->cardTag));
}

void WeekLargeSampleCard::FeedCardDetails(Ref<::CareerWeekClassData> chapter) {
  fill(chapter, chapter->mainColor);
  title->text = translated(chapter->titlename);
  // Takes off the locked look that an earlier Deactivate may have left; fill has already restored
  // the tint. Whether the chapter is locked now is decided afterwards, in LevelStatus or
  // CardStatus.
  lockScreen->setActive(false);
  backgroundUiEfeects->setEnabled(false);
  showEntry(*chapter);
}

void WeekLargeSampleCard::showEntry(const ::CareerWeekClassData& chapter) {
  // The connection is looked up at each call, so the line is only as fresh as the last call.
  // CardStatus renews it when the card is selected.
  const bool lacksNetwork = chapter.internetStatus == InternetAvalability::internet_need && !device::online();
  howToPlay->text = lacksNetwork ? translated("INTERNET NEEDED") : translated("FREE TO PLAY");
  buttonText->text = translated("START");
}

void WeekLargeSampleCard::CardStatus(Ref<::CareerWeekClassData> chapter) {
  showEntry(*chapter);
  // Deactivate comes last because it overwrites both texts that showEntry has just set. For a
  // playable chapter an older locked look isn't taken off here; that is the work of
  // FeedCardDetails.
  if (!isPlayable(chapter)) Deactivate();
}

void WeekLargeSampleCard::LevelStatus() {
  // The icons are drawn by chance at each call and tell nothing about the week the player will
  // get. The test below reads the card's own chapter, so the card has to be fed first.
  for (const Ref<Image>& icon : levelStatus) icon->texture = statusIcon[rng().integer(0, 3)];
  if (!isPlayable(CareerWeekClassData)) Deactivate();
}

void WeekLargeSampleCard::Deactivate() {
  backgroundUiEfeects->setEnabled(true);
  for (const Ref<Image>& gradient : gradients) gradient->color = lockedTint;
  lockScreen->setActive(true);
  howToPlay->text = translated("ADDITIONAL ITEM REQUIRED");
  buttonText->text = translated("LOCKED");
}
