/*
 * Turns events of play into named reports for the phone's analytics. The methods that report go
 * through one helper, which drops an event while the gameplay analytics is not started; nothing is
 * kept for later.
 */
#include "services/GameplayAnalyticsService.h"

#include "content/AllAssetManager.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/start/MainController.h"
#include "platform/services/phone/Phone.h"

DESCRIPTION(GameplayAnalyticsService, Component)

namespace {

void report(const std::string& event, const EventValues& values) {
  // Asked anew for each event, so reports begin as soon as the analytics has started.
  if (phone().analytics->started("gameplay")) phone().analytics->report("gameplay", event, values);
}

}  // namespace

void GameplayAnalyticsService::ResourceEvent(ResourceFlow flow, const std::string& currency, int amount,
                                             const std::string& itemType, const std::string& itemId) {
  report("resource", {{"flow", nameOf(flow)},
                      {"currency", currency},
                      {"amount", text(amount)},
                      {"item type", itemType},
                      {"item id", itemId}});
}

void GameplayAnalyticsService::LogEvents(const std::string& designEvent) { report("design", {{"name", designEvent}}); }

void GameplayAnalyticsService::UnlockVehicle(int packageId) {
  Ref<AssetBundleClass> package = MainController::allAssetManager->GetAssetFromID(packageId);
  // An unknown package reports nothing. For a known one the component on its object decides
  // between engine and coach, and underscores in the name become spaces: "Red_Arrow" is reported
  // as "Red Arrow".
  if (!package) return;
  if (Ref<EngineClass> engine = package->object().find<EngineClass>())
    report("design", {{"garage", "Engine"}, {"name", replaced(engine->nameValue, "_", " ")}});
  if (Ref<CoachClass> coach = package->object().find<CoachClass>())
    report("design", {{"garage", "Coach"}, {"name", replaced(coach->nameValue, "_", " ")}});
}
