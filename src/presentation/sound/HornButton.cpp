/*
 * Sounds one of the player's horns for as long as its button is held. A press starts the horn only
 * if the train has one of this type and it is idle; sounding_ then remembers that this button owns
 * the sound. Release, disabling and a hidden panel all end in OnPointerUp, which acts once per
 * accepted press.
 */
#include "presentation/sound/HornButton.h"

#include "presentation/sound/TrainSoundManager.h"
#include "stage/Stage.h"
#include "trip/InputController.h"
#include "trip/cab/CabController.h"
#include "trip/cab/CabObject.h"
#include "trip/driver/PlayerTrainManager.h"
#include "trip/messages/MessageSystem.h"
#include "trip/messages/MessageSystemFunctions.h"

using namespace stage;

DESCRIPTION(HornButton, Component, hornType, OnPointerDown, OnPointerUp)

namespace {

using Status = TrainSoundManager::TrainSoundStatus;

Ref<TrainSoundManager> playerSound() { return hasTrain() ? driver().soundManager : nullptr; }

// The parts are a reference into the sound manager, so a Horn must not outlive the manager it was
// made from.
struct Horn {
  Ref<SoundSource> source;
  const HornSoundInfo& parts;
};

Horn hornOf(const TrainSoundManager& sound, HornType type) {
  return type == HornType::Double ? Horn{sound.doubleHornSound, sound.doubleHornSoundInfo}
                                  : Horn{sound.hornSound, sound.hornSoundInfo};
}

}  // namespace

void HornButton::onCreated() {
  Button& button = *object().find<Button>();
  button.pressed.add(this, &HornButton::OnPointerDown);
  button.released.add(this, &HornButton::OnPointerUp);
}

// A story may take the controls away under the finger.
void HornButton::onFrame() {
  if (!sounding_) return;
  if (const Ref<Canvas> panel = object().findAbove<Canvas>(); panel && !panel->enabled()) OnPointerUp();
}

void HornButton::onDisabled() { OnPointerUp(); }

void HornButton::OnPointerDown() {
  const Ref<TrainSoundManager> sound = playerSound();
  // A horn still in its start or end phase refuses the press, and sounding_ stays false, so the
  // matching release does nothing.
  if (!sound || sound->hornState(hornType).trainSoundStatus != Status::idle) return;
  const auto [source, parts] = hornOf(*sound, hornType);
  if (parts.hornSoundInfo.empty()) return;

  sound->StopHorn(source, hornType, parts);
  if (hornType == HornType::Single) rules().HornSoundMessage();
  // Set before the start calls, so that they and any further press find the horn no longer idle.
  sound->hornState(hornType).trainSoundStatus = Status::First;
  hornType == HornType::Double ? sound->DoubleHornStartSound() : sound->StartSound();
  sound->soundHorn(source, hornType, parts);
  sounding_ = true;
  showOnCabPanel(true);
}

void HornButton::OnPointerUp() {
  const Ref<TrainSoundManager> sound = playerSound();
  // The flag is cleared even if the train has gone. A release followed by onDisabled therefore
  // stops the horn once, and the second call returns early.
  const bool wasSounding = sounding_;
  sounding_ = false;
  if (!wasSounding || !sound) return;
  const auto [source, parts] = hornOf(*sound, hornType);
  sound->hornState(hornType).trainSoundStatus = Status::End;
  sound->StopHorn(source, hornType, parts);
  showOnCabPanel(false);
}

void HornButton::showOnCabPanel(bool on) const {
  if (const Ref<CabController> cab = inTrip() ? hub().cabController : nullptr)
    cab->IndicationParticular(hornType == HornType::Double ? CabItemCategory::doublehorn : CabItemCategory::horn, on);
}
