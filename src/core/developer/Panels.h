// What developers put into a scene to try something out by itself. They act by keys and buttons of their own; keys need
// allowDeveloperKeys().
#pragma once

#include "content/AssetsManager.h"
#include "events/CommunicationManager.h"
#include "platform/drawing/Camera.h"
#include "platform/interface/Label.h"
#include "platform/services/Calendar.h"
#include "platform/space/Walker.h"
#include "stations/people/PlatformPeople.h"
#include "trip/messages/MessageCard.h"
#include "ui/ScreenType.h"

// Up and down arrow: the date goes on by as many days as have passed since June 2020.
class OrvelDateTimeTest : public Component {
 public:
  DateTime dateTimeNow, dateTime;
  int days = 0;
  DESCRIBED(OrvelDateTimeTest)

 protected:
  void onStart() override;
  void onFrame() override;
};

// Blank: the agent walks to the position.
class NavMeshAgentTesting : public Component {
 public:
  Ref<Walker> agent;
  Ref<SceneObject> position;
  DESCRIBED(NavMeshAgentTesting)

 protected:
  void onFrame() override;
};

// Buttons that fetch, load and delete the packages of the older list.
class WrapperClass : public Component {
 public:
  Ref<AssetsManager> assMan;
  int total_packages = 3;
  float bwidth = 0, offset = 0;  // a button's width, and the gap between two
  DESCRIBED(WrapperClass)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  void showRow(float top, const std::string& before, const std::string& after, void (WrapperClass::*tapped)(int));
  void fetch(int package);
  void load(int package);
  void remove(int package);
  bool isHere(int package) const;
  void awaitResult();
};

class TestEntrainDetrain : public Component {
 public:
  bool doAction = false;
  DESCRIBED(TestEntrainDetrain)

 protected:
  void onFrame() override { doAction = false; }
};

// Down arrow: the platform makes the places of its people again.
class TestingScript : public Component {
 public:
  Ref<PlatformPeople> platform;
  DESCRIBED(TestingScript)

 protected:
  void onFrame() override;
};

// A dial that the arrow keys move.
class Speedometer : public Component {
 public:
  static constexpr float ZERO_SPEED_ANGLE = 230, MAX_SPEED_ANGLE = -20;
  Ref<SceneObject> needleTranform, speedLabelTemplateTransform;
  float speedMax = 200, speed = 0;
  DESCRIBED(Speedometer)

 protected:
  void onCreated() override;
  void onFrame() override;

 private:
  void CreateSpeedLabels();
  float GetSpeedRotation(float value) const;
};

// L: the phrase is said.
class TestPhrase : public Component {
 public:
  Ref<Phrase> phrase;
  DESCRIBED(TestPhrase)

 protected:
  void onFrame() override;
};

// M: a message is shown.
class TestScript : public Component {
 public:
  Message message;
  Ref<MessageCard> card;
  DESCRIBED(TestScript)

 protected:
  void onStart() override;
  void onFrame() override;
};

// The camera on this object draws edges only.
class ShowWireFrame : public Component {
 public:
  bool isInWireframeMode = false;
  Ref<Camera> cam;
  DESCRIBED(ShowWireFrame)

 protected:
  void onStart() override;
  void onFrame() override;
};
