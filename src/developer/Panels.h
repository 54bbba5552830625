// Developer panels, added to a scene to try out one feature. Their keys work only in developer mode.
#pragma once

#include "content/delivery/AssetsManager.h"
#include "events/conversations/CommunicationManager.h"
#include "platform/drawing/Camera.h"
#include "platform/interface/Label.h"
#include "platform/services/Calendar.h"
#include "platform/space/NavAgent.h"
#include "stations/people/PlatformPeople.h"
#include "trip/messages/MessageCard.h"
#include "ui/ScreenType.h"

// Up and down arrow: advances the date by the number of days since June 2020.
class OrvelDateTimeTest : public Component {
 public:
  DateTime dateTimeNow, dateTime;
  int days = 0;
  DESCRIBED(OrvelDateTimeTest)

 protected:
  void onStart() override;
  void onFrame() override;
};

// Space: the agent walks to the position.
class NavMeshAgentTesting : public Component {
 public:
  Ref<NavAgent> agent;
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

// Down arrow: the platform regenerates its people's positions.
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

// L: speaks the phrase.
class TestPhrase : public Component {
 public:
  Ref<Phrase> phrase;
  DESCRIBED(TestPhrase)

 protected:
  void onFrame() override;
};

// M: shows a message.
class TestScript : public Component {
 public:
  Message message;
  Ref<MessageCard> card;
  DESCRIBED(TestScript)

 protected:
  void onStart() override;
  void onFrame() override;
};

// Switches the camera on this object to wireframe.
class ShowWireFrame : public Component {
 public:
  bool isInWireframeMode = false;
  Ref<Camera> cam;
  DESCRIBED(ShowWireFrame)

 protected:
  void onStart() override;
  void onFrame() override;
};
