/*
 * Turns the bytes of a binary glTF file into a Model, or into one merged Mesh. A Reader serves for
 * one file: it reads the meshes, then the nodes, then the skins, which need both the meshes and
 * the map from the file's node indices to the model's, and last the clips, which need that map
 * too. Positions, rotations and matrices pass through the same mirroring helpers, so that meshes,
 * skeletons and clips agree with each other. Damaged input ends in GltfFile's fail, and the code
 * after such a call relies on it not returning.
 */
#include "platform/drawing/Model.h"

#include <algorithm>

#include "platform/basics/WorldScale.h"
#include "platform/drawing/gpu/GpuMaterialsInternal.h"
#include "platform/drawing/models/GltfFileInternal.h"
#include "platform/drawing/models/NightWindows.h"

namespace platform {
namespace {

using Json = GltfFile::Json;

// The file's x points left, and its lengths are true metres.
Vector3 direction(const float* v) { return {-v[0], v[1], v[2]}; }
// Normals go through direction alone, since they have no length to convert. A position (1, 2, 3)
// becomes (-1, 2, 3) times unitsPerTrueMetre.
Vector3 position(const float* v) { return direction(v) * unitsPerTrueMetre; }
// Mirroring x keeps turns about the x axis and reverses those about y and z. A quarter turn about
// y, (0, 0.71, 0, 0.71), becomes (0, -0.71, 0, 0.71).
Quaternion rotation(const float* v) { return {v[0], -v[1], -v[2], v[3]}; }
// glTF stores matrices by columns, with the translation in the last one. The mirroring is needed
// on both sides: direction mirrors what comes out, and negating the x column mirrors what goes in.
// So the identity's first column goes from (1, 0, 0) to (-1, 0, 0) and back, and the identity
// stays itself.
Matrix matrix(const float* v) {
  const Matrix mirrored{direction(v), direction(v + 4), direction(v + 8), position(v + 12)};
  return {-mirrored.x, mirrored.y, mirrored.z, mirrored.origin};
}

// The default doubles as the buffer for the result: it comes back untouched if the member is
// missing, and is overwritten entirely if it is there. Any other length than `count` is an error.
template <std::size_t count>
std::array<float, count> numbers(const GltfFile& file, const Json& from, const char* member,
                                 std::array<float, count> byDefault) {
  const auto found = from.find(member);
  if (found == from.end()) return byDefault;
  if (!found->is_array() || found->size() != count) file.fail(std::string(member) + " is damaged");
  for (std::size_t i = 0; i < count; ++i) {
    if (!(*found)[i].is_number()) file.fail(std::string(member) + " is damaged");
    byDefault[i] = (*found)[i].template get<float>();
    // Checked after the conversion, since a JSON number such as 1e300 is finite as a double but
    // too large for a float.
    if (!std::isfinite(byDefault[i])) file.fail(std::string(member) + " is not finite");
  }
  return byDefault;
}

// Lists that have grown by doubling waste up to half of their memory.
void shrinkToFit(Mesh& mesh) {
  mesh.positions.shrink_to_fit();
  mesh.normals.shrink_to_fit();
  mesh.colors.shrink_to_fit();
  mesh.uvs.shrink_to_fit();
  mesh.skinWeights.shrink_to_fit();
  mesh.featureSizes.shrink_to_fit();
  for (Mesh::Submesh& submesh : mesh.submeshes) submesh.indices.shrink_to_fit();
}

// Good for one call of read or readAnimation, because the model is moved out at the end.
class Reader {
 public:
  Reader(std::span<const std::uint8_t> bytes, const std::string& name) : file_(bytes, name), name_(name) {}

  Model read() {
    for (const Json& mesh : file_.list("meshes")) meshes_.push_back(readMesh(mesh));
    readNodes();
    // The file's index finds the JSON and the mapped one finds the model's node; the two differ as
    // soon as readNodes has reordered anything.
    for (std::size_t i = 0; i < nodeIndices_.size(); ++i) readSkin(file_.list("nodes")[i], nodeIndices_[i]);
    markDetail();
    markNightWindows();
    // Comes after markNightWindows, the last step that may lengthen a list.
    for (const auto& mesh : meshes_) shrinkToFit(*mesh);
    // From here on the meshes are reachable through pointers to const, so whatever changes them
    // has to happen before.
    model_.meshes.assign(meshes_.begin(), meshes_.end());
    return withClips();
  }

  // Leaves out the meshes, yet a node's `mesh` still holds the index from the file. It must not be
  // used to look into the model's `meshes`, which stay empty here.
  Model readAnimation() {
    readNodes();
    return withClips();
  }

 private:
  Model withClips() {
    for (const Json& clip : file_.list("animations")) model_.clips.add(readClip(clip));
    return std::move(model_);
  }

  // The largest mesh stands for the model's size.
  void markDetail() {
    // Half of the box's diagonal: a box of 3 by 4 by 12 has a diagonal of 13 and so a radius of
    // 6.5. Skinned meshes count for the radius but aren't marked themselves.
    float radius = 0;
    for (const auto& mesh : meshes_) radius = std::max(radius, length(mesh->bounds.size()) / 2);
    for (const auto& mesh : meshes_)
      if (mesh->skinWeights.empty()) mesh->markDetail(radius);
  }

  // As paint with this alpha they brighten with the lamps; a lamp's own material is pale while it is off.
  void markNightWindows() {
    // The node's name and scale decide, but the mark goes into the mesh, so it shows on every
    // other node that uses the same mesh.
    for (const Model::Node& node : model_.nodes) {
      if (node.mesh < 0 || !NightWindows::marks(node.name, node.scale)) continue;
      Mesh& panes = *meshes_[std::size_t(node.mesh)];
      // A mesh without colors gets default ones, so that there is an alpha to set. An alpha that
      // markSurface wrote earlier is replaced.
      panes.colors.resize(panes.positions.size());
      for (Color& color : panes.colors) color.a = drawing::vertexAlpha::nightWindow;
      for (Mesh::Submesh& submesh : panes.submeshes) submesh.material = "paint";
    }
  }

  // Orders the nodes so that parents come before their children.
  void readNodes() {
    const Json& nodes = file_.list("nodes");
    std::vector<int> parents(nodes.size(), -1);
    std::vector<std::vector<int>> children(nodes.size());
    for (std::size_t i = 0; i < nodes.size(); ++i) {
      const auto list = nodes[i].find("children");
      if (list == nodes[i].end()) continue;
      if (!list->is_array()) file_.fail("the parts of a node are not an array");
      for (const Json& child : *list) {
        // Compared as size_t before it is narrowed to int, so that a huge index can't wrap around
        // into the valid range.
        if (!child.is_number_unsigned() || child.get<std::size_t>() >= nodes.size())
          file_.fail("a node's child is out of range");
        const int index = child.get<int>();
        // Also catches a child that is listed twice by the same node.
        if (parents[std::size_t(index)] >= 0) file_.fail("a node has two parents");
        parents[std::size_t(index)] = int(i);
        children[i].push_back(index);
      }
    }

    nodeIndices_.assign(nodes.size(), -1);
    std::vector<int> waiting;
    // Pushed from the last to the first, so that the first root is on top of the stack. The
    // children are pushed in reverse for the same reason. If node 0 has the children 2 and 1, the
    // model's order is 0, 2, 1 and nodeIndices_ becomes {0, 2, 1}.
    for (std::size_t i = nodes.size(); i-- > 0;)
      if (parents[i] < 0) waiting.push_back(int(i));
    while (!waiting.empty()) {
      const auto index = std::size_t(waiting.back());
      waiting.pop_back();
      // The node's index is the count before it is added. Its parent already has one, since
      // children enter the stack only when their parent leaves it.
      nodeIndices_[index] = model_.nodes.count();
      Model::Node node = readNode(nodes[index]);
      if (parents[index] >= 0) node.parent = nodeIndices_[std::size_t(parents[index])];
      model_.nodes.add(std::move(node));
      waiting.insert(waiting.end(), children[index].rbegin(), children[index].rend());
    }
    // Each node of a cycle has a parent, so none of them is taken for a root or reached from one,
    // and the model ends up with fewer nodes than the file.
    if (model_.nodes.size() != nodes.size()) file_.fail("its nodes form a cycle");
  }

  // Leaves `parent` to readNodes and `bones` to readSkin, as both need the map of indices.
  Model::Node readNode(const Json& from) const {
    if (from.contains("matrix")) file_.fail("node matrices are not supported");
    Model::Node node;
    node.name = file_.text(from, "name");
    node.position = position(numbers<3>(file_, from, "translation", {}).data());
    node.rotation = rotation(numbers<4>(file_, from, "rotation", {0, 0, 0, 1}).data());
    // Scales are plain factors along the axes, so neither the mirroring nor the unit changes them.
    const auto scale = numbers<3>(file_, from, "scale", {1, 1, 1});
    node.scale = {scale[0], scale[1], scale[2]};
    node.mesh = file_.reference(from, "mesh", "meshes");
    return node;
  }

  // All primitives share the mesh's vertex lists. Each call of readPrimitive appends its vertices
  // and either starts a submesh or extends one.
  std::shared_ptr<Mesh> readMesh(const Json& from) const {
    auto mesh = std::make_shared<Mesh>();
    mesh->name = name_ + "/" + file_.text(from, "name");
    const auto primitives = from.find("primitives");
    if (primitives == from.end() || !primitives->is_array()) file_.fail("a mesh is empty");
    for (const Json& primitive : *primitives) {
      if (!primitive.is_object()) file_.fail("a mesh is damaged");
      readPrimitive(primitive, *mesh);
    }
    mesh->check();
    mesh->computeBounds();
    return mesh;
  }

  void readPrimitive(const Json& from, Mesh& mesh) const {
    // The value that glTF gives to triangle lists, which are also what a missing mode means.
    constexpr int triangles = 4;
    if (from.contains("mode") && from["mode"] != triangles) file_.fail("only triangles are supported");
    const auto attributes = from.find("attributes");
    if (attributes == from.end() || !attributes->is_object()) file_.fail("a mesh has no attributes");
    const auto accessor = [&](const char* name) { return file_.reference(*attributes, name, "accessors"); };

    const std::vector<float> positions = file_.floats(accessor("POSITION"), 3);
    // `first` is where this primitive's vertices begin in the shared lists. Every other attribute
    // has to fill the same range, from first to first + count.
    const std::size_t first = mesh.positions.size(), count = positions.size() / 3;
    for (std::size_t i = 0; i < count; ++i) mesh.positions.add(position(&positions[i * 3]));
    append(mesh.normals, accessor("NORMAL"), 3, first, count, {0, 1, 0}, direction);
    append(mesh.uvs, accessor("TEXCOORD_0"), 2, first, count, {}, [](const float* v) { return Vector2{v[0], v[1]}; });
    // Colors without alpha need their own conversion, as a fourth number would belong to the next
    // vertex. A missing accessor takes the second branch, where append deals with it.
    if (const int colors = accessor("COLOR_0"); colors >= 0 && file_.widthOf(colors) == 3)
      append(mesh.colors, colors, 3, first, count, {}, [](const float* v) { return Color{v[0], v[1], v[2]}; });
    else
      append(mesh.colors, colors, 4, first, count, {}, [](const float* v) { return Color{v[0], v[1], v[2], v[3]}; });
    readSkinWeights(accessor("JOINTS_0"), accessor("WEIGHTS_0"), mesh, first, count);

    Mesh::Submesh submesh;
    const int material = file_.reference(from, "material", "materials");
    if (material >= 0) submesh.material = file_.text(file_.list("materials").at(std::size_t(material)), "name");
    // Has to follow the colors, whose alpha it overwrites, and precede the search for a submesh of
    // the same material, which it may rename.
    markSurface(submesh, mesh, first);
    const int indices = file_.reference(from, "indices", "accessors");
    if (indices >= 0) {
      for (std::uint32_t index : file_.integers(indices, 1)) {
        // Compared with this primitive's own count, before the offset is added; otherwise an index
        // could reach another primitive's vertices. With first = 100 and count = 20, index 3
        // becomes 103 and index 20 is refused.
        if (index >= count) file_.fail("a vertex index is out of range");
        submesh.indices.add(index + std::uint32_t(first));
      }
    } else {
      // Without indices, each three successive vertices are a triangle.
      for (std::size_t i = 0; i < count; ++i) submesh.indices.add(std::uint32_t(first + i));
    }
    // Keeps one submesh for each material name. A "metal" primitive after a "paint" one is called
    // "paint" by now, so its indices join that submesh.
    const auto same = std::ranges::find(mesh.submeshes, submesh.material, &Mesh::Submesh::material);
    same == mesh.submeshes.end() ? mesh.submeshes.add(std::move(submesh)) : same->indices.addAll(submesh.indices);
  }

  // Some materials are another one with a mark in the vertices' alpha, so that both are one draw call.
  static void markSurface(Mesh::Submesh& submesh, Mesh& mesh, std::size_t firstVertex) {
    struct Mark {
      std::string_view material, drawnAs;
      float alpha;
    };
    constexpr Mark marks[] = {{"foliage", "leaf", drawing::vertexAlpha::foliage},
                              {"ballast", "paint", drawing::vertexAlpha::ballast},
                              {"earth", "paint", drawing::vertexAlpha::earth},
                              {"wire", "paint", drawing::vertexAlpha::wire},
                              {"metal", "paint", drawing::vertexAlpha::metal}};
    const auto mark = std::ranges::find(marks, submesh.material, &Mark::material);
    if (mark == std::end(marks)) return;
    submesh.material = mark->drawnAs;
    // If the mesh had no colors yet, the vertices of earlier primitives get default ones too, but
    // only those from firstVertex on are marked. As the call comes right after this primitive's
    // vertices were added, these are exactly its own.
    mesh.colors.resize(mesh.positions.size());
    for (std::size_t i = firstVertex; i < mesh.colors.size(); ++i) mesh.colors[i].a = mark->alpha;
  }

  // Appends a vertex attribute. If only some primitives have it, the others get the default.
  template <class T, class Convert>
  void append(List<T>& to, int accessor, std::size_t width, std::size_t first, std::size_t count, T byDefault,
              Convert convert) const {
    // An attribute that no primitive has had so far stays empty, which saves its memory. If a
    // first primitive of 10 vertices lacks it and a second of 5 has it, the next line fills in 10
    // defaults and 5 values follow. If a third one lacks it, the last line fills up its share.
    if (accessor < 0 && to.empty()) return;
    to.resize(first, byDefault);
    if (accessor >= 0) {
      const std::vector<float> values = file_.floats(accessor, width);
      if (values.size() != count * width) file_.fail("a mesh's attributes differ in length");
      for (std::size_t i = 0; i < count; ++i) to.push_back(convert(&values[i * width]));
    }
    to.resize(first + count, byDefault);
  }

  // Follows the same scheme as append, but with two accessors for one list. Vertices without any
  // positive weight keep the default SkinWeights.
  void readSkinWeights(int bones, int weights, Mesh& mesh, std::size_t first, std::size_t count) const {
    if (bones < 0 && mesh.skinWeights.empty()) return;
    mesh.skinWeights.resize(first + count);
    if (bones < 0) return;
    const std::vector<std::uint32_t> boneOf = file_.integers(bones, 4);
    const std::vector<float> weightOf = file_.floats(weights, 4);
    if (boneOf.size() != count * 4 || weightOf.size() != count * 4) file_.fail("a mesh's attributes differ in length");
    for (std::size_t i = 0; i < count; ++i) {
      Mesh::SkinWeights& vertex = mesh.skinWeights[first + i];
      float sum = 0;
      for (std::size_t j = 0; j < 4; ++j) sum += std::max(weightOf[i * 4 + j], 0.0f);
      if (sum <= 0) continue;
      for (std::size_t j = 0; j < 4; ++j) {
        // Makes the weights add up to 1, with negative ones taken as 0: 2, 1, 1, 0 become 0.5,
        // 0.25, 0.25, 0.
        vertex.weights[j] = std::max(weightOf[i * 4 + j], 0.0f) / sum;
        // The bone index of an unused slot may be anything, so it is neither checked nor stored.
        if (vertex.weights[j] == 0) continue;
        // Bone indices are stored in a byte.
        if (boneOf[i * 4 + j] > 255) file_.fail("a skeleton has too many bones");
        vertex.bones[j] = std::uint8_t(boneOf[i * 4 + j]);
      }
    }
  }

  // Splits a skin in two: the node gets the bones as indices of the model's nodes, and its mesh
  // gets the inverse bind matrices in the same order.
  void readSkin(const Json& from, int node) {
    const int index = file_.reference(from, "skin", "skins");
    const int mesh = model_.nodes[node].mesh;
    if (index < 0 || mesh < 0) return;
    const Json& skin = file_.list("skins")[std::size_t(index)];
    const auto joints = skin.find("joints");
    if (joints == skin.end() || !joints->is_array() || joints->empty()) file_.fail("a skeleton has no bones");
    List<int>& bones = model_.nodes[node].bones;
    for (const Json& joint : *joints) {
      if (!joint.is_number_unsigned() || joint.get<std::size_t>() >= nodeIndices_.size())
        file_.fail("a skeleton has a bone that isn't there");
      bones.add(nodeIndices_[joint.get<std::size_t>()]);
    }

    Mesh& moved = *meshes_[std::size_t(mesh)];
    for (const Mesh::SkinWeights& vertex : moved.skinWeights)
      for (std::uint8_t bone : vertex.bones)
        if (bone >= bones.size()) file_.fail("a bone index is out of range");
    // Without an accessor the matrices stay the identity, as glTF specifies.
    moved.inverseBindMatrices.assign(bones.size(), Matrix());
    const int accessor = file_.reference(skin, "inverseBindMatrices", "accessors");
    if (accessor < 0) return;
    const std::vector<float> values = file_.floats(accessor, 16);
    if (values.size() < bones.size() * 16) file_.fail("a skeleton lacks inverse bind matrices");
    for (std::size_t i = 0; i < bones.size(); ++i) moved.inverseBindMatrices[i] = matrix(&values[i * 16]);
  }

  Model::Clip readClip(const Json& from) const {
    Model::Clip clip;
    clip.name = file_.text(from, "name");
    const auto channels = from.find("channels"), samplers = from.find("samplers");
    if (channels == from.end() || samplers == from.end() || !channels->is_array() || !samplers->is_array())
      file_.fail("a clip is damaged");
    for (const Json& channel : *channels) {
      const auto target = channel.find("target"), sampler = channel.find("sampler");
      if (target == channel.end() || sampler == channel.end() || !target->is_object() ||
          !sampler->is_number_unsigned() || sampler->get<std::size_t>() >= samplers->size())
        file_.fail("a clip is damaged");
      const int node = file_.reference(*target, "node", "nodes");
      const std::string path = file_.text(*target, "path");
      // A channel may lack a node, and "weights" are for morph targets. Both are passed over
      // before readTrack, which would fail on that path.
      if (node < 0 || path == "weights") continue;
      Model::Track track = readTrack((*samplers)[sampler->get<std::size_t>()], path);
      track.node = nodeIndices_[std::size_t(node)];
      // Must precede the call of back, which needs at least one key. As the times are ascending,
      // the last is the largest: tracks that end at 1.5 and 2 give a length of 2.
      if (track.times.empty()) continue;
      clip.length = std::max(clip.length, track.times.back());
      clip.tracks.add(std::move(track));
    }
    return clip;
  }

  Model::Track readTrack(const Json& sampler, const std::string& path) const {
    if (!sampler.is_object()) file_.fail("a clip is damaged");
    Model::Track track;
    // The value after the call of fail only gives the expression its type.
    track.property = path == "translation" ? Model::Property::position
                     : path == "rotation"  ? Model::Property::rotation
                     : path == "scale"     ? Model::Property::scale
                                       : (file_.fail("a clip animates an unknown property"), Model::Property::scale);
    const std::string interpolation = file_.text(sampler, "interpolation");
    track.stepped = interpolation == "STEP";
    track.times = file_.floats(file_.reference(sampler, "input", "accessors"), 1);
    if (!std::is_sorted(track.times.begin(), track.times.end())) file_.fail("a clip's times are not ascending");

    const std::size_t width = track.property == Model::Property::rotation ? 4 : 3;
    const std::vector<float> values = file_.floats(file_.reference(sampler, "output", "accessors"), width);
    // Cubic splines store tangents around each value. They are ignored: our clips' keys are dense enough.
    const std::size_t each = interpolation == "CUBICSPLINE" ? 3 : 1;
    // Ten keys of a rotation need 10 * 4 = 40 numbers, or 120 as a cubic spline.
    if (values.size() != track.times.size() * width * each) file_.fail("a clip lacks values");
    for (std::size_t i = 0; i < track.times.size(); ++i) {
      // Skips the incoming tangent of a spline: for key 2 of a position, the value starts at (2 *
      // 3 + 1) * 3 = 21. Otherwise each / 2 is 0 and it starts at 2 * 3 = 6.
      const float* value = &values[(i * each + each / 2) * width];
      if (track.property == Model::Property::rotation)
        track.rotations.add(rotation(value));
      else if (track.property == Model::Property::position)
        track.vectors.add(position(value));
      else
        track.vectors.add({value[0], value[1], value[2]});
    }
    return track;
  }

  GltfFile file_;
  std::string name_;
  Model model_;
  std::vector<std::shared_ptr<Mesh>> meshes_;
  std::vector<int> nodeIndices_;  // from the file's node indices to the model's
};

}  // namespace

Mesh merged(const Model& model, std::string name) {
  Mesh all;
  all.name = std::move(name);
  List<Matrix> transforms;
  for (const Model::Node& node : model.nodes) {
    const Matrix own = Matrix::of(node.position, node.rotation, node.scale);
    // Works in a single pass because a parent always comes before its children, so its transform
    // is already in the list.
    transforms.add(node.parent < 0 ? own : transforms[node.parent] * own);
    // As glTF specifies, a skinned mesh ignores its node's transform.
    if (node.mesh >= 0) all.add(*model.meshes[node.mesh], node.bones.empty() ? transforms.back() : Matrix());
  }
  // The result is rigid, and the bone indices of different skins would not fit together in one
  // mesh.
  all.skinWeights.clear();
  all.computeBounds();
  shrinkToFit(all);
  return all;
}

std::shared_ptr<Mesh> Mesh::read(const std::string& bytes, const std::string& name) {
  const auto* start = reinterpret_cast<const std::uint8_t*>(bytes.data());
  return std::make_shared<Mesh>(merged(readModel({start, bytes.size()}, name), name));
}

// Only a missing file gives nothing; a damaged one throws.
std::optional<Model> readModelFile(const std::string& path) {
  const std::optional<std::string> bytes = readAssetBytes(path);
  if (!bytes) return {};
  return readModel({reinterpret_cast<const std::uint8_t*>(bytes->data()), bytes->size()}, path);
}

Model readModel(std::span<const std::uint8_t> bytes, const std::string& name) { return Reader(bytes, name).read(); }

Model readModelAnimation(std::span<const std::uint8_t> bytes, const std::string& name) {
  return Reader(bytes, name).readAnimation();
}

}  // namespace platform
