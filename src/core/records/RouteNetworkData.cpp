/*
 * Keeps, per station, whether it is available and which announcements are bought and selected.
 * After loading, Init walks through the cities: stored availability goes to the catalogue's
 * stations, while stations and announcement packs new to the save are added to the record. Later
 * changes find their station by id, edit it in place and save the whole record. Init and the
 * lookups in the catalogue depend on MainController's routeInfo.
 */
#include "core/records/RouteNetworkData.h"

#include "content/AnnouncementInfo.h"
#include "core/start/MainController.h"
#include "garage/network/RailNetworkData.h"
#include "network/cities/Routeinfo.h"
#include "ui/Menu.h"
#include "ui/overlay/CommonPop.h"

RECORD_DESCRIPTION(AnnouncementData, announcementId, announcementStatus)
RECORD_DESCRIPTION(RouteNetworkDataValue, builderId, isAvailable, announcementSelection, announcementData)
RECORD_DESCRIPTION(RouteNetworkData, networkDataValue)

namespace {

// The pointer leads into the station's own list and stays usable after the caller's temporary
// Shared is gone, because networkDataValue holds the station too. Do not keep it while
// announcements are being added.
AnnouncementData* findAnnouncement(const Shared<RouteNetworkDataValue>& station, int announcementId) {
  if (!station) return nullptr;
  for (AnnouncementData& announcement : station->announcementData)
    if (announcement.announcementId == announcementId) return &announcement;
  return nullptr;
}

}  // namespace

void RouteNetworkData::SerializedrouteNetworkDataData() {
  saveRecord(MainController::routeNetworkData, SaveGameEnum::NetworkDataTVQ_New);
}

// Loads before the catalogue's stations are added, so that a fresh record never overwrites a save.
void RouteNetworkData::DeSerializedrouteNetworkDataData() {
  // Keeps this object alive until the method ends, even if loading puts another record in its
  // place.
  Shared<RouteNetworkData> before = MainController::routeNetworkData;
  if (loadRecord(MainController::routeNetworkData, SaveGameEnum::NetworkDataTVQ_New) == Found::nothing)
    SerializedrouteNetworkDataData();
  MainController::routeNetworkData->Init();
}

void RouteNetworkData::Init() {
  if (!MainController::routeInfo) return;
  SaveDataInit();
  SerializedrouteNetworkDataData();
}

void RouteNetworkData::SaveDataInit() {
  for (const Ref<CityClass>& city : MainController::routeInfo->cities) {
    Ref<RailNetworkData> station = city->_railNetworkData;
    if (!station) continue;
    // For a known station the save decides: its availability overwrites the catalogue's. Only
    // packs that it does not yet have are added, so earlier purchases remain.
    if (Shared<RouteNetworkDataValue> stored = GetRouteNetworkAvailable(station->id)) {
      station->isAvailable = stored->isAvailable;
      AddedNewAnnouncementData(*stored);
    } else {
      AddedNewData(station, false);
    }
    // This comes after the availability is copied, so the notification is given a station with its
    // stored state. It is left out while there is no pop-up controller.
    if (CommonPop::_commonPopController) overlay().RailNetworkNotification(station);
  }
}

// Returns the stored object itself, so a caller's changes land in the record but still need a
// save. Null entries are passed over.
Shared<RouteNetworkDataValue> RouteNetworkData::GetRouteNetworkAvailable(int id) const {
  for (const Shared<RouteNetworkDataValue>& station : networkDataValue)
    if (station && station->builderId == id) return station;
  return nullptr;
}

bool RouteNetworkData::IsBought(Ref<RailNetworkData> station) const { return station->isAvailable; }

Ref<RailNetworkData> RouteNetworkData::GetRailNetworkData(int id) const {
  for (const Ref<CityClass>& city : MainController::routeInfo->cities)
    if (city->_railNetworkData && city->_railNetworkData->id == id) return city->_railNetworkData;
  return nullptr;
}

// A station that the record does not know yet is added with the given state. The catalogue's flag,
// which IsBought reads, is not changed here.
void RouteNetworkData::SetBuilderData(Ref<RailNetworkData> station, bool isAvailable) {
  if (!station) return;
  if (Shared<RouteNetworkDataValue> stored = GetRouteNetworkAvailable(station->id))
    stored->isAvailable = isAvailable;
  else
    AddedNewData(station, isAvailable);
  SerializedrouteNetworkDataData();
}

void RouteNetworkData::AnnouncementSelection(int id, int selectionId) {
  Shared<RouteNetworkDataValue> stored = GetRouteNetworkAvailable(id);
  if (!stored) return;
  stored->announcementSelection = selectionId;
  SerializedrouteNetworkDataData();
}

// An unknown station and an unknown announcement both give false, the same as one not bought.
bool RouteNetworkData::GetAnnouncementStatus(int id, int announcementId) const {
  AnnouncementData* announcement = findAnnouncement(GetRouteNetworkAvailable(id), announcementId);
  return announcement && announcement->announcementStatus;
}

void RouteNetworkData::BuyAnnouncement(int id, int announcementId) {
  AnnouncementData* announcement = findAnnouncement(GetRouteNetworkAvailable(id), announcementId);
  // With an unknown id nothing changes, so nothing is saved.
  if (!announcement) return;
  announcement->announcementStatus = true;
  SerializedrouteNetworkDataData();
}

bool RouteNetworkData::IsAvailableToAdd(int id, const RouteNetworkDataValue& station) const {
  return std::ranges::any_of(station.announcementData,
                             [&](const AnnouncementData& announcement) { return announcement.announcementId == id; });
}

void RouteNetworkData::AddedNewData(Ref<RailNetworkData> station, bool isAvailable) {
  auto stored = Shared<RouteNetworkDataValue>::make();
  stored->builderId = station->id;
  stored->isAvailable = isAvailable;
  AddedNewAnnouncementData(*stored);
  networkDataValue.add(stored);
}

// Matches packs by id. If the station has packs 1 and 2 and the catalogue lists 1, 2 and 3, only 3
// is added, with the catalogue's isClaimed as its first status. Without announcementInfo the list
// stays as it is, and a later Init can fill it.
void RouteNetworkData::AddedNewAnnouncementData(RouteNetworkDataValue& station) {
  if (!MainController::announcementInfo) return;
  for (const Ref<AnnouncementClass>& entry : MainController::announcementInfo->announcementClass) {
    Ref<AnnouncementRequirementData> pack = entry->object().find<AnnouncementRequirementData>();
    // An entry whose object has no AnnouncementRequirementData is skipped.
    if (pack && !IsAvailableToAdd(pack->id, station)) station.announcementData.add({pack->id, pack->isClaimed});
  }
}
