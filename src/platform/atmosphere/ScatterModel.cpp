#include "platform/atmosphere/ScatterModelInternal.h"
#include "platform/drawing/Quality.h"
#include "platform/drawing/SceneLighting.h"
#include "platform/drawing/models/ImpostorInternal.h"

namespace platform {

using namespace drawing;

namespace {

constexpr float minTreeHeight = 1.2f;
// A crown is much smaller than its tree's bounding sphere, so trees change level earlier than other models.
constexpr float farLodFactor = 1.4f, impostorFactor = 0.55f;  // times QualityLevel::farLodBelow
constexpr float groundShadowRange = 320;

// The model as one submesh for the shader "plant", with its leaves marked by the vertex alpha.
Asset<Mesh> asPlant(const Mesh& model) {
  auto mesh = std::make_shared<Mesh>(model);
  mesh->colors.resize(mesh->positions.size());
  mesh->uvs.clear();
  mesh->submeshes = {{"plant", {}}};
  for (const Mesh::Submesh& submesh : model.submeshes) {
    mesh->submeshes[0].indices.addAll(submesh.indices);
    for (std::uint32_t index : submesh.indices)
      if (float& alpha = mesh->colors[index].a; submesh.material != "leaf")
        alpha = vertexAlpha::paint;
      else if (alpha != vertexAlpha::foliage)
        alpha = vertexAlpha::leaf;
  }
  return mesh;
}

}  // namespace

std::unique_ptr<ScatterModel> ScatterModel::load(const std::string& path) {
  const Asset<Mesh> near = Asset<Mesh>::load(path);
  if (!near) return nullptr;
  auto model = std::make_unique<ScatterModel>();
  model->bounds_ = near->bounds;
  model->radius_ = length(near->bounds.size()) / 2;
  model->addLevel(asPlant(*near), Material::shared("plant"));

  const std::string farPath = path.substr(0, path.rfind('.')) + ".far.glb";
  if (const Asset<Mesh> far = readAssetBytes(farPath) ? Asset<Mesh>::load(farPath) : nullptr)
    model->addLevel(asPlant(*far), Material::shared("plant"));

  model->hasImpostor_ = std::ranges::find(near->submeshes, "leaf", &Mesh::Submesh::material) != near->submeshes.end() &&
                        model->levels_.size() > 1;
  if (model->hasImpostor_) {
    const Impostor impostor = Impostor::of(*near);
    model->addLevel(impostor.quad, impostor.material);
  }
  return model;
}

void ScatterModel::addLevel(Asset<Mesh> mesh, Asset<Material> material) {
  levels_.push_back({{std::move(mesh), {Ogre::VET_FLOAT4, Ogre::VET_UBYTE4_NORM, Ogre::VET_FLOAT2}}, material, {}});
}

bool ScatterModel::isTree() const { return bounds_.max.y > minTreeHeight; }

void ScatterModel::add(Instance instance, LevelFade& level, float distance, const View& view, Sprites& sprites) {
  const float size = view.screenSize(radius_ * instance.scale, distance) / qualityLevel().farLodBelow;
  const std::size_t lastMesh = levels_.size() - 1 - hasImpostor_;
  if (isTree() && !view.shadows) addGroundShadow(instance, distance, sprites);
  const Vector3 extent = bounds_.size() * (instance.scale / 2);
  const Box around{instance.position - Vector3{extent.x, 0, extent.z},
                   instance.position + Vector3{extent.x, 2 * extent.y, extent.z}};
  instance.position = toRenderSpace(instance.position);
  instance.position.z = -instance.position.z;  // OGRE's axes
  if (view.shadows)
    return levels_[size < farLodFactor || view.cascade > 0 ? lastMesh : 0].instances.push_back(instance);

  const bool isDistant = hasImpostor_ && size < impostorFactor;
  const std::size_t wanted = isDistant ? levels_.size() - 1 : size < farLodFactor ? lastMesh : 0;
  const float now = level.follow(isTree() && view.isInTheWay(around) ? -1 : float(wanted), view);
  const float finer = std::floor(now), coarserShare = now - finer;
  for (const auto& [index, share] : {std::pair(finer, 1 - coarserShare), std::pair(finer + 1, -coarserShare)}) {
    instance.share = share;
    if (index >= 0 && share != 0) levels_[std::size_t(index)].instances.push_back(instance);
  }
}

// Near the camera this is the shade around the trunk. Beyond the shadow map it also stands in for the cast shadow.
void ScatterModel::addGroundShadow(const Instance& instance, float distance, Sprites& sprites) const {
  if (distance > groundShadowRange) return;
  const SceneLighting& lighting = sceneLighting();
  const float shadowDistance = qualityLevel().shadowMapSize > 0 && lighting.shadows ? qualityLevel().shadowDistance : 1;
  const float sunShare = lighting.sun.y / (lighting.sun.y + lighting.sky.y + 0.01f);
  const float cast = clamp01(5 * distance / shadowDistance - 4) * sunShare;
  const Vector3 sun = lighting.sunDirection;
  const Vector3 away = Vector3{-sun.x, 0, -sun.z} * (0.55f * bounds_.max.y * instance.scale / std::max(sun.y, 0.4f));
  const float radius = (bounds_.size().x + bounds_.size().z) / 8 * instance.scale * (1 + 0.4f * cast);
  const Footprint footprint{instance.position + away * cast + Vector3{0, 0.03f, 0}, {radius, 0, 0}, {0, 0, radius}};
  sprites.addContactShadow(footprint, radius, (0.2f + 0.26f * cast) * clamp01(3 - 3 * distance / groundShadowRange));
}

void ScatterModel::flush(DrawQueue& queue) {
  for (Level& level : levels_) {
    if (level.instances.empty()) continue;
    const ShaderVariant variant{Skinning::scattered, true, !level.mesh.mesh().uvs.empty()};
    level.mesh.draw(queue, level.instances, queue.materialFor(*level.material, variant), level.material->drawOrder());
    level.instances.clear();
  }
}

}  // namespace platform
