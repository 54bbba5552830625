// The navigation system: builds meshes, finds paths and updates crowds. Internal to this folder.
#pragma once

#include "platform/space/NavAgent.h"
#include "platform/space/NavMesh.h"

namespace platform {

class Navigation {
 public:
  static Navigation& all();

  void add(NavSurface& surface);
  void remove(NavSurface& surface);
  void build(NavSurface& surface);
  void add(NavLink& link);
  void remove(NavLink& link);
  void add(NavAgent& agent);
  void remove(NavAgent& agent);

  void step();

  // Puts the agent on the surface under its object, if there is one.
  void enter(NavAgent& agent);
  void stop(NavAgent& agent);
  NavPathStatus pathTo(const NavAgent& agent, Vector3 point);

 private:
  // A place on a surface.
  struct Spot : NavMesh::Spot {
    NavSurface* surface = nullptr;
    bool joins(const Spot& other) const { return surface && surface == other.surface && island == other.island; }
  };
  struct LinkEnds {
    NavLink* link;
    Spot from, to;
  };
  // A path's first link (crossed from `to` to `from` if `back`), or null if the goal is on the same island.
  struct FirstStep {
    NavLink* link = nullptr;
    bool back = false;
  };

  void buildSurfaces();
  void clear(NavSurface& surface);
  std::optional<Spot> spotAt(Vector3 point, Vector3 reach, const NavSurface* only = nullptr);
  const std::vector<LinkEnds>& linkEnds();
  std::optional<FirstStep> routeBetween(const Spot& start, const Spot& goal);

  void leave(NavAgent& agent);
  void prepare(NavAgent& agent);
  void requestPath(NavAgent& agent);
  void follow(NavAgent& agent, float seconds);
  void walk(NavAgent& agent, float seconds);
  void cross(NavAgent& agent, float seconds);
  bool hasArrived(NavAgent& agent, float enough, float seconds);
  void moveTo(NavAgent& agent, Vector3 position, Vector3 heading, float seconds);

  List<NavSurface*> surfaces_, waiting_;  // waiting_: the build queue
  List<NavLink*> links_;
  List<NavAgent*> agents_;
  std::vector<LinkEnds> linkEnds_;
  std::uint64_t linkEndsState_ = 0;  // the state that linkEnds_ was computed for
  int version_ = 1;                  // incremented when surfaces or links change; agents off the mesh then search again
};

}  // namespace platform
