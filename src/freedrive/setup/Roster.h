// The engines and coaches that free drive offers: those of the catalogues that are available and have a model.
#pragma once

#include "platform/drawing/Texture.h"
#include "platform/platform.h"

struct RosterEntry {
  int position = 0;  // in its catalogue
  int id = 0;        // of its package
  std::string name, caption;
  Asset<Texture> picture;
};

class Roster {
 public:
  static Roster engines();
  static Roster coaches();

  static int coachToCouple();  // the id of one of the player's own coaches, by chance

  List<RosterEntry> entries;  // in catalogue order

  const RosterEntry* find(int position) const;  // none when it is not offered
  // The entry at that position if the player owns it; otherwise the standard one.
  const RosterEntry& ownedOrStandard(int position) const;
  // What every player may drive: a fixed position of the catalogue or, if that is not offered, the first entry.
  const RosterEntry& standard() const;

 private:
  int standardPosition = 0;
};
