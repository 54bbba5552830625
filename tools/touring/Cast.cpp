// The stories' people, and seven moments of everything that they can do.
#include "Tour.h"
#include "events/Staging.h"
#include "events/cutscenes/Actor.h"
#include "platform/motion/Animator.h"
#include "platform/motion/VirtualCamera.h"
#include "trip/Game.h"

namespace {

// The order matters: twelve make a row of the group picture, and each following five share a
// picture that bears the first one's name. These 34 give rows of 12, 12 and 10, then seven
// pictures, the last with four people.
const List<std::string> everybody{
    "Karthik",  "Karthik casual", "Karthik suit", "Karthik summer", "Karthik winter", "Rajendran",
    "Mr. Iyer", "Raman",          "Amma",         "Kavitha",        "Rajiv",          "Farida",
    "Khalid",   "Minister",       "Meena",        "Ashok",          "Bunty",          "Rajendran winter",
    "Roshni",   "Bijli Kumar",    "Mrs. Gill",    "Nasreen Dar",    "Captain Dolma",  "Dr. Qazi",
    "Wani",     "Emma",           "Worker 1",     "Worker 2",       "Worker 3",       "Worker 4",
    "Dancer 1", "Dancer 2",       "Soldier",      "Medic"};

// Who shows a motion, and with what in the hands.
struct Show {
  std::string who = "Karthik", right, left;
};
// The keys must equal the names of the animator's motions. A motion without an entry is shown by
// the default person with empty hands.
const std::map<std::string, Show> shows{{"radio", {"Raman", "walkie_talkie"}},
                                        {"write", {"Kavitha", "pen", "writing_pad"}},
                                        {"hold parcel", {"Bunty", "parcel"}},
                                        {"hand over", {"Bunty", "parcel"}},
                                        {"stand", {"Karthik", "lunch_boxes"}},
                                        {"phone", {"Amma", "phone"}},
                                        {"aim", {"Wani", "dart_gun"}},
                                        {"hold crate", {"Worker 1", "crate"}},
                                        {"carry crate", {"Worker 2", "sack"}},
                                        {"wave torch", {"Rajiv", "torch"}},
                                        {"bat", {"Nasreen Dar", "cricket_bat"}},
                                        {"bowl", {"Khalid", "cricket_ball"}},
                                        {"dance 1", {"Bijli Kumar"}},
                                        {"dance 2", {"Dancer 1"}},
                                        {"dance 3", {"Dancer 2"}},
                                        {"dance 4", {"Dancer 2"}},
                                        {"dance 5", {"Dancer 1"}},
                                        {"clap", {"Minister"}},
                                        {"hammer", {"Worker 1", "sledgehammer"}},
                                        {"crowbar", {"Worker 3", "pinch_bar"}},
                                        {"kneel", {"Dr. Qazi"}},
                                        {"talk", {"Rajendran"}},
                                        {"insist", {"Mr. Iyer"}},
                                        {"eat", {"Mr. Iyer", "snack"}},
                                        {"drink", {"Rajendran", "bottle"}},
                                        {"read", {"Minister", "newspaper"}},
                                        {"flag", {"Raman", "signal_flag"}},
                                        {"throw", {"Rajiv", "cracker"}}};

// A floor high above the line, where nothing stands in the way.
struct Studio {
  Ref<SceneObject> floor = SceneObject::make("floor");
  Ref<VirtualCamera> eye;
  List<Ref<Actor>> people;

  Studio() {
    // Set from the player's position, so a trip must have started before a Studio is made. Actors,
    // paving and eye are placed relative to this floor.
    floor->setPosition(Game::player->position() + Vector3{0, 60, 0});
    for (float x : {-8.0f, -4.0f, 0.0f, 4.0f, 8.0f})
      spawn("models/station/platform.glb", floor)->setLocalPosition({x, -0.42f, -8});
    spawn("Assets/Cutscene Controller");
    eye = SceneObject::make("eye", floor)->add<VirtualCamera>();
    eye->fieldOfView = 30;
  }

  void clear() {
    // Destroyed at once rather than at the end of the frame, or the old people could still stand
    // among those put next.
    for (const Ref<Actor>& each : people) each->object().destroyNow();
    people.clear();
  }
  Ref<Actor> put(const std::string& name, float x, float z) {
    // Each actor gets a mark of their own, so any number can stand on the floor at the same time.
    const Ref<SceneObject> mark = SceneObject::make("mark", floor);
    mark->setLocalPosition({x, 0, z});
    people.add(stage::enter(name, mark));
    return people[people.count() - 1];
  }
  // Seven people at seven moments of a motion.
  void showMoments(const AnimatorStates::State& motion, float z) {
    const Show show = shows.contains(motion.name) ? shows.at(motion.name) : Show();
    for (int i = 0; i < 7; ++i) {
      const Ref<Actor> actor = put(show.who, (float(i) - 3) * 0.62f, z);
      if (!show.right.empty()) actor->hold(show.right);
      if (!show.left.empty()) actor->holdLeft(show.left);
      actor->act(motion.name);
      // Time passes between the entrances, so each actor is a seventh of the motion behind the one
      // before. With a motion of 2.1 s the first has acted for 2.1 s at the end and the last for
      // 0.3 s. Rows put earlier keep moving meanwhile, but their spacing in time stays the same.
      runSeconds(motion.length() / 7);
    }
  }
  void look(float height, float away, float at) {
    eye->object().setLocalPosition({0, height, away});
    // Turned to face the floor's negative z, and tilted so that the middle of the picture meets
    // height `at` where z is 0. For 1.3 high, 6.5 away and 0.4 that is atan(0.9 / 6.5), about 7.9
    // degrees downwards.
    eye->object().setAngles({toDegrees * std::atan2(height - at, away), 180, 0});
  }
};

const Stretch cast("cast", [](Tour& tour) {
  tour.startTrip({.via = {StationName::Arakkonam, StationName::Chennai}});
  stage::showHud(false);
  Studio studio;

  // The half in 5.5 centres a row of twelve, from -2.75 to 2.75. Number 13 stands second in the
  // second row, at x = -2.25 and z = -0.8.
  for (int i = 0; i < everybody.count(); ++i) studio.put(everybody[i], (i % 12 - 5.5f) * 0.5f, -0.8f * float(i / 12));
  studio.look(1.3f, 6.5f, 0.4f);
  runSeconds(1);
  tour.picture("everybody");
  for (int first = 0; first < everybody.count(); first += 5) {
    studio.clear();
    for (int i = first; i < std::min(first + 5, everybody.count()); ++i)
      studio.put(everybody[i], (float(i - first) - 2) * 0.36f, 0);
    studio.look(0.85f, 2.1f, 0.68f);
    runSeconds(1);
    tour.picture(everybody[first]);
  }

  // Three motions to a picture, the first one in front.
  studio.look(1.7f, 4.9f, 0.15f);
  // Read from somebody of the last group of five, who must still be there, so this comes before
  // the loop's first clear(). That one animator's list decides which motions are shown for
  // everybody.
  const List<AnimatorStates::State> motions = studio.people[0]->object().find<Animator>()->states->states;
  for (int first = 0; first < motions.count(); first += 3) {
    studio.clear();
    std::string names;
    // The rows stand at z = 0, -1.3 and -2.6. The last picture has fewer when the motions don't
    // divide by three.
    for (int row = 0; row < 3 && first + row < motions.count(); ++row) {
      // The picture is named after all its motions, from front to back.
      names += (row > 0 ? ", " : "") + motions[first + row].name;
      studio.showMoments(motions[first + row], -1.3f * float(row));
    }
    tour.picture(names);
  }
});

}  // namespace
