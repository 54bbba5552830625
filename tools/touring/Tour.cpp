/*
 * Turns the command line into a request, plays each chosen stretch into a folder of its own, and
 * tells by the exit code whether all of them reached their end. A stretch is looked up by name in
 * a shared map and called with a fresh Tour, whose methods start trips, choose cameras and deliver
 * the souvenirs. What picture() delivers depends on the souvenir: a PNG, a list of letters or a
 * sound file. With pictures, drawing is suspended from the start, and picture() resumes it for a
 * single frame.
 */
#include "Tour.h"

#include <filesystem>
#include <iostream>

#include "Recorder.h"
#include "core/records/OptionsData.h"
#include "core/texts/LocalizationManager.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Display.h"
#include "platform/drawing/Quality.h"
#include "presentation/cameras/CameraController.h"

// The map lives inside the function because stretches register themselves from other files before
// main runs, in an order that C++ does not fix between files. The first caller creates it, whoever
// that is. Being a std::map, it also yields the stretches in alphabetical order.
std::map<std::string, Stretch::Play>& Stretch::all() {
  static std::map<std::string, Play> stretches;
  return stretches;
}

void Tour::startAtMenu() {
  if (!trip.game.startAtMenu()) throw Error("The menu does not open");
  MainController::optionData->graphicsData[0].graphicsLevel = quality_;
  MainController::optionData->graphicsData[1].graphicsLevel = 1;  // shadows
  // The language is stored before the event fires, so that whatever answers the event finds the
  // new value.
  setQuality(quality_);
  MainController::optionData->language = language_;
  LocalizationManager::fireTranslateEvent();
  runSeconds(1);
}

void Tour::startTrip(const TripPlan& plan) {
  // A stretch may start several trips: a game that still runs is ended first. Each call passes
  // through the menu again, which sets language and quality anew, so no call of startAtMenu is
  // needed before it.
  if (MainController::instance) trip.game.kill();
  startAtMenu();
  if (!trip.start(plan)) throw Error("The trip does not start");
}

void Tour::view(CameraPermitType camera) {
  trip.hub().cameraController->ChangeAngleManualRefresh(camera);
  // The condition never holds, so the time limit alone ends the drive: the new camera gets one
  // second to settle.
  driver.driveUntil([] { return false; }, 1);
}

void Tour::picture(const std::string& name) {
  if (souvenir_ == Souvenir::letters) return listFaultyLetters(name);
  if (souvenir_ == Souvenir::sound) return recorder::save(nextFile(name, ".wav"));
  // Controls ease into their looks only in frames that are drawn, so they catch up here.
  for (const Ref<Control>& control : findAllInScenes<Control>())
    for (int frame = 0; frame < 30; ++frame) control->changeLook(usable(control->object()));
  // Drawing is resumed for this one frame. If it were not suspended again afterwards, the game
  // would go on drawing the frames between pictures and slow the tour down.
  Display::suspendDrawing(false);
  Display::draw(0.1f);
  save(name, Display::capture());
  Display::suspendDrawing(true);
  const Display::FrameStats cost = Display::frameStats();
  std::cerr << name << ": " << cost.drawCalls << " draw calls, " << cost.triangles << " triangles\n";
}

std::string Tour::nextFile(const std::string& name, const std::string& ending) {
  // The count rises before it is used and belongs to one Tour, so each stretch begins at 01. A
  // third picture called "waiting" becomes 03-waiting.png, and a name used twice still gives two
  // files.
  return folder_ + "/" + padded(++files_, 2) + "-" + name + ending;
}

void Tour::save(const std::string& name, const Bitmap& picture) { savePng(picture, nextFile(name, ".png")); }

void Tour::strip(const std::string& name, const std::function<void(int number)>& frame) {
  // For letters and sound the frames mean nothing, so one ordinary souvenir stands for the strip,
  // and `frame` is not called.
  if (souvenir_ != Souvenir::picture) return picture(name);
  constexpr int frames = 12, columns = 4;
  const int width = Display::width() / 2, height = Display::height() / 2;
  Bitmap strip{columns * width, frames / columns * height, {}};
  // Four bytes a pixel. Twelve frames in four columns make three full rows, so the loops below
  // leave no tile empty.
  strip.pixels.resize(std::size_t(4 * strip.width * strip.height));
  RunningTrip::hub().AllUiStatus(false);
  for (int number = 0; number < frames; ++number) {
    if (frame) frame(number);
    const Bitmap drawn = Display::capture();
    for (int y = 0; y < height; ++y)
      for (int x = 0; x < width; ++x)
        for (int channel = 0; channel < 4; ++channel) {
          // Halves the picture by averaging each block of two by two pixels, channel by channel.
          // The sum is an int, so four times 255 does not overflow before the division.
          const auto pixel = [&](int right, int down) {
            return drawn.pixels[std::size_t(4 * ((2 * y + down) * drawn.width + 2 * x + right) + channel)];
          };
          // At 1280x720 a tile is 640x360. Frame 7 goes to row 7 / 4 = 1 and column 7 % 4 = 3, so
          // its top left corner lies at x 1920, y 360.
          const int row = number / columns * height + y, column = number % columns * width + x;
          strip.pixels[std::size_t(4 * (row * strip.width + column) + channel)] =
              std::uint8_t((pixel(0, 0) + pixel(1, 0) + pixel(0, 1) + pixel(1, 1)) / 4);
        }
    runSeconds(0.1f);
  }
  RunningTrip::hub().AllUiStatus(true);
  save(name, strip);
}

// Needs a running trip, whose main camera it copies, so that only the field of view and the place
// differ. The player's camera is switched off last, when the copy already stands in its place.
Bystander::Bystander(Vector3 eye, Vector3 subject) : camera_(SceneObject::make("bystander")) {
  const Ref<Camera> own = RunningTrip::hub().cameraController->mainCamera;
  camera_->addCopyOf(*own);
  camera_->find<Camera>()->fieldOfView = 45;
  look(eye, subject);
  own->setEnabled(false);
}

Bystander::~Bystander() {
  // The game may have been ended while the bystander existed; then there is no player's camera to
  // switch on again.
  if (MainController::instance) RunningTrip::hub().cameraController->mainCamera->setEnabled(true);
  if (camera_) camera_->destroyNow();
}

void Bystander::look(Vector3 from, Vector3 at) {
  camera_->setPosition(from);
  camera_->lookAt(at);
}

namespace {

struct Request {
  int width = 1280, height = 720, language = 0;
  int quality = 3;  // as on a phone of the middle range
  int seed = 1;
  int firstLevel = 1, lastLevel = 99, platform = -1;
  std::string folder = "tour";
  Souvenir souvenir = Souvenir::picture;
  std::string clip;  // the sounds to record, by a part of their names
  List<std::string> stretches;
};

int languageNamed(const std::string& name) {
  // The position in this list is the number stored as the game's language, so the order matters:
  // Tamil gives 2.
  const List<std::string> languages{"English",   "Hindi",   "Tamil",    "Telugu", "Kannada",
                                    "Malayalam", "Bengali", "Gujarati", "Marathi"};
  if (languages.contains(name)) return languages.indexOf(name);
  std::string known;
  for (const std::string& language : languages) known += " " + language;
  throw Error("There is no language " + name + ". There are:" + known);
}

Request requestIn(const List<std::string>& words) {
  Request request;
  for (const std::string& word : words) {
    // Without a "=", find returns npos, and adding 1 wraps round to 0: the value is then the whole
    // word.
    const std::string value = word.substr(word.find('=') + 1);
    if (word == "--letters") {
      request.souvenir = Souvenir::letters;
    } else if (word == "--sound") {
      request.souvenir = Souvenir::sound;
    } else if (word.starts_with("--clip=")) {
      request.clip = value;
    } else if (word.starts_with("--into=")) {
      request.folder = value;
    } else if (word.starts_with("--quality=")) {
      if (!readNumber(value, request.quality) || request.quality < 0 || request.quality > 5)
        throw Error(value + " is no level of graphics: 0 to 5");
    } else if (word.starts_with("--seed=")) {
      if (!readNumber(value, request.seed)) throw Error(value + " is no number");
    } else if (word.starts_with("--levels=")) {
      const auto ends = split(value, '-');
      // "4" splits into one part, which is both front and back, so the first and the last level
      // are 4. "4-6" gives 4 and 6.
      if (!readNumber(ends.front(), request.firstLevel) || !readNumber(ends.back(), request.lastLevel))
        throw Error(value + " names no levels: 4, or 4-6");
    } else if (word.starts_with("--platform=")) {
      if (!readNumber(value, request.platform)) throw Error(value + " is no platform's number");
    } else if (word.starts_with("--language=")) {
      request.language = languageNamed(value);
    } else if (word.starts_with("--size=")) {
      const auto sides = split(value, 'x');
      if (sides.size() != 2 || !readNumber(sides[0], request.width) || !readNumber(sides[1], request.height) ||
          std::min(request.width, request.height) < 100)
        throw Error(value + " is no size: WIDTHxHEIGHT");
    } else if (Stretch::all().contains(word)) {
      request.stretches.add(word);
    } else {
      std::string known;
      for (const auto& [name, play] : Stretch::all()) known += " " + name;
      throw Error("There is no stretch " + word + ". There are:" + known);
    }
  }
  if (request.stretches.empty())
    for (const auto& [name, play] : Stretch::all()) request.stretches.add(name);
  return request;
}

// Returns false if the stretch broke off; its last picture then shows where.
bool play(const std::string& stretch, const Request& request) {
  const std::string folder = request.folder + "/" + stretch;
  // Comes before the clearing, because directory_iterator throws if the folder does not exist.
  std::filesystem::create_directories(folder);
  for (const auto& old : std::filesystem::directory_iterator(folder))
    if (List<std::string>{".png", ".wav", ".txt"}.contains(old.path().extension().string()))
      std::filesystem::remove(old);
  // Seeding for each stretch makes its random numbers independent of the stretches played before
  // it.
  rng().seed(static_cast<std::uint64_t>(request.seed));
  Tour tour(folder, request.language, request.quality, request.souvenir);
  std::tie(tour.firstLevel, tour.lastLevel, tour.platform) =
      std::tuple(request.firstLevel, request.lastLevel, request.platform);
  bool finished = true;
  try {
    // The index would add an empty entry for an unknown name, but requestIn lets only registered
    // names through.
    Stretch::all()[stretch](tour);
  } catch (const std::exception& error) {
    std::cerr << stretch << ": " << error.what() << "\n";
    // An exception from this last picture is no longer caught here: it reaches main and ends the
    // whole run.
    tour.picture("broke-off");
    finished = false;
  }
  std::cout << folder << std::endl;
  return finished;
}

}  // namespace

int main(int argc, char** argv) {
  try {
    const Request request = requestIn({argv + 1, argv + argc});
    if (request.souvenir == Souvenir::sound) {
      recorder::start(request.clip);
    } else if (request.souvenir == Souvenir::letters) {
      Display::resize(request.width, request.height);  // texts are laid out without a display, too
    } else {
      if (!Display::open({"Tour", request.width, request.height})) throw Error("There is no display");
      Display::suspendDrawing(true);
    }
    keepNotes(false);
    device::pretendOnline(false);
    int brokeOff = 0;
    // A stretch that broke off counts as 1 and does not keep the next from playing. The exit code
    // is 0 if none broke off, 1 if some did, and 2 if an error reached main.
    for (const std::string& stretch : request.stretches) brokeOff += !play(stretch, request);
    Display::close();
    return brokeOff == 0 ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 2;
  }
}
