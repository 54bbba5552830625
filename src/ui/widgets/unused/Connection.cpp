/*
 * Draws cubic Bezier curves between pairs of rectangles. CalculateVectors turns each end's
 * settings into a world point and a control point, and drawCurve samples the curve between them
 * into a LineRenderer. A Connection repeats this when the transform of a target changes, while
 * NodeConnection draws once. ConnectionManager keeps the connections in one list, which its static
 * methods search, recolour, sort and clean through existing().
 */
#include "ui/widgets/unused/Connection.h"

#include <numbers>

#include "platform/drawing/LineRenderer.h"

RECORD_DESCRIPTION(ConnectionPoint, color, direction, position, weight)
DESCRIPTION(Connection, Component, target, points, resolution, updateLine, OnValidate, UpdateCurve)
DESCRIPTION(ConnectionManager, Component, connectionPrefab, connections)
DESCRIPTION(NodeConnection, Component, DrawNodeConnection)

namespace {

// An end whose rectangle is hidden fades out.
void drawCurve(LineRenderer& line, const List<Ref<Rectangle>>& ends, List<ConnectionPoint>& points, int vertices) {
  constexpr Color transparent{0, 0, 0, 0};
  const bool startShown = ends[0]->object().isActiveInScene(), endShown = ends[1]->object().isActiveInScene();
  line.setEnabled(startShown || endShown);
  line.startColor = startShown ? points[0].color : transparent;
  line.endColor = endShown ? points[1].color : transparent;
  // Must come before the sampling below, which reads the p and c that this computes.
  for (int i : {0, 1}) points[i].CalculateVectors(ends[i]);
  line.points.clear();
  // Needs at least 2 vertices, since the step divides by their count less one. With 20 vertices t
  // runs 0, 1/19, 2/19 and so on to 1, so both ends are met exactly.
  for (int i = 0; i < vertices; ++i)
    line.points.add(bezierPoint(points[0], points[1], static_cast<float>(i) / static_cast<float>(vertices - 1)));
}

// Redraws at once, because onFrame watches only the transforms of the targets and would not notice
// a new colour.
void paint(Connection& connection, Color colour) {
  for (ConnectionPoint& point : connection.points) point.color = colour;
  connection.UpdateCurve();
}

}  // namespace

// Finds the end in the local space of the rectangle, measured from its middle, and then takes it
// to the world. Without a rectangle, p and c keep their old values.
void ConnectionPoint::CalculateVectors(Ref<Rectangle> rect) {
  if (!rect) return;
  // Position 0 gives a quarter turn, which points up; 0.5 gives angle 0, to the right; 1 points
  // down.
  const float angle = std::numbers::pi_v<float> * (0.5f - position);
  Vector2 onEdge{std::cos(angle), std::sin(angle)}, outward = onEdge;  // in half sizes
  if (direction == ConnectionDirection::North || direction == ConnectionDirection::South) {
    outward = {0, direction == ConnectionDirection::North ? 1.0f : -1.0f};
    // For North at position 0.5 on a rectangle of 200 by 100, onEdge is (0.5, 1) and the local
    // point is (50, 50).
    onEdge = {position, outward.y};
  } else if (direction == ConnectionDirection::East || direction == ConnectionDirection::West) {
    outward = {direction == ConnectionDirection::East ? 1.0f : -1.0f, 0};
    onEdge = {outward.x, position};
  }
  const Vector2 size = direction == ConnectionDirection::North ? rect->size() : rect->sizeDelta();
  p = rect->object().toWorld({size.x / 2 * onEdge.x, size.y / 2 * onEdge.y, 0});
  // Only the rotation is applied to the direction, so the object's scale does not change the
  // distance set by weight.
  c = p + rect->object().rotation() * Vector3{outward.x, outward.y, 0} * weight;
}

// Each end is weighted by powers of t and 1 - t: at t = 0.5 the ends count 0.125 each and the
// control points 0.375 each. Any derivative other than 0 or 1 gives the second.
Vector3 bezierPoint(const ConnectionPoint& from, const ConnectionPoint& to, float t, int derivative) {
  const float u = 1 - t;
  if (derivative == 0)
    return from.p * (u * u * u) + from.c * (3 * u * u * t) + to.c * (3 * u * t * t) + to.p * (t * t * t);
  if (derivative == 1)
    return (from.c - from.p) * (3 * u * u) + (to.c - from.c) * (6 * u * t) + (to.p - to.c) * (3 * t * t);
  return (to.c - from.c * 2 + from.p) * (6 * u) + (to.p - to.c * 2 + from.c) * (6 * t);
}

// Connection ----------------------------------------------------------------------------------------------------------

bool Connection::Match(Ref<Rectangle> start, Ref<Rectangle> end) const {
  // A missing rectangle matches nothing, not even a connection that lacks the same end.
  return start && end && ((start == target[0] && end == target[1]) || (start == target[1] && end == target[0]));
}

void Connection::SetTargets(Ref<Rectangle> t1, Ref<Rectangle> t2) {
  target = {t1, t2};
  // Forces a redraw on the next frame, even if the new targets happen to have the same version
  // numbers as the old ones.
  drawnVersions.reset();
}

void Connection::OnValidate() {
  OrganizeTransforms();
  UpdateName();
  UpdateCurve();
}

void Connection::OrganizeTransforms() {
  // Equal names stay as they are. A lone first target is moved to the second place, and a later
  // call then leaves it there.
  if (!target[0] || (target[1] && target[0]->object().name() <= target[1]->object().name())) return;
  std::swap(target[0], target[1]);
  // The settings move with their rectangles, so each end keeps its colour, direction and weight.
  std::swap(points[0], points[1]);
}

void Connection::UpdateName() {
  auto name = [this](int i) { return target[i] ? target[i]->object().name() : "None"; };
  object().rename(formatText("{0} <> {1}", {name(0), name(1)}));
}

// Draws the line now, whatever updateLine says, and notes which transforms it was drawn for. With
// an end missing, the line is hidden instead.
void Connection::UpdateCurve() {
  Ref<LineRenderer> line = object().find<LineRenderer>();
  if (!line) return;
  if (!isValid()) return line->setEnabled(false);
  drawCurve(*line, target, points, std::clamp(resolution, minResolution, maxResolution));
  // Puts the object at the middle of the curve, which relies on the points that drawCurve has just
  // computed.
  object().setPosition(bezierPoint(points[0], points[1], 0.5f));
  drawnVersions = targetVersions();
}

// Both targets must exist; the callers check isValid first.
std::array<std::uint32_t, 2> Connection::targetVersions() const {
  return {target[0]->object().transformVersion(), target[1]->object().transformVersion()};
}

void Connection::onFrame() {
  // drawnVersions is empty until the first drawing and then differs from any pair of versions, so
  // a new connection gets drawn here.
  if (isValid() && updateLine && drawnVersions != targetVersions()) UpdateCurve();
}

// ConnectionManager ---------------------------------------------------------------------------------------------------

ConnectionManager& ConnectionManager::Instance() {
  // A manager placed in a scene is preferred, with its prefab and list; a new one is made only if
  // none is found.
  if (!instance) instance = findInScenes<ConnectionManager>();
  if (!instance) instance = SceneObject::make("_ConnectionManager")->add<ConnectionManager>();
  return *instance;
}

// Returns the manager's own list, not a copy, so what callers add or sort stays. The destroyed
// entries go first, as the callers use the rest without a check.
List<Ref<Connection>>& ConnectionManager::existing() {
  std::erase_if(Instance().connections, [](const Ref<Connection>& connection) { return !connection; });
  return Instance().connections;
}

Ref<Connection> ConnectionManager::CreateConnection(Ref<Rectangle> t1, Ref<Rectangle> t2) {
  Ref<Connection> made;
  if (Ref<Connection> original = Instance().connectionPrefab) {
    made = original->object().copy()->find<Connection>();
  } else {
    made = SceneObject::make("new connection")->add<Connection>();
    // UpdateCurve does nothing without a LineRenderer on the same object, so one is added when
    // there is no prefab to bring it.
    made->object().add<LineRenderer>();
  }
  AddConnection(made);
  made->SetTargets(t1, t2);
  return made;
}

void ConnectionManager::AddConnection(Ref<Connection> c) {
  // Null and connections already in the list are ignored, so adding twice is harmless.
  if (!c || existing().contains(c)) return;
  c->object().setParent(&Instance().object());
  existing().add(c);
}

void ConnectionManager::RemoveConnection(Ref<Connection> c) {
  // Uses instance rather than Instance(), so that a removal never creates a manager. The
  // connection's object is not destroyed.
  if (c && instance) instance->connections.remove(c);
}

Ref<Connection> ConnectionManager::FindConnection(Ref<Rectangle> t1, Ref<Rectangle> t2) {
  for (const Ref<Connection>& connection : existing())
    if (connection->Match(t1, t2)) return connection;
  return nullptr;
}

List<Ref<Connection>> ConnectionManager::FindConnections(Ref<Rectangle> rect) {
  List<Ref<Connection>> found;
  for (const Ref<Connection>& connection : existing())
    if (connection->Contains(rect)) found.add(connection);
  return found;
}

// Despite the name, hide = false shows them again. The ignored connection is left as it is, and
// null ignores none.
void ConnectionManager::HideConnections(bool hide, Ref<Connection> ignoreConnection) {
  for (const Ref<Connection>& connection : existing())
    if (connection != ignoreConnection) connection->object().setActive(!hide);
}

void ConnectionManager::ChangeConnectionColor(Ref<Rectangle> rect, Color colour) {
  for (const Ref<Connection>& connection : FindConnections(rect)) paint(*connection, colour);
}

void ConnectionManager::ChangeConnectionColor(Ref<Rectangle> r1, Ref<Rectangle> r2, Color colour) {
  if (Ref<Connection> connection = FindConnection(r1, r2)) paint(*connection, colour);
}

void ConnectionManager::SortConnections() {
  List<Ref<Connection>>& all = existing();
  std::ranges::stable_sort(all, {}, [](const Ref<Connection>& connection) { return connection->object().name(); });
  // The order among siblings follows the sorted list; connections with equal names keep their
  // earlier order.
  for (int i = 0; i < all.count(); ++i) all[i]->object().setSiblingIndex(i);
}

void ConnectionManager::CleanConnections() {
  // Walks a copy, so the loop does not depend on the list staying unchanged while objects are
  // destroyed. The HideConnections call then drops the dead entries through existing().
  for (const Ref<Connection>& connection : List<Ref<Connection>>(existing()))
    if (!connection->isValid()) connection->object().destroyNow();
  HideConnections(true, nullptr);
}

// NodeConnection ------------------------------------------------------------------------------------------------------

void NodeConnection::DrawNodeConnection(Ref<Rectangle> startpoint, Ref<Rectangle> endPoint) {
  // lineObjects and lines grow together, so one index finds both the object and the points of a
  // line.
  lineObjects.add(SceneObject::make("New Node " + text(lineObjects.count() + 1)));
  lines.add({});
  // Both rectangles must exist, as drawCurve uses them unchecked. The points keep their default
  // direction and position, so the line leaves from the top middle of each.
  drawCurve(*lineObjects.back()->add<LineRenderer>(), {startpoint, endPoint}, lines.back().points,
            Connection::maxResolution);
}
