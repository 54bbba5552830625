// The registry of permits, which unlock content and features.
#pragma once

#include "store/Permit.h"

// stand-in: purchases and the filters of the permit screens come with the store
class PermitController : public Component {
 public:
  static inline Ref<PermitController> instance;
  List<Ref<Permit>> permits;  // in the order in which they started, whatever their state
  Shared<StoredPermitData> storedPermitData = Shared<StoredPermitData>::make();

  Ref<Permit> GetPermit(int permitId) const;  // none for an unknown id
  List<Ref<Permit>> getPermitsByCategory(PermitCategory category) const;

  // Marks the saved entries of all free permits as purchased. Called whenever the main menu opens.
  void PermitCheckStatus();
  void PermitSerialize();
  void PermitDeserialize();

  DESCRIBED(PermitController)

 protected:
  void onCreated() override;
};
