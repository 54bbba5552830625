#include "network/laying/LaidPieces.h"

#include "platform/assets/Templates.h"
#include "platform/drawing/BatchedModel.h"
#include "platform/drawing/Display.h"

DESCRIPTION(LaidPieces, Component, along, piece, pieceLength, height)

namespace {

constexpr float bendStep = 1.6e-4f;  // curvature step: rails then miss by millimetres, wires by a few centimetres

// Turns a mesh that runs along z into an arc to the right.
Mesh bentAlong(Mesh mesh, float curve) {
  auto turned = [](Vector3 v, float angle) {
    float s = std::sin(angle), c = std::cos(angle);
    return Vector3{v.x * c + v.z * s, v.y, v.z * c - v.x * s};
  };
  for (int i = 0; i < mesh.positions.count(); ++i) {
    Vector3& point = mesh.positions[i];
    float angle = curve * point.z, radius = 1 / curve;
    if (!mesh.normals.empty()) mesh.normals[i] = turned(mesh.normals[i], angle);
    point = {radius - (radius - point.x) * std::cos(angle), point.y, (radius - point.x) * std::sin(angle)};
  }
  mesh.computeBounds();
  return mesh;
}

}  // namespace

void LaidPieces::onCreated() {
  if (!Display::isOpen()) return;  // nobody would see it
  for (const Ref<Spline>& spline : along->findAllBelow<Spline>()) layAlong(*spline);
  for (const auto& [bend, original] : bent_) original->destroyNow();
  bent_.clear();
}

void LaidPieces::layAlong(const Spline& spline) {
  int count = std::max(1, static_cast<int>(std::round(spline.length() / pieceLength)));
  float length = spline.length() / static_cast<float>(count);
  for (int i = 0; i < count; ++i) {
    Spline::Sample start = spline.sampleAt(length * static_cast<float>(i));
    Spline::Sample end = spline.sampleAt(length * static_cast<float>(i + 1));
    auto heading = [](Vector3 way) { return std::atan2(way.x, way.z) * toDegrees; };
    Vector3 way = end.position - start.position;
    // The chord deviates from the start's heading by half the bend.
    float half = std::remainder(heading(way) - heading(start.direction), 360.0f);
    float curve = 2 * half * toRadians / length;
    int bend = static_cast<int>(std::lround(curve / bendStep));
    Ref<SceneObject> laid = bentPiece(bend)->copy(object());
    laid->setPosition(start.position + Vector3{0, height, 0});
    laid->setAngles({-std::atan2(way.y, std::hypot(way.x, way.z)) * toDegrees, heading(way) - half, 0});
    laid->setScale({1, 1, length / pieceLength});
    laid->setActive(true);
  }
}

Ref<SceneObject> LaidPieces::bentPiece(int bend) {
  Ref<SceneObject>& original = bent_[bend];
  if (original) return original;
  original = spawn(piece, object());
  if (!original) throw Error(object().path() + ": there is no model " + piece);
  original->setActive(false);
  if (bend == 0) return original;
  float curve = static_cast<float>(bend) * bendStep;
  Ref<MeshRenderer> renderer = original->find<MeshRenderer>();
  renderer->mesh = std::make_shared<Mesh>(bentAlong(*renderer->mesh, curve));
  if (Ref<BatchedModel> whole = original->find<BatchedModel>()) {
    whole->join({renderer});
    if (whole->far) whole->setFar(bentAlong(*whole->far, curve));
  }
  return original;
}
