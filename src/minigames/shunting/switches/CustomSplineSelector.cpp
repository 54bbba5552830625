#include "minigames/shunting/switches/CustomSplineSelector.h"

#include "minigames/shunting/RailYardShuntingManager.h"
#include "minigames/shunting/surroundings/AudioManager.h"
#include "minigames/shunting/switches/TrackSwitchHighlightArrow.h"

namespace shunting {

RECORD_DESCRIPTION(CustomSplineConnection, spline1, spline2)
DESCRIPTION(RailYardSwitch, BranchChooser, _routes)
DESCRIPTION(CustomSplineSelector, RailYardSwitch)

namespace {

constexpr Color freeColour{1, 1, 1, 1}, lockedColour{0.5f, 0.5f, 0.5f, 1};
constexpr float circleHeight = 0.5f, blinkTime = 0.5f;
constexpr float longestTap = 0.15f;  // inches of finger travel

void SetHighlightPositionAndRotation(SceneObject& arrow, const Spline& spline, float along) {
  arrow.setPosition(spline.positionAt(along));
  arrow.setRotation(spline.rotationAt(along));
}

}  // namespace

Ref<SceneObject> RailYardSwitch::SelectConnectedControlPoint(Ref<Follower>, Ref<SplineConnection> connection,
                                                             Ref<SceneObject> currentControlPoint) {
  const auto splineOf = [](const Ref<SceneObject>& point) { return point->parent()->find<Spline>(); };
  if (!selectedRoute().Contains(splineOf(currentControlPoint))) return currentControlPoint;
  const Ref<Spline> onward = selectedRoute().GetOtherSplineInCustomConnection(splineOf(currentControlPoint));
  for (const Ref<SceneObject>& point : connection->points)
    if (splineOf(point) == onward) return point;
  return currentControlPoint;
}

// The ground stays under a finger that pans the view, so a pan that begins on a switch also ends on it.
void RailYardSwitch::onClick(const Press& press) {
  if (distance(press.position, press.start) < longestTap * screenDpi()) onTap();
}

void RailYardSwitch::selectNextRoute() {
  _selectedIndex = (_selectedIndex + 1) % _routes.count();
  HighLightConnecton();
  RailYardShuntingManager::instance->AudioManager()->PlayCorrectClickOnTrackChangeSound();
}

// Arrows --------------------------------------------------------------------------------------------------------------

Sequence RailYardSwitch::open() {
  if (_routes.empty()) throw Error(object().path() + ": a switch needs at least one route");
  co_await nextFrame;
  for (int i = 0; i < HIGHLIGHT_ARROWS_PER_CONNECTION; ++i) {
    _trackSwitchHighlightArrows.add(RailYardShuntingManager::instance->CreateTrackSwitchHighlightArrow());
    arrows().back()->shareMaterialOf(*arrows().front());
    arrows().back()->object().setActive(active());
  }
  HighLightConnecton();
  onOpened();
}

void RailYardSwitch::show(bool shown) {
  for (const Ref<TrackSwitchHighlightArrow>& arrow : arrows())
    if (arrow) arrow->object().setActive(shown);
  SetIsActive(shown);
}

void RailYardSwitch::HighLightConnecton() {
  const int count = arrows().count();
  PlaceHighlightArrows(*selectedRoute().spline1, 0, count / 2);
  PlaceHighlightArrows(*selectedRoute().spline2, count / 2, count);
}

// From the switch outward.
void RailYardSwitch::PlaceHighlightArrows(const Spline& spline, int start, int end) {
  const bool fromStart = IsConnectionAtStartOfSpline(spline);
  for (int i = start; i < end; ++i) {
    const float away = static_cast<float>(i - start) * HIGHLIGHT_ARROW_LENGTH;
    SetHighlightPositionAndRotation(arrows()[i]->object(), spline, fromStart ? away : spline.length() - away);
    if (!fromStart) arrows()[i]->object().turn({0, 1, 0}, 180);
  }
}

bool RailYardSwitch::IsConnectionAtStartOfSpline(const Spline& spline) const {
  const auto distanceTo = [&](float fraction) {
    return distance(spline.positionAt(spline.distanceAt(fraction)), object().position());
  };
  return distanceTo(0.01f) < distanceTo(0.99f);
}

// The lock ------------------------------------------------------------------------------------------------------------

void CustomSplineSelector::onOpened() {
  colourArrows();
  _circleHighlightPlane = RailYardShuntingManager::instance->CreateCirleHighlightPlane();
  _circleHighlightPlane->object().setPosition(object().position() + Vector3{0, circleHeight, 0});
}

void CustomSplineSelector::SetIsActive(bool active) {
  if (active == IsActive()) return;
  RailYardSwitch::SetIsActive(active);
  colourArrows();
}

void CustomSplineSelector::colourArrows() {
  for (const Ref<TrackSwitchHighlightArrow>& arrow : arrows())
    if (arrow) arrow->SetColor(IsActive() ? freeColour : lockedColour);
}

void CustomSplineSelector::onTap() {
  if (IsActive()) return selectNextRoute();
  _blink.stop();
  if (_circleHighlightPlane) _blink = start(blink());
  RailYardShuntingManager::instance->AudioManager()->PlayWrongClickOnTrackChangeSound();
}

Sequence CustomSplineSelector::blink() {
  for (const bool shown : {true, false, true}) {
    _circleHighlightPlane->SetIsActive(shown);
    co_await seconds(blinkTime);
  }
  _circleHighlightPlane->SetIsActive(false);
}

}  // namespace shunting
