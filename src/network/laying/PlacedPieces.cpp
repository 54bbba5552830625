#include "network/laying/PlacedPieces.h"

#include "platform/drawing/Display.h"

DESCRIPTION(PlacedPieces, Component, piece, places, headings)

void PlacedPieces::onCreated() {
  if (!Display::isOpen()) return;  // nobody would see it
  for (int i = 0; i < places.count(); ++i) {
    Ref<SceneObject> copy = spawn(piece, object());
    if (!copy) return;  // already logged
    copy->setLocalPosition(places[i]);
    copy->setAngles({0, headings[i], 0});
  }
}
