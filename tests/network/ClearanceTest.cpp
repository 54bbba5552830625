// Takes a train's outline along every track and switch of every route.
#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include "network/laying/LaidPieces.h"
#include "network/laying/PlacedPieces.h"
#include "network/signals/SpeedLimitController.h"
#include "platform/atmosphere/Terrain.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/motion/Spline.h"

namespace {

// Over a step along the track: the body from above the rails' tops to the roof, and the pantograph up to just below the
// contact wire.
constexpr float step = 4;
const Box body{{-0.81f, 0.1f, 0}, {0.81f, 2.2f, step}}, pantograph{{-0.45f, 2.2f, 0}, {0.45f, 2.7f, step}};
// The box around both outlines, for dismissing a whole mesh before its triangles are looked at.
// The body is the wider one, so its top alone is raised, from 2.2 to 2.7.
const Box reach{body.min, {body.max.x, pantograph.max.y, step}};

bool overlap(const Box& a, const Box& b) {
  return a.min.x < b.max.x && b.min.x < a.max.x && a.min.y < b.max.y && b.min.y < a.max.y && a.min.z < b.max.z &&
         b.min.z < a.max.z;
}

// Clips the triangle at the outline's six sides.
bool touches(const Box& outline, std::vector<Vector3> polygon) {
  for (float Vector3::*axis : {&Vector3::x, &Vector3::y, &Vector3::z})
    for (const auto& [limit, sign] : {std::pair{outline.min.*axis, 1.0f}, {outline.max.*axis, -1.0f}}) {
      std::vector<Vector3> kept;
      for (std::size_t i = 0; i < polygon.size(); ++i) {
        const Vector3 a = polygon[i], b = polygon[(i + 1) % polygon.size()];
        // Positive on the inner side of either limit, because sign turns the upper one round: at x
        // = 0.5 the limit 0.81 gives (0.5 - 0.81) * -1 = 0.31.
        const float insideA = (a.*axis - limit) * sign, insideB = (b.*axis - limit) * sign;
        if (insideA > 0) kept.push_back(a);
        // The edge crosses the limit, so the crossing point becomes a corner. With 0.3 and -0.1 it
        // lies 0.3 / 0.4 = 0.75 of the way from a to b. One value is above zero and the other is
        // not, so the divisor cannot be zero.
        if ((insideA > 0) != (insideB > 0)) kept.push_back(blend(a, b, insideA / (insideA - insideB)));
      }
      polygon = kept;
    }
  // A triangle that passes through the box with its own corners all outside still leaves the cut
  // corners here.
  return !polygon.empty();
}

bool touchesOutline(const Mesh& mesh, const Matrix& toOutline) {
  if (!overlap(toOutline * mesh.bounds, reach)) return false;
  for (const Mesh::Submesh& submesh : mesh.submeshes)
    for (int i = 0; i < submesh.indices.count(); i += 3) {
      const auto corner = [&](int k) { return toOutline.point(mesh.positions[submesh.indices[i + k]]); };
      Box bounds;
      for (int k : {0, 1, 2}) bounds.add(corner(k));
      // The two boxes are tried one by one because reach covers more than they do: a triangle at x
      // = 0.6, y = 2.5 is within reach, but beside the pantograph and above the body.
      for (const Box& outline : {body, pantograph})
        if (overlap(bounds, outline) && touches(outline, {corner(0), corner(1), corner(2)})) return true;
    }
  return false;
}

// The outline's positions along all tracks, found by where they lie.
class Sweep {
 public:
  void add(const Spline& track, const Terrain& terrain) {
    // Both ends of a step must lie on the track: 10 m of track give outlines from 0 and from 4.
    for (float along = 0; along + step < track.length(); along += step) {
      const Vector3 from = track.sampleAt(along).position, to = track.sampleAt(along + step).position;
      // Kept inverted, so that it takes a point of the world into the outline's own space, where
      // the boxes begin at the origin and extend along z.
      steps_[cellOf(from)].push_back(Matrix::of(from, lookRotation(to - from), {1, 1, 1}).inverse());
      positions.add(from);
      if (terrain.worldHeightAt(from.x, from.z) > from.y - 0.1f) met.insert("the ground on " + track.object().name());
    }
  }

  void test(const std::string& name, const Mesh& mesh, const Matrix& place) {
    const Box bounds = place * mesh.bounds;
    // An outline is filed under the cell of its beginning but reaches 4 m ahead and 0.81 m aside,
    // about 4.1 m in all. The margin of 5 m therefore finds outlines that begin in a cell beside
    // the mesh.
    const auto [fromX, fromZ] = cellOf(bounds.min - Vector3{step + 1, 0, step + 1});
    const auto [toX, toZ] = cellOf(bounds.max + Vector3{step + 1, 0, step + 1});
    for (int x = fromX; x <= toX; ++x)
      for (int z = fromZ; z <= toZ; ++z)
        for (const Matrix& toOutline : steps_[{x, z}])
          if (touchesOutline(mesh, toOutline * place))
            met.insert(name + " at " + text(place.origin.x) + ", " + text(place.origin.z));
  }

  List<Vector3> positions;
  std::set<std::string> met;

 private:
  // Rounds down rather than towards zero, so cells are 8 m wide on both sides of it: x = -3 is in
  // cell -1, x = 3 in cell 0.
  static std::pair<int, int> cellOf(Vector3 point) {
    return {int(std::floor(point.x / 8)), int(std::floor(point.z / 8))};
  }
  std::map<std::pair<int, int>, std::vector<Matrix>> steps_;
};

Mesh bent(Mesh mesh, float curvature) {
  for (Vector3& position : mesh.positions) position = StaticInstances::bent(position, curvature);
  // The bounds must follow the bent corners, since touchesOutline dismisses a mesh by them. The
  // mesh came by value, so the loaded asset keeps its shape.
  mesh.computeBounds();
  return mesh;
}

bool isBufferStop(const SceneObject& object) {
  const Ref<SpeedLimitController> item = object.findAbove<SpeedLimitController>();
  return item && std::ranges::min(item->speedlimit) == SpeedLimitController::bufferStop;
}

TEST(Clearance, NothingStandsInATrainsWay) {
  Scene::make("route")->makeCurrent();
  constexpr float treeRange = 16;
  int trees = 0;
  for (const auto& file : std::filesystem::directory_iterator(assetFolder() + "/routes/packages")) {
    const Ref<SceneObject> package = spawn("routes/packages/" + file.path().stem().string());
    for (int frame = 0; frame < 3; ++frame) runFrame();  // signals and boards ride to their places
    Sweep sweep;
    for (const char* tracks : {"main Splines", "Switches"})
      for (const Ref<Spline>& track : package->child("common")->child(tracks)->findAllBelow<Spline>())
        sweep.add(*track, *package->findBelow<Terrain>());
    for (const Ref<PlacedPieces>& pieces : package->findAllBelow<PlacedPieces>()) {
      const Asset<Mesh> mesh = Asset<Mesh>::load(pieces->piece);
      for (int i = 0; i < pieces->places.count(); ++i) sweep.test(pieces->piece, *mesh, pieces->matrixOf(i));
    }
    for (const Ref<LaidPieces>& pieces : package->findAllBelow<LaidPieces>()) {
      const Asset<Mesh> mesh = Asset<Mesh>::load(pieces->piece);
      if (mesh->bounds.max.y < body.min.y) continue;  // the track itself
      for (const Ref<Spline>& spline : pieces->along->findAllBelow<Spline>())
        for (const auto& [transform, tint, curvature] : pieces->piecesAlong(*spline))
          sweep.test(pieces->piece, bent(*mesh, curvature), transform);
    }
    for (const auto& [model, transform] : package->findBelow<Terrain>()->treesNear(sweep.positions, treeRange)) {
      sweep.test(model, *Asset<Mesh>::load(model), transform);
      ++trees;
    }
    // Meshes below PlacedPieces were tested above through matrixOf, and buffer stops stand in the
    // way on purpose.
    for (const Ref<MeshRenderer>& renderer : package->findAllBelow<MeshRenderer>())
      if (!isBufferStop(renderer->object()) && !renderer->object().findAbove<PlacedPieces>())
        sweep.test(renderer->object().path(), *renderer->mesh, renderer->object().world());
    EXPECT_EQ(sweep.met, std::set<std::string>()) << file.path().stem();
    package->destroyNow();
  }
  // Without this the test would also pass if treesNear found nothing on any route.
  EXPECT_GT(trees, 0);
}

}  // namespace
