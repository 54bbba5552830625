// Fetches the announcement of the next update from the web when it starts. The game does not use it.
//
// The feed is plain text. Entries are separated by ";" and their fields by "|": "ID:1|NAME:Monsoon|Feature:Floods".
#pragma once

#include "platform/platform.h"

struct ComingSoonData {
  std::string name, id, version, feature, releasingDate, credits, upcomingVersion;
};

class ComingSoonFeature : public Component {
 public:
  std::string address;                               // empty: the feed named in the settings
  int game_id = 0;                                   // index of this game's entry
  List<std::string> details;                         // all entries of the feed
  Event<const ComingSoonData&> comingSoonDataEvent;  // not raised if the fetch fails or the entry is missing

  // The value that follows the key `index` in an entry; empty if the key is missing.
  static std::string getDataValue(const std::string& data, const std::string& index);

  DESCRIBED(ComingSoonFeature)

 protected:
  void onStart() override { start(fetch()); }

 private:
  Sequence fetch();
};
