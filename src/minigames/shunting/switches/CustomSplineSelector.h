// A track switch. Several splines end at its connection; its selected route joins two of them, and a tap selects the
// next route. A unit that arrives on another spline stops there, as at a buffer stop.
//
// Its object also has the SplineConnection, and one trigger that both the units' ends and the player's finger meet.
#pragma once

#include "minigames/shunting/ShuntingVocabulary.h"
#include "platform/motion/Follower.h"

namespace shunting {

class CircleHighlightPlane;
class TrackSwitchHighlightArrow;

// One route through a switch.
struct CustomSplineConnection {
  Ref<Spline> spline1, spline2;

  bool Contains(Ref<Spline> spline) const { return spline == spline1 || spline == spline2; }
  Ref<Spline> GetOtherSplineInCustomConnection(Ref<Spline> spline) const {
    return spline == spline1 ? spline2 : spline1;
  }
  DESCRIBED_RECORD
};

// The routes and their arrows, which the game's switches and the lesson's have in common.
class RailYardSwitch : public BranchChooser, public ClickHandler {
 public:
  const CustomSplineConnection& selectedRoute() const { return _routes[_selectedIndex]; }
  const List<Ref<TrackSwitchHighlightArrow>>& arrows() const { return _trackSwitchHighlightArrows; }

  // Whether a tap changes the route.
  bool IsActive() const { return _isActive; }
  virtual void SetIsActive(bool active) { _isActive = active; }

  Ref<SceneObject> SelectConnectedControlPoint(Ref<Follower> caller, Ref<SplineConnection> connection,
                                               Ref<SceneObject> currentControlPoint) override;
  void onClick(const Press& press) override;

  DESCRIBED(RailYardSwitch)

 protected:
  void onEnabled() override { show(true); }
  void onStart() override { start(open()); }
  void onDisabled() override { show(false); }

  virtual void onOpened() {}  // the arrows are there
  virtual void onTap() = 0;
  void selectNextRoute();

 private:
  Sequence open();
  void show(bool shown);
  void HighLightConnecton();
  void PlaceHighlightArrows(const Spline& spline, int start, int end);
  bool IsConnectionAtStartOfSpline(const Spline& spline) const;

  List<CustomSplineConnection> _routes;

  int _selectedIndex = 0;
  bool _isActive = true;
  List<Ref<TrackSwitchHighlightArrow>> _trackSwitchHighlightArrows;
};

// The game's switch. The manager locks it while a vehicle is near: its arrows turn grey, and a tap blinks the circle
// that has to be cleared.
class CustomSplineSelector : public RailYardSwitch {
 public:
  void SetIsActive(bool active) override;

  DESCRIBED(CustomSplineSelector)

 protected:
  void onOpened() override;
  void onTap() override;

 private:
  void colourArrows();
  Sequence blink();

  Ref<CircleHighlightPlane> _circleHighlightPlane;
  SequenceHandle _blink;
};

}  // namespace shunting
