// The rail network: the stations that the player has opened, and the announcements bought and chosen for each.
#pragma once

#include "core/saves/SavedRecord.h"

class RailNetworkData;

struct AnnouncementData {
  int announcementId = -1;
  bool announcementStatus = false;  // bought for this station
  DESCRIBED_RECORD
};

struct RouteNetworkDataValue {
  int builderId = 0;  // the network station's id
  bool isAvailable = false;
  int announcementSelection = 0;
  List<AnnouncementData> announcementData;
  DESCRIBED_RECORD
};

class RouteNetworkData : public SerializationKestrova {
 public:
  List<Shared<RouteNetworkDataValue>> networkDataValue;

  void SerializedrouteNetworkDataData();
  void DeSerializedrouteNetworkDataData();
  bool isIntact() const { return !networkDataValue.contains(nullptr); }
  // Copies the record's state to the route catalogue, and adds the stations that the record lacks.
  void Init();
  void SaveDataInit();

  Shared<RouteNetworkDataValue> GetRouteNetworkAvailable(int id) const;
  bool IsBought(Ref<RailNetworkData> railNetworkRequirements) const;  // according to the catalogue
  Ref<RailNetworkData> GetRailNetworkData(int id) const;
  void SetBuilderData(Ref<RailNetworkData> routeNetworkRequirementData, bool isAvailable);

  void AnnouncementSelection(int id, int selectionId);
  bool GetAnnouncementStatus(int id, int announcementId) const;
  void BuyAnnouncement(int id, int announcementId);  // the game does not use it
  bool IsAvailableToAdd(int id, const RouteNetworkDataValue& routeNetworkDataValue) const;

  void AddedNewData(Ref<RailNetworkData> routeNetworkRequirementData, bool isAvailable);
  void AddedNewAnnouncementData(RouteNetworkDataValue& routeNetworkDataValue);

  DESCRIBED_RECORD
};
