// The destination boards of a unit. The game does not use them.
#pragma once

#include "platform/platform.h"

class NameBoard : public Component {
 public:
  Ref<Label> boardText;
  Ref<Image> expressBoard;

  void SetExpressBoard() {}
  void SetExpressStations();

  DESCRIBED(NameBoard)
};

class BoardData : public Component {
 public:
  List<Ref<NameBoard>> ExpressBoard, StationBoard;

  DESCRIBED(BoardData)
};
