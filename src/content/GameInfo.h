// Data holders of the game-information template. No code reads them.
#pragma once

#include "platform/drawing/Texture.h"
#include "platform/platform.h"

class EngineInfo;

class GameInfo : public Component {
 public:
  Ref<EngineInfo> engineInfo;

  DESCRIBED(GameInfo)
};

class ThumbnailInfo : public Component {
 public:
  Asset<Texture> thumbnail;

  DESCRIBED(ThumbnailInfo)
};
