// Splits the game's assets into a slim edition and the packages that it downloads. tools/make-mirror runs it.
//
// A package takes the files that only its catalogue entry leads to. What the game itself or several packages use stays
// in the slim edition, and so does an entry whose own template is used elsewhere. A package's file is named for its
// checksum, so one folder serves every edition that was made into it.
#pragma once

#include "content/delivery/DeliveryList.h"

struct MirrorPlan {
  std::string folder;         // receives mirror/, for a static web server, and game/assets/
  List<std::string> servers;  // the addresses at which mirror/ is served; empty: the mirrors of the settings
  List<int> only;             // the ids to pack; empty: all
};

// Below a server's address; the settings' mirrors end in it too.
inline constexpr const char* contentVersionFolder = "AssetBundles/TarvaloSim/Android/version_17/";

// Returns the slim edition's list. Throws an Error if a file cannot be written, or if game/assets/ exists and is not
// the result of an earlier run.
DeliveryList makeMirror(const MirrorPlan& plan);
