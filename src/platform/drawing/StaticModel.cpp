/*
 * Turns model files or scene renderers into StaticModels, and merges many placed ones into one
 * packed mesh. load() reads the geometry but leaves the surfaces empty, so resolveMaterials() must
 * run before merge(); of() fills them itself. In merge(), a Merger sorts triangles by material and
 * size step and bends and places their vertices. The triangles that cast shadows are gathered once
 * more in a last submesh.
 */
#include "platform/drawing/Model.h"
#include "platform/drawing/NightWindows.h"
#include "platform/drawing/StaticModelInternal.h"

namespace platform::drawing {
namespace {

using Kind = StaticModel::Kind;

// Nodes with these names light their surroundings at night; a vehicle's or a buffer stop's lamps only glow.
bool isStreetLamp(const std::string& node) {
  // "lamp_3" counts, "lamp_front" does not. For "lamp_" alone, node[5] is the terminating zero and
  // no digit.
  return node == "lamp" || node.starts_with("lamp_left") || node.starts_with("lamp_right") ||
         (node.starts_with("lamp_") && std::isdigit(static_cast<unsigned char>(node[5])));
}

// Adds a lamp for each bulb of a node's mesh, or one at its origin if it has none. `foot` is the height of the ground.
void addLamps(std::vector<StaticLamp>& lamps, const std::string& node, const Mesh* mesh, const Matrix& transform,
              float foot) {
  constexpr float bulbSize = 0.35f;
  const bool roofed = node.starts_with("lamp_left") || node.starts_with("lamp_right");  // a canopy's tubes
  std::vector<Box> bulbs;
  if (!mesh || roofed) {
    bulbs.push_back({transform.origin, transform.origin});
  } else {
    for (const Vector3& local : mesh->positions) {
      const Vector3 position = transform.point(local);
      // A vertex joins the first bulb whose centre is near enough, or starts a new one. The centre
      // shifts as the box grows, so bulbs must be clearly farther apart than bulbSize.
      const auto bulb =
          std::ranges::find_if(bulbs, [&](const Box& box) { return distance(box.centre(), position) < bulbSize; });
      (bulb == bulbs.end() ? bulbs.emplace_back() : *bulb).add(position);
    }
  }
  // The second value grows with the height above the foot, within limits: 4 m gives 8.8, and 6 m
  // gives 12 instead of 13.2.
  for (const Box& bulb : bulbs)
    lamps.push_back({bulb.centre(), std::clamp(2.2f * (bulb.centre().y - foot), 3.0f, 12.0f), roofed});
}

// The shared materials are recognised first, and only the others are judged by draw order. A
// missing material counts as opaque here, but Merger::add() skips it.
StaticModel::Surface surfaceOf(const Asset<Material>& material, bool nightWindow) {
  const auto is = [&](const char* name) { return material == Material::shared(name); };
  if (is("lamp")) return {nightWindow ? Kind::nightWindow : Kind::lamp, material};
  if (is("paint") || is("display")) return {Kind::paint, material};
  if (is("leaf")) return {Kind::leaf, material};
  if (is("glass")) return {Kind::glass, material};
  return {material && material->drawOrder() >= Material::transparentOrder ? Kind::transparent : Kind::opaque, material};
}

StaticModel::Part partOf(const Asset<Mesh>& mesh, const Matrix& transform, const List<Asset<Material>>& materials,
                         bool nightWindow) {
  StaticModel::Part part{mesh.shared(), transform, nightWindow, {}};
  for (std::size_t i = 0; i < mesh->submeshes.size(); ++i)
    part.surfaces.push_back(surfaceOf(i < materials.size() ? materials[i] : nullptr, nightWindow));
  return part;
}

std::vector<StaticModel::Part> partsOf(const Model& model, std::vector<StaticLamp>* lamps) {
  std::vector<StaticModel::Part> parts;
  List<Matrix> transforms;
  for (const Model::Node& node : model.nodes) {
    const bool nightWindow = NightWindows::marks(node.name, node.scale);
    const Matrix local = Matrix::of(node.position, node.rotation, nightWindow ? Vector3{1, 1, 1} : node.scale);
    // Parents must come before their children in the file's list, as their transforms are looked
    // up here.
    transforms.add(node.parent < 0 ? local : transforms[node.parent] * local);
    if (lamps && isStreetLamp(node.name))
      addLamps(*lamps, node.name, node.mesh < 0 ? nullptr : model.meshes[node.mesh].get(), transforms.back(), 0);
    // A skinned mesh is in its bind pose already.
    if (node.mesh >= 0)
      parts.push_back({model.meshes[node.mesh], node.bones.empty() ? transforms.back() : Matrix(), nightWindow, {}});
  }
  return parts;
}

// The bounds of what touches the ground, if that is most of the model's plan: a house, but not a mast or a bridge.
Box footprintOf(const StaticModel& model) {
  constexpr float minHeight = 0.7f, maxSide = 24, ankleHeight = 0.3f;
  const Vector3 size = model.bounds.size();
  // An empty box means that there is no footprint: too low, or too long for a house.
  if (model.bounds.max.y < minHeight || std::max(size.x, size.z) > maxSide) return {};
  Box footprint;
  for (const StaticModel::Part& part : model.parts)
    for (const Vector3& local : part.mesh->positions)
      if (const Vector3 position = part.transform.point(local); position.y < ankleHeight) footprint.add(position);
  const Vector3 plan = footprint.size();
  // A plan of 10 by 8 that touches the ground on 9 by 7 passes, as 63 is more than 40. A mast
  // fails by its narrow foot.
  return std::min(plan.x, plan.z) > 0.4f && plan.x * plan.z > 0.5f * size.x * size.z ? footprint : Box();
}

// Tells how much of its bounding sphere a model fills, from its surface area, so that thin things
// count as smaller. A pole 10 m high with four sides 0.1 m wide has an area of 4 and gets 0.22; a
// cube reaches the limit of 0.7. Needs the bounds.
float solidityOf(const StaticModel& model) {
  float area = 0;
  for (const StaticModel::Part& part : model.farParts.empty() ? model.parts : model.farParts)
    for (const Mesh::Submesh& submesh : part.mesh->submeshes)
      for (std::size_t i = 0; i < submesh.indices.size(); i += 3) {
        const auto corner = [&](std::size_t n) {
          return part.transform.point(part.mesh->positions[submesh.indices[i + n]]);
        };
        area += length(cross(corner(1) - corner(0), corner(2) - corner(0))) / 2;
      }
  return std::min(0.55f * std::sqrt(area) / (length(model.bounds.size()) / 2), 0.7f);
}

Vector3 bent(Vector3 position, float curvature) {
  if (curvature == 0) return position;
  // Twice the squared sine of half the angle equals 1 - cos(angle), but keeps its digits when the
  // angle is tiny.
  const float angle = curvature * position.z, halfSine = std::sin(angle / 2);
  return {position.x * std::cos(angle) + 2 * halfSine * halfSine / curvature, position.y,
          (1 / curvature - position.x) * std::sin(angle)};
}

// Collects the triangles of many instances by material.
class Merger {
 public:
  explicit Merger(const MergeSettings& settings) : settings_(settings) {}

  void add(const StaticInstance& instance) {
    const bool useFarParts = settings_.far && !instance.model->farParts.empty();
    for (const StaticModel::Part& part : useFarParts ? instance.model->farParts : instance.model->parts)
      for (int i = 0; i < part.mesh->submeshes.count(); ++i) add(instance, part, i, useFarParts);
  }

  MergedMesh finish() {
    List<Asset<Material>> materials;
    for (const Group& group : groups_) materials.add(group.material);
    // Added after the materials were listed, so the casters are the last submesh and have no
    // material. The group is moved away, so finish() can be called only once.
    groups_.push_back(std::move(casters_));
    std::vector<MergedMesh::IndexCounts> counts;
    for (const Group& group : groups_) {
      List<std::uint32_t>& indices = mesh_.submeshes.emplace_back().indices;
      MergedMesh::IndexCounts& count = counts.emplace_back();
      // Large triangles come first, so count[step] covers that step and the larger ones. With 30
      // indices in the highest step and 12 in the next, the counts are 30 and 42; drawing the
      // first 30 leaves out the smaller triangles.
      for (int step = MergedMesh::sizeSteps - 1; step >= 0; --step) {
        indices.addAll(group.indices[step]);
        count[step] = indices.size();
      }
    }
    // Vertices without a place in a picture may follow the last one that has one; the list must be
    // as long as the positions.
    if (!mesh_.uvs.empty()) mesh_.uvs.resize(mesh_.positions.size());
    return {PackedMesh(mesh_), materials, counts};
  }

 private:
  struct Group {
    Asset<Material> material;
    std::array<std::vector<std::uint32_t>, MergedMesh::sizeSteps> indices;
  };

  // The alpha that marks the surface in the shared paint, or nothing if it keeps its own material.
  std::optional<float> paintAlpha(Kind kind) const {
    if (kind == Kind::paint || (kind == Kind::glass && settings_.far)) return vertexAlpha::paint;
    if (kind == Kind::lamp) return vertexAlpha::lamp;
    if (kind == Kind::nightWindow) return vertexAlpha::nightWindow;
    if (kind == Kind::leaf && settings_.far) return vertexAlpha::leaf;
    return {};
  }

  // The reference holds only until the next new group, which may move the others.
  Group& groupOf(const Asset<Material>& material) {
    const auto found = std::ranges::find(groups_, material, &Group::material);
    return found != groups_.end() ? *found : groups_.emplace_back(Group{material, {}});
  }

  void add(const StaticInstance& instance, const StaticModel::Part& part, int submeshIndex, bool isFarPart) {
    const auto& [kind, material] = part.surfaces[std::size_t(submeshIndex)];
    if (!material) return;
    const std::optional<float> alpha = paintAlpha(kind);
    Group& group = groupOf(alpha ? settings_.paint : material);
    // Track and roads have many triangles and next to no shadow.
    const bool casts = !instance.model->isFlat && kind != Kind::glass && kind != Kind::transparent;
    const Matrix whole = instance.transform * part.transform;
    // An odd number of mirrored axes turns the triangles inside out, so their corners are added in
    // reverse below.
    const bool mirrored = dot(cross(whole.x, whole.y), whole.z) < 0;
    const bool twoSided = alpha == vertexAlpha::leaf;  // the paint is not
    // A far version, a crown and the lit windows are all or nothing.
    const bool byParts = !isFarPart && (kind == Kind::paint || kind == Kind::glass) && !part.mesh->featureSizes.empty();
    // Solidity makes a sparse thing vanish earlier: a radius of 10 with a solidity of 0.22 counts
    // as 2.2.
    const float radius = instance.radius() * instance.model->solidity, scale = length(whole.y);

    const List<std::uint32_t>& indices = part.mesh->submeshes[submeshIndex].indices;
    // Vertices are shared only within a submesh, because another one may need a different alpha
    // for the same vertex.
    newIndex_.assign(part.mesh->positions.size(), unused);
    for (std::size_t first = 0; first < indices.size(); first += 3) {
      // The first corner speaks for the whole triangle, and a detail never counts as larger than
      // its model.
      const float size = byParts ? std::min(part.mesh->featureSizes[indices[first]] * scale, radius) : radius;
      // Decided before addVertex(), so that triangles left out leave no unused vertices behind.
      if (size < settings_.minFeatureSize) continue;
      std::array<std::uint32_t, 3> triangle;
      for (std::size_t corner = 0; corner < 3; ++corner) {
        const std::uint32_t vertex = indices[first + corner];
        if (newIndex_[vertex] == unused) newIndex_[vertex] = addVertex(instance, part, vertex, alpha);
        triangle[corner] = newIndex_[vertex];
      }
      const int step = MergedMesh::sizeStep(size);
      std::vector<std::uint32_t>& to = group.indices[step];
      if (!mirrored || twoSided) to.insert(to.end(), triangle.begin(), triangle.end());
      if (mirrored || twoSided) to.insert(to.end(), triangle.rbegin(), triangle.rend());
      // Casters use the same vertices again and cost only indices.
      if (casts) casters_.indices[step].insert(casters_.indices[step].end(), triangle.begin(), triangle.end());
    }
  }

  std::uint32_t addVertex(const StaticInstance& instance, const StaticModel::Part& part, std::uint32_t vertex,
                          std::optional<float> alpha) {
    const Mesh& source = *part.mesh;
    const Vector3 local = part.transform.point(source.positions[vertex]);
    // The origins are subtracted from each other first. Far from the world's centre, adding the
    // small offset to a large position would lose digits.
    mesh_.positions.add(instance.transform.direction(bent(local, instance.curvature)) +
                        (instance.transform.origin - settings_.origin));

    Vector3 normal =
        transformNormal(part.transform, source.normals.empty() ? Vector3{0, 1, 0} : source.normals[vertex]);
    // The normal turns by the angle of the bend at this point: curvature 0.01 at z 50 gives half a
    // radian.
    if (instance.curvature != 0) normal = rotationAbout({0, 1, 0}, instance.curvature * local.z * toDegrees) * normal;
    mesh_.normals.add(transformNormal(instance.transform, normal));

    Color color = (source.colors.empty() ? Color{} : source.colors[vertex]) * instance.tint * instance.tint;
    mesh_.colors.add(alpha ? color.withAlpha(*alpha) : color);

    if (!source.uvs.empty() && !alpha) {
      // Filled up to this vertex, so that earlier ones without a place in a picture do not shift
      // the list.
      mesh_.uvs.resize(mesh_.positions.size());
      mesh_.uvs.back() = source.uvs[vertex];
    }
    return std::uint32_t(mesh_.positions.size() - 1);
  }

  static constexpr std::uint32_t unused = ~0u;

  // Only a reference: the settings must outlive the merger.
  const MergeSettings& settings_;
  Mesh mesh_;
  std::vector<Group> groups_;
  Group casters_;
  std::vector<std::uint32_t> newIndex_;  // for each vertex of the submesh being added
};

}  // namespace

std::shared_ptr<StaticModel> StaticModel::load(const std::string& path) {
  const std::optional<Model> source = readModelFile(path);
  if (!source) throw Error("There is no model " + path);
  const std::string stem = path.substr(0, path.rfind('.'));
  auto model = std::make_shared<StaticModel>();
  model->parts = partsOf(*source, &model->lamps);
  // For "house.glb" these are "house.far.glb" and "house.skin.png". Both may be missing; only the
  // model itself is required.
  if (const std::optional<Model> far = readModelFile(stem + ".far.glb")) model->farParts = partsOf(*far, nullptr);
  if (const std::optional<std::string> skin = readAssetBytes(stem + ".skin.png"))
    model->skin = Texture::read(*skin, stem + ".skin.png");
  // Must come before the solidity, the flatness and the footprint, which are derived from the
  // bounds.
  for (const Part& part : model->parts) model->bounds.add(part.transform * part.mesh->bounds);
  model->solidity = solidityOf(*model);
  model->isFlat = model->bounds.max.y < 0.1f;
  model->footprint = footprintOf(*model);
  return model;
}

// To be called once after load(): surfaces are appended, and the skin is handed over to the new
// material, which both levels share.
void StaticModel::resolveMaterials() {
  const auto skinMaterial = std::make_shared<Material>("skin");
  skinMaterial->setTexture(std::exchange(skin, nullptr));
  for (std::vector<Part>* level : {&parts, &farParts})
    for (Part& part : *level)
      for (const Mesh::Submesh& submesh : part.mesh->submeshes)
        part.surfaces.push_back(surfaceOf(
            submesh.material == "skin" ? Asset(skinMaterial) : Material::shared(submesh.material), part.isNightWindow));
}

// Unlike load(), this gives parts, bounds and lamps in world space. Without a batched model there
// must be at least one renderer, whose lowest point then serves as the ground.
std::shared_ptr<StaticModel> StaticModel::of(const List<MeshRenderer*>& renderers, BatchedModel* batched) {
  auto model = std::make_shared<StaticModel>();
  const float foot = batched ? batched->object().position().y : renderers[0]->worldBounds().min.y;
  for (const MeshRenderer* renderer : renderers) {
    const SceneObject& object = renderer->object();
    // As in partsOf(), the window's own scale is replaced by 1, so its transform is built anew
    // from its parent's.
    const bool nightWindow = object.find<NightWindows>() && object.parent();
    const Matrix world =
        nightWindow ? object.parent()->world() * Matrix::of(object.localPosition(), object.localRotation(), {1, 1, 1})
                    : object.world();
    model->parts.push_back(partOf(renderer->mesh, world, renderer->materials, nightWindow));
    model->bounds.add(renderer->worldBounds());
    if (isStreetLamp(object.name())) addLamps(model->lamps, object.name(), renderer->mesh.get(), world, foot);
  }
  if (batched && batched->canUseFarMesh())
    model->farParts.push_back(partOf(batched->far, batched->object().world(), batched->farMaterials(), false));
  return model;
}

Vector3 StaticInstance::toWorld(Vector3 local) const { return transform.point(bent(local, curvature)); }

Box StaticInstance::worldBounds() const {
  Box bounds = model->bounds;
  // The bend leaves heights alone, so the corners at one height are enough. The straight box stays
  // included, which makes the result rather too large than too small.
  for (float z : {model->bounds.min.z, model->bounds.max.z})
    for (float x : {model->bounds.min.x, model->bounds.max.x}) bounds.add(bent({x, bounds.min.y, z}, curvature));
  return transform * bounds;
}

// Half the diagonal after scaling, without the bend: a size of 2 by 2 by 1 at double scale gives
// 3.
float StaticInstance::radius() const {
  return length(model->bounds.size() * Vector3{length(transform.x), length(transform.y), length(transform.z)}) / 2;
}

// Two steps per doubling, from 1/32.
int MergedMesh::sizeStep(float featureSize) {
  // 1/16 gives step 2 and 1/8 gives 4. Sizes below 1/32 share step 0, and very large ones share
  // the last.
  return std::clamp(truncated(2 * std::log2(featureSize * 32)), 0, sizeSteps - 1);
}

MergedMesh merge(const std::vector<StaticInstance>& instances, const MergeSettings& settings) {
  Merger merger(settings);
  for (const StaticInstance& instance : instances) merger.add(instance);
  return merger.finish();
}

}  // namespace platform::drawing
