/*
 * Writes the scenery of a route as nested template objects. Small helpers make the text of single
 * fields and records, and the writers below hand it to one Lines, whose begin() and end() calls
 * must pair up to keep the brackets balanced. The root holds the common part first and then a
 * child for each station, with its props, its extras and its gangs. Objects refer to one another
 * by names that are spelled out in several places here, so these must change together.
 */
#include "PackageText.h"

#include "JsonText.h"

namespace {

// Starts with a comma, so that fields can be strung together behind a name that is already
// written.
std::string field(const std::string& name, const std::string& value) { return ", " + quoted(name) + ": " + value; }
std::string fieldUnless(bool isDefault, const std::string& name, const std::string& value) {
  return isDefault ? "" : field(name, value);
}
// Drops the comma and space with which the first field starts; the fields must not be empty.
std::string record(const std::string& fields) { return "\n        { " + fields.substr(2) + " }"; }
// Gives list() for a Vector3 a name of its own: list is overloaded, so it can't be passed to
// listOf as it is.
std::string point(Vector3 v) { return list(v); }

std::string terrainFields(const Scenery& scenery) {
  const Terrain& terrain = *scenery.terrain;
  const auto biome = [](const std::string& name) { return quoted(biomeFile(name)); };
  const auto anchor = [](const TerrainAnchor& it) {
    return record(field("position", list(it.position)) + field("hills", number(it.hills)) +
                  field("mountains", number(it.mountains)) + field("biome", text(it.biome)));
  };
  const auto mound = [](const TerrainMound& it) {
    return record(field("centre", list(it.centre)) + field("radii", list(it.radii)) + field("yaw", number(it.yaw)) +
                  field("height", number(it.height)));
  };
  const auto area = [](const FlattenArea& it) {
    return record(field("centre", list(it.centre)) + field("size", list(it.size)) +
                  fieldUnless(it.rounding == 0, "rounding", number(it.rounding)) + field("yaw", number(it.yaw)) +
                  field("slope", number(it.slope)) + fieldUnless(!it.coverOnly, "coverOnly", "true") +
                  field("cover", quoted(it.cover)));
  };
  // Widths for single points win over the one width; one of the two fields is written, not both.
  const auto line = [](const FlattenLine& it) {
    return record(field("cover", quoted(it.cover)) + field("slope", number(it.slope)) +
                  fieldUnless(it.grade == 0, "grade", number(it.grade)) +
                  fieldUnless(!it.coverOnly, "coverOnly", "true") +
                  (it.widths.empty() ? field("width", number(it.width)) : field("widths", listOf(it.widths, number))) +
                  field("points", listOf(it.points, point)));
  };
  // The seed opens the object, so it is written without the leading comma that field() would give
  // it.
  return "\"seed\": " + text(terrain.seed) + field("hillSize", number(terrain.hillSize)) +
         field("biomes", listOf(scenery.biomes, biome)) + field("anchors", listOf(terrain.anchors, anchor)) +
         field("mounds", listOf(terrain.mounds, mound)) + field("areas", listOf(terrain.areas, area)) +
         field("lines", listOf(terrain.lines, line));
}

// Writes the land and the sound zones. The land's text closes two of its braces itself, and
// object() adds the last one.
void writeCommon(Lines& lines, const Scenery& scenery, const std::string& name) {
  lines.begin("common", field("base", quoted("routes/" + name)));
  lines.object("Land",
               R"(, "base": "routes/parts/land", "components": { "Terrain": { )" + terrainFields(scenery) + " } }");
  lines.begin("Sound zones");
  for (int i = 0; i < scenery.zones.count(); ++i) {
    const SoundZone& zone = scenery.zones[i];
    lines.object("zone " + text(i + 1),
                 field("base", quoted(zone.isTunnel ? "routes/parts/tunnel-zone" : "routes/parts/bridge-zone")) +
                     field("position", list(zone.bounds.centre())) + field("scale", list(zone.bounds.size())));
  }
  lines.end();
  lines.end();
}

// The copies of each model together.
void writeProps(Lines& lines, const std::string& name, const Scenery& scenery, int station, bool extra) {
  // The map sorts the models by their paths, so the same scenery gives the same order of objects;
  // the copies of a model stay in the scenery's order.
  std::map<std::string, List<Prop>> byModel;
  for (const Prop& prop : scenery.props)
    if (prop.station == station && prop.extra == extra) byModel[prop.model].add(prop);
  lines.begin(name, R"(, "base": "routes/parts/scenery")");
  for (const auto& [model, props] : byModel) {
    // One copy with another scale is enough for scales to be written for all copies of the model,
    // as the three lists go by the same index. If all are 1, the field is left out.
    const bool scaled = std::ranges::any_of(props, [](const Prop& prop) { return prop.scale != Vector3{1, 1, 1}; });
    lines.object(
        model.substr(model.rfind('/') + 1),
        R"(, "components": { "PlacedPieces": { "piece": )" + quoted("models/" + model + ".glb") +
            field("places", listOf(props, [](const Prop& prop) { return list(prop.position); })) +
            field("headings", listOf(props, [](const Prop& prop) { return text(std::round(prop.yaw * 10.0) / 10); })) +
            fieldUnless(!scaled, "scales", listOf(props, [](const Prop& prop) { return list(prop.scale); })) + " } }");
  }
  lines.end();
}

// Gangs are numbered through the whole scenery, not within a station: if gangs 1 and 3 are at this
// one, they keep those numbers.
void writeGangs(Lines& lines, const Scenery& scenery, int station) {
  lines.begin("gangs");
  for (int i = 0; i < scenery.gangs.count(); ++i)
    if (const Gang& gang = scenery.gangs[i]; gang.station == station)
      lines.object("gang " + text(i + 1), field("base", quoted("routes/parts/track-gang")) +
                                              field("position", list(gang.position)) +
                                              field("angles", list(gang.angles)));
  lines.end();
}

}  // namespace

std::string writePackage(const Scenery& scenery, const RouteDescription& route, const std::string& name) {
  const auto details = [](const StationDescription& station) {
    return "{ \"stationId\": " + text(station.id) + field("stationAssetss", quoted("@" + station.name)) + " }";
  };
  Lines lines;
  // The root's component points at "@common" and at a city for each station id; the children with
  // these names follow below.
  lines.begin(name, R"(, "components": { "StationAssets": { "common": "@common", "_stationDetails": )" +
                        listOf(route.stations, details) + " } }");
  writeCommon(lines, scenery, name);
  for (int i = 0; i < route.stations.count(); ++i) {
    const std::string& city = route.stations[i].name;
    // The paths to main, extras and gangs must match the names that writeProps and writeGangs are
    // given below.
    lines.begin(city, R"(, "components": { "AssetDetail": { "assetTypeEnum": "stations", "assets": [{ "details": )" +
                          pair(quoted("@" + city + "/main"), quoted("@" + city + "/extras")) + R"( }, { "details": [)" +
                          quoted("@" + city + "/gangs") + "] }] } }");
    writeProps(lines, "main", scenery, i, false);
    writeProps(lines, "extras", scenery, i, true);
    writeGangs(lines, scenery, i);
    lines.end();
  }
  lines.end();
  // The text starts with a comment line, so whoever reads the template has to accept comments.
  return "// Made by tools/make-route from tools/routes/" + name + ".json.\n" + lines.take();
}
