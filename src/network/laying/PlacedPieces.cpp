#include "network/laying/PlacedPieces.h"

#include "platform/drawing/Display.h"
#include "platform/drawing/StaticInstances.h"

DESCRIPTION(PlacedPieces, Component, piece, places, headings)

void PlacedPieces::onCreated() {
  if (!Display::isOpen()) return;  // nobody would see it
  List<StaticInstances::Placement> copies;
  for (int i = 0; i < places.count(); ++i)
    copies.add({object().world() * Matrix::of(places[i], rotationOf({0, headings[i], 0}), {1, 1, 1})});
  object().add<StaticInstances>()->add(piece, std::move(copies));
}
