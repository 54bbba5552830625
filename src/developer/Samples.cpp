#include "developer/Samples.h"

#include "platform/interface/Label.h"

DESCRIPTION(Randomize, Component)
DESCRIPTION(ObfuscateObject, Component, Obfuscate)
DESCRIPTION(ObfuscateText, Component, Obfuscate)
DESCRIPTION(gameDataController, Component)
DESCRIPTION(SubscribedClass, Component)
DESCRIPTION(SubscribingClass, Component)
DESCRIPTION(AppTunerApi, Component)
DESCRIPTION(Testing, Component)
DESCRIPTION(TestingMain, Component)
DESCRIPTION(NewBehaviourScript, Component)
DESCRIPTION(TimeController, Component)
DESCRIPTION(SimpleDriveController, ScreenType)

namespace {

std::string numberOf(const std::string& name) {
  std::uint32_t hash = 2166136261u;
  for (unsigned char letter : name) hash = (hash ^ letter) * 16777619u;
  return text(static_cast<int>(hash));
}

}  // namespace

List<Ref<SceneObject>>& Randomize::Fisher_Yates_CardDeck_Shuffle(List<Ref<SceneObject>>& aList) {
  rng().shuffle(aList);
  return aList;
}

void ObfuscateObject::Obfuscate() { object().rename(numberOf(object().name())); }

void ObfuscateText::Obfuscate() {
  if (Ref<Label> label = object().find<Label>()) label->text = numberOf(label->text);
}

void gameDataController::onStart() {
  for (int i = 0; i < 10; ++i) data.add(i);
}

Sequence SubscribedClass::raiseLater() {
  co_await seconds(3);
  Myevent.raise(10);
}

void SubscribingClass::onStart() { SubscribedClass::Myevent.add(this, &SubscribingClass::EventFired); }

void SubscribingClass::EventFired(int a) {
  SubscribedClass::Myevent.remove(this, &SubscribingClass::EventFired);
  logNote("event fired\t" + text(a));
}
