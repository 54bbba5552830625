// Skins, horns and cab props: trying them, equipping them, and finding them on the next trip.
#include <gtest/gtest.h>

#include <filesystem>

#include "content/PropsInfo.h"
#include "garage/GarageMenus.h"
#include "garage/TrainElements.h"
#include "garage/customisation/HornCustomizationScreen.h"
#include "platform/services/Files.h"
#include "presentation/sound/TrainSoundManager.h"
#include "trains/building/TrainData.h"
#include "trains/parts/CompartmentData.h"
#include "trip/RunningTrip.h"

namespace {

using enum CustomizeEnu;

struct Customisation : testing::Test, GarageMenus {
  RunningTrip trip;

  void open(int id) {
    ASSERT_TRUE(trip.game.startAtMenu());
    runSeconds(0.5f);
    own(id);
    openGarage();
    openTrain(id);
  }
  static CustomizationSelection& saved(int id) { return garage::savedValueOf(train(id)).customizationSelection; }
  static CustomizationContainer& details() { return *options().customizationContainer; }
  static int prop(PropsItems item) { return MainController::propsInfo->PropsIndex(item); }
};

TEST_F(Customisation, WhatIsEquippedIsThereOnTheNextTrip) {
  open(wap7);
  equipOption(skinScreen, 1);
  EXPECT_EQ(toastText(), "SKIN EQUIPPED: <b>WAP 7  NEW YEAR</b> IS READY TO USE");
  runSeconds(1);
  for (int option : {0, 1})
    EXPECT_EQ(options().individualOptionsBtns[option]->bulited->alpha, option) << "the tick of " << option;
  equipOption(hornScreen, 2);
  EXPECT_EQ(toastText(), "HORN EQUIPPED: <b>THREE-CHIME</b> IS FITTED");
  EXPECT_EQ(options().hornCustomizationScreen->engineImage->texture,
            MainController::engineInfo->GetSkinIconThumbnail(wap7, 2))
      << "undressed again";
  customise(propsScreen);
  EXPECT_EQ(saved(wap7).propsSelection, prop(PropsItems::Biscuit)) << "every desk has them";
  EXPECT_TRUE(details().status->isActive()) << "and the tab says so";
  equipOption(propsScreen, prop(PropsItems::Banana));
  EXPECT_EQ(toastText(), "PROP EQUIPPED: <b>BANANA</b> IS PLACED IN THE CABIN");
  selectOption(prop(PropsItems::Coffee));  // only looked at
  customise(skinScreen);
  customise(propsScreen);
  EXPECT_TRUE(details().status->isActive());
  goBack();
  goBack();
  openTrain(blueCoach);
  equipOption(skinScreen, 1);
  EXPECT_FALSE(options().customizeOptionsBtns[1]->interactable);
  finishWriting();
  trip.game.kill();

  ASSERT_TRUE(trip.start({.coach = TrainCoach::ICF_Blue}));
  runSeconds(1);
  const TrainData& train = *Game::player->find<TrainData>();
  const CompartmentData& engine = *train.engine->trainModel[0];
  EXPECT_TRUE(isFestive(engine.object()));
  for (const Ref<CompartmentData>& coach : train.currentCoach->trainModel)
    EXPECT_TRUE(isFestive(coach->object())) << coach->object().name();
  ASSERT_EQ(engine.trainElements->propsPoint->childCount(), 1);
  EXPECT_TRUE(engine.trainElements->propsPoint->child(0)->name().starts_with("Banana"));
  EXPECT_EQ(engine.object().findBelow<TrainSoundManager>()->hornSoundInfo.hornSoundInfo[0].soundClip->path,
            "sounds/train/horn_chord_start.ogg");
}

TEST_F(Customisation, ASkinThatIsOnlyTriedComesOffAgain) {
  const int repainted = 108;  // its model has a Livery
  open(repainted);
  customise(skinScreen);
  EXPECT_FALSE(isReachable(details().equip->object()));
  selectOption(1);
  EXPECT_TRUE(isFestive(*turntable().menuObjInst));
  EXPECT_FALSE(details().gemsValue->object().isActiveInScene()) << "nothing is for sale";
  goBack();
  EXPECT_FALSE(isFestive(*turntable().menuObjInst));

  runSeconds(0.6f);
  equipOption(skinScreen, 1);
  goBack();
  EXPECT_TRUE(isFestive(*turntable().menuObjInst));

  preferences::set("SelectedTexture" + text(repainted), 7);
  runSeconds(0.6f);
  customise(skinScreen);
  EXPECT_EQ(saved(repainted).builderSkinSelection, 0) << "record and preference disagreed";
}

TEST_F(Customisation, ALostPreferencesFileUndressesNoTrainAndIsTold) {
  open(wap7);
  equipOption(skinScreen, 1);
  equipOption(hornScreen, 2);
  equipOption(propsScreen, prop(PropsItems::Banana));
  trip.game.leave();
  std::filesystem::remove(trip.game.install.folder + "/preferences.json");
  trip.game.install.restart();
  ASSERT_TRUE(trip.game.startAtMenu());
  runSeconds(0.5f);
  EXPECT_EQ(AlertWindow::_instance->title->text, "Some settings were lost");
  pressBack();
  runSeconds(0.5f);
  openGarage();
  openTrain(wap7);
  for (CustomizeEnu tab : {skinScreen, hornScreen, propsScreen}) customise(tab);
  EXPECT_EQ(saved(wap7).builderSkinSelection, 1);
  EXPECT_EQ(saved(wap7).hornSelection, 2);
  EXPECT_EQ(saved(wap7).propsSelection, prop(PropsItems::Banana));
}

TEST_F(Customisation, AHornSoundsWhileItsButtonIsHeld) {
  open(wap7);
  customise(hornScreen);
  selectOption(1);
  const SoundSource& horn = *options().audioSource;
  const Vector3 button = details().preview->object().find<Rectangle>()->centre();
  auto soundAfter = [&](float seconds) {
    runSeconds(seconds);
    return horn.isPlaying() ? horn.clip->path : "";
  };
  pressTouch(0, {button.x, button.y});
  EXPECT_EQ(soundAfter(0.4f), "sounds/train/horn_both_start.ogg");
  EXPECT_EQ(soundAfter(0.3f), "sounds/train/horn_both_middle.ogg");
  EXPECT_EQ(soundAfter(5), "sounds/train/horn_both_middle.ogg");
  releaseTouch(0);
  EXPECT_EQ(soundAfter(0.1f), "sounds/train/horn_both_end.ogg");
  EXPECT_EQ(soundAfter(3), "");

  selectOption(3);  // the twin horns have no sound of their own
  pressTouch(0, {button.x, button.y});
  EXPECT_NE(soundAfter(1), "");
  goBack();
  EXPECT_EQ(soundAfter(0.1f), "") << "the finger is still down";
  releaseTouch(0);
}

TEST_F(Customisation, AKillWhileEquippingNeverPartsRecordAndPreferences) {
  struct Case {
    CustomizeEnu tab;
    std::string key;
    int CustomizationSelection::*choice;
  };
  for (const auto& [tab, key, choice] :
       {Case{skinScreen, "SelectedTexture102", &CustomizationSelection::builderSkinSelection},
        {hornScreen, "SelectedHorn102", &CustomizationSelection::hornSelection},
        {propsScreen, "SelectedProps102", &CustomizationSelection::propsSelection}})
    for (const int frames : {0, 1, 3}) {
      open(wap7);
      customise(tab);
      selectOption(saved(wap7).*choice == 0 ? 1 : 0);
      finishWriting();
      details().equip->click();
      for (int frame = 0; frame < frames; ++frame) runFrame();
      trip.game.kill();
      ASSERT_TRUE(trip.game.startAtMenu());
      EXPECT_EQ(preferences::getInt(key), saved(wap7).*choice) << key << " after " << frames;
      trip.game.kill();
    }
}

}  // namespace
