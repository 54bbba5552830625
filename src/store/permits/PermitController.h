// The registry of permits, which unlock content and features. The game's own permits are all free and held from the
// start, so it only looks them up; buying and most of the filters are not used.
#pragma once

#include "store/permits/Permit.h"

class PermitController : public Component {
 public:
  using Permits = List<Ref<Permit>>;
  using PurchaseCompletedDelegate = Event<>;

  static inline Ref<PermitController> instance;
  static inline int currentPermitID = 0;  // the permit that the next change of state applies to

  Permits permits;  // in the order in which they started, whatever their state
  Shared<StoredPermitData> storedPermitData = Shared<StoredPermitData>::make();
  bool isOlderVersion = false;  // paid trains have been given their blueprints in this run
  PurchaseCompletedDelegate purchaseCompleted;

  void addForCatalogues();  // a free permit for each engine, each train of coaches and each open city

  // Looking up --------------------------------------------------------------------------------------------------------
  Ref<Permit> GetPermit(int permitId) const;  // null for an unknown id
  static PermitState GetPermitState(Ref<Permit> permit) { return permit->state; }
  bool IsPurchased(int permitId) const;                 // by the saved entry, not by the live permit
  static bool PurchasePossibility(Ref<Permit> permit);  // the wallet holds its price

  // Filters; each keeps the order -------------------------------------------------------------------------------------
  Permits getPermitsByCategory(PermitCategory category) const;
  static Permits GetPurchase_NotDownloadPermitsByPermit(const Permits& among);

  // Changing states. Only a permit with a saved entry changes.
  void ChangeState(PermitState state);              // of currentPermitID
  void ChangeStateThroughStore(PermitState state);  // the same without saving
  void BuyPermitThroughCareer(int permitId);
  void PermitCheckStatus();  // marks all free permits as purchased; called whenever the main menu opens

  // The saved record --------------------------------------------------------------------------------------------------
  void PermitSerialize();
  void PermitDeserialize();

  // The game does not use these --------------------------------------------------------------------------------------
  Ref<Permit> GetCameraPermitThroughType(CameraPermitType type) const;  // null if there is none
  PermitCategory GetPermitCategory(int permitId) const;                 // Camera for an unknown id
  static bool isDownloadAvailablePermit(Ref<Permit> permit) { return permit->needsDownload(); }
  static bool permitAvailable(Ref<Permit> permit) { return !permit->needsDownload(); }
  static int BaseCreditsDataCredits(float /*price*/) { return 0; }
  Permits getPermiumByCategory(PermitCategory category) const;  // the paid ones
  Permits getPermitsByListofInt(const List<int>& ids) const;
  Permits GetAvailablePermitsByCategory(PermitCategory category) const;     // held, with packages, all on the device
  Permits GetNotAvailablePermitsByCategory(PermitCategory category) const;  // not held; offered by the next level
  Permits GetNotDownloadPermitsByCategory(PermitCategory category) const;   // held, but a package is missing
  static Permits GetPurchased_DownloadPermitsByPermit(const Permits& among);
  static Permits GetPermitUnlockData(const Permits& among);   // state unlocked
  static Permits GetNotPurchasePermit(const Permits& among);  // state dependent
  static Permits RemoveUnWantedPermit(const Permits& trains, Engine_type unwanted);
  void purchaseAll(const Permits& wanted);
  // Raises purchaseCompleted for a free permit that is not held yet; a subscriber completes the purchase.
  void PurchasePermit(Ref<Permit> permit);
  Sequence InitializeData();  // sorts the permits by id, and gives each a saved entry

  DESCRIBED(PermitController)

 protected:
  void onCreated() override;

 private:
  void completePaidTrains();
};
