/*
 * Draws a piece by weight, then turns the wheel to an angle within that piece. Init derives the
 * angles and the running weights and has to come before Spin, which uses both. Spin settles the
 * result and raises the start event before the wheel moves; turn only animates and ticks, and
 * endSpin reports the same piece and drops the listeners.
 */
#include "store/wheel/Rondel.h"

#include "platform/interface/Image.h"
#include "platform/interface/Label.h"
#include "platform/motion/Tween.h"
#include "presentation/sound/TripVolumes.h"

namespace Brivel::RondelUI {

RECORD_DESCRIPTION(WheelPiece, Icon, Label, types, Amount, Chance)
DESCRIPTION(Rondel, Component, wheelCircle, wheelPieces, _transform, audioSource, tickAudioClip, volume, pitch,
            spinDuration)

void Rondel::Init() {
  pieceAngle = static_cast<float>(360 / std::max(wheelPieces.count(), 1));
  halfPieceAngle = pieceAngle / 2;
  // Keeps the stop away from the edges: with 8 pieces it lies at most 16.875 degrees from the
  // middle, where the edge is at 22.5.
  halfPieceAngleWithPaddings = 0.75f * halfPieceAngle;
  CalculateWeightsAndIndices();
  SetupAudio();
}

void Rondel::CalculateWeightsAndIndices() {
  accumulatedWeight = 0;
  nonZeroChancesIndices.clear();
  for (int i = 0; i < wheelPieces.count(); ++i) {
    WheelPiece& piece = wheelPieces[i];
    // Chances of 10, 0 and 30 give weights of 10, 10 and 40. A draw of 25 then falls to the third
    // piece.
    piece._weight = accumulatedWeight += piece.Chance;
    piece.Index = i;
    if (piece.Chance > 0) nonZeroChancesIndices.add(i);
  }
}

void Rondel::SetupAudio() {
  audioSource->clip = tickAudioClip;
  audioSource->volume = volume * musicSlider();
  audioSource->pitch = pitch;
}

void Rondel::DrawPiece(int index) {
  const WheelPiece& piece = wheelPieces[index];
  Ref<SceneObject> amount = _transform[index]->children()[0];
  amount->find<platform::Label>()->text = text(piece.Amount);
  amount->setActive(piece.Amount > 0);
  _transform[index]->find<Image>()->texture = piece.Icon;
}

int Rondel::GetRandomPieceIndex() const {
  const double drawn = rng().real() * accumulatedWeight;
  // The test for a zero chance matters for a draw of exactly 0, which a leading piece of weight 0
  // would otherwise win.
  for (const WheelPiece& piece : wheelPieces)
    if (piece._weight >= drawn && piece.Chance != 0) return piece.Index;
  return 0;
}

void Rondel::OnSpinStart(Component* owner, std::function<void(const WheelPiece&)> action) {
  onSpinStartEvent.add(owner, std::move(action));
}

void Rondel::OnSpinEnd(Component* owner, std::function<void(const WheelPiece&)> action) {
  onSpinEndEvent.add(owner, std::move(action));
}

void Rondel::Spin() {
  if (_isSpinning) return;
  _isSpinning = true;
  int index = GetRandomPieceIndex();
  // Index 0 may be just the fallback of the draw; if that piece has no chance, one of those that
  // had a chance at Init is picked evenly.
  if (wheelPieces[index].Chance == 0 && !nonZeroChancesIndices.empty()) index = rng().pick(nonZeroChancesIndices);
  onSpinStartEvent.raise(WheelPiece(wheelPieces[index]));

  const float stop =
      pieceAngle * static_cast<float>(index) + rng().real(-halfPieceAngleWithPaddings, halfPieceAngleWithPaddings);
  prevAngle = std::fmod(wheelCircle->angles().z, 360.f);  // without the turns of the last spin
  isIndicatorOnTheLine = false;
  // The 720 degrees per second have to add up to whole turns, or the wheel stops on another piece.
  // At 8 seconds they make 16 turns; spinDuration should stay a multiple of 0.5.
  tweenValue(prevAngle, stop - 720 * spinDuration, spinDuration, this, &Rondel::turn,
             {.ease = Ease::inOutQuart, .then = {this, [this, index] { endSpin(index); }}});
}

void Rondel::turn(float angle) {
  wheelCircle->setAngles({0, 0, angle});
  // Each half piece passed flips the flag and only every second one ticks, so there is one tick
  // per piece: every 45 degrees with 8 pieces.
  if (std::abs(angle - prevAngle) < halfPieceAngle) return;
  if (isIndicatorOnTheLine) audioSource->play();
  prevAngle = angle;
  isIndicatorOnTheLine = !isIndicatorOnTheLine;
}

void Rondel::endSpin(int index) {
  _isSpinning = false;
  onSpinEndEvent.raise(WheelPiece(wheelPieces[index]));
  // Dropped after the end event, so a listener added from within an end handler is lost as well.
  onSpinStartEvent.removeAll();
  onSpinEndEvent.removeAll();
}

}  // namespace Brivel::RondelUI
