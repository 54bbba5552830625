#include "minigames/shunting/surroundings/MaterialTiling.h"

namespace shunting {

DESCRIPTION(MaterialTiling, Component, _material, _tilingSpeed, _isTilingX, _isTilingY)

void MaterialTiling::onFrame() {
  const float step = _tilingSpeed * frameTime();
  _material->setOffset(_material->offset() + Vector2{_isTilingX ? step : 0, _isTilingY ? step : 0});
}

}  // namespace shunting
