// Plays the cables as a finger does.
#pragma once

#include "minigames/wires/WireConnectMiniGame.h"
#include "platform/drawing/Camera.h"

inline Vector2 onScreen(const Component& thing) {
  const Vector3 place = Camera::main()->worldToScreen(thing.object().position());
  return {place.x, place.y};
}

// A quick hand pushes it home and lets go within one frame.
inline void dragOnto(const ConnectedWireMiniGame& end, const WireDestinationMiniGame& socket, bool isQuick = false) {
  const Vector2 from = onScreen(end), to = onScreen(socket);
  pressTouch(0, from);
  runFrame();
  for (int step = isQuick ? 10 : 1; step <= 10; ++step) {
    moveTouch(0, blend(from, to, float(step) / 10));
    if (!isQuick) runFrame();
  }
  releaseTouch(0);
  for (int frame = 0; frame < 40; ++frame) runFrame();
}

// Puts the first loose end of the right colour into the socket.
inline void joinAny(const WireConnectMiniGame& game, int socket) {
  const WireDestinationMiniGame& into = *game.wireDestinations[socket];
  for (const Ref<ConnectedWireMiniGame>& end : game.connectedWires)
    if (!end->isPlaced && end->wireColor == into.color) return dragOnto(*end, into);
}
