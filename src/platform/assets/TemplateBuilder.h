// Builds the objects of a text asset, outside of all scenes and in steps so small that frames can go on between them.
// Only for this folder and for scenes.
#pragma once

#include "platform/assets/Templates.h"

namespace platform {

class TemplateBuilder {
 public:
  // A template with its name, and a scene. An Error when the file is none.
  TemplateBuilder(std::shared_ptr<AssetFile> file, std::string name);
  explicit TemplateBuilder(std::shared_ptr<AssetFile> file);
  ~TemplateBuilder();  // ends the objects that nobody took

  // Makes one object, or fills the fields of one component, here or in a template that this one builds on. False when
  // there was nothing left to do.
  bool step();
  void finish();  // all steps at once
  float progress() const;
  // The outermost objects, once all is done.
  List<SceneObject*> take() { return std::exchange(file_->roots, {}); }

 private:
  // The children of one object, as far as they are made.
  struct Family {
    SceneObject* parent;  // none: the objects of a scene
    AssetNode children;
    List<Ref<SceneObject>> inherited;  // from its base, and not yet named here
    std::size_t next = 0;
  };
  struct Unfilled {
    Component* component;
    AssetNode node;
  };

  std::optional<AssetNode> nextObject();
  bool beginBase(const AssetNode& node);
  void stepBase();
  void makeObject(const AssetNode& node);
  SceneObject* objectFor(const AssetNode& node, Family* family);
  void describe(SceneObject& object, const AssetNode& node);
  void addComponent(SceneObject& object, std::string_view key, const AssetNode& node);

  std::shared_ptr<AssetFile> file_;
  std::optional<std::string> templateName_;  // until its outermost object is made
  std::vector<Family> families_;             // from the outermost to the one at work
  std::vector<Unfilled> unfilled_;           // fields come last, since they refer to objects
  std::size_t filled_ = 0;

  std::unique_ptr<TemplateBuilder> base_;  // the template that the next object waits for
  std::string basePath_;
  int basesLeft_ = 8;  // how many more may wait for one another in this way; beyond that they are read in one go
};

// For the builder: whether a template was asked for before, and one that was built for that path meanwhile.
bool knowsTemplate(std::string_view path);
void keepTemplate(const std::string& path, SceneObject* object);
// The builder for a template that is a text asset. None when it is a model, or when there is no such file.
std::unique_ptr<TemplateBuilder> builderOf(const std::string& path);

}  // namespace platform
