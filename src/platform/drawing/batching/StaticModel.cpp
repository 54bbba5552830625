/*
 * Builds the models that static batching merges, either from files or from renderers that are
 * already in the scene. Both ways collect parts with their transforms and derive from them the
 * lamps, the bounds and what the model covers on the ground. A loaded model has no surfaces until
 * resolveMaterials has run, which must happen once and before merging; one made from renderers has
 * them from the start. The StaticInstance methods at the end apply a placement and its bend to the
 * finished model.
 */
#include "platform/drawing/Model.h"
#include "platform/drawing/StaticInstances.h"
#include "platform/drawing/TexturePixels.h"
#include "platform/drawing/batching/StaticModelInternal.h"
#include "platform/drawing/models/NightWindows.h"

namespace platform::drawing {
namespace {

using Kind = StaticModel::Kind;

// Nodes with these names light their surroundings at night; a vehicle's or a buffer stop's lamps only glow.
bool isStreetLamp(const std::string& node) {
  // The digit test takes "lamp_3" but not "lamp_glow". For "lamp_" alone it reads the string's
  // terminating zero, which is no digit.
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
    // Groups the vertices into bulbs: each joins the first box whose centre is less than bulbSize
    // away, or starts a new one. The centres shift as the boxes grow, so bulbs have to lie well
    // apart to be told apart.
    for (const Vector3& local : mesh->positions) {
      const Vector3 position = transform.point(local);
      const auto bulb =
          std::ranges::find_if(bulbs, [&](const Box& box) { return distance(box.centre(), position) < bulbSize; });
      (bulb == bulbs.end() ? bulbs.emplace_back() : *bulb).add(position);
    }
  }
  // The second value grows with the height above the foot, within limits: a bulb at 5 gives 2.2 *
  // 5 = 11, one at 6 is cut from 13.2 to 12, and a roofed one at 4 gives 6.4.
  for (const Box& bulb : bulbs)
    lamps.push_back(
        {bulb.centre(), std::clamp((roofed ? 1.6f : 2.2f) * (bulb.centre().y - foot), 3.0f, 12.0f), roofed});
}

// The tests run from special to general: a night window counts as one whatever its material, and
// glass is recognised before the draw order could make it merely transparent. A null material ends
// up as opaque, and merging skips it.
StaticModel::Surface surfaceOf(const Asset<Material>& material, bool nightWindow) {
  const auto is = [&](const char* name) { return material == Material::shared(name); };
  if (nightWindow) return {Kind::nightWindow, material};
  if (is("lamp")) return {Kind::lamp, material};
  if (is("paint") || is("display")) return {Kind::paint, material};
  if (is("leaf")) return {Kind::leaf, material};
  if (is("glass")) return {Kind::glass, material};
  return {material && material->drawOrder() >= Material::transparentOrder ? Kind::transparent : Kind::opaque, material};
}

StaticModel::Part partOf(const Asset<Mesh>& mesh, const Matrix& transform, const List<Asset<Material>>& materials,
                         bool nightWindow) {
  StaticModel::Part part{mesh.shared(), transform, nightWindow, {}};
  // Surfaces run parallel to the submeshes, so a submesh beyond the end of the material list still
  // gets one, with a null material.
  for (std::size_t i = 0; i < mesh->submeshes.size(); ++i)
    part.surfaces.push_back(surfaceOf(i < materials.size() ? materials[i] : nullptr, nightWindow));
  return part;
}

// Leaves the surfaces of the parts empty. Pass null for `lamps` to ignore them, as for a far
// version, whose lamps would otherwise be counted twice.
std::vector<StaticModel::Part> partsOf(const Model& model, std::vector<StaticLamp>* lamps) {
  std::vector<StaticModel::Part> parts;
  List<Matrix> transforms;
  for (const Model::Node& node : model.nodes) {
    const bool nightWindow = NightWindows::marks(node.name, node.scale);
    // A night window's scale goes into the test above and not into its size, so the mesh is placed
    // at scale 1.
    const Matrix local = Matrix::of(node.position, node.rotation, nightWindow ? Vector3{1, 1, 1} : node.scale);
    // Relies on parents coming before their children in the list, since a parent's transform must
    // be there already.
    transforms.add(node.parent < 0 ? local : transforms[node.parent] * local);
    if (lamps && isStreetLamp(node.name))
      addLamps(*lamps, node.name, node.mesh < 0 ? nullptr : model.meshes[node.mesh].get(), transforms.back(), 0);
    // A skinned mesh is in its bind pose already.
    if (node.mesh >= 0)
      parts.push_back({model.meshes[node.mesh], node.bones.empty() ? transforms.back() : Matrix(), nightWindow, {}});
  }
  return parts;
}

// Goes by the submesh names, as the materials of a loaded model aren't resolved yet. Despite its
// name, `all` counts only what isn't leaf, so a tree is a model with more than half of its
// triangles in leaves.
bool isTree(const StaticModel& model) {
  std::size_t leaves = 0, all = 0;
  for (const StaticModel::Part& part : model.parts)
    for (const Mesh::Submesh& submesh : part.mesh->submeshes)
      (submesh.material == "leaf" ? leaves : all) += submesh.indices.size();
  return leaves > all;
}

// Compares the surface area with the extent of the bounds, which must be set already. A single 1
// by 10 sheet gives 0.55 * sqrt(10) / 5.02, about 0.35; a cube of side 2 would give 1.56 and is
// cut to 0.7. Thin or sparse models thus count as smaller than their bounds suggest.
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

// What the model shades from above, and where it stands: the plan of a house, a post's or a name board's feet, or all
// that a canopy or a crown covers. Its height is the model's. Empty for bridges, wires and what is flat.
Box footprintOf(const StaticModel& model, float ground) {
  constexpr float minHeight = 0.7f, maxSide = 24, ankleHeight = 0.3f, deepestFoot = -0.75f, thickestPost = 0.4f;
  constexpr float crownShare = 0.62f;  // of its bounds; it is round and has gaps
  const Vector3 size = model.bounds.size(), centre = model.bounds.centre();
  if (model.bounds.max.y - ground < minHeight || std::max(size.x, size.z) > maxSide) return {};
  if (model.bounds.min.y - ground < deepestFoot)
    return {};  // its origin is not on the ground, as with a level crossing
  Box footprint;
  // The feet are all vertices less than ankleHeight above the ground.
  for (const StaticModel::Part& part : model.parts)
    for (const Vector3& local : part.mesh->positions)
      if (const Vector3 position = part.transform.point(local); position.y - ground < ankleHeight)
        footprint.add(position);
  // Roofs replace their feet with their full plan, so isRoof must be set before this is called. A
  // crown 10 wide covers 6.2.
  if (model.isRoof) {
    const Vector3 half = size * (isTree(model) ? crownShare / 2 : 0.5f);
    footprint = {centre - half, centre + half};
  }
  // Nothing reaches the ground, as with a bridge's span or a wire.
  if (footprint.empty()) return {};
  const Vector3 plan = footprint.size();
  // Posts and boards, narrow in at least one direction, pass at once. Anything wider must fill
  // more than half of the model's plan: feet of 8 by 6 under bounds of 10 by 8 pass with 48
  // against 40, but 5 by 6 fail.
  if (std::min(plan.x, plan.z) > thickestPost && !model.isRoof) {
    if (plan.x * plan.z <= 0.5f * size.x * size.z) return {};
    constexpr float scattered = 0.3f;  // like the stores of a track gang, which don't shade what lies between them
    if (solidityOf(model) < scattered) return {};
  }
  footprint.min.y = ground;
  footprint.max.y = model.bounds.max.y;
  return footprint;
}

// The faces of a closed surface cancel out: those of a tree's crown do, a palm's fronds don't.
bool isClosed(const Mesh& mesh, const Mesh::Submesh& submesh) {
  // Each cross product points along its face's normal and is as long as twice its area. On a box
  // opposite faces cancel to zero, while a single flat sheet sums to its full area. Without
  // triangles the result is false, as 0 is not less than 0.
  Vector3 sum;
  float area = 0;
  for (std::size_t i = 0; i < submesh.indices.size(); i += 3) {
    const auto corner = [&](std::size_t n) { return mesh.positions[submesh.indices[i + n]]; };
    const Vector3 face = cross(corner(1) - corner(0), corner(2) - corner(0));
    sum += face;
    area += length(face);
  }
  return length(sum) < 0.02f * area;
}

// The texture's linear mean over a triangle.
Color meanColor(const Bitmap& texture, const std::array<Vector2, 3>& uvs) {
  constexpr int samples = 32;
  std::array<float, 4> sum{};
  for (int i = 0; i < samples; ++i) {
    // The square root spreads the samples evenly over the area, since the triangle widens in
    // proportion to the distance from its first corner. Without it they would crowd there. The
    // multiples of 0.618 scatter them across that width without a visible pattern.
    const float a = std::sqrt((float(i) + 0.5f) / samples), b = std::fmod(float(i) * 0.618f, 1.0f);
    const Vector2 uv = blend(uvs[0], blend(uvs[1], uvs[2], b), a);
    // Repeats the texture beyond 0 to 1: -0.25 becomes 0.75, which is texel 48 of 64. The clamp
    // catches a fraction that rounds up to 1.
    const auto wrapped = [](float v, int size) {
      return std::clamp(truncated((v - std::floor(v)) * float(size)), 0, size - 1);
    };
    const std::size_t texel = std::size_t(wrapped(uv.y, texture.height) * texture.width + wrapped(uv.x, texture.width));
    // Squaring approximates the conversion from sRGB to linear. It applies to alpha too.
    for (std::size_t channel = 0; channel < 4; ++channel)
      sum[channel] += std::pow(float(texture.pixels[4 * texel + channel]) / 255, 2.0f) / samples;
  }
  return {sum[0], sum[1], sum[2], sum[3]};
}

// Moves the skin's colours into the vertices, so that the mesh needs no draw call of its own.
std::shared_ptr<const Mesh> withSkinBaked(const Mesh& source, const Bitmap& skin) {
  // Works on a copy, as the source may be shared. The source needs uvs, which the caller checks.
  auto mesh = std::make_shared<Mesh>(source);
  mesh->colors.resize(mesh->positions.size());
  // The colours before baking. A vertex shared by several triangles takes the colour of the last
  // one; multiplying in place would darken it each time, with 0.8 twice giving 0.64.
  const List<Color> colors = mesh->colors;
  Mesh::Submesh paint{"paint", {}};
  for (const Mesh::Submesh& submesh : source.submeshes) {
    if (submesh.material != "skin") continue;
    for (std::size_t i = 0; i < submesh.indices.size(); i += 3) {
      const std::uint32_t* corners = &submesh.indices[i];
      const Color texel = meanColor(skin, {source.uvs[corners[0]], source.uvs[corners[1]], source.uvs[corners[2]]});
      for (const std::uint32_t vertex : std::span(corners, 3)) {
        mesh->colors[vertex] = colors[vertex] * texel.withAlpha(1);
        // Alpha was squared in the mean, so the limit of 0.5 lies at a byte value of about 180,
        // not 128.
        if (texel.a < 0.5f) mesh->colors[vertex].a = vertexAlpha::metal;
        paint.indices.add(vertex);
      }
    }
  }
  // Removing submeshes shifts the later ones, which is harmless only because the surfaces that run
  // parallel to them are made afterwards.
  std::erase_if(mesh->submeshes, [](const Mesh::Submesh& submesh) { return submesh.material == "skin"; });
  mesh->submeshes.add(std::move(paint));
  return mesh;
}

}  // namespace

// Only the model itself is required. For "house.glb" it also looks for "house.far.glb" and
// "house.skin.png", and goes without those that don't exist.
std::shared_ptr<StaticModel> StaticModel::load(const std::string& path) {
  const std::optional<Model> source = readModelFile(path);
  if (!source) throw Error("There is no model " + path);
  const std::string stem = path.substr(0, path.rfind('.'));
  auto model = std::make_shared<StaticModel>();
  model->parts = partsOf(*source, &model->lamps);
  if (const std::optional<Model> far = readModelFile(stem + ".far.glb")) model->farParts = partsOf(*far, nullptr);
  if (const std::optional<std::string> skin = readAssetBytes(stem + ".skin.png"))
    model->skin = Texture::read(*skin, stem + ".skin.png");
  // Only the far parts are baked; the near ones keep the skin as a texture.
  for (Part& part : model->farParts)
    if (model->skin && !part.mesh->uvs.empty()) part.mesh = withSkinBaked(*part.mesh, pixelsOf(*model->skin));
  // The order matters from here on: solidity, flatness and footprint need the bounds, and the
  // footprint needs isRoof as well.
  for (const Part& part : model->parts) model->bounds.add(part.transform * part.mesh->bounds);
  model->solidity = solidityOf(*model);
  model->isFlat = model->bounds.max.y < 0.1f;
  const auto isFloodlight = [](const Model::Node& node) { return node.name == "floodlights"; };
  model->isFloodlit = std::ranges::any_of(source->nodes, isFloodlight);
  model->isRoof = isTree(*model) || std::ranges::any_of(model->lamps, &StaticLamp::roofed);
  model->footprint = footprintOf(*model, 0);
  return model;
}

// Call this once: it appends to the surfaces, and it hands the skin over to a material, which
// leaves the model without it.
void StaticModel::resolveMaterials() {
  const auto skinMaterial = std::make_shared<Material>("skin");
  skinMaterial->setTexture(std::exchange(skin, nullptr));
  for (std::vector<Part>* level : {&parts, &farParts})
    for (Part& part : *level)
      for (const Mesh::Submesh& submesh : part.mesh->submeshes) {
        // The skin's material is new for each model and so matches none of the shared ones; its
        // draw order alone makes it opaque or transparent.
        part.surfaces.push_back(surfaceOf(
            submesh.material == "skin" ? Asset(skinMaterial) : Material::shared(submesh.material), part.isNightWindow));
        part.surfaces.back().isClosed = submesh.material == "leaf" && isClosed(*part.mesh, submesh);
      }
}

// Unlike in a loaded model, parts, bounds and lamps are in world space here. Without `batched`
// there must be at least one renderer, whose lowest point then serves as the foot, and the model
// gets no footprint.
std::shared_ptr<StaticModel> StaticModel::of(const List<MeshRenderer*>& renderers, BatchedModel* batched) {
  auto model = std::make_shared<StaticModel>();
  const float foot = batched ? batched->object().position().y : renderers[0]->worldBounds().min.y;
  for (const MeshRenderer* renderer : renderers) {
    const SceneObject& object = renderer->object();
    const bool nightWindow = object.find<NightWindows>() && object.parent();
    // Leaves out the window's own scale, as partsOf does, but keeps that of its parents.
    const Matrix world =
        nightWindow ? object.parent()->world() * Matrix::of(object.localPosition(), object.localRotation(), {1, 1, 1})
                    : object.world();
    model->parts.push_back(partOf(renderer->mesh, world, renderer->materials, nightWindow));
    model->bounds.add(renderer->worldBounds());
    if (isStreetLamp(object.name())) addLamps(model->lamps, object.name(), renderer->mesh.get(), world, foot);
  }
  if (batched && batched->canUseFarMesh())
    model->farParts.push_back(partOf(batched->far, batched->object().world(), batched->farMaterials(), false));
  model->isRoof = isTree(*model) || std::ranges::any_of(model->lamps, &StaticLamp::roofed);
  if (batched) model->footprint = footprintOf(*model, foot);
  return model;
}

Vector3 StaticInstance::toWorld(Vector3 local) const {
  return transform.point(StaticInstances::bent(local, curvature));
}

// Encloses the straight shape as well as the bent ends, so it may be larger than needed. The loops
// read the model's box, since `bounds` grows while they run.
Box StaticInstance::worldBounds() const {
  Box bounds = model->bounds;
  for (float z : {model->bounds.min.z, model->bounds.max.z})
    for (float x : {model->bounds.min.x, model->bounds.max.x})
      bounds.add(StaticInstances::bent({x, bounds.min.y, z}, curvature));
  return transform * bounds;
}

// Half the diagonal after scaling, without the bend: a model of 3 by 4 by 12 gives 6.5, and 13 at
// twice the size.
float StaticInstance::radius() const {
  return length(model->bounds.size() * Vector3{length(transform.x), length(transform.y), length(transform.z)}) / 2;
}

// With a radius of 6.5 and a solidity of 0.4 this is 2.6.
float StaticInstance::featureSize() const { return radius() * model->solidity; }

}  // namespace platform::drawing
