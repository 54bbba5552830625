/*
 * Builds a small binary model file in memory, has it read, and compares axes, scale, skin and
 * animation with numbers worked out by hand. The description and flagNumbers() belong together:
 * the byte offsets in the one count the bytes that the other writes, and file() joins the two.
 * Copies of that file, damaged on purpose or by chance, have to end in an Error or still be
 * readable. The remaining tests read the game's own models and check what is left of them at a
 * distance.
 */
#include "platform/drawing/Model.h"

#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>
#include <map>
#include <random>

#include "platform/assets/AssetFiles.h"

using namespace platform;

namespace {

// A flag on a pole: the pole is a bone and turns, the cloth hangs on it. Numbers of the file stand one after the other.
const std::string flagDescription = R"({
  "nodes": [
    {"name": "cloth", "mesh": 0, "skin": 0},
    {"name": "flag", "children": [0, 2]},
    {"name": "pole", "translation": [1, 2, 3], "rotation": [0, 0.70710678, 0, 0.70710678]}
  ],
  "meshes": [{"name": "cloth", "primitives": [{"material": 0, "indices": 1,
    "attributes": {"POSITION": 0, "JOINTS_0": 2, "WEIGHTS_0": 3, "COLOR_0": 4}}]}],
  "materials": [{"name": "paint"}],
  "skins": [{"joints": [2], "inverseBindMatrices": 5}],
  "animations": [{"name": "wave", "samplers": [{"input": 6, "output": 7}],
    "channels": [{"sampler": 0, "target": {"node": 2, "path": "translation"}}]}],
  "accessors": [
    {"bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3"},
    {"bufferView": 0, "byteOffset": 36, "componentType": 5123, "count": 3, "type": "SCALAR"},
    {"bufferView": 0, "byteOffset": 42, "componentType": 5121, "count": 3, "type": "VEC4"},
    {"bufferView": 0, "byteOffset": 54, "componentType": 5121, "normalized": true, "count": 3, "type": "VEC4"},
    {"bufferView": 0, "byteOffset": 66, "componentType": 5123, "normalized": true, "count": 3, "type": "VEC4"},
    {"bufferView": 0, "byteOffset": 90, "componentType": 5126, "count": 1, "type": "MAT4"},
    {"bufferView": 0, "byteOffset": 154, "componentType": 5126, "count": 2, "type": "SCALAR"},
    {"bufferView": 0, "byteOffset": 162, "componentType": 5126, "count": 2, "type": "VEC3"}
  ],
  "bufferViews": [{"buffer": 0, "byteLength": 186}],
  "buffers": [{"byteLength": 186}]
})";

class Bytes : public std::vector<std::uint8_t> {
 public:
  // The type of the value decides how many bytes are added, so callers cast to the width that the
  // file needs. Without the constraint this template would also be the better match for a Bytes,
  // and would copy the vector's inner pointers instead of its content.
  template <class T>
  requires std::is_arithmetic_v<T> Bytes& operator<<(T value) {
    const auto* start = reinterpret_cast<const std::uint8_t*>(&value);
    insert(end(), start, start + sizeof value);
    return *this;
  }
  Bytes& operator<<(const std::vector<std::uint8_t>& other) {
    insert(end(), other.begin(), other.end());
    return *this;
  }
};

// The order and widths must fit the offsets in the description: 36 bytes of positions, 6 of
// indices, 12 of joints, 12 of weights, 24 of colours, 64 of matrix, 8 of times and 24 of
// translations, 186 together.
Bytes flagNumbers() {
  Bytes data;
  for (float v : {0.f, 0.f, 0.f, 2.f, 0.f, 0.f, 0.f, 1.f, 0.f}) data << v;
  for (std::uint16_t v : {0, 1, 2}) data << v;
  for (int i = 0; i < 12; ++i) data << std::uint8_t(0);
  for (int i = 0; i < 3; ++i) data << std::uint8_t(255) << std::uint8_t(0) << std::uint8_t(0) << std::uint8_t(0);
  for (int i = 0; i < 3; ++i)
    data << std::uint16_t(65535) << std::uint16_t(0) << std::uint16_t(0) << std::uint16_t(65535);
  // Column by column, so the last four numbers are the translation, which undoes the pole's (1, 2,
  // 3).
  for (float v : {1.f, 0.f, 0.f, 0.f, 0.f, 1.f, 0.f, 0.f, 0.f, 0.f, 1.f, 0.f, -1.f, -2.f, -3.f, 1.f}) data << v;
  for (float v : {0.f, 1.5f, 1.f, 2.f, 3.f, 1.f, 4.f, 3.f}) data << v;
  return data;
}

Bytes file(std::string description, const Bytes& data) {
  // Fills up with spaces to a multiple of four, which JSON ignores: 5 characters become (5 + 3) /
  // 4 * 4 = 8.
  description.resize((description.size() + 3) / 4 * 4, ' ');
  Bytes result;
  // The 28 are the three numbers of the header, 12 bytes, and two numbers before each of the two
  // chunks, 16 bytes.
  result << 0x46546C67u << 2u << std::uint32_t(28 + description.size() + data.size());
  result << std::uint32_t(description.size()) << 0x4E4F534Au;
  result << std::vector<std::uint8_t>(description.begin(), description.end());
  result << std::uint32_t(data.size()) << 0x004E4942u << data;
  return result;
}

// Changes the first occurrence. If the old text is missing, replace() throws std::out_of_range, so
// a damage that no longer fits the description fails its test instead of passing unnoticed.
std::string replaced(std::string text, const std::string& old, const std::string& with) {
  return text.replace(text.find(old), old.size(), with);
}

}  // namespace

TEST(Model, IsReadInTheGamesAxesAtHalfItsSize) {
  const Model model = readModel(file(flagDescription, flagNumbers()), "flag");

  // The root comes first although it is second in the file; its children follow in their order,
  // the cloth as 1 and the pole as 2.
  ASSERT_EQ(model.nodes.size(), 3u);
  EXPECT_EQ(model.nodes[0].name, "flag");
  const Model::Node& pole = model.nodes[2];
  EXPECT_EQ(pole.parent, 0);
  EXPECT_EQ(pole.position, (Vector3{-0.5f, 1, 1.5f}));
  // Counter-clockwise from above in the file, which looks at the game in a mirror.
  EXPECT_NEAR((pole.rotation * Vector3{0, 0, 1}).x, -1, 1e-5);

  const Mesh& cloth = *model.meshes[model.nodes[1].mesh];
  // The file's corner (2, 0, 0) becomes (-1, 0, 0) and (0, 1, 0) becomes (0, 0.5, 0): x changes
  // its sign, and lengths are halved.
  EXPECT_EQ(cloth.bounds.min, (Vector3{-1, 0, 0}));
  EXPECT_EQ(cloth.bounds.max, (Vector3{0, 0.5f, 0}));
  EXPECT_EQ(cloth.submeshes[0].material, "paint");
  EXPECT_EQ(cloth.colors[2], (Color{1, 0, 0, 1}));
  EXPECT_EQ(model.nodes[1].bones[0], 2);
  // The matrix has to be mirrored and halved like the nodes: it moves by (0.5, -1, -1.5), which
  // brings the pole from (-0.5, 1, 1.5) to the origin.
  EXPECT_EQ(cloth.inverseBindMatrices[0].point(pole.position), Vector3{});

  EXPECT_EQ(model.clips[0].length, 1.5f);
  EXPECT_EQ(model.clips[0].tracks[0].node, 2);
  EXPECT_EQ(model.clips[0].tracks[0].vectors[1], (Vector3{-0.5f, 2, 1.5f}));
}

TEST(Model, DamagedFilesAreRefused) {
  // Among these are a node that is its own descendant, numbers one past the end of their list, and
  // an offset of 2^64 - 1, to which adding 24 bytes gives 23 in 64 bits, so that a plain check of
  // the sum would let it pass.
  const std::pair<const char*, const char*> damages[] = {
      {"\"count\": 3, \"type\": \"VEC3\"", "\"count\": 4294967295, \"type\": \"VEC3\""},
      {"\"byteOffset\": 162", "\"byteOffset\": 18446744073709551615"},
      {"\"byteLength\": 186", "\"byteLength\": 187"},
      {"\"children\": [0, 2]", "\"children\": [0, 2, 1]"},
      {"\"children\": [0, 2]", "\"children\": [0, 3]"},
      {"\"joints\": [2]", "\"joints\": [-1]"},
      {"\"indices\": 1", "\"indices\": 8"},
      {"\"POSITION\": 0", "\"NORMAL\": 0"},
      {"\"material\": 0", "\"material\": \"0\""},
  };
  for (const auto& [right, wrong] : damages)
    EXPECT_THROW(readModel(file(replaced(flagDescription, right, wrong), flagNumbers()), "flag"), Error) << wrong;

  Bytes lostPoint = flagNumbers();
  // The low byte of the first index. The cloth has the points 0 to 2, so 3 is the first one that
  // does not exist.
  lostPoint[36] = 3;
  EXPECT_THROW(readModel(file(flagDescription, lostPoint), "flag"), Error);
}

TEST(Model, NoDamageCrashesTheReader) {
  const Bytes whole = file(flagDescription, flagNumbers());
  // A fixed seed gives the same 5000 files in each run, so a failure can be repeated.
  std::mt19937 chance(1);
  int read = 0;
  for (int i = 0; i < 5000; ++i) {
    Bytes damaged = whole;
    for (unsigned hits = 1 + chance() % 3; hits > 0; --hits) damaged[chance() % whole.size()] = std::uint8_t(chance());
    // About one file in eight is also cut off somewhere, possibly down to nothing.
    if (chance() % 8 == 0) damaged.resize(chance() % whole.size());
    try {
      readModel(damaged, "damaged");
      ++read;
    } catch (const Error&) {
    }
  }
  // A reader that refused everything would get through the loop as well. Damage to a colour, for
  // example, leaves a readable file.
  EXPECT_GT(read, 0);
}

TEST(Model, ARaisedPantographIsThereFromTheMiddleDistanceToo) {
  const std::optional<Model> engine = readModelFile("models/vehicles/wap7.glb");
  ASSERT_TRUE(engine);
  for (const char* part : {"pantograph_rear_lower", "pantograph_rear_upper", "pantograph_rear_head"}) {
    const auto node = std::ranges::find(engine->nodes, std::string(part), &Model::Node::name);
    ASSERT_NE(node, engine->nodes.end()) << part;
    const Mesh::Submesh& paint = engine->meshes[node->mesh]->submeshes[0];
    // The detail indices are the last ones of a submesh and are left out from the middle distance
    // on. If they were all of them, the part would vanish there.
    EXPECT_LT(paint.detailIndices, paint.indices.size()) << part;
  }
}

// Without them a coach would float over the rails.
TEST(Model, EveryVehicleHasItsWheelsFromTheMiddleDistanceToo) {
  int wheelsets = 0;
  for (const auto& file : std::filesystem::directory_iterator(assetFolder() + "/models/vehicles")) {
    const std::string name = file.path().filename();
    if (!name.ends_with(".glb") || name.ends_with(".far.glb")) continue;
    const Model vehicle = *readModelFile("models/vehicles/" + name);
    for (const Model::Node& node : vehicle.nodes) {
      if (!node.name.starts_with("wheels_") || node.mesh < 0) continue;
      const Mesh& wheels = *vehicle.meshes[node.mesh];
      // Stays infinite if nothing but details is left, and then the comparison below fails too.
      float lowest = INFINITY;
      for (const Mesh::Submesh& submesh : wheels.submeshes)
        for (std::size_t i = 0; i < submesh.indices.size() - submesh.detailIndices; ++i)
          lowest = std::min(lowest, wheels.positions[submesh.indices[i]].y);
      EXPECT_NEAR(lowest, wheels.bounds.min.y, 0.03f) << name << ", " << node.name;
      ++wheelsets;
    }
  }
  EXPECT_GT(wheelsets, 0);
}

TEST(Model, FromTheMiddleDistanceAWordHasItsRoundLettersToo) {
  const Model tank = *readModelFile("models/payloads/load_oxygen.glb");
  for (const auto& mesh : tank.meshes)
    for (const Mesh::Submesh& submesh : mesh->submeshes) {
      const auto isInk = [&](std::uint32_t vertex) {
        const Color paint = mesh->colors[vertex];
        return paint.b > 2 * paint.g && paint.b > 2 * paint.r;
      };
      // From here on come the indices that the middle distance leaves out, so no ink may be among
      // them.
      const auto details = submesh.indices.end() - std::ptrdiff_t(submesh.detailIndices);
      EXPECT_GT(std::count_if(submesh.indices.begin(), details, isInk), 0);
      EXPECT_EQ(std::count_if(details, submesh.indices.end(), isInk), 0);
    }
}

TEST(Model, AWagonsHeapHasNoHole) {
  for (const char* heap : {"coal", "fine_coal", "iron_ore", "ballast", "calcite"}) {
    const Mesh mesh = *Mesh::read(*readAssetBytes(std::string("models/payloads/load_") + heap + ".glb"), heap);
    // An edge with a triangle on one side only is the heap's rim.
    std::map<std::pair<std::array<float, 3>, std::array<float, 3>>, int> edges;
    for (const Mesh::Submesh& submesh : mesh.submeshes)
      for (std::size_t i = 0; i < submesh.indices.size(); ++i) {
        const auto corner = [&](std::size_t n) {
          const Vector3 position = mesh.positions[submesh.indices[n]];
          return std::array{position.x, position.y, position.z};
        };
        // The third corner of a triangle connects back to its first: 5 goes with 3. The order by
        // minmax makes both directions the same edge. It returns references to the two temporary
        // corners, so the key has to be built within this expression.
        edges[std::minmax(corner(i), corner(i % 3 == 2 ? i - 2 : i + 1))] += 1;
      }
    const auto isOnRim = [&](const std::array<float, 3>& place) {
      // Height plays no part: a place is on the rim if it is within 1 cm of a side of the bounding
      // box, seen from above.
      const Vector3 fromMiddle = Vector3{place[0], 0, place[2]} - mesh.bounds.centre(), half = mesh.bounds.size() / 2;
      return std::abs(fromMiddle.x) > half.x - 0.01f || std::abs(fromMiddle.z) > half.z - 0.01f;
    };
    // Inside the heap exactly two triangles share an edge; one would mean a hole.
    for (const auto& [edge, triangles] : edges)
      ASSERT_TRUE(triangles == 2 || (isOnRim(edge.first) && isOnRim(edge.second))) << heap;
  }
}

// Else a roof hangs in the air, or a house over its field.
TEST(Model, SeenFromAfarThingsStillStandOnTheGround) {
  int models = 0;
  for (const auto& file : std::filesystem::recursive_directory_iterator(assetFolder() + "/models")) {
    const std::string path = file.path().string().substr(assetFolder().size() + 1);
    if (!path.ends_with(".far.glb")) continue;
    // The 8 characters of ".far.glb" make way for ".glb". Distance versions without a near one
    // have nothing to be compared with.
    const std::optional<std::string> near = readAssetBytes(path.substr(0, path.size() - 8) + ".glb");
    if (!near) continue;
    const float foot = Mesh::read(*near, path)->bounds.min.y;
    EXPECT_LT(Mesh::read(*readAssetBytes(path), path)->bounds.min.y, foot + 0.3f) << path;
    ++models;
  }
  EXPECT_GT(models, 0);
}
