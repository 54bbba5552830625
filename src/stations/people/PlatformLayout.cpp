/*
 * Turns paving splines into walkable surfaces and stops into platform records at the start, and
 * leaves the costly search for obstacles until a record is set up. The pavings must be made first,
 * since each stop looks for the nearest one. A record's settingUp callback runs furnish, which
 * surveys the paving if that has not been done and gives the record the obstacles and benches of
 * its side. Records on both halves of a paving share that survey, and model footprints are shared
 * between all pavings.
 */
#include "stations/people/PlatformLayout.h"

#include "network/laying/LaidPieces.h"
#include "network/laying/PlacedPieces.h"
#include "network/track/PlatformController.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/motion/Follower.h"
#include "platform/space/NavSurface.h"
#include "stage/Stage.h"
#include "stations/people/AutoGenerate.h"
#include "stations/people/PlatformCollection.h"
#include "trip/loading/LoadRouteAssets.h"

DESCRIPTION(PlatformLayout, Component, pavings, stops, height, halfWidth, innerSpots, outerSpots, endMargin, bench)

namespace {

constexpr float ankleHeight = 0.05f, headHeight = 0.9f;  // what lies between them is in a person's way
constexpr float elbowRoom = 0.06f;
constexpr float nearby = 1.8f;  // a model whose origin lies this near may reach over the paving: masts stand so

bool overlapFromAbove(const Box& a, const Box& b) {
  return a.min.x <= b.max.x && b.min.x <= a.max.x && a.min.z <= b.max.z && b.min.z <= a.max.z;
}

// A box round each separate part of the model that stands in a person's way: one for a stall, one for each column of a
// roof. `ground` is the paving's level in the model's space.
List<Box> footprintOf(const Mesh& mesh, float ground) {
  List<Box> parts;
  for (const Mesh::Submesh& submesh : mesh.submeshes)
    for (int i = 0; i + 2 < submesh.indices.count(); i += 3) {
      Box part;
      for (int corner = 0; corner < 3; ++corner) part.add(mesh.positions[submesh.indices[i + corner]]);
      // A triangle wholly below the ankles or above the head is left out, so a high roof does not
      // join its columns into one part. One that crosses the band counts with its full extent.
      if (part.max.y < ground + ankleHeight || part.min.y > ground + headHeight) continue;
      // Absorbing one box can make the new one reach another, so the search repeats until a pass
      // takes nothing. A triangle over x 0 to 1, z 0 to 3 takes a part at x 1 to 5, z 0 to 1, and
      // only then overlaps one at x 4 to 5, z 2 to 3.
      const auto absorb = [&](const Box& other) { return overlapFromAbove(part, other) && (part.add(other), true); };
      while (std::erase_if(parts, absorb) > 0) continue;
      parts.add(part);
    }
  return parts;
}

// A renderer that is never drawn: the scenery shows the thing, and this gives its bounds.
Ref<SceneObject> outline(const std::string& name, Asset<Mesh> mesh, Ref<SceneObject> parent) {
  const Ref<SceneObject> object = SceneObject::make(name, parent);
  const Ref<MeshRenderer> renderer = object->add<MeshRenderer>();
  renderer->setEnabled(false);
  renderer->mesh = std::move(mesh);
  return object;
}

}  // namespace

// Records -------------------------------------------------------------------------------------------------------------

void PlatformLayout::onStart() {
  for (const Ref<SceneObject>& spline : pavings->children()) addPaving(*spline);
  List<Ref<PlatformPeople>>& records = object().find<PlatformCollection>()->platforms;
  for (const Ref<SceneObject>& platform : stops->children())
    if (const Ref<PlatformPeople> record = addRecord(*platform->findBelow<PlatformController>())) records.add(record);
}

void PlatformLayout::addPaving(const SceneObject& spline) {
  const Vector3 from = spline.child(0)->position(), to = spline.child(spline.childCount() - 1)->position();
  const Ref<SceneObject> surface = SceneObject::make(spline.name(), object());
  surface->setPosition((from + to) / 2 + Vector3{0, height, 0});
  // lookRotation points z along the spline; the further quarter turn puts x there instead and
  // leaves z across the paving.
  surface->setRotation(lookRotation(to - from) * rotationOf({0, -90, 0}));
  const Vector3 corner{distance(from, to) / 2, 0, halfWidth};
  pavings_.add({.surface = surface->add<NavSurface>(), .floor = {-corner, corner}});
}

// Returns null if no paving lies beside the stop.
Ref<PlatformPeople> PlatformLayout::addRecord(const PlatformController& stop) {
  stop.object().find<Follower>()->refresh();
  const auto onPaving = [&](const Paving& paving) {
    return paving.surface->object().toLocal(stop.object().position());
  };
  const auto gap = [&](const Paving& paving) {
    return distance(onPaving(paving), paving.floor.closestPoint(onPaving(paving)));
  };
  const auto paving = std::ranges::min_element(pavings_, {}, gap);
  if (paving == pavings_.end() || gap(*paving) > nearby) {
    logError(stop.object().path() + " has no paving beside it");
    return nullptr;
  }
  const float side = onPaving(*paving).z > 0 ? 1 : -1, reach = paving->floor.max.x - endMargin;
  const Ref<PlatformPeople> record = spawn("people/platform", paving->surface->object())->find<PlatformPeople>();
  record->stationNumber = stop.station_id;
  record->platformNumber = stop.platform_id;
  record->surfaces = {paving->surface};
  record->floor = paving->floor;
  // A paving 100 m long gives a reach of 50 - 4 = 46. For side 1 the lane's corners have x and z
  // of -46, 0.4 and 46, 1.35; for side -1 the z values are negated.
  record->peopleAutoGenerate.front()->starting->setLocalPosition({-reach, 0, side * innerSpots});
  record->peopleAutoGenerate.front()->ending->setLocalPosition({reach, 0, side * outerSpots});
  // The callback keeps an index because it runs later, and an iterator might not survive growth of
  // pavings_.
  record->settingUp.add(this, std::function<void()>([=, this, index = paving - pavings_.begin()] {
                          furnish(*record, pavings_[index], side);
                        }));
  return record;
}

void PlatformLayout::furnish(PlatformPeople& record, Paving& paving, float side) {
  if (!paving.surveyed) survey(paving);
  const auto cube = std::make_shared<Mesh>();
  // A cube of side 1 about the origin, so that a box's centre and size serve directly as position
  // and scale.
  cube->bounds = {{-0.5f, -0.5f, -0.5f}, {0.5f, 0.5f, 0.5f}};
  for (const Box& box : paving.obstacles) {
    // A box across the middle goes to both platforms: z from -0.2 to 0.5 gives 0.5 for side 1 and
    // 0.2 for side -1. One from 0.3 to 0.5 gives -0.3 for side -1 and is skipped.
    if (std::max(side * box.min.z, side * box.max.z) < 0) continue;  // on the other half
    const Ref<SceneObject> obstacle = outline("obstacle", cube, record.obstacleParents.front());
    obstacle->setLocalPosition(box.centre());
    obstacle->setScale(box.size());
  }
  addBenches(record, paving, side);
}

// Those that face this platform's track.
void PlatformLayout::addBenches(PlatformPeople& record, const Paving& paving, float side) const {
  if (!stage::scenery()) return;
  const List<Shared<BenchRouteData>>& cities = stage::scenery()->_BenchRouteData;
  const auto city = std::ranges::find_if(cities, [&](const auto& it) { return it->routeId == record.stationNumber; });
  if (city == cities.end()) return;
  for (const Matrix& place : paving.benches) {
    // Forward is z, across the paving, so the sign tells which half's track the bench faces. One
    // turned along the paving gives 0 and no seat.
    if (side * dot(place.z, paving.surface->object().forward()) <= 0) continue;
    const Ref<SceneObject> seat = outline("bench", bench, record.object());
    seat->setPosition(place.origin);
    seat->setRotation(lookRotation(place.z));
    const Ref<BenchComponent> component = seat->add<BenchComponent>();
    component->stationId = record.stationNumber;
    component->platformId = {record.platformNumber};
    (*city)->benchComponents.add(component);
  }
}

// What stands on the paving -------------------------------------------------------------------------------------------

void PlatformLayout::survey(Paving& paving) {
  paving.surveyed = true;
  const Matrix toPaving = paving.surface->object().world().inverse();
  const auto isNear = [&](Vector3 point) {
    const Vector3 local = toPaving.point(point);
    return distance(local, paving.floor.closestPoint(local)) < nearby;
  };
  for (const Ref<PlacedPieces>& pieces : PlacedPieces::all())
    for (int i = 0; i < pieces->places.count(); ++i)
      if (isNear(pieces->object().toWorld(pieces->places[i])))
        addObstacles(paving, Asset<Mesh>::load(pieces->piece), pieces->object().world() * pieces->matrixOf(i));

  // The first survey is made behind the loading screen; later ones, on arrival, have no time to search the route.
  if (laidPieces_.empty()) {
    laidPieces_ = object().parent()->findAllBelow<LaidPieces>();
    trackside_ = object().parent()->findAllBelow<MeshRenderer>(Among::all);
  }
  for (const Ref<LaidPieces>& pieces : laidPieces_) {
    if (pieces->height < height - ankleHeight) continue;  // track, wires, and the paving itself
    for (const Ref<Spline>& spline : pieces->along->findAllBelow<Spline>())
      if (isNear(spline->controlPoint(0)->position()))
        for (const StaticInstances::Placement& piece : pieces->piecesAlong(*spline))
          addObstacles(paving, Asset<Mesh>::load(pieces->piece), piece.transform);
  }
  for (const Ref<MeshRenderer>& thing : trackside_)
    if (thing && thing->active() && isNear(thing->object().position()))
      addObstacles(paving, thing->mesh, thing->object().world());

  paving.surface->boxes = paving.obstacles;
  // The floor box is flat, so it is given a thickness of 0.05 m below the walking level.
  paving.surface->boxes.add({paving.floor.min - Vector3{0, ankleHeight, 0}, paving.floor.max});
}

void PlatformLayout::addObstacles(Paving& paving, const Asset<Mesh>& mesh, const Matrix& place) {
  // Too low to stand under and too high to step onto, so that no floor is found inside an obstacle or on it.
  constexpr float obstacleHeight = 0.7f;
  if (!mesh) return;
  // Noted for addBenches, yet it goes on to become an obstacle like any other model.
  if (mesh == bench) paving.benches.add(place);
  const Matrix toPaving = paving.surface->object().world().inverse() * place;
  // The paving's top is y 0, so its level seen from the model is the negated height of the model's
  // origin, divided by the model's scale: an origin 0.3 m up at scale 2 gives -0.15.
  const float ground = -toPaving.origin.y / length(toPaving.y);
  // Levels are rounded to whole centimetres, so -0.15 is stored under -15, and copies of a model
  // at nearly the same level share one footprint.
  const auto [footprint, isNew] = footprints_.try_emplace({mesh.shared(), rounded(ground * 100)});
  if (isNew) footprint->second = footprintOf(*mesh, ground);
  for (const Box& part : footprint->second) {
    const Box box = toPaving * part;
    // The nearness test looked at a single point, so parts that do not reach over the floor are
    // dropped here.
    if (!overlapFromAbove(box, paving.floor)) continue;
    paving.obstacles.add({{box.min.x - elbowRoom, 0, box.min.z - elbowRoom},
                          {box.max.x + elbowRoom, obstacleHeight, box.max.z + elbowRoom}});
  }
}
