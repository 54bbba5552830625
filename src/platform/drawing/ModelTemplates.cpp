// Models as templates: "models/people/porter.glb" is an object for each of the file's nodes, with what draws it.
#include <optional>

#include "platform/assets/Templates.h"
#include "platform/drawing/BatchedModel.h"
#include "platform/drawing/MeshRenderer.h"
#include "platform/drawing/Model.h"

namespace platform {
namespace {

// Makes a file optional: a missing one gives nothing, while a damaged one still throws.
std::optional<Model> readIfThere(const std::string& path) {
  const std::optional<std::string> bytes = readAssetBytes(path);
  if (!bytes) return {};
  return readModel({reinterpret_cast<const std::uint8_t*>(bytes->data()), bytes->size()}, path);
}

// Builds one template and is then spent. makeObjects comes first, since the renderers and their
// bones refer to its objects by node index, and addWhole comes last, since it needs the complete
// list of renderers.
class Builder {
 public:
  // "models/people/porter.glb" gives "models/people/porter" and "porter". A path without a
  // separator is kept whole, as npos + 1 is 0.
  explicit Builder(const std::string& path)
      : beginning_(path.substr(0, path.rfind('.'))), name_(beginning_.substr(beginning_.find_last_of("/:") + 1)) {}

  SceneObject* build(const Model& model) {
    const std::optional<Model> far = readIfThere(beginning_ + ".far.glb");
    makeObjects(model);
    for (int i = 0; i < model.nodes.count(); ++i) addRenderer(model, i, far);
    addWhole(far);
    return root_;
  }

 private:
  // A file with a single outermost node gives that one; its name becomes the file's.
  void makeObjects(const Model& model) {
    int outermost = 0;
    for (const Model::Node& node : model.nodes) outermost += node.parent < 0;
    // With several outermost nodes, an extra object holds them together. With one, root_ stays
    // null until the loop has made that node's object.
    if (outermost != 1) root_ = SceneObject::makeTemplate(name_, nullptr);
    for (const Model::Node& node : model.nodes) {
      // Parents precede their children in a model, so the parent's object already exists.
      SceneObject* parent = node.parent < 0 ? root_ : objects_[node.parent];
      SceneObject* object = SceneObject::makeTemplate(parent ? node.name : name_, parent);
      if (!root_) root_ = object;
      object->setLocalPosition(node.position);
      object->setLocalRotation(node.rotation);
      object->setScale(node.scale);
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
    // One material for each submesh, in the same order.
    for (const Mesh::Submesh& part : renderer.mesh->submeshes) renderer.materials.add(materialOf(part.material));
    renderers_.add(&renderer);
    if (!skinned) return;

    auto& figure = static_cast<SkinnedRenderer&>(renderer);
    for (int bone : node.bones) figure.bones.add(objects_[bone]);
    if (!far) return;
    // Matches by name and number of bones, so that the figure's bones can move the far mesh too. A
    // match has bones, as this node does, and readSkin gives bones only to nodes with a mesh, so
    // other.mesh is a valid index.
    for (const Model::Node& other : far->nodes)
      if (other.name == node.name && other.bones.size() == node.bones.size())
        figure.farMesh = std::const_pointer_cast<Mesh>(far->meshes[other.mesh]);
  }

  void addWhole(const std::optional<Model>& far) {
    if (renderers_.empty() || renderers_.count() > BatchedModel::maxParts) return;
    for (const Ref<MeshRenderer>& renderer : renderers_)
      if (!renderer->mesh->skinWeights.empty()) return;  // people come with bones of their own
    // A single renderer without a far model leaves nothing to join or to switch to.
    if (renderers_.count() == 1 && !far) return;
    auto& whole = static_cast<BatchedModel&>(root_->attachComponent(BatchedModel::staticType()));
    whole.join(renderers_);
    if (far) whole.setFar(merged(*far, name_ + ".far"));
  }

  // A vehicle's livery lies beside its model; everything else is shared by all models.
  Asset<Material> materialOf(const std::string& name) {
    if (name != "skin") return Material::shared(name);
    // Made at the first use and then shared by all parts of this model. Without a picture it
    // simply has no texture.
    if (!skin_) {
      skin_ = std::make_shared<Material>("skin", name_);
      const std::string picture = beginning_ + ".skin.png";
      if (readAssetBytes(picture)) skin_->setTexture(Asset<Texture>::load(picture));
    }
    return skin_;
  }

  // The order matters: name_ is initialised from beginning_.
  std::string beginning_, name_;  // the path without its ending, and its last part
  SceneObject* root_ = nullptr;
  List<SceneObject*> objects_;  // one for each node
  List<Ref<MeshRenderer>> renderers_;
  Asset<Material> skin_;
};

// Initialising this constant is what registers the reader for these files.
const bool reading = readTemplatesWith(".glb", [](const std::string& bytes, const std::string& path) {
  const Model model = readModel({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()}, path);
  if (model.nodes.empty()) throw Error("Model " + path + " is empty");
  return Builder(path).build(model);
});

}  // namespace
}  // namespace platform
