// Servicing an engine for coins. At the first price step a percent costs 60.
#include <gtest/gtest.h>

#include "garage/GarageMenus.h"
#include "platform/services/Files.h"
#include "services/SubstitutePhone.h"
#include "ui/widgets/ProgressBar.h"

namespace {

struct Servicing : SubstitutePhone, GarageMenus {
  void openWorn(float condition, int wallet) {
    ASSERT_TRUE(game.startAtMenu());
    runSeconds(0.5f);
    wear(wap7, condition);
    setCoins(wallet);
    openGarage();
    openTrain(wap7);
  }
  static Button& confirm() { return *AlertWindow::_instance->confirm->mainButton; }
  static float condition() { return garage::conditionOf(train(wap7)); }
};

TEST_F(Servicing, TakesThePriceThatItShows) {
  openWorn(17.5f, 83 * 60 - 1);
  const TrainSpecificationDisplayClass& speed = *panel().trainSpecDisplay[0];
  EXPECT_EQ(panel().servicing->label->text, "4980");
  EXPECT_TRUE(panel().critical->isActive());
  EXPECT_LT(speed.fillIndication->fillImage->fill, speed.bottomEngineIcon->fillImage->fill);
  tap(panel().servicing);
  EXPECT_EQ(AlertWindow::_instance->title->text, "INSUFFICIENT CASH");
  goBack();

  setCoins(83 * 60);
  tap(panel().servicing);
  EXPECT_EQ(AlertWindow::_instance->title->text, "SERVICING");
  EXPECT_NE(AlertWindow::_instance->description->text.find("4980"), std::string::npos);
  tap(AlertWindow::_instance->cancel);
  EXPECT_EQ(condition(), 17.5f);
  tap(panel().servicing);
  tap(AlertWindow::_instance->confirm);
  runSeconds(0.6f);
  EXPECT_EQ(coins(), 0);
  EXPECT_EQ(condition(), 100);
  EXPECT_EQ(toastText(), "SERVICED SUCCESSFULLY: <b>WAP 7</b> IS FULLY SERVICED");
  EXPECT_FALSE(panel().critical->isActive() || isReachable(panel().servicing->object()));
  EXPECT_EQ(speed.engineSpecValue->text, "140");
  EXPECT_FLOAT_EQ(speed.fillIndication->fillImage->fill, 140 / 180.0f);

  overlay().itemUnlockCard->header->text = "";
  MainController::playerDetails->CreditCoinSystem(10, true, false, true);
  runSeconds(1.5f);
  EXPECT_EQ(overlay().itemUnlockCard->header->text, "") << "not everything that the wallet counts is a service";
}

TEST_F(Servicing, ImpatientTapsPayOnceAndForTheRightEngine) {
  openWorn(90, 5000);
  wear(wap4, 50);
  analytics->take("gameplay");
  tap(panel().servicing);
  confirm().click();
  confirm().click();
  panel().servicing->mainButton->click();
  garage::screen().onBackButtonPressed();
  runSeconds(0.05f);
  panel().OnNextClicked();  // while the coins are still counted
  waitForModel();
  runSeconds(0.3f);
  EXPECT_EQ(coins(), 4400);
  EXPECT_EQ(turntable().id, wap4);
  EXPECT_EQ(toastText(), "SERVICED SUCCESSFULLY: <b>WAP 7</b> IS FULLY SERVICED");
  EXPECT_TRUE(isReachable(panel().servicing->object())) << "the next engine is still worn";
  const List<std::string> events = analytics->take("gameplay");
  ASSERT_EQ(events.count(), 1);
  for (const char* word : {"600", "EngineServicing", "WAP_7"})
    EXPECT_NE(events[0].find(word), events[0].npos) << events[0];
}

TEST_F(Servicing, AKillInAnyFrameLeavesBothCoinsAndConditionOrNeither) {
  for (int frames = 0; frames <= 20; frames += frames < 4 ? 1 : 4) {
    openWorn(90, 5000);
    tap(panel().servicing);
    finishWriting();
    confirm().click();
    for (int frame = 0; frame < frames; ++frame) runFrame();
    if (frames == 20) finishWriting();
    game.kill();
    ASSERT_TRUE(game.startAtMenu());
    EXPECT_EQ(coins(), condition() == 100 ? 4400 : 5000) << frames;
    EXPECT_TRUE(condition() == 100 || (condition() == 90 && frames < 20)) << frames;
    game.kill();
  }
}

}  // namespace
