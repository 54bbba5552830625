/*
 * Turns each spline below `along` into a row of model placements and hands them all to one
 * StaticInstances on this object. The work is done once, at creation, so a spline that changes
 * later is not followed.
 */
#include "network/laying/LaidPieces.h"

#include "platform/drawing/Display.h"

DESCRIPTION(LaidPieces, Component, along, piece, pieceLength, height)

namespace {

float heading(Vector3 direction) { return std::atan2(direction.x, direction.z) * toDegrees; }

}  // namespace

void LaidPieces::onCreated() {
  if (!Display::isOpen()) return;  // nobody would see it
  List<StaticInstances::Placement> pieces;
  for (const Ref<Spline>& spline : along->findAllBelow<Spline>()) pieces.addAll(piecesAlong(*spline));
  object().add<StaticInstances>()->add(piece, std::move(pieces));
}

List<StaticInstances::Placement> LaidPieces::piecesAlong(const Spline& spline) const {
  List<StaticInstances::Placement> pieces;
  // Whole pieces only, stretched or squeezed to fill the spline. A length of 105 with pieces of
  // 12.5 gives 8.4, so 8 pieces of 13.125, scaled by 1.05 along z.
  const int count = std::max(1, rounded(spline.length() / pieceLength));
  const float length = spline.length() / static_cast<float>(count);
  for (int i = 0; i < count; ++i) {
    const Spline::Sample start = spline.sampleAt(length * static_cast<float>(i));
    const Vector3 chord = spline.positionAt(length * static_cast<float>(i + 1)) - start.position;
    // The chord deviates from the start's heading by half the bend.
    const float halfBend = std::remainder(heading(chord) - heading(start.direction), 360.0f);
    const float pitch = -std::atan2(chord.y, std::hypot(chord.x, chord.z)) * toDegrees;
    // Less halfBend, the heading is the start's own again; the curvature supplies the rest of the
    // turn. It applies to the unscaled model, hence the division by pieceLength squared.
    pieces.add(
        {.transform = Matrix::of(start.position + Vector3{0, height, 0},
                                 rotationOf({pitch, heading(chord) - halfBend, 0}), {1, 1, length / pieceLength}),
         .curvature = 2 * halfBend * toRadians * length / (pieceLength * pieceLength)});
  }
  return pieces;
}
