// A bridge or tunnel as the coaches hear it: the bounding box of the collider on the same object.
#pragma once

#include "platform/platform.h"
#include "platform/space/Collider.h"

ENUM(Sound_Type, Bridge, Tunnel)

class SoundObjectData : public Component {
 public:
  Sound_Type soundType = Sound_Type::Bridge;
  Ref<Collider> _collid;

  DESCRIBED(SoundObjectData)

 protected:
  void onStart() override { start(Register()); }

 private:
  Sequence Register();
};
