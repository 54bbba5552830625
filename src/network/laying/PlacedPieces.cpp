/*
 * Keeps the copies of a model in parallel lists and draws them through a StaticInstances that
 * show() builds. show() turns the lists into world matrices once, so clear() edits the lists and
 * then calls it again. The static methods walk the enabled components, which register themselves
 * in all_.
 */
#include "network/laying/PlacedPieces.h"

#include "platform/drawing/Display.h"
#include "platform/drawing/StaticInstances.h"

DESCRIPTION(PlacedPieces, Component, piece, places, headings, scales)

Matrix PlacedPieces::matrixOf(int copy) const {
  // headings needs an entry for every place; scales may be empty, but otherwise needs one for
  // every place too.
  return Matrix::of(places[copy], rotationOf({0, headings[copy], 0}), scales.empty() ? Vector3{1, 1, 1} : scales[copy]);
}

void PlacedPieces::show() {
  if (!Display::isOpen()) return;  // nobody would see it
  List<StaticInstances::Placement> copies;
  for (int i = 0; i < places.count(); ++i) copies.add({object().world() * matrixOf(i)});
  shown_ = object().add<StaticInstances>();
  shown_->add(piece, std::move(copies));
}

List<Matrix> PlacedPieces::copiesOf(const std::string& piece) {
  List<Matrix> copies;
  for (const Ref<PlacedPieces>& pieces : all())
    for (int i = 0; pieces->piece == piece && i < pieces->places.count(); ++i)
      copies.add(pieces->object().world() * pieces->matrixOf(i));
  return copies;
}

void PlacedPieces::clear(const std::string& pieceOrFolder, Vector3 place, float radius) {
  for (const Ref<PlacedPieces>& pieces : all()) {
    if (!pieces->piece.starts_with(pieceOrFolder)) continue;
    const int before = pieces->places.count();
    // Backwards, so that a removal does not shift the copies still to be tested.
    for (int i = before - 1; i >= 0; --i) {
      if (distance(pieces->object().toWorld(pieces->places[i]), place) > radius) continue;
      pieces->places.removeAt(i);
      pieces->headings.removeAt(i);
      if (!pieces->scales.empty()) pieces->scales.removeAt(i);
    }
    if (pieces->places.count() == before) continue;
    // show() adds another StaticInstances, so the old one is switched off, or the removed copies
    // would still be drawn.
    if (pieces->shown_) pieces->shown_->setEnabled(false);
    pieces->show();
  }
}
