// Small samples for trying out the engine layer, and name obfuscation.
#pragma once

#include "ui/ScreenType.h"

class Randomize : public Component {
 public:
  // Shuffles in place.
  static List<Ref<SceneObject>>& Fisher_Yates_CardDeck_Shuffle(List<Ref<SceneObject>>& aList);
  DESCRIBED(Randomize)
};

// Replaces its object's name by a number derived from it.
class ObfuscateObject : public Component {
 public:
  void Obfuscate();
  DESCRIBED(ObfuscateObject)
};

// The same for the text of a label on its object.
class ObfuscateText : public Component {
 public:
  void Obfuscate();
  DESCRIBED(ObfuscateText)
};

class gameDataController : public Component {
 public:
  List<int> data;
  DESCRIBED(gameDataController)

 protected:
  void onStart() override;
};

// Raises its event three seconds after its start, then removes the listeners.
class SubscribedClass : public Component {
 public:
  static inline Event<int> Myevent;
  DESCRIBED(SubscribedClass)

 protected:
  void onStart() override { start(raiseLater()); }

 private:
  Sequence raiseLater();
};

class SubscribingClass : public Component {
 public:
  void EventFired(int a);
  DESCRIBED(SubscribingClass)

 protected:
  void onStart() override;
};

// Empty hooks for developers' experiments.
class AppTunerApi : public Component {
  DESCRIBED(AppTunerApi)
};
class Testing : public Component {
  DESCRIBED(Testing)
};
class TestingMain : public Component {
  DESCRIBED(TestingMain)
};
class NewBehaviourScript : public Component {
  DESCRIBED(NewBehaviourScript)
};
class TimeController : public Component {
  DESCRIBED(TimeController)
};
class SimpleDriveController : public ScreenType {
  DESCRIBED(SimpleDriveController)
};
