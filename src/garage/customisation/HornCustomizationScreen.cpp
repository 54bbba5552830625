/*
 * Keeps an engine's horn choice and sounds a horn while the preview button is held. HornAssignMent
 * repairs the stored choice, makes the cards and selects the equipped one; HornSubOption fills the
 * panel for one card, and Equip stores the horn of the selected card. Sound runs beside this: a
 * press reaches PlayedHorn, which picks the clips by the tabs' currentIndex and starts soundHorn,
 * and a release reaches StopHorn. The two halves meet in that index, so a horn can be heard before
 * it is equipped.
 */
#include "garage/customisation/HornCustomizationScreen.h"

#include "core/records/BuilderData.h"
#include "garage/GarageTools.h"
#include "garage/TrainBuilderScreenController.h"
#include "garage/TrainElements.h"
#include "garage/customisation/CustomizationScreenController.h"
#include "garage/shed/TrainBuilderObjectPalcement.h"
#include "platform/text/Unicode.h"
#include "presentation/sound/TripVolumes.h"
#include "ui/ScreenTools.h"

using namespace garage;
using namespace screens;

DESCRIPTION(HornElements, Component, soundAudioSource)
DESCRIPTION(CustomizationHornMechanism, Component)
DESCRIPTION(HornCustomizationScreen, Component, hornCard, engineImage, hornCanvasGroup)

namespace {

// Positions in hornSoundInfo, which also serve as length checks: a horn with one clip has no
// middle, and one with two has no end.
enum HornPart { startPart, middlePart, endPart };
constexpr float startPartShare = 0.2f;  // of the start clip plays before the middle takes over

std::string hornKey() { return "SelectedHorn" + text(selectedTrain()->id); }
// The garage's record decides if the preferences were lost.
int equippedHorn() {
  return preferences::getInt(hornKey(), savedValueOf(selectedTrain()).customizationSelection.hornSelection);
}

// An index outside the player's record, negative ones included, counts as unclaimed, so a stale
// preference can be tested here directly.
bool isClaimed(int horn) {
  const List<HornRequirementData>& horns = savedValueOf(selectedTrain())._hornRequirementData;
  return horn >= 0 && horn < horns.count() && horns[horn].isClaimed;
}

void keepHorn(int horn) {
  saveTogether([&] {
    preferences::set(hornKey(), horn);
    MainController::builderData->HornSelectionFeed(horn, selectedTrain()->id);
  });
}

}  // namespace

// The tab -------------------------------------------------------------------------------------------------------------

void HornCustomizationScreen::HornAssignMent(int selection) {
  const Train train = selectedTrain();
  // Horn 0 replaces a choice that is unclaimed or on which the two records differ: with 2 in the
  // preferences and 1 in the garage's record, both become 0. This has to precede the selection
  // below, which reads the choice again.
  if (!isClaimed(equippedHorn()) || equippedHorn() != savedValueOf(train).customizationSelection.hornSelection)
    keepHorn(0);
  for (const HornRequirement& horn : train->hornRequirementData)
    tabs().addCard(*hornCard, horn.naming, horn.texture, selection);
  if (!train->hornRequirementData.empty()) tabs().SubOptions(equippedHorn(), selection, true);
}

void HornCustomizationScreen::HornSubOption(int horn) {
  const HornRequirement& offer = selectedTrain()->hornRequirementData[horn];
  CustomizationContainer& panel = *tabs().customizationContainer;
  markApplied(tabs().individualOptionsBtns, equippedHorn());
  showPicture(engineImage, dressedPictureOf(selectedTrain()));
  panel.describe(offer.naming, offer.description, offer.texture);
  panel.showPrice(offer.creditValue, offer.itemBuyValue, isClaimed(horn));
  panel.preview->object().setActive(true);
  tabs().offerEquip(horn == equippedHorn(), [this] {
    Equip();
    playSound(soundType::equip);
  });
  panel.CanvasEnable(hornCanvasGroup);
}

void HornCustomizationScreen::Equip() {
  // Read when the button is pressed, so it is the card selected at that moment that gets fitted.
  const int horn = tabs().currentIndex;
  keepHorn(horn);
  markApplied(tabs().individualOptionsBtns, horn);
  tabs().customizationContainer->EquipStatus(false);
  tabs().StatusUpdates(1);
  const std::string name = upperCase(translated(selectedTrain()->hornRequirementData[horn].naming));
  toast(translated("HORN EQUIPPED"), formatText(translated("<b>{0}</b> IS FITTED"), {name}));
}

// The preview ---------------------------------------------------------------------------------------------------------

void CustomizationHornMechanism::onCreated() {
  Button& button = *object().find<Button>();
  button.pressed.add(this, [] {
    HornElements& player = *screen().object().find<HornElements>();
    // The status follows the button and not the sound: it becomes First even if PlayedHorn
    // declined, and StopHorn resets it on release.
    if (player.trainSoundStatus != HornElements::Status::idle) return;
    player.PlayedHorn();
    player.trainSoundStatus = HornElements::Status::First;
  });
  button.released.add(this, [] { screen().object().find<HornElements>()->StopHorn(); });
}

void HornElements::PlayedHorn() {
  if (!soundAudioSource) soundAudioSource = tabs().audioSource;
  // Taken once, because MenuHornSound overwrites the source's volume. With an authored 0.8 and the
  // slider at 0.5 the source is left at 0.4; reading that back would make the next horn play at
  // 0.2.
  if (totalVolume == 0) totalVolume = soundAudioSource->volume;
  const Ref<TrainElements> model = screen().trainBuilderObjectPalcement->trainElements;
  if (soundAudioSource->isPlaying() || hornCoreroutine.running() || !model || model->hornSoundMenu.empty()) return;
  const List<HornSoundInfo>& horns = model->hornSoundMenu;
  // The model may have fewer horns than there are cards: card 4 on a model with three horns sounds
  // a random one of the three.
  hornSoundData = tabs().currentIndex < horns.count() ? horns[tabs().currentIndex] : rng().pick(horns);
  hornCoreroutine = start(soundHorn());
}

Sequence HornElements::soundHorn() {
  MenuHornSound(hornSoundData.hornSoundInfo[startPart]);
  if (hornSoundData.hornSoundInfo.count() <= middlePart) co_return;
  // A start clip of 5 seconds is cut after 1 second. Until then the volume is set again each
  // frame, so that moving the slider is heard at once.
  while (soundAudioSource->isPlaying() &&
         soundAudioSource->position() <= soundAudioSource->clip->length() * startPartShare) {
    soundAudioSource->volume = totalVolume * hornSlider();
    co_await nextFrame;
  }
  // MenuHornSound does nothing while the source plays, so without this stop the middle would be
  // dropped.
  soundAudioSource->stop();
  MenuHornSound(hornSoundData.hornSoundInfo[middlePart]);
}

void HornElements::MenuHornSound(const HornSoundClip& clip) {
  if (soundAudioSource->isPlaying()) return;
  soundAudioSource->clip = clip.soundClip;
  soundAudioSource->loop = clip.isLoop;
  soundAudioSource->volume = totalVolume * hornSlider();
  soundAudioSource->play();
}

void HornElements::StopHorn() {
  trainSoundStatus = Status::idle;
  // Stopped before the end clip plays; otherwise a sequence still waiting in the start clip could
  // go on to the middle.
  hornCoreroutine.stop();
  if (!soundAudioSource) return;
  soundAudioSource->stop();
  if (hornSoundData.hornSoundInfo.count() > endPart) MenuHornSound(hornSoundData.hornSoundInfo[endPart]);
}
