// The tour plays the real game and takes pictures on the way; tools/tour runs it. A stretch is a function in any file
// of this folder:
//
//   const Stretch garage("garage", [](Tour& tour) {
//     tour.startAtMenu();
//     ...
//     tour.picture("turntable");
//   });
//
// Each stretch starts on a new install. Frames are drawn only for pictures, so the game runs as fast as it does
// headless.
#pragma once

#include <map>

#include "platform/drawing/Bitmap.h"
#include "trip/RunningTrip.h"
#include "trip/TestDriver.h"

enum class CameraPermitType : int;

// What the tour brings home from each place where it would take a picture: the picture, a list of the letters that are
// too small, or what was heard since the place before.
enum class Souvenir { picture, letters, sound };

class Tour {
 public:
  Tour(std::string folder, int language, int quality, Souvenir souvenir)
      : folder_(std::move(folder)), language_(language), quality_(quality), souvenir_(souvenir) {}

  RunningTrip trip;
  TestDriver driver;
  // What a season's stretch plays, and the platform from which each level sets out, or -1 for the trip's own choice.
  int firstLevel = 1, lastLevel = 99, platform = -1;

  int language() const { return language_; }
  void startAtMenu();                    // in the tour's language
  void startTrip(const TripPlan& plan);  // without the menus; the engine is off
  void view(CameraPermitType camera);    // the player's choice of a camera
  void picture(const std::string& name);
  void save(const std::string& name, const Bitmap& picture);  // one that the stretch made itself
  // Twelve frames a tenth of a second apart on one picture, to judge movement by. `frame` runs before each is drawn.
  void strip(const std::string& name, const std::function<void(int number)>& frame = {});

 private:
  std::string nextFile(const std::string& name, const std::string& ending);

  std::string folder_;
  int language_, quality_, files_ = 0;
  Souvenir souvenir_;
};

// Prints the labels on the screen that are hard to read on a phone, outrun their place or touch something.
void listFaultyLetters(const std::string& picture);

// A camera beside the line that films in place of the player's while it exists.
class Bystander {
 public:
  Bystander(Vector3 eye, Vector3 subject);
  ~Bystander();
  void look(Vector3 from, Vector3 at);

 private:
  Ref<SceneObject> camera_;
};

struct Stretch {
  using Play = void (*)(Tour& tour);
  Stretch(std::string name, Play play) { all()[std::move(name)] = play; }
  static std::map<std::string, Play>& all();
};
