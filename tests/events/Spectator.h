// Somebody who watches a story's scenes and notes whoever speaks unseen: out of the picture, from behind, or hidden by
// a person, a pillar, a train or a panel. So it does with what is spoken of. While the train runs, nothing may hide it
// from a camera beside the line. The picture may go black only to hide a cut. It needs no display.
//
//   Spectator spectator;
//   level.playUntil([&] { spectator.watch(); return level.report() != nullptr; });
//   EXPECT_EQ(spectator.complaints(), "");
#pragma once

#include <map>
#include <set>

#include "events/ChapterTrip.h"
#include "events/conversations/CutSceneMessengers.h"
#include "events/conversations/WalkiTalkieMessenger.h"
#include "events/cutscenes/Actor.h"
#include "network/laying/LaidPieces.h"
#include "network/laying/PlacedPieces.h"
#include "network/track/TrackManager.h"
#include "network/track/TrackType.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/interface/Layout.h"
#include "platform/motion/VirtualCamera.h"
#include "presentation/cameras/CameraEyeController.h"
#include "presentation/cameras/CameraMotion.h"
#include "stations/people/PeopleBehaviour.h"

class Spectator {
 public:
  // Cameras through which the player looks along with somebody who sits beside them.
  std::set<std::string> eyes;
  // What a line speaks of, as a path in the mission. It is in the picture while the line stands there.
  std::map<std::string, std::string> subjects;

  // Once a frame.
  void watch() {
    constexpr double interval = 0.4;
    if (!Game::inputController || !RunningTrip::hub().communicationManager) return;
    watchForBlinks();
    if (gameTime() < nextLook_) return;
    nextLook_ = gameTime() + interval;
    const Ref<VirtualCamera> shot = VirtualCamera::chosen();
    const std::string scene = nameOf(stage::day()->_chapterEventType) + ", " +
                              (shot ? shot->object().name() : std::string("the trip's camera"));
    if (const Ref<CameraBrain> film = Camera::main()->object().find<CameraBrain>(); film && film->enabled())
      note(scene + ": the picture ", wallBeforeCamera());
    for (const Actor* person : Actor::shown())
      if (coverOf(Camera::main()->worldToView(person->topOfHead())) != outside)
        note(scene + ": " + person->object().name() + " ", faultOfPlace(person->object().position()));
    if (stage::isMoving()) note(scene + ": the train ", hiderOfTrain(shot));
    const CommunicationUIManager& talks = *conversations().communicationUIManager;
    for (const std::string& line : linesShown(talks))
      if (const auto subject = subjects.find(line); subject != subjects.end())
        note(scene + ": " + subject->second + " ", faultOfThing(subject->second));
    const auto speaker =
        talks.CharacterDetailsReturn(conversations().speaker);  // none while nobody speaks, and over the radio
    if (!speaker || !talks._cutSceneCommunicationMessenger->showMessageRoutine.running()) return;
    if (conversations().mood == Expression::phone) return;  // one of the two is elsewhere
    if (shot && eyes.contains(shot->object().name())) return;
    const std::string who = speaker->_designation == "You" ? "Karthik" : replaced(speaker->_designation, "The ", "");
    note(scene + ": " + who + " ", faultOf(who));
  }

  // One to a line, or "".
  std::string complaints() const {
    constexpr int glimpse = 2;  // looks; somebody may pass
    std::string all = blinks_;
    for (const auto& [where, sight] : sights_)
      for (const auto& [fault, looks] : sight.faults)
        if (looks > glimpse || looks == sight.looks)
          all += "\n" + where + fault + " (" + text(looks) + " of " + text(sight.looks) + ")";
    return all;
  }

 private:
  struct Sight {
    int looks = 0;
    std::map<std::string, int> faults;
  };

  void note(const std::string& where, const std::string& fault) {
    Sight& sight = sights_[where];
    ++sight.looks;
    if (!fault.empty()) ++sight.faults[fault];
  }

  // Black hides a cut, and each cut shows its own picture at once.
  void watchForBlinks() {
    constexpr float blink = 0.15f;  // seconds
    const Ref<Camera> camera = Camera::main();
    const Image& black = *RunningTrip::hub()._cameraEyeController->objectFading;
    if (!camera || (black.enabled() && black.color.a > 0)) {
      isDark_ = true;
      return;
    }
    const Vector3 eye = camera->object().position(), way = camera->object().forward();
    const bool wasDark = std::exchange(isDark_, false);
    const float moved = distance(eye, eye_), turned = 1 - dot(way, way_);
    const bool isCut = wasDark ? moved > 0.5f || turned > 0.01f : moved > 5 || turned > 0.1f;
    const std::string story = "\n" + nameOf(stage::day()->_chapterEventType);
    if (wasDark && !isCut) blinks_ += story + ": the picture is black for a moment, at " + text(gameTime());
    if (!wasDark && isCut && gameTime() < cutAt_ + blink)
      blinks_ += story + ": a cut shows something else first, at " + text(gameTime());
    if (isCut) cutAt_ = gameTime();
    eye_ = eye, way_ = way;
  }

  // The radio's newest line, and what a cut scene's card says.
  static List<std::string> linesShown(const CommunicationUIManager& talks) {
    List<std::string> lines;
    const List<History>& said = conversations()._communicationHistory;
    if (talks._WalkiTalkieMessenger->is_menu_open && !said.empty()) lines.add(said.back().content);
    if (talks._cutSceneCommunicationMessenger->showMessageRoutine.running())
      for (const Ref<Label>& label : talks._cutSceneCommunicationMessenger->object().findAllBelow<Label>())
        lines.add(label->text);
    return lines;
  }

  // What stands so near that it fills half the picture: a house, a tree. Behind people it is their background.
  static std::string wallBeforeCamera() {
    constexpr float reach = 20;  // world units
    const Camera& camera = *Camera::main();
    const Vector3 eye = camera.object().position();
    float near = 6;
    for (const Actor* person : Actor::shown())
      if (const Vector3 seen = camera.worldToView(person->topOfHead());
          seen.z > 0 && std::min(seen.x, seen.y) > 0 && std::max(seen.x, seen.y) < 1)
        near = std::min(near, distance(eye, person->topOfHead()));
    const float halfHeight = std::tan(camera.fieldOfView / 2 * toRadians), halfWidth = halfHeight * camera.aspect();
    for (const Ref<PlacedPieces>& pieces : PlacedPieces::all()) {
      if (pieces->piece.starts_with("models/track/")) continue;
      for (int copy = 0; copy < pieces->places.count(); ++copy) {
        if (distance(pieces->object().toWorld(pieces->places[copy]), eye) > reach) continue;
        const Matrix place = pieces->object().world() * pieces->matrixOf(copy);
        int hidden = 0;
        for (const float x : {-0.6f, 0.0f, 0.6f})
          for (const float y : {-0.5f, 0.0f, 0.5f}) {
            const Vector3 way = camera.object().rotation() * Vector3{x * halfWidth, y * halfHeight, 1};
            hidden += blocks(*Asset<Mesh>::load(pieces->piece), place, eye, eye + way * near);
          }
        if (hidden >= 5) return "is full of " + pieces->piece;
      }
    }
    return "";
  }

  // For a camera that looks at the player's train from outside.
  static std::string hiderOfTrain(const Ref<VirtualCamera>& shot) {
    const SceneObject& camera = Camera::main()->object();
    const Ref<MouseOrbit> orbit = camera.find<MouseOrbit>();
    const Ref<CameraBrain> film = camera.find<CameraBrain>();
    Ref<SceneObject> subject;
    if (film && film->enabled() && shot) subject = shot->lookAt;
    if (!film && orbit && orbit->enabled()) subject = orbit->Target;
    if (!subject) return "";
    const Vector3 eye = camera.position(), foot = subject->position() + Vector3{0, 0.3f, 0},
                  roof = foot + Vector3{0, 0.5f, 0};
    constexpr int steps = 20;
    for (int i = 1; i < steps; ++i)
      if (const Vector3 between = blend(eye, roof, float(i) / steps); stage::landAt(between) > between.y)
        return "is behind a slope";
    for (const char* bridge : {"models/lineside/girder_span.glb", "models/lineside/viaduct_span.glb"})
      for (const Matrix& span : PlacedPieces::copiesOf(bridge))
        if (isNear(span.origin, eye) && blocks(*Asset<Mesh>::load(bridge), span, eye, foot))
          return "is behind a parapet";
    return "";
  }

  // Somebody may be there twice: on the platform, and waiting in the cab.
  static std::string faultOf(const std::string& who) {
    std::string fault = "is not there";
    for (const Actor* person : Actor::shown())
      if (person->object().name().starts_with(who))
        if ((fault = faultOf(*person)).empty()) return "";
    return fault;
  }

  // Of somebody who stands there.
  static std::string faultOfPlace(Vector3 feet) {
    constexpr float shin = 0.2f;                    // who walks down a slope cuts into it by less
    constexpr float ballast = 1.2f, rails = 0.35f;  // half its width, and how high the rails lie on it
    if (stage::landAt(feet) > feet.y + shin) return "stands in the ground";
    for (const Ref<TrackType>& line : stage::network().tracks) {
      const Vector3 way = line->track->positionAt(line->track->nearestTo(feet)) - feet;
      if (std::hypot(way.x, way.z) < ballast && way.y > rails && way.y < 1) return "stands in a track";
    }
    return "";
  }
  static std::string faultOf(const Actor& person) {
    const Camera& camera = *Camera::main();
    const Vector3 eye = camera.object().position(), face = person.topOfHead() - Vector3{0, 0.07f, 0};
    const Vector3 seen = camera.worldToView(face);
    const std::string cover = coverOf(seen);
    if (cover == outside) return cover;
    if (dot(person.object().forward(), normalized(eye - face)) < -0.35f) return "shows their back";
    const Vector3 gaze = person.object().child("root/hips/spine/chest/neck/head")->forward();
    if (dot(gaze, normalized(eye - face)) < -0.1f) return "looks away";
    if (!cover.empty()) return cover;
    const Vector3 feet = person.object().position() + Vector3{0, 0.1f, 0};
    const bool sits = face.y < feet.y + 0.6f;  // in a seat
    if (const std::string thing = sits ? "" : obstacle(face, {face.x, feet.y, face.z}, person); !thing.empty())
      return "stands in " + thing;
    // Three of five points of a face make it.
    const Vector3 aside = camera.object().rotation() * Vector3{0.035f, 0, 0};
    std::map<std::string, int> hidden;
    for (const Vector3 point :
         {face, face + aside, face - aside, face + Vector3{0, 0.04f, 0}, face - Vector3{0, 0.04f, 0}})
      if (const std::string thing = obstacle(eye, point, person); !thing.empty() && ++hidden[thing] >= 3)
        return "is behind " + thing;
    return "";
  }

  static std::string faultOfThing(const std::string& path) {
    const Ref<SceneObject> thing = MainController::_eventSystemManager->_currentEvent->object().child(path);
    if (!thing || !thing->isActiveInScene()) return "is not there";
    const Ref<Actor> person = thing->find<Actor>();
    return coverOf(Camera::main()->worldToView(
        person ? person->topOfHead() : thing->findBelow<Renderer>(Among::all)->worldBounds().centre()));
  }

  static constexpr const char* outside = "is out of the picture";
  // Why a point of the picture is not seen, or "".
  static std::string coverOf(Vector3 seen) {
    if (seen.z < 0 || std::min(seen.x, seen.y) < 0.02f || std::max(seen.x, seen.y) > 0.98f) return outside;
    const std::string panel = panelOver({seen.x * float(screenWidth()), seen.y * float(screenHeight())});
    return panel.empty() ? "" : "is behind the panel " + panel;
  }

  static std::string panelOver(Vector2 place) {
    for (const Ref<Image>& image : findAllInScenes<Image>()) {
      const Ref<Canvas> canvas = image->object().findAbove<Canvas>();
      if (!image->enabled() || image->color.a < 0.5f || image->hollow || !canvas || !canvas->enabled() ||
          !canvas->outermost().enabled() || canvas->outermost().place != CanvasPlace::screen)
        continue;
      const Rect area = image->object().find<Rectangle>()->worldRect();
      if (area.width > 0.95f * float(screenWidth()) || !area.contains(place)) continue;
      float alpha = 1;
      for (const SceneObject* above = &image->object(); above; above = above->parent().get()) {
        if (const Ref<CanvasGroup> group = above->find<CanvasGroup>()) alpha *= group->alpha;
        if (std::abs(above->scale().x) < 0.01f) alpha = 0;
      }
      if (alpha > 0.5f) return image->object().path();
    }
    return "";
  }

  // What stands between the camera and a point of somebody's face, or "".
  static std::string obstacle(Vector3 eye, Vector3 point, const Actor& person) {
    for (const Actor* other : Actor::shown())
      if (other != &person && isBehind(eye, point, other->object().position(), other->topOfHead()))
        return other->object().name();
    for (const Ref<PeopleBehaviour>& passenger : findAllInScenes<PeopleBehaviour>()) {
      constexpr float height = 0.87f;
      const Vector3 feet = passenger->object().position();
      if (isBehind(eye, point, feet, feet + Vector3{0, height, 0})) return "a passer-by";
    }
    for (const Ref<MeshRenderer>& thing : findAllInScenes<MeshRenderer>()) {
      if (!thing->mesh || thing.as<SkinnedRenderer>() || isBelow(thing->object(), person.object())) continue;
      if (blocks(*thing->mesh, thing->object().world(), eye, point)) return thing->object().path();
    }
    for (const Ref<PlacedPieces>& pieces : PlacedPieces::all()) {
      const Asset<Mesh> mesh = Asset<Mesh>::load(pieces->piece);
      for (int copy = 0; copy < pieces->places.count(); ++copy)
        if (isNear(pieces->object().toWorld(pieces->places[copy]), eye) &&
            blocks(*mesh, pieces->object().world() * pieces->matrixOf(copy), eye, point))
          return pieces->piece;
    }
    for (const Ref<LaidPieces>& pieces : findAllInScenes<LaidPieces>()) {
      if (pieces->piece.starts_with("models/track/")) continue;
      const Asset<Mesh> mesh = Asset<Mesh>::load(pieces->piece);
      for (const Ref<Spline>& line : pieces->along->findAllBelow<Spline>())
        if (distance(line->positionAt(line->nearestTo(eye)), eye) < 20)
          for (const StaticInstances::Placement& piece : pieces->piecesAlong(*line))
            if (isNear(piece.transform.origin, eye) && blocks(*mesh, piece.transform, eye, point)) return pieces->piece;
    }
    return "";
  }
  static bool isNear(Vector3 place, Vector3 eye) { return distance(place, eye) < 60; }
  static bool isBelow(const SceneObject& object, const SceneObject& top) {
    for (const SceneObject* above = &object; above; above = above->parent().get())
      if (above == &top) return true;
    return false;
  }

  // Whether somebody's body, an upright cylinder, is in the way.
  static bool isBehind(Vector3 eye, Vector3 point, Vector3 feet, Vector3 head) {
    constexpr float halfWidth = 0.1f;
    const Vector3 way = point - eye;
    const float flat = way.x * way.x + way.z * way.z;
    const float share = ((feet.x - eye.x) * way.x + (feet.z - eye.z) * way.z) / flat;
    if (share < 0.02f || share > 0.98f) return false;
    const Vector3 nearest = eye + way * share;
    return nearest.y > feet.y && nearest.y < head.y && std::hypot(nearest.x - feet.x, nearest.z - feet.z) < halfWidth;
  }

  static bool blocks(const Mesh& mesh, const Matrix& place, Vector3 eye, Vector3 point) {
    const Matrix back = place.inverse();
    const Vector3 from = back.point(eye), way = back.point(point) - from;
    if (!crosses(mesh.bounds, from, way)) return false;
    for (const Mesh::Submesh& part : mesh.submeshes) {
      if (part.material.find("glass") != std::string::npos) continue;
      for (int i = 0; i + 2 < part.indices.count(); i += 3) {
        const auto corner = [&](int k) { return mesh.positions[int(part.indices[i + k])]; };
        const Vector3 a = corner(0), ab = corner(1) - a, ac = corner(2) - a, p = cross(way, ac);
        const float size = dot(ab, p);
        if (std::abs(size) < 1e-9f) continue;
        const Vector3 t = (from - a) / size, q = cross(t, ab);
        const float u = dot(t, p), v = dot(way, q), share = dot(ac, q);
        if (u >= 0 && v >= 0 && u + v <= 1 && share > 0.01f && share < 0.97f) return true;
      }
    }
    return false;
  }
  static bool crosses(const Box& box, Vector3 from, Vector3 way) {
    float first = 0, last = 1;
    for (float Vector3::*axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
      const float a = (box.min.*axis - from.*axis) / way.*axis, b = (box.max.*axis - from.*axis) / way.*axis;
      first = std::max(first, std::min(a, b)), last = std::min(last, std::max(a, b));
    }
    return first <= last;
  }

  double nextLook_ = 0;
  std::string blinks_;
  bool isDark_ = false;
  double cutAt_ = 0;
  Vector3 eye_, way_;  // of the last picture that was not black
  std::map<std::string, Sight> sights_;
};
