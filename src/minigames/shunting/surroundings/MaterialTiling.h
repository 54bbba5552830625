// Scrolls a shared material's texture while it is enabled: the moving stripes of the stop points.
#pragma once

#include "platform/drawing/Material.h"
#include "platform/platform.h"

namespace shunting {

class MaterialTiling : public Component {
 public:
  Asset<Material> _material;
  float _tilingSpeed = 1;  // texture widths per second
  bool _isTilingX = true, _isTilingY = false;

  DESCRIBED(MaterialTiling)

 protected:
  void onEnabled() override { _material->setOffset({}); }
  void onFrame() override;
  void onDisabled() override { _material->setOffset({}); }
};

}  // namespace shunting
