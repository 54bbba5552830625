// The loads of goods wagons.
#pragma once

#include "content/TradeItem.h"
#include "platform/drawing/MeshRenderer.h"

// One load. Each copy draws its shape and its paint, so that no two wagons look alike.
class PayLoadData : public Component {
 public:
  bool isContainerPayload = false;
  TradeItem tradeItem = TradeItem::None;
  List<Asset<Mesh>> meshRender;
  List<Asset<Texture>> containerTextures;
  Vector3 coachPosition, coachRotation, coachScale{1, 1, 1};  // on the wagon

  DESCRIBED(PayLoadData)

 protected:
  void onStart() override { start(chooseLook()); }

 private:
  Sequence chooseLook();
};

struct PayLoad {
  Ref<PayLoadData> payloadObject;  // a template
  DESCRIBED_RECORD
};

// The loads of a package. Trips read it from the template; the first one placed in a scene lasts for the whole run.
class PayLoadResourceManager : public Component {
 public:
  static inline Ref<PayLoadResourceManager> instance;
  List<PayLoad> payLoads;

  // The loads for one goods train: in 80 of 100 draws containers only, if there are any; otherwise all.
  List<Ref<PayLoadData>> GetPayLoad() const;

  DESCRIBED(PayLoadResourceManager)

 protected:
  void onCreated() override;
};
