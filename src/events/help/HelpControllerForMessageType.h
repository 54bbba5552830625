// The tutorial guide's cards. A card types its message on the left or the right of the screen, may lift one part of the
// HUD above a dark backdrop, and holds the train's speed until it closes, 2 s after its last word.
#pragma once

#include "platform/platform.h"

class HelpControllerForMessageType;

ENUM(CharacterSides, Left, Right)
ENUM(HelpDisplayDuration, Constant, Event)

// The card of one side.
class CharacterHelpMechanism : public Component {
 public:
  Ref<Label> helpTitle, helpdescription;
  CharacterSides characterSides = CharacterSides::Left;
  Ref<CanvasGroup> canvasGroup;

  Ref<SceneObject> helpObject;  // the lifted part; may be null
  bool isHelpDone = false;      // the card is up
  bool isShowedMessage = false;

  void Init();
  void ShowHelp(const std::string& title, const std::string& message,
                Ref<SceneObject> lifted);  // replaces what it shows
  void SkipFunc();                         // the first tap hurries the words, the second closes the card
  void StopRoutine();                      // ends the lifted part's pulse
  void CloseHelp();

  DESCRIBED(CharacterHelpMechanism)

 private:
  HelpControllerForMessageType& guide() const;
  void placeSkipButton();
  Sequence showMessage(std::string message);
  Sequence pulse();
  void putBack();

  Ref<SceneObject> previousParent;
  int previousIndex_ = 0;
  SequenceHandle showMessageRoutine, scaleMechanism;
};

class HelpControllerForMessageType : public Component {
 public:
  float wordDelay = 0.25f;  // seconds
  Ref<Button> skipButton;
  Ref<SceneObject> parent;  // the backdrop
  Ref<CanvasGroup> canvasGroup;
  List<Ref<CharacterHelpMechanism>> characterHelpMechanisms;
  Color dark, fade;  // of the backdrop, with and without a lifted part
  bool isSkippedClicked = false;

  void Init();
  void ShowHelp(CharacterSides characterSides, const std::string& title, const std::string& description,
                Ref<SceneObject> helpObject);
  bool IsHelpHappend() const;    // a card is up
  bool IsShowedMessage() const;  // the game does not use it

  DESCRIBED(HelpControllerForMessageType)
};

// The game does not use it.
class HelpData : public Component {
 public:
  std::string header, helpDescription;
  Ref<Rectangle> position;
  HelpDisplayDuration duration = HelpDisplayDuration::Constant;
  Asset<Texture> icon;
  int level = 0;
  float timeScale = 1;

  DESCRIBED(HelpData)
};
