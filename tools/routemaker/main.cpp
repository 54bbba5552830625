// routemaker DESCRIPTION RESULT: lays a route's railway from its description, and tries it.
#include <filesystem>
#include <fstream>
#include <iostream>

#include "RouteText.h"
#include "network/track/RouteCheck.h"

namespace {

RouteDescription readDescription(const std::string& path) {
  std::ifstream file(path);
  if (!file) throw Error("Can't read " + path);
  std::string text((std::istreambuf_iterator<char>(file)), {});
  RouteDescription route;
  auto parsed = AssetFile::parse(path, text);
  RouteDescription::staticType().readFields(&route, parsed->content());
  for (const LogLine& line : logLines())
    if (line.severity != Severity::note) throw Error("Nothing was made");
  return route;
}

void makeRoute(const std::string& description, const std::string& result) {
  RouteDescription route = readDescription(description);
  Plan plan = planRoute(route);
  std::string text = writeRoute(plan, route, std::filesystem::path(result).stem());
  if (!(std::ofstream(result) << text)) throw Error("Can't write " + result);

  std::cout << result << "\n";
  for (int i = 1; i < route.stations.count(); ++i)
    std::cout << "  " << route.stations[i - 1].name << " - " << route.stations[i].name << ": "
              << static_cast<int>((plan.stations[i] - plan.stations[i - 1]) * unitsPerTrueMetre) << " m\n";
}

List<std::string> tryRoute(const std::string& result) {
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
    Scene::make("route")->makeCurrent();
    makeRoute(argv[1], argv[2]);
    List<std::string> faults = tryRoute(argv[2]);
    for (const std::string& fault : faults) std::cerr << fault << "\n";
    return faults.empty() ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
