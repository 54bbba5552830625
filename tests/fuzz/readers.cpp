/*
 * Builds the table of readers that main.cpp picks by name, each a function that takes bytes paired
 * with one that yields whole examples to damage. Most readers go further than parsing: they serve
 * the bytes as an asset source named "fuzz" or put them into a component or a saved record, then
 * run a few frames so that the values are put to use. An Error that leaves a reader counts as a
 * refusal, so one that comes after a record was accepted is turned into an abort. One worker
 * process feeds many inputs in turn, which is why readers tidy up scene objects, remembered assets
 * and global records between them.
 */
#include "fuzz/Readers.h"

#include <filesystem>
#include <fstream>
#include <iterator>

#include "career/CareerGenerationData.h"
#include "content/SeasonInfo.h"
#include "core/Catalogues.h"
#include "core/records/BuilderData.h"
#include "core/records/PlayerData.h"
#include "core/records/PropsData.h"
#include "core/records/RouteNetworkData.h"
#include "core/records/SeasonCareerData.h"
#include "core/records/SeasonData.h"
#include "core/start/MainController.h"
#include "network/cities/Routeinfo.h"
#include "platform/assets/Package.h"
#include "platform/assets/Templates.h"
#include "platform/basics/Log.h"
#include "platform/drawing/Bitmap.h"
#include "platform/drawing/Camera.h"
#include "platform/drawing/Display.h"
#include "platform/drawing/Material.h"
#include "platform/drawing/Model.h"
#include "platform/motion/Animator.h"
#include "platform/motion/ClipPlayer.h"
#include "platform/scene/Scene.h"
#include "platform/services/Cipher.h"
#include "platform/services/Files.h"
#include "platform/services/NewInstall.h"
#include "platform/services/Preferences.h"
#include "platform/services/Xml.h"
#include "platform/services/phone/Phone.h"
#include "platform/sound/SoundClip.h"
#include "stage/GameData.h"

using namespace platform;

namespace {

// Since forward is 4, backward is 5 and the numbers 1 to 3 have no name. The made-up example in
// texts() gives a gear once as "forward" and once as the plain number 5.
ENUM(Gear, neutral, forward = 4, backward)

struct Stop {
  std::string station;
  float hour = 0;
  // References inside a record inside a list. The example fills it with "@head", "@" and null, so
  // a path to a child, a bare sign and nothing at all are tried.
  List<Ref<SceneObject>> signs;
  DESCRIBED_RECORD
};
RECORD_DESCRIPTION(Stop, station, hour, signs)

struct Parcel {
  // Serves the xml reader. Its examples are filled by position, label first and then weight, so
  // the order of the fields matters.
  std::string label;
  float weight = 0;
  bool fragile = false;
  Gear gear = Gear::neutral;
  DESCRIBED_RECORD
};
RECORD_DESCRIPTION(Parcel, label, weight, fragile, gear)

// One field of each kind.
class Everything : public Component {
 public:
  bool on = false;
  int count = 0;
  // Holds 0 to 255. The example gives 255, so a damaged number soon falls outside the range.
  std::uint8_t small = 0;
  // The example's 1e300 fits a double but would be too large for a float.
  double size = 0;
  std::string title;
  Gear gear = Gear::neutral;
  Vector2 corner;
  Vector3 place;
  Color colour;
  List<bool> switches;
  List<Stop> stops;
  // Exactly two places, unlike the lists above, so a file that brings more or fewer has to be
  // dealt with.
  std::array<Vector3, 2> ends;
  Ref<SceneObject> sign;
  // Points to another component of the same kind, so a file can link objects in a ring.
  Ref<Everything> next;
  // A method among the described fields, with its effect visible in count.
  void Ring() { ++count; }
  DESCRIBED(Everything)
};
// Files address the members by these names, such as "colour" in texts() or "Everything.count" in
// motions(). Renaming one means changing those examples too.
DESCRIPTION(Everything, Component, on, count, small, size, title, gear, corner, place, colour, switches, stops, ends,
            sign, next, Ring)

// The smallest ones among the game's own assets and the examples made for this: the rest says nothing new.
std::vector<std::string> filesWithEnding(const std::string& ending) {
  // Bounds the examples for each ending, since a worker loads them all into memory and runs each
  // one undamaged before it starts to damage any.
  constexpr std::size_t most = 60;
  // The size stands first in the pair, so the plain sort below orders by size and falls back on
  // the path when two files are equally large.
  std::vector<std::pair<std::uintmax_t, std::filesystem::path>> files;
  for (const std::string& folder : {assetFolder(), assetFolder() + "/../tests/fuzz/examples"})
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
      if (entry.path().extension() == ending) files.emplace_back(entry.file_size(), entry.path());
  std::sort(files.begin(), files.end());
  std::vector<std::string> found;
  // Only the files that made the cut are opened; the others cost no more than a look at their
  // size.
  for (std::size_t i = 0; i < std::min(files.size(), most); ++i) {
    std::ifstream file(files[i].second, std::ios::binary);
    found.emplace_back(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>());
  }
  return found;
}

// The developer's own saved game stays as it is.
NewInstall& install() {
  // Made at the first call, which readers() makes before main.cpp forks, so each worker inherits
  // the same install and its folder.
  static NewInstall only;
  return only;
}

// Destroys whatever stands at the top of the scene, then runs one frame, so that the next input
// starts from an empty scene.
void clear() {
  for (const Ref<SceneObject>& root : allRoots()) root->destroyNow();
  runFrame();
}

// Whatever a template brings to life has to bear its numbers too.
void liveWith(const std::string& templatePath) {
  // Decided once in a process, at the first input. Without FUZZ_DRAWN the second half is not
  // evaluated, so no window is opened.
  static const bool drawn = std::getenv("FUZZ_DRAWN") && Display::open({"Fuzzer", 64, 36});
  // Needed for each input anew, because clear() destroys the camera along with the other roots.
  if (drawn) SceneObject::make("eye")->add<Camera>()->object().setPosition({0, 2, -10});
  spawn(templatePath);
  for (int frame = 0; frame < 3; ++frame) runFrame(physicsStep);
  clear();
  // The next input comes under the same paths, such as "fuzz:a", with other bytes. If the old
  // results were still remembered, it would get those and its own bytes would go unread.
  forgetTemplates("fuzz:");
  forgetAssets("fuzz:");
}

// The same bytes answer for three names, so a text whose base is "fuzz:b" is based on itself, and
// the reader has to notice the circle. Any other name, such as "fuzz:c", gets nullopt, which tries
// a base that can't be found. The source sees the path without "fuzz:" and with its ending:
// "fuzz:a" is asked for as "a.json".
void readText(const std::string& bytes) {
  addAssetSource("fuzz", [&](std::string_view path) {
    return path == "a.json" || path == "b.json" || path == "scene.json" ? std::optional(bytes) : std::nullopt;
  });
  liveWith("fuzz:a");
  // A plain search for the word, so that texts which can't be scenes are spared the second round.
  // A text that has it was already tried as a template above.
  if (bytes.find("objects") != std::string::npos) {
    auto load = Scene::open("fuzz:scene");
    // Stops as soon as the scene is loaded, and after ten frames at the latest, so a load that
    // never ends doesn't hold up the worker.
    for (int frame = 0; frame < 10 && !load->done(); ++frame) runFrame();
    clear();
  }
  removeAssetSource("fuzz");
}

// What a region's ground and a day's colours are like, with the land and the sky that they make.
void readLandscape(const std::string& bytes) {
  // This frame around the bytes is never damaged. It names a.json both as the sky's colours and as
  // a biome of the ground, so each input is tried in both roles, also in the one that it wasn't
  // written for.
  const std::string land = R"({ "base": "landscape/sky/sky", "components": { "Sky": { "colors": "a.json" },
    "Terrain": { "biomes": ["a.json"], "anchors": [{ "hills": 5 }] } } })";
  // The return type is spelled out because the branches return different types, a string and an
  // optional.
  addAssetSource("fuzz", [&](std::string_view path) -> std::optional<std::string> {
    if (path == "land.json") return land;
    return path == "a.json" ? std::optional(bytes) : std::nullopt;
  });
  liveWith("fuzz:land");
  removeAssetSource("fuzz");
}

// An object with a component as it is when nobody has written anything.
std::string exampleOf(const Type& type) {
  // Writes the fields of a freshly attached component, so the text holds the defaults under the
  // names that the reader expects. For Everything the result has the form { "components": {
  // "Everything": { ... } } }.
  SceneObject* object = SceneObject::makeTemplate("example", nullptr);
  AssetWriter writer;
  writer.beginObject();
  type.writeFields(&object->attachComponent(type), writer);
  writer.endObject();
  // Only after the fields are written, since the component belongs to this object. The writer
  // keeps the text on its own.
  object->destroyNow();
  return R"({ "components": { ")" + type.name + "\": " + writer.take() + " } }";
}

// Three sources: the smallest files of the game, one text for each type that can be created, and
// three made by hand for what those may lack. Types without a create function can't be attached to
// an object and are left out.
std::vector<std::string> texts() {
  std::vector<std::string> all = filesWithEnding(".json");
  for (const Type* type : Type::all())
    if (type->create) all.push_back(exampleOf(*type));
  // Tries the notations side by side: a comment, an escape, an exponent, a scale as one number and
  // as three with a zero among them, and a second component of one kind as "Everything#2". Its
  // base "fuzz:b" leads back to this same text.
  all.push_back(R"({ "name": "Lamp post", "base": "fuzz:b", "active": true, "layer": 3, "tag": "lamp", // a comment
  "position": [0, 1.5, -2e3], "angles": [0, 90, 0], "scale": 1,
  "components": { "Everything": { "enabled": false, "on": true, "count": -5, "small": 255, "size": 1e300,
    "title": "\u0905\n", "gear": "forward", "corner": [1, 2], "place": [1, 2, 3], "colour": "#ffd08040",
    "switches": [true, false], "stops": [{ "station": "A", "hour": 9, "signs": ["@head", "@", null] }],
    "ends": [[0, 0, 0], [1, 1, 1]], "sign": "@head/bulb", "next": "@head#2" } },
  "children": [ { "name": "head", "components": { "Everything": {}, "Everything#2": { "gear": 5 } },
    "children": [ { "name": "bulb", "scale": [1, 0, 1] } ] }, { "name": "other", "base": "fuzz:c" } ] })");
  // Holds the word "objects", so readText() also opens it as a scene. The colour is a list of
  // numbers here and a hex text in the example above.
  all.push_back(R"({ "objects": [ { "name": "a", "components": { "Everything": { "next": "@b" } } }, { "name": "b",
    "components": { "Everything": { "colour": [0.5, 1, 0] } } } ] })");
  // Components that refer to each other across the scene. The call at 0.05 hands setTime the
  // earlier time 0.01, and the move plays its clip at a speed of -3, so time runs backwards in two
  // ways.
  all.push_back(R"({ "objects": [
    { "name": "track", "components": { "Spline": {} }, "children": [ { "name": "CP0000" },
      { "name": "CP0001", "position": [0, 0, 30] }, { "name": "CP0002", "position": [9, 0, 60] } ] },
    { "name": "train", "components": {
      "Follower": { "spline": "@track", "position": 5, "speed": 900, "atEnd": "pingPong", "relative": false },
      "DrawnPath": { "spline": "@track", "mark": "@eye", "marks": 5, "start": 0.1, "end": 0.8 },
      "Timeline": { "playsWhenShown": true, "endsAt": 0.1, "calls": [ { "at": 0.05, "run": { "on": "@train",
        "call": "setTime", "with": [0.01] } } ], "moves": [ { "object": "@eye", "clips": "models/people/motions.glb",
        "clip": "walk", "at": 0.02, "until": 0.06, "speed": -3, "repeats": true } ] } } },
    { "name": "eye", "components": { "VirtualCamera": { "track": "@track", "trackPosition": 1.5, "trackUnit": "points",
      "lookAt": "@train", "shake": 2 }, "Camera": {}, "CameraBrain": { "blendSeconds": 0.1 } } } ] })");
  return all;
}

// A view, not a copy: it holds only as long as the string lives unchanged.
std::span<const std::uint8_t> asBytes(const std::string& bytes) {
  return {reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()};
}

// Reads the bytes directly first; an Error there ends the input before any source is registered.
// What passes is then spawned through the asset path, which keeps its ending ".glb" and so isn't
// taken for a template.
void readModelFile(const std::string& bytes) {
  readModel(asBytes(bytes), "a model");
  addAssetSource("fuzz", [&](std::string_view path) { return path == "a.glb" ? std::optional(bytes) : std::nullopt; });
  liveWith("fuzz:a.glb");
  removeAssetSource("fuzz");
}

std::vector<std::string> pictures() {
  std::vector<std::string> all = filesWithEnding(".png");
  std::vector<std::string> photos = filesWithEnding(".jpg");
  all.insert(all.end(), photos.begin(), photos.end());
  // Three by two pixels with four bytes each make the 24 bytes. Written with and without alpha,
  // they give two tiny files for both forms of PNG.
  Bitmap small{3, 2, std::vector<std::uint8_t>(24, 77)};
  for (bool withAlpha : {false, true}) {
    std::vector<std::uint8_t> bytes = writePng(small, withAlpha);
    all.emplace_back(bytes.begin(), bytes.end());
  }
  return all;
}

void readSound(const std::string& bytes) {
  auto clip = SoundClip::read(bytes, "a sound");
  // Room for 3000 frames of each channel: 6000 samples for a stereo clip.
  std::vector<std::int16_t> samples(static_cast<std::size_t>(clip->channels()) * 3000);
  // Begins at the start, in the middle and on the last frame. For a clip of 1000 frames that is 0,
  // 500 and 999, so each of the three copies asks for more than is left.
  for (std::int64_t from : {std::int64_t{0}, clip->frameCount() / 2, clip->frameCount() - 1})
    clip->copyFrames(from, samples, true);
}

// Clips and the states of animators, and what they do to an object.
void readMotions(const std::string& bytes) {
  // The names have to match those in motions(): its tracks move a child called "part" and the
  // count of the Everything on it.
  Ref<SceneObject> object = SceneObject::make("object");
  SceneObject::make("part", object)->add<Everything>();
  // The word decides between the two formats. Damage to it sends a file of states to the clip
  // reader, which has to refuse or bear it as well.
  if (bytes.find("states") != std::string::npos) {
    Ref<Animator> animator = object->add<Animator>();
    animator->states = AnimatorStates::read(bytes, "states");
    for (int i = 0; i < 8; ++i) {
      // The parameter runs through 0, 1, 2, 0 and so on, so conditions like "state = 0" and "state
      // > 0" keep changing sides and the animator has to switch during its 0.8 seconds.
      animator->set("state", static_cast<float>(i % 3));
      runFrame(0.1f);
    }
  } else {
    auto clips = Clips::read(bytes, "clips");
    Ref<ClipPlayer> player = object->add<ClipPlayer>();
    player->clips = clips;
    // Each clip gets 0.4 seconds, which takes the example's clip of 0.3 seconds past its end.
    for (const auto& clip : clips->all) {
      player->playClip(clip->name);
      for (int i = 0; i < 4; ++i) runFrame(0.1f);
    }
  }
  object->destroyNow();
  runFrame();
}

// The first text lacks the word "states" and goes to the clips, the second has it and goes to the
// animator. The count climbs to 2e9, just below the largest int of 2147483647, and then falls to
// -5, so values in between and overshoots are tried near the limit.
std::vector<std::string> motions() {
  return {R"({ "clips": [ { "name": "a", "length": 0.3, "tracks": [
            { "object": "part", "value": "position", "keys": [[0, 1, 2, 3], [0.2, 3, 2, 1]], "ease": "outBack" },
            { "object": "part", "value": "Everything.count", "keys": [[0, 1], [0.1, 2e9], [0.3, -5]] },
            { "value": "active", "keys": [[0, 1], [0.2, 0]] }, { "value": "angles", "keys": [[0, 0, 720, 0]] } ] } ] })",
          R"({ "clips": ["models/people/motions.glb"], "parameters": { "state": 0, "pace": 1 }, "states": [
            { "name": "a", "clip": "idle", "when": "state = 0", "speedBy": "pace", "speed": -2 },
            { "name": "b", "clip": "wave", "when": "state > 0 and not pace", "from": ["a"], "next": "a", "fade": 0.1 },
            { "name": "c", "when": "state < 3", "repeats": false, "next": "b" } ] })"};
}

void readXml(const std::string& bytes) { fromXml<Parcel>(bytes); }

// Key and salt are fixed, so the outcome depends on the bytes alone and a find can be repeated.
void readLetters(const std::string& bytes) { decrypt(fromBase64(bytes), std::string(32, 'k'), std::string(16, 's')); }

// The files that the game keeps on the device.
void readSaves(const std::string& bytes) {
  // One input lands in all four files, so each store also meets content that was meant for
  // another.
  for (const char* file : {"/preferences.json", "/leaderboards.json", "/snapshots/a.json", "/journal"})
    writeFile(install().folder + file, bytes);
  // The files have to be in place before this, and the requests below come after it, so that they
  // are answered from the new files.
  install().restart();
  preferences::getInt("a");
  // The answers are of no interest, only that they can be made. The frame at the end gives those
  // that come later their turn.
  phone().leaderboards->load("b", 3, [](ScorePage) {});
  phone().cloudSaves->open("a", [](std::optional<Snapshot>) {});
  phone().cloudSaves->read({"a"}, [](std::optional<std::string>) {});
  runFrame();
}

// The saved records, with the game's own catalogues. One that is taken has to let the game start, and its menus ask.
template <class Record, class... Steps>
void goOnWith(Shared<Record>& global, const std::string& bytes, const Steps&... steps) {
  // readProgress() offers each input to all eight records; only those whose type name stands in
  // it, in quotes, go on. The others return without touching their global.
  if (bytes.find('"' + Record::staticType().name + '"') == std::string::npos) return;
  const Shared<Record> before = global;
  // DeSerialize takes Base64, so the bytes are wrapped first and the damage hits the record's
  // text, not its wrapping. If it throws, global hasn't been assigned yet, and the Error counts as
  // a refusal.
  global = SerializationKestrova::DeSerialize<Record>(toBase64(bytes));
  try {
    (steps(*global), ...);
  } catch (const Error& error) {
    // An Error here would look like a refusal to feed(), although the record was already accepted.
    // The abort ends the process instead, so that it is kept as a find.
    std::fprintf(stderr, "%s\n", error.what());
    std::abort();
  }
  // Puts the former record back, so that the next input doesn't start from this one's progress.
  global = before;
}

void readProgress(const std::string& bytes) {
  // Steps run in the order given: Init() first, then the questions that the menus ask, and last
  // the calls that change the state.
  goOnWith(
      MainController::seasonCareerData, bytes, [](auto& seasons) { seasons.Init(); },
      [](auto& seasons) {
        seasons.UnlockIndex(), seasons.GetPlayableIndex(), seasons.ReturnCurrentLevelIndex();
        seasons.UnlockedLevelStatus(), seasons.IsCompletedAllLevels(),
            seasons.GetLevelClaimId(seasons.chapterSelection);
        seasons.ChangeFinishedState(EventEnum::trainingDay), seasons.ResetChapterSubLevel();
      });
  goOnWith(MainController::builderData, bytes, [](auto& garage) { garage.Init(); });
  goOnWith(MainController::routeNetworkData, bytes, [](auto& network) { network.Init(); });
  goOnWith(MainController::propsData, bytes, [](auto& props) { props.Init(); });
  goOnWith(MainController::PassData, bytes, [](auto& pass) { pass.Init(); });
  goOnWith(MainController::playerdata, bytes,
           [](auto& player) { player.SetResetTimer(), player.InitializeCoin_Money(); });
  // These two have no steps, so only reading them is tried.
  goOnWith(MainController::careerGenerationData, bytes);
  goOnWith(MainController::_gameData, bytes);
  clearLog();
}

std::vector<std::string> records() {
  const Ref<SceneObject> game = SceneObject::make("game");
  // Before the Init() calls, as the records are set up with the game's catalogues. work() asks for
  // the examples before it feeds anything, so the globals prepared here are also what goOnWith()
  // swaps out and restores.
  openCatalogues(game);
  MainController::seasonCareerData->Init();
  MainController::builderData->Init();
  MainController::routeNetworkData->Init();
  MainController::propsData->Init();
  MainController::PassData->Init();
  return {writeRecord(*MainController::seasonCareerData),
          writeRecord(*MainController::builderData),
          writeRecord(*MainController::routeNetworkData),
          writeRecord(*MainController::propsData),
          writeRecord(*MainController::PassData),
          writeRecord(*MainController::playerdata),
          writeRecord(*MainController::careerGenerationData),
          writeRecord(*MainController::_gameData)};
}

// What the stories and the map are made of.
std::vector<std::string> stories() {
  // Has a limit on the size of each file rather than on their number, so that the breadth of the
  // game's content is kept. The texts go through readText() like any other template.
  std::vector<std::string> all;
  for (const char* folder : {"missions", "map", "conversations", "Final Event Prefab", "Tvq_Info/seasons"})
    for (const auto& entry : std::filesystem::recursive_directory_iterator(assetFolder() + "/templates/" + folder))
      if (entry.path().extension() == ".json" && entry.file_size() < 30'000) all.push_back(readFile(entry.path()));
  return all;
}

void readPackage(const std::string& bytes) {
  auto load = Package::load(bytes, "a package");
  // Only a load that is done at once and has a package goes on. Objects are then asked for one by
  // one, since listing their names needn't have read them.
  if (!load->done() || !load->package()) return;
  for (const std::string& name : load->package()->objectNames()) load->package()->object(name);
  load->package()->release(Package::Objects::end);
  runFrame();
}

std::vector<std::string> packages() {
  std::vector<std::string> all = filesWithEnding(".zip");
  // Packed afresh from a folder, so this example follows the current package format without a file
  // to renew.
  all.push_back(packFolder(assetFolder() + "/../tests/fuzz/examples/package"));
  return all;
}

}  // namespace

// The name is the word for the command line, the folder of the corpus and the start of each find's
// file name, so it has to be unique and fit for a path. The install comes first, so that no reader
// or example runs without it.
const std::vector<Reader>& readers() {
  install();
  static const std::vector<Reader> all{
      {"text", readText, texts},
      {"model", readModelFile, [] { return filesWithEnding(".glb"); }},
      {"material", [](const std::string& bytes) { Material::read(bytes, "a material"); },
       [] { return filesWithEnding(".json"); }},
      {"landscape", readLandscape,
       [] {
         return std::vector{*readAssetBytes("landscape/terrain/deccan.json"),
                            *readAssetBytes("landscape/sky/day.json")};
       }},
      {"package", readPackage, packages},
      {"picture", [](const std::string& bytes) { decodeBitmap(asBytes(bytes), "a picture"); }, pictures},
      {"sound", readSound, [] { return filesWithEnding(".ogg"); }},
      {"motions", readMotions, motions},
      {"xml", readXml,
       [] {
         // The ampersand has to be escaped in XML, and the second parcel leaves all but its label
         // at the defaults.
         return std::vector{toXml(List<Parcel>{{"A", 9}, {"B & C"}})};
       }},
      {"letters", readLetters, [] { return std::vector{toBase64(std::string(48, 'x'))}; }},
      {"stories", readText, stories},
      {"records", readProgress, records},
      {"saves", readSaves,
       [] {
         // "a" and "b" are the names that readSaves() asks for; the other keys are there because
         // the same text stands in for each of the saved files.
         return std::vector<std::string>{
             R"({"a": 5, "b": [9, 7], "content": "Zm9v", "played": 9, "description": "d"})"};
       }},
  };
  return all;
}
