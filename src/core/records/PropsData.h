// The cab props that the player owns.
#pragma once

#include "content/PropsInfo.h"
#include "core/saves/SavedRecord.h"

struct PropsDetails {
  PropsItems propsItems = PropsItems::None;
  bool isClaimed = false;
  DESCRIBED_RECORD
};

class PropsData : public SerializationKestrova {
 public:
  List<PropsDetails> _propsDetails;

  void SerializedPropsData();
  void DeSerializedPropsData();
  // Adds the catalogue's new props, which are at its end.
  void Init();

  bool IsAvailableData(PropsItems propsItems) const;
  bool IsBoughtPropsData(PropsItems propsItems) const { return IsAvailableData(propsItems); }
  void AssignBoughtPropsData(PropsItems propsItems);  // the game does not use it

  DESCRIBED_RECORD
};
