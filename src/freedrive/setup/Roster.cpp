/*
 * Builds the lists of engines and coaches from their catalogues, leaving out what is not offered,
 * and picks entries from them. Each entry remembers its catalogue position, and lookups go by that
 * and not by its place in the list. A position that is missing or not owned leads to the standard
 * entry, and a missing standard entry leads to the first.
 */
#include "freedrive/setup/Roster.h"

#include "content/AssetBundleClass.h"
#include "content/CoachInfo.h"
#include "content/EngineInfo.h"
#include "core/records/BuilderData.h"
#include "core/start/MainController.h"
#include "core/texts/Amounts.h"
#include "platform/text/Unicode.h"
#include "ui/ScreenTools.h"

using namespace screens;

namespace {

constexpr int standardEngine = 1, standardCoach = 4;

// A package that is not built in brings its template when it is fetched.
bool isOffered(AvailableState state, const AssetBundleClass& package) {
  if (state != AvailableState::available) return false;
  // A built-in package passes without a look at its files; any other needs a template that can be
  // read.
  return package.downloadState != DownloadState::built_in ||
         readAssetBytes("templates/" + package.local_link + ".json");
}

}  // namespace

Roster Roster::engines() {
  EngineInfo& catalogue = *MainController::engineInfo;
  Roster roster;
  roster.standardPosition = standardEngine;
  for (int i = 0; i < catalogue.engineClass.count(); ++i) {
    const EngineClass& engine = *catalogue.engineClass[i];
    // Skipping makes places and positions differ: if position 1 is not offered, position 2 is the
    // second entry. That is why i is stored.
    if (!isOffered(engine._availableState, *engine._engineAssetBundleClass)) continue;
    int id = engine._engineAssetBundleClass->id;
    std::string topSpeed = amounts::speed(engine.GetSpecTotalValue(SpecType::TopSpeed));
    roster.entries.add({i, id, translated(replaced(engine.nameValue, "_", " ")), topSpeed, catalogue.GetThumbnail(id)});
  }
  return roster;
}

Roster Roster::coaches() {
  CoachInfo& catalogue = *MainController::coachInfo;
  Roster roster;
  roster.standardPosition = standardCoach;
  for (int i = 0; i < catalogue.coachClass.count(); ++i) {
    const CoachClass& coach = *catalogue.coachClass[i];
    if (!isOffered(coach._availableState, *coach._coachAssetBundleClass)) continue;
    int id = coach._coachAssetBundleClass->id;
    roster.entries.add({i, id, upperCase(translated(replaced(coach.nameValue, "_", " "))),
                        translated(nameOf(coach.coachType)), catalogue.GetThumbnail(id)});
  }
  return roster;
}

int Roster::coachToCouple() {
  CoachInfo& catalogue = *MainController::coachInfo;
  // The roster is a temporary, so the id is copied out within this statement; a reference to the
  // entry would not outlive it.
  return coaches().ownedOrStandard(catalogue.GetCoachClassIndex(catalogue.GetAvailableCoachClass())).id;
}

const RosterEntry* Roster::find(int position) const {
  // The pointer leads into entries, so it holds only as long as the roster lives and its list is
  // unchanged.
  auto entry = std::ranges::find(entries, position, &RosterEntry::position);
  return entry == entries.end() ? nullptr : &*entry;
}

const RosterEntry& Roster::ownedOrStandard(int position) const {
  const RosterEntry* entry = find(position);
  return entry && MainController::builderData->IsCheckBoughtRequirement(entry->id) ? *entry : standard();
}

const RosterEntry& Roster::standard() const {
  const RosterEntry* entry = find(standardPosition);
  // The fallback needs at least one entry in the roster.
  return entry ? *entry : entries.front();
}
