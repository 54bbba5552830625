#include "network/laying/PlacedPieces.h"

#include "platform/drawing/Display.h"
#include "platform/drawing/StaticInstances.h"

DESCRIPTION(PlacedPieces, Component, piece, places, headings, scales)

Matrix PlacedPieces::matrixOf(int copy) const {
  return Matrix::of(places[copy], rotationOf({0, headings[copy], 0}), scales.empty() ? Vector3{1, 1, 1} : scales[copy]);
}

void PlacedPieces::onCreated() {
  if (!Display::isOpen()) return;  // nobody would see it
  List<StaticInstances::Placement> copies;
  for (int i = 0; i < places.count(); ++i) copies.add({object().world() * matrixOf(i)});
  object().add<StaticInstances>()->add(piece, std::move(copies));
}
