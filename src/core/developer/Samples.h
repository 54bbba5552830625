// Small things by which developers try out the engine layer, and names that tell nothing.
#pragma once

#include "ui/ScreenType.h"

class Randomize : public Component {
 public:
  // Shuffles in place.
  static List<Ref<SceneObject>>& Fisher_Yates_CardDeck_Shuffle(List<Ref<SceneObject>>& aList);
  DESCRIBED(Randomize)
};

// Renames its object to a number made of its name.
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

// Raises its event three seconds after it started; whoever heard it listens no more.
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

// Places for a developer's own trials.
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
