// The registry of permits, which unlock content and features.
#pragma once

#include "core/records/StoredPermitData.h"

// stand-in: what saves and the start need of a permit; the permit screens will bring prices, texts and kinds
class Permit : public Component {
 public:
  PermitTag _permitStatus = PermitTag::Free;
  std::string name;
  int permitId = 0;
  int novelty = 0;
  bool IsSerialized = false;
  PermitState state = PermitState::dependent;

  void setState(const PermitSaveData& permitData) {
    if (permitData.state != PermitState::none) state = permitData.state;
    novelty = permitData.novelty;
  }

  DESCRIBED(Permit)

 protected:
  void onStart() override;
};

class PermitController : public Component {
 public:
  static inline Ref<PermitController> instance;
  List<Ref<Permit>> permits;
  Shared<StoredPermitData> storedPermitData = Shared<StoredPermitData>::make();

  Ref<Permit> GetPermit(int permitId) const;
  void PermitSerialize();
  void PermitDeserialize();

  DESCRIBED(PermitController)

 protected:
  void onCreated() override;
};
