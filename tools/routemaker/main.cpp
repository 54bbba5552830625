// routemaker DESCRIPTION RESULT: lays a route's railway and its land from its description, and tries them.
#include <filesystem>
#include <fstream>
#include <iostream>

#include "Pace.h"
#include "PackageText.h"
#include "RouteText.h"
#include "network/track/RouteCheck.h"

namespace {

template <class Record>
void readInto(Record& record, const std::string& path) {
  // Several files may be read into one record, one after the other, as the kit's two are.
  std::ifstream file(path);
  if (!file) throw Error("Can't read " + path);
  std::string text((std::istreambuf_iterator<char>(file)), {});
  auto parsed = AssetFile::parse(path, text);
  Record::staticType().readFields(&record, parsed->content());
  // Trouble that was logged without being thrown ends the run here, before a route is planned from
  // a half-read record.
  for (const LogLine& line : logLines())
    if (line.severity != Severity::note) throw Error("Nothing was made");
}

void write(const std::filesystem::path& path, const std::string& text) {
  // The stream is tested after the text went in, so a file that could not be opened is caught as
  // well. Folders are not created: "packages" must already stand beside the result.
  if (!(std::ofstream(path) << text)) throw Error("Can't write " + path.string());
}

// Returns what is wrong with the ground under the tracks, and where the way is dull.
List<std::string> makeRoute(const std::filesystem::path& description, const std::filesystem::path& result) {
  RouteDescription route;
  Kit kit;
  readInto(route, description);
  for (const char* part : {"kit/regions.json", "kit/sights.json"}) readInto(kit, description.parent_path() / part);
  const Plan plan = planRoute(route);
  const Scenery scenery = planScenery(plan, route, kit);
  // Both files are written before the lulls are judged, so a route with faults is still on disk
  // and can be tried.
  write(result, writeRoute(plan, scenery, route, result.stem()));
  write(result.parent_path() / "packages" / result.filename(), writePackage(scenery, route, result.stem()));

  std::cout << result.string() << ": " << scenery.props.count() << " things\n";
  List<std::string> faults = scenery.faults;
  for (int i = 0; i + 1 < route.stations.count(); ++i) {
    const std::string leg = route.stations[i].name + " - " + route.stations[i + 1].name;
    const Lull lull = longestLull(plan, i, scenery.sights);
    std::cout << "  " << leg << ": " << static_cast<int>((plan.stations[i + 1] - plan.stations[i]) * unitsPerTrueMetre)
              << " m, something new at least every " << roundedUp(lull.seconds) << " s\n";
    // The exact time is tested and only the printed one is rounded up, so that "at least every"
    // stays true: 41.2 s is shown as 42. A long lull is a fault to report, not an error that stops
    // the work.
    if (lull.seconds > Lull::longestAllowed)
      faults.add(leg + ": nothing new for " + text(roundedUp(lull.seconds)) + " s, from " +
                 text(rounded(lull.from - plan.stations[i])) + " to " + text(rounded(lull.to - plan.stations[i])) +
                 " m past the middle of " + route.stations[i].name);
  }
  return faults;
}

List<std::string> tryRoute(const std::string& result) {
  // Only the file's name counts, without folder and ending: "some/folder/coast.json" is spawned as
  // "routes/coast". The route must be spawned before the railway is opened and examined.
  spawn("routes/" + std::filesystem::path(result).stem().string());
  openRailway();
  List<std::string> faults = damageOfRailway();
  faults.addAll(gapsInRailway());
  return faults;
}

}  // namespace

int main(int argc, char** argv) {
  if (argc != 3) {
    std::cerr << "tools/make-route [ROUTE ...]\n";
    return 2;
  }
  try {
    // There has to be a current scene before tryRoute spawns the route.
    Scene::make("route")->makeCurrent();
    List<std::string> faults = makeRoute(argv[1], argv[2]);
    // Faults from the making don't prevent the trying, so one run reports both kinds; an exception
    // does prevent it. The exit code is 2 for wrong arguments, 1 for faults or an exception and 0
    // otherwise.
    faults.addAll(tryRoute(argv[2]));
    for (const std::string& fault : faults) std::cerr << fault << "\n";
    return faults.empty() ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
