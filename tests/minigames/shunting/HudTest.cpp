#include "Complaints.h"
#include "minigames/shunting/YardStage.h"
#include "minigames/shunting/camera/WorldPointUIAnchor.h"
#include "minigames/shunting/hud/RailYardShuntingUI.h"
#include "minigames/shunting/messages/ConversationController.h"

namespace shunting {
namespace {

Vector2 middleOf(const SceneObject& widget) {
  const Vector3 middle = widget.find<Rectangle>()->centre();
  return {middle.x, middle.y};
}

class YardHud : public YardStage {
 protected:
  YardHud() {
    RailYardShuntingUI::OnLeverMoved.add(&hud, [this](float value) { reported.add(value); });
  }

  // Where a finger that took the lever must be to move it by this many percent.
  Vector2 leverMovedBy(float percent) const { return lever + Vector2{0, percent * pixelsPerPercent}; }

  RailYardShuntingUI& hud = *place(R"({ "children": [
    { "name": "view", "base": "shunting/camera" },
    { "name": "hud", "base": "shunting/hud", "components": { "RailYardShuntingUI": { "_camera": "@view/rig/camera" } } }] })")
                                 ->findBelow<RailYardShuntingUI>();
  const Vector2 lever = middleOf(*hud.accelerator);
  const float pixelsPerPercent = static_cast<float>(screenWidth()) / hud.accLeverFactor;
  List<float> reported;
};

TEST_F(YardHud, TheLeverFollowsItsFingerReportsChangesAndSpringsBack) {
  press(onScreen(0.5f, 0.5f));
  moveTo(leverMovedBy(20));
  EXPECT_FALSE(hud.InputFlag()) << "the press was beside the lever";
  release();

  press(lever);
  EXPECT_TRUE(hud.InputFlag());
  for (float percent : {25, 25, 70, 90, -80}) moveTo(leverMovedBy(percent));
  EXPECT_EQ(hud.accelerator->localPosition().y, hud.accLeverStartPos);
  release();
  ASSERT_EQ(reported.count(), 4);
  for (int i = 0; float value : {0.75f, 1.0f, 0.0f, 0.5f}) EXPECT_NEAR(reported[i++], value, 0.001f);
  EXPECT_FALSE(hud.InputFlag());
  EXPECT_EQ(middleOf(*hud.accelerator), lever);

  press(lever);
  moveTo(leverMovedBy(-80));
  EXPECT_EQ(reported.back(), 0) << "the same value as before the release";
  release();
}

TEST_F(YardHud, SwitchedOffItDropsTheLeverAndLetsTapsThroughToTheYard) {
  const List<Ref<SceneObject>> parts{hud.container, hud._timerTextConatiner, &hud._focsuShuntingTrainButton->object(),
                                     &hud.StopPointMarkerAnchor()->object()};
  const CanvasGroup& bars = *hud._cinematicPanelCanvasGroup;
  press(lever);
  moveTo(leverMovedBy(50));
  hud.SetStatus(false, 0);
  moveTo(leverMovedBy(40));
  release();
  EXPECT_EQ(reported, (List<float>{1, 0.5f}));
  EXPECT_FALSE(hud.InputFlag()) << "or the camera would stay locked onto the engine";
  for (const auto& part : parts) EXPECT_FALSE(part->isActive()) << part->name();
  runSeconds(0.3f);
  hud.SetStatus(false, 0);
  EXPECT_EQ(bars.alpha, 1);
  EXPECT_FALSE(widgetAt(onScreen(0.5f, 0.5f)));

  hud.SetStatus(true, 0.5f);
  runSeconds(0.25f);
  EXPECT_NEAR(hud.container->scale().x, 0.5f, 0.05f);
  EXPECT_FALSE(bars.object().isActive());
  for (const auto& part : parts) EXPECT_TRUE(part->isActive()) << part->name();
  reported.clear();
  press(onScreen(0.5f, 0.9f));
  release();
  EXPECT_EQ(reported, List<float>{}) << "a tap in the yard must not drive the engine";
}

TEST_F(YardHud, TheClockDropsFractionsAndBlinksInItsLastTenSeconds) {
  const Color plain = hud._timerText->color, red{1, 0, 0, 1};
  for (auto [time, text, color] : {std::tuple{240.0f, "04:00", plain},
                                   {239.5f, "03:59", plain},
                                   {10.7f, "00:10", plain},
                                   {9.7f, "00:09", red},
                                   {9.5f, "00:09", red},
                                   {9.3f, "00:09", plain},
                                   {-0.01f, "00:00", plain},
                                   {8.9f, "00:08", red}}) {
    hud.SetTime(time);
    EXPECT_EQ(hud._timerText->text, text);
    EXPECT_EQ(hud._timerText->color, color) << time;
  }
  hud.object().setActive(false);  // a pause
  hud.object().setActive(true);
  hud.SetTime(8.2f);
  EXPECT_EQ(hud._timerText->color, plain);
}

TEST_F(YardHud, OutcomeBannersShowForASecondButTheMismatchStays) {
  hud.OnGameWon();
  EXPECT_TRUE(hud._winPanel->isActive());
  hud.OnGameLost();
  runSeconds(0.9f);
  EXPECT_TRUE(hud._lostPanel->isActive());
  EXPECT_FALSE(hud.container->isActive());
  hud.ShowMismatchMessage(0.1f);
  runSeconds(1.5f);
  EXPECT_FALSE(hud._winPanel->isActive() || hud._lostPanel->isActive());
  EXPECT_TRUE(hud._mismatchMessagePanel->isActive());
}

TEST_F(YardHud, WithoutTheYardsCameraItComplains) {
  expectComplaint("Assign the necessary references!");
  place(R"({ "base": "shunting/hud" })");
  EXPECT_TRUE(reported.empty());
}

class YardMessages : public YardStage {
 protected:
  YardMessages() {
    panel.wordDelay = 0.5f;
    panel.sentenceDelay = 0.2f;
    panel.OnCommunicationResponseReceived.add(&panel, [this](int action) { responses.add(action); });
  }
  ~YardMessages() override { texts->destroyNow(); }

  void send(const std::string& name) { panel.SendMessage(phrases->child(name)->find<Phrase>()); }
  // Seconds until the next response.
  double waitForResponse() {
    const double start = gameTime();
    for (const int before = responses.count(); responses.count() == before && gameTime() < start + 20;) runFrame();
    return gameTime() - start;
  }

  const Ref<SceneObject> texts = spawn("texts/texts");
  ConversationController& panel = *place(R"({ "base": "shunting/messages" })")->find<ConversationController>();
  const ConversationSinglePerson& slot = *panel.characterConversation[1];
  const Ref<SceneObject> phrases = place(R"({ "children": [
    { "name": "first", "components": { "Phrase": { "characterName": "station_master", "whoIsTalking": "others", "contents": [
      { "content": [{ "dialogueText": "Mind  that" }], "_phrase": "@second", "response_action": 1 }] } } },
    { "name": "second", "components": { "Phrase": { "characterName": "mom", "whoIsTalking": "others", "rewardItem": "walkie", "contents": [
      { "content": [{ "dialogueText": "One" }], "response_action": 2 },
      { "content": [{ "dialogueText": "Two" }], "response_action": 3 }] } } },
    { "name": "long", "components": { "Phrase": { "whoIsTalking": "others", "contents": [
      { "content": [{ "dialogueText": "a b c d e f" }], "response_action": 4 }] } } },
    { "name": "voiced", "components": { "Phrase": { "whoIsTalking": "others", "contents": [
      { "content": [{ "dialogueText": "Listen", "dialogueAudio": "sounds/station/chime.ogg" }], "response_action": 5 }] } } }] })");
  List<int> responses;
};

TEST_F(YardMessages, AChainIsTypedWordByWordAndReportsOnce) {
  send("first");
  runSeconds(0.75f);
  EXPECT_EQ(trimmed(slot.characterDialogue->text), "Mind") << "the second word is empty";
  EXPECT_EQ(slot.characterDesignation->text, "Yard Master");
  EXPECT_EQ(slot.iconCanvasGroup->alpha, 1);
  runSeconds(0.5f);
  EXPECT_EQ(trimmed(slot.characterDialogue->text), "Mind  that");
  runSeconds(1.5f);
  EXPECT_EQ(trimmed(slot.characterDialogue->text), "One");
  EXPECT_EQ(slot.iconCanvasGroup->alpha, 0) << "an unknown speaker";
  EXPECT_NEAR(2.75 + waitForResponse(), 5 * 0.5 + 3 * (0.5 + 0.2), 0.15);
  runSeconds(1);
  EXPECT_EQ(responses, List<int>{2});
  EXPECT_EQ(panel._cutSceneConversionCanvasGroup->alpha, 0);
  EXPECT_FALSE(widgetAt(middleOf(panel.skipButton->object())));
}

TEST_F(YardMessages, ANewMessageSilencesTheOldOneAndATapHurriesIt) {
  send("first");
  runSeconds(1);
  send("long");
  press(middleOf(panel.skipButton->object()));
  release();
  EXPECT_NEAR(waitForResponse(), 0.5 + 5 / 60.0 + 0.2 + 0.5, 0.1) << "it stays but a moment";
  runSeconds(6);
  EXPECT_EQ(responses, List<int>{4});
}

TEST_F(YardMessages, AVoicedLineLastsAsLongAsItsClip) {
  send("voiced");
  EXPECT_NEAR(waitForResponse(), panel._messageAudio->clip->length() + 0.2, 0.1);
  send("long");
  EXPECT_NEAR(waitForResponse(), 6 * 0.5 + 0.2, 0.15) << "without the pause of a panel that has never spoken";
}

}  // namespace
}  // namespace shunting
