// Everybody's turn of walking: surfaces are built, ways found, crowds moved. Only for this folder.
#pragma once

#include "platform/space/WalkGround.h"
#include "platform/space/Walker.h"

namespace platform {

class Walking {
 public:
  static Walking& all();

  void add(WalkSurface& surface);
  void remove(WalkSurface& surface);
  void build(WalkSurface& surface);
  void add(WalkLink& link);
  void remove(WalkLink& link);
  void add(Walker& walker);
  void remove(Walker& walker);

  void step();

  // Puts the walker onto the ground where its object is, if there is any.
  void enter(Walker& walker);
  void stop(Walker& walker);
  WalkPath pathTo(const Walker& walker, Vector3 point);

 private:
  // A place on a surface.
  struct Spot : WalkGround::Spot {
    WalkSurface* surface = nullptr;
    bool joins(const Spot& other) const { return surface && surface == other.surface && island == other.island; }
  };
  struct LinkEnds {
    WalkLink* link;
    Spot from, to;
  };
  // What comes first on a way: a link, from its second point to its first when `back`, or the goal itself.
  struct FirstStep {
    WalkLink* link = nullptr;
    bool back = false;
  };

  void buildSurfaces();
  void clear(WalkSurface& surface);
  std::optional<Spot> spotAt(Vector3 point, Vector3 reach, const WalkSurface* only = nullptr);
  const std::vector<LinkEnds>& linkEnds();
  std::optional<FirstStep> wayBetween(const Spot& start, const Spot& goal);

  void leave(Walker& walker);
  void prepare(Walker& walker);
  void findWay(Walker& walker);
  void follow(Walker& walker, float seconds);
  void walk(Walker& walker, float seconds);
  void cross(Walker& walker, float seconds);
  bool hasCome(Walker& walker, float enough, float seconds);
  void moveTo(Walker& walker, Vector3 position, Vector3 heading, float seconds);

  List<WalkSurface*> surfaces_, waiting_;  // those that wait to be built, in order
  List<WalkLink*> links_;
  List<Walker*> walkers_;
  std::vector<LinkEnds> linkEnds_;
  std::uint64_t linkEndsState_ = 0;  // what they were found for
  int grounds_ = 1;                  // rises whenever surfaces or links come or go: who stands beside them looks again
};

}  // namespace platform
