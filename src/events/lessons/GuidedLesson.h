// The first trips of a new player. Emma, the guide, says on her cards what to do next, and lends a hand to whoever does
// not do it. Meanwhile the train is shown from a new side every 10 s, until the player picks a view.
#pragma once

#include "events/EventBaseClass.h"
#include "events/help/HelpControllerForMessageType.h"

class AngleClass;
enum class CameraPermitType : int;
enum class TextTypes : int;

// Per cent; with it a lesson sets off for whoever does not.
inline constexpr float gentleThrottle = 50;

// Lamps, wipers, reverser and gauges wait for the trips after the lessons.
void leaveOutSwitches();

class GuidedLesson : public EventBaseClass {
 public:
  List<CameraPermitType> _availableCamera;  // the views that the lesson changes between; authored
  int newAngleIndex = -1, currentAngle = -1;
  List<Ref<AngleClass>> _tempAngleClass;  // those of them that the trip offers
  SequenceHandle cameraChanged;

  void EndEvent() override;

  Sequence SwitchCamera();
  void GetNewAngle();

  DESCRIBED(GuidedLesson)

 protected:
  // Shows a card. It may lift a part of the HUD over the backdrop.
  static void explain(CharacterSides side, const std::string& text, Ref<SceneObject> lifted = nullptr);
  static Ref<SceneObject> shown(TextTypes type);  // the HUD's part for that value
  static bool isExplaining();
  static void stopExplaining();  // the player has understood
};
