// Loads models as templates: "models/people/porter.glb" becomes an object for each node, with its renderer.
#include <map>
#include <optional>

#include "platform/assets/TemplateCache.h"
#include "platform/assets/Templates.h"
#include "platform/basics/Background.h"
#include "platform/basics/Text.h"
#include "platform/drawing/BatchedModel.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/drawing/Model.h"
#include "platform/drawing/gpu/GpuMaterialsInternal.h"
#include "platform/drawing/models/ModelPrefetch.h"
#include "platform/drawing/models/NightWindows.h"

namespace platform {
namespace {

constexpr float liveryGloss = 0.85f;

using Prefetched = std::optional<Model>;  // nothing if there is no such file

// An entry stays until takePrefetched() removes it or forgetUnusedModels() drops it.
std::map<std::string, Background<Prefetched>>& prefetched() {
  static std::map<std::string, Background<Prefetched>> byPath;
  return byPath;
}

// "models/oak.glb" gives itself and "models/oak.far.glb".
std::array<std::string, 2> filesOf(const std::string& model) { return {model, replaced(model, ".glb", ".far.glb")}; }

// Empty if the model was not prefetched.
Prefetched takePrefetched(const std::string& path) {
  // Taking the entry out means that a parsed model is used once; a later load reads the file
  // again. get() waits if the parsing isn't done.
  auto entry = prefetched().extract(path);
  return entry ? entry.mapped().get() : Prefetched();
}

// Serves for a single model. The order in build() matters: a skin may refer to the object of any
// node, so all objects come before the renderers, and the batched model joins the finished
// renderers.
class Builder {
 public:
  // The name starts after the last slash or colon: "pack:trees/oak.glb" has the stem
  // "pack:trees/oak" and the name "oak". Without either, find_last_of() returns npos, and adding 1
  // gives 0, so the whole stem is the name.
  explicit Builder(const std::string& path)
      : stem_(path.substr(0, path.rfind('.'))), name_(stem_.substr(stem_.find_last_of("/:") + 1)) {}

  SceneObject* build(const Model& model) {
    std::optional<Model> far = takePrefetched(stem_ + ".far.glb");
    if (!far) far = readModelFile(stem_ + ".far.glb");
    makeObjects(model);
    for (int i = 0; i < model.nodes.count(); ++i) addRenderer(model, i, far);
    addBatchedModel(far);
    return root_;
  }

 private:
  // A single root node becomes the template's root, renamed after the file.
  void makeObjects(const Model& model) {
    int roots = 0;
    for (const Model::Node& node : model.nodes) roots += node.parent < 0;
    // With several roots, or none, an extra object holds the nodes together.
    if (roots != 1) root_ = SceneObject::makeTemplate(name_, nullptr);
    for (const Model::Node& node : model.nodes) {
      // A parent is looked up among the objects made so far, so it must precede its children in
      // the model's nodes.
      SceneObject* parent = node.parent < 0 ? root_ : objects_[node.parent];
      SceneObject* object = SceneObject::makeTemplate(parent ? node.name : name_, parent);
      if (!root_) root_ = object;
      object->setLocalPosition(node.position);
      object->setLocalRotation(node.rotation);
      object->setScale(node.scale);
      if (NightWindows::marks(node.name, node.scale)) object->attachComponent(NightWindows::staticType());
      // Added for each node, so that node indices, such as a skin's bones, are valid here too.
      objects_.add(object);
    }
  }

  void addRenderer(const Model& model, int index, const std::optional<Model>& far) {
    const Model::Node& node = model.nodes[index];
    if (node.mesh < 0) return;
    const bool skinned = !node.bones.empty();
    const Type& type = skinned ? SkinnedRenderer::staticType() : MeshRenderer::staticType();
    auto& renderer = static_cast<MeshRenderer&>(objects_[index]->attachComponent(type));
    renderer.mesh = std::const_pointer_cast<Mesh>(model.meshes[node.mesh]);
    for (const Mesh::Submesh& submesh : renderer.mesh->submeshes) renderer.materials.add(materialOf(submesh.material));
    renderers_.add(&renderer);
    if (!skinned) return;

    auto& skin = static_cast<SkinnedRenderer&>(renderer);
    for (int bone : node.bones) skin.bones.add(objects_[bone]);
    if (!far) return;
    // The far mesh shares the bones set above, so it is taken only from a node with the same name
    // and as many bones. Their order has to agree as well.
    for (const Model::Node& other : far->nodes)
      if (other.name == node.name && other.bones.size() == node.bones.size())
        skin.farMesh = std::const_pointer_cast<Mesh>(far->meshes[other.mesh]);
  }

  void addBatchedModel(const std::optional<Model>& far) {
    if (renderers_.empty() || renderers_.count() > BatchedModel::maxParts) return;
    for (const Ref<MeshRenderer>& renderer : renderers_)
      if (!renderer->mesh->skinWeights.empty()) return;  // skinned models have their own bones
    // A single renderer has nothing to be joined with, so it is batched only for the sake of a far
    // version.
    if (renderers_.count() == 1 && !far) return;
    auto& batched = static_cast<BatchedModel&>(root_->attachComponent(BatchedModel::staticType()));
    batched.join(renderers_);
    if (!far) return;
    const auto farMesh = std::make_shared<Mesh>(merged(*far, name_ + ".far"));
    for (const Ref<MeshRenderer>& renderer : renderers_)
      if (renderer->object().find<NightWindows>()) addNightWindows(*farMesh, *renderer);
    joinPaintToSkin(*farMesh);
    batched.far = farMesh;
  }

  // So that each kind of distant vehicle is one draw call. The skin's shader reads no texture where u is this low.
  static void joinPaintToSkin(Mesh& far) {
    constexpr Vector2 unmapped{-100, 0};
    const auto skin = std::ranges::find(far.submeshes, "skin", &Mesh::Submesh::material);
    const auto paint = std::ranges::find(far.submeshes, "paint", &Mesh::Submesh::material);
    if (skin == far.submeshes.end() || paint == far.submeshes.end()) return;
    far.uvs.resize(far.positions.size());
    for (const std::uint32_t vertex : paint->indices) far.uvs[vertex] = unmapped;
    skin->indices.addAll(paint->indices);
    // Comes last, because erasing moves the submeshes behind it and so invalidates both iterators.
    far.submeshes.erase(paint);
  }

  // A far version has no openings, so its lit panes lie just outside the walls.
  static void addNightWindows(Mesh& far, const MeshRenderer& windows) {
    constexpr float outwards = 0.07f;
    // A copy, as the near model goes on using the original.
    Mesh panes = *windows.mesh;
    for (int i = 0; i < panes.normals.count(); ++i) panes.positions[i] += panes.normals[i] * outwards;
    far.add(panes, {.origin = windows.object().localPosition()});
  }

  // The "skin" material is per model, with the texture <model>.skin.png. All others are shared. A package leaves a
  // texture that others use too to the game's own assets.
  Asset<Material> materialOf(const std::string& name) {
    if (name != "skin") return Material::shared(name);
    // Made at the first request, then shared by all of the model's submeshes.
    if (!skin_) {
      skin_ = std::make_shared<Material>("skin", name_);
      if (stem_.find("vehicles/") != std::string::npos) skin_->setNumber("gloss", liveryGloss);
      const std::string own = stem_ + ".skin.png";
      // For "pack:trees/oak" this tries "pack:trees/oak.skin.png", then "trees/oak.skin.png". If
      // neither can be read, the skin has no texture.
      for (const std::string& texture : {own, own.substr(own.find(':') + 1)}) {
        if (!readAssetBytes(texture)) continue;
        skin_->setTexture(Asset<Texture>::load(texture));
        break;
      }
    }
    return skin_;
  }

  // `stem_` must stay ahead of `name_`, which is initialised from it.
  std::string stem_, name_;  // the path without its extension, and its last part
  SceneObject* root_ = nullptr;
  List<SceneObject*> objects_;  // one for each node
  List<Ref<MeshRenderer>> renderers_;
  Asset<Material> skin_;
};

// Initialising this constant registers the reader at program start. The reader prefers a
// prefetched model to parsing the bytes it is given.
const bool reading = readTemplatesWith(".glb", [](const std::string& bytes, const std::string& path) {
  std::optional<Model> model = takePrefetched(path);
  if (!model) model = readModel({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()}, path);
  if (model->nodes.empty()) throw Error("Model " + path + " is empty");
  return Builder(path).build(*model);
});

}  // namespace

void forgetUnusedModels(std::string_view folder) {
  // A preload that was stopped leaves its models here.
  std::erase_if(prefetched(),
                [&](const auto& file) { return file.first.starts_with(folder) && file.second.isReady(); });
  // A use count of 1 means that only the template itself still holds the mesh, so no object made
  // from it is left. A template with neither kind of renderer is kept, since there is no count to
  // go by.
  forgetTemplatesIf([&](const std::string& path, const SceneObject& model) {
    if (!path.starts_with(folder) || !path.ends_with(".glb")) return false;
    if (const Ref<BatchedModel> batched = model.find<BatchedModel>()) return batched->near.shared().use_count() == 1;
    const Ref<MeshRenderer> renderer = model.findBelow<MeshRenderer>(Among::all);
    return renderer && renderer->mesh.shared().use_count() == 1;
  });
}

void prefetchModel(const std::string& path) {
  // A second call doesn't start again while an entry exists. The lambda copies the file's name, as
  // the worker may run after this loop has moved on.
  for (const std::string& file : filesOf(path))
    if (!prefetched().contains(file)) prefetched()[file] = inBackground([file] { return readModelFile(file); });
}

bool isPrefetchingModel(const std::string& path) {
  return std::ranges::any_of(filesOf(path), [](const std::string& file) {
    // contains() comes first, because operator[] would add an entry for a file that was never
    // prefetched.
    return prefetched().contains(file) && !prefetched()[file].isReady();
  });
}

}  // namespace platform
