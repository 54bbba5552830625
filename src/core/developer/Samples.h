// Small things by which developers try out the engine layer, and names that tell nothing.
#pragma once

#include "ui/ScreenType.h"

class Randomize : public Component {
 public:
  // Shuffles in place.
  static List<Ref<SceneObject>>& Fisher_Yates_CardDeck_Shuffle(List<Ref<SceneObject>>& aList);
  COMPONENT(Randomize, Component)
};

// Renames its object to a number made of its name.
class ObfuscateObject : public Component {
 public:
  void Obfuscate();
  COMPONENT(ObfuscateObject, Component, Obfuscate)
};

// The same for the text of a label on its object.
class ObfuscateText : public Component {
 public:
  void Obfuscate();
  COMPONENT(ObfuscateText, Component, Obfuscate)
};

class gameDataController : public Component {
 public:
  List<int> data;
  COMPONENT(gameDataController, Component)

 protected:
  void onStart() override;
};

// Raises its event three seconds after it started; whoever heard it listens no more.
class SubscribedClass : public Component {
 public:
  static inline Event<int> Myevent;
  COMPONENT(SubscribedClass, Component)

 protected:
  void onStart() override { start(raiseLater()); }

 private:
  Sequence raiseLater();
};

class SubscribingClass : public Component {
 public:
  void EventFired(int a);
  COMPONENT(SubscribingClass, Component)

 protected:
  void onStart() override;
};

// Places for a developer's own trials.
class AppTunerApi : public Component {
  COMPONENT(AppTunerApi, Component)
};
class Testing : public Component {
  COMPONENT(Testing, Component)
};
class TestingMain : public Component {
  COMPONENT(TestingMain, Component)
};
class NewBehaviourScript : public Component {
  COMPONENT(NewBehaviourScript, Component)
};
class TimeController : public Component {
  COMPONENT(TimeController, Component)
};
class SimpleDriveController : public ScreenType {
  COMPONENT(SimpleDriveController, ScreenType)
};
