// A wheel of fortune: picks one of its pieces by weight, and turns until that piece is at the top.
#pragma once

#include "core/records/PlayerData.h"
#include "platform/drawing/Texture.h"
#include "platform/sound/SoundSource.h"

namespace Brivel::RondelUI {

struct WheelPiece {
  Asset<Texture> Icon;
  std::string Label;
  SpinnerRewardItem types = SpinnerRewardItem::None;
  int Amount = 0;
  float Chance = 100;
  int Index = 0;
  double _weight = 0;  // the sum of the chances up to and including this piece, at the last Init
  DESCRIBED_RECORD
};

class Rondel : public Component {
 public:
  Ref<SceneObject> wheelCircle;       // the part that turns
  List<WheelPiece> wheelPieces;       // clockwise from the top
  List<Ref<SceneObject>> _transform;  // each piece's object: its image is the icon, its first child the amount
  Ref<SoundSource> audioSource;
  Asset<SoundClip> tickAudioClip;
  float volume = 0.5f, pitch = 1;
  float spinDuration = 8;  // seconds; it makes two turns in each

  void Init();  // takes the pieces' chances as the weights of the following spins
  void DrawPiece(int index);
  int GetRandomPieceIndex() const;

  void Spin();                                     // does nothing during a spin
  bool IsSpinning() const { return _isSpinning; }  // the game does not use it
  // For the next spin only. Both get the piece that it ends on.
  void OnSpinStart(Component* owner, std::function<void(const WheelPiece&)> action);
  void OnSpinEnd(Component* owner, std::function<void(const WheelPiece&)> action);

  DESCRIBED(Rondel)

 private:
  void CalculateWeightsAndIndices();
  void SetupAudio();
  void turn(float angle);
  void endSpin(int index);

  Event<const WheelPiece&> onSpinStartEvent, onSpinEndEvent;
  bool _isSpinning = false;
  float pieceAngle = 0, halfPieceAngle = 0, halfPieceAngleWithPaddings = 0;  // degrees
  double accumulatedWeight = 0;
  List<int> nonZeroChancesIndices;
  float prevAngle = 0;  // at which the pointer last passed the middle or the edge of a piece
  bool isIndicatorOnTheLine = false;
};

}  // namespace Brivel::RondelUI

// A win, as the counter of winnings takes it.
struct WheelItem {
  Ref<SceneObject> itemObject;
  float dropChance = 1;
  Asset<Texture> itemSprite;
  SpinnerRewardItem itemType = SpinnerRewardItem::Gems;
  int itemValue = 1;
  std::string prefix = "x", affix;
};

// Several wins. The game does not use it.
struct WheelResults {
  std::string output;
  List<WheelItem> itemsWon;
};
