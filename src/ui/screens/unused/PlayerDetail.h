// The parts of a profile editor. The game does not use them.
#pragma once

#include "platform/interface/Image.h"
#include "platform/interface/TextInput.h"
#include "platform/platform.h"

// The values of one profile. Here cityName is a number, unlike the label of the same name in
// CardPlayerCity.
struct PlayerInfo {
  std::string name;
  int city = 0, cityName = 0, thumbnail = 0;
  bool editFinished = false;
  DESCRIBED_RECORD
};

// Holds references to a card's parts and its index, and has no behaviour of its own.
class CardPlayerAvatar : public Component {
 public:
  Ref<Rectangle> cardSize;
  Ref<Image> playerCard, playerAvatar;
  int index = 0;

  DESCRIBED(CardPlayerAvatar)
};

class CardPlayerCity : public Component {
 public:
  Ref<Image> cityCard, cityIcon, stateIcon;
  Ref<Label> cityName;
  int index = 0;

  void OnSelect() {}
  // Opaque white takes any tint off the card, so the picture shows in its own colours.
  void OnDeSelect() { cityCard->color = {1, 1, 1, 1}; }

  DESCRIBED(CardPlayerCity)
};

// Hides its menu when it starts.
class PlayerDetail : public Component {
 public:
  // Colour channels run from 0 to 1, so values on the scale of 255 are divided: 180 becomes about
  // 0.71 and 219 about 0.86.
  static constexpr Color GREEN{180 / 255.0f, 1, 180 / 255.0f, 1}, GREY{219 / 255.0f, 219 / 255.0f, 219 / 255.0f, 1};

  Ref<SceneObject> playerDetailMenu, rewardMenu, bottomMenu;
  Ref<CardPlayerAvatar> avatarSample;
  Ref<CardPlayerCity> citySample;
  Ref<SceneObject> avatarParent, cityParent;
  List<Ref<CardPlayerAvatar>> avatarCards;
  List<Ref<CardPlayerCity>> cityCards;
  Ref<Button> next, back, accept;
  Ref<TextInput> nameInput;
  List<Asset<Texture>> playerIcons;
  Ref<Label> summaryName, summaryCity;
  Ref<Image> summaryImage;
  PlayerInfo playerInfo;
  // The second size is 20 larger in both directions, a ninth more than the first.
  Vector2 normalAvatarSize{180, 180}, selectedAvatarSize{200, 200};
  // Zero is a valid place in a list, so it could not stand for no choice.
  int currentPlayerAvatarIndex = -1, currentPlayerCityIndex = -1;  // -1: none chosen

  DESCRIBED(PlayerDetail)

 protected:
  void onStart() override;
};
