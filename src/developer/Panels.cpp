#include "developer/Panels.h"

#include "platform/interface/DebugButtons.h"
#include "platform/interface/Input.h"
#include "stage/Stage.h"
#include "trip/InputController.h"

using stage::radio;

DESCRIPTION(OrvelDateTimeTest, Component)
DESCRIPTION(NavMeshAgentTesting, Component, agent, position)
DESCRIPTION(WrapperClass, Component, assMan, total_packages)
DESCRIPTION(TestEntrainDetrain, Component, doAction)
DESCRIPTION(TestingScript, Component, platform)
DESCRIPTION(Speedometer, Component)
DESCRIPTION(TestPhrase, Component, phrase)
DESCRIPTION(TestScript, Component, card)
DESCRIPTION(ShowWireFrame, Component)

// Date and walking ----------------------------------------------------------------------------------------------------

void OrvelDateTimeTest::onStart() {
  dateTimeNow = DateTime::now();
  dateTime = DateTime::of(2020, 6, 1, 10, 5, 5);
  days = static_cast<int>((dateTimeNow - dateTime).days());
}

void OrvelDateTimeTest::onFrame() {
  for (Key key : {Key::up, Key::down}) {
    if (!keyWentDown(key)) continue;
    dateTimeNow = dateTimeNow + TimeSpan::ofDays(days);
    logNote(text(dateTimeNow));
  }
}

void NavMeshAgentTesting::onFrame() {
  if (keyWentDown(Key::space)) agent->setDestination(position->position());
}

void TestingScript::onFrame() {
  if (keyWentDown(Key::down)) platform->CreatePointsInPlatform();
}

// Packages ------------------------------------------------------------------------------------------------------------

void WrapperClass::onStart() {
  total_packages = std::clamp(total_packages, 1, 100);  // the screen's width is shared among them
  offset = static_cast<float>(screenWidth() / (total_packages * 30));
  logNote("offset\t" + text(offset));
  bwidth = static_cast<float>(screenWidth() / total_packages) - (offset + offset / static_cast<float>(total_packages));
}

void WrapperClass::onFrame() {
  const int height = screenHeight();
  showRow(static_cast<float>(height / 5), "Asset ", "from web", &WrapperClass::fetch);
  showRow(static_cast<float>(height / 2), "Asset ", "from local", &WrapperClass::load);
  showRow(static_cast<float>(height) / 1.3f, "Delete Asset ", "", &WrapperClass::remove);
  debugLabel({offset, 0, static_cast<float>(screenWidth()), static_cast<float>(height) * 0.03f},
             text(assMan->percentage) + "\nStatus:" + assMan->status);
}

// Tops are measured from the screen's upper edge.
void WrapperClass::showRow(float top, const std::string& before, const std::string& after,
                           void (WrapperClass::*tapped)(int)) {
  const float screen = static_cast<float>(screenHeight()), height = static_cast<float>(screenHeight() / 5);
  for (int k = 0; k < total_packages; ++k) {
    const float left = offset * static_cast<float>(k + 1) + bwidth * static_cast<float>(k);
    if (debugButton({left, screen - top - height, bwidth, height}, before + text(k) + after, assMan->isInitialized))
      (this->*tapped)(k);
  }
}

bool WrapperClass::isHere(int package) const {
  if (assMan->checkIfExists(package) != CheckResult::not_downloaded) return true;
  logNote("Does not exist");
  return false;
}

void WrapperClass::fetch(int package) {
  awaitResult();
  assMan->LoadAsset(package);
}

void WrapperClass::load(int package) {
  if (!isHere(package)) return;
  awaitResult();
  assMan->LoadAssetFromLocal(package);
}

void WrapperClass::remove(int package) {
  if (isHere(package)) assMan->deleteLocalData(package);
}

void WrapperClass::awaitResult() {
  assMan->downloadResultEvent.removeAll(this);
  assMan->downloadResultEvent.add(this, [this](const DownloadResultData& result) {
    assMan->downloadResultEvent.removeAll(this);
    if (result.success) result.asset->copy();
    logNote(result.success ? "download success" : "download failure");
  });
}

// The dial ------------------------------------------------------------------------------------------------------------

void Speedometer::onCreated() {
  needleTranform = object().child("needle");
  speedLabelTemplateTransform = object().child("speedLabelTemplate");
  speedLabelTemplateTransform->setActive(false);
  CreateSpeedLabels();
}

void Speedometer::CreateSpeedLabels() {
  constexpr int labels = 10;
  for (int i = 0; i <= labels; ++i) {
    const float value = static_cast<float>(i) / labels * speedMax;
    Ref<SceneObject> label = speedLabelTemplateTransform->copy(object());
    label->setAngles({0, 0, GetSpeedRotation(value)});
    Ref<SceneObject> number = label->child("speedText");
    number->find<Label>()->text = text(rounded(value));
    number->setRotation({});
    label->setActive(true);
  }
  needleTranform->setSiblingIndex(object().childCount());  // so that it draws over the numbers
}

void Speedometer::onFrame() {
  speed += frameTime() * (keyHeld(Key::up) ? 80.0f : -20.0f);
  if (keyHeld(Key::down)) speed -= frameTime() * 100;
  speed = std::clamp(speed, 0.0f, speedMax);
  needleTranform->setAngles({0, 0, GetSpeedRotation(speed)});
}

float Speedometer::GetSpeedRotation(float value) const {
  return ZERO_SPEED_ANGLE - value / speedMax * (ZERO_SPEED_ANGLE - MAX_SPEED_ANGLE);
}

// Talking -------------------------------------------------------------------------------------------------------------

void TestPhrase::onFrame() {
  if (keyWentDown(Key('l'))) radio().SendPhrase(phrase);
}

void TestScript::onStart() {
  message = {.phrase = "Driving Under Limit",
             .key = "MS_speedLimit",
             .duration = 6,
             .category = categories::speed,
             .polarity = polarities::positive,
             .messageType = MessageCardType::SpecialMessage,
             .flashType = flashType::multiple,
             .score = 25,
             .colorType = ColorType::None,
             .header = "TRIP SCORE"};
}

void TestScript::onFrame() {
  if (keyWentDown(Key('m'))) card->InitiateMessage(message, -1);
}

// Edges ---------------------------------------------------------------------------------------------------------------

void ShowWireFrame::onStart() { cam = object().find<Camera>(); }

void ShowWireFrame::onFrame() {
  isInWireframeMode = cam->wireframe = true;
  cam->background.a = 1;  // no sky
}
