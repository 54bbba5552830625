// Builds the objects of a text asset outside any scene, in small steps that can be spread over frames. Internal to this
// folder and to scene loading.
#pragma once

#include "platform/assets/Templates.h"

namespace platform {

class TemplateBuilder {
 public:
  // For a template, and for a scene. Throws an Error if the file is not of that kind.
  TemplateBuilder(std::shared_ptr<AssetFile> file, std::string name);
  explicit TemplateBuilder(std::shared_ptr<AssetFile> file);
  ~TemplateBuilder();  // destroys the objects unless take() was called

  // Creates one object or reads one component's fields, here or in a base template. Returns false when done.
  bool step();
  void finish();  // all steps at once
  float progress() const;
  // Hands over the root objects, once finished.
  List<SceneObject*> take() { return std::exchange(file_->roots, {}); }

 private:
  // The progress through one object's children.
  struct ChildCursor {
    SceneObject* parent;  // null for a scene's roots
    AssetNode children;
    List<Ref<SceneObject>> inherited;  // children from the base that this file has not named yet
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
  SceneObject* objectFor(const AssetNode& node, ChildCursor* cursor);
  void describe(SceneObject& object, const AssetNode& node);
  void addComponent(SceneObject& object, std::string_view key, const AssetNode& node);

  std::shared_ptr<AssetFile> file_;
  std::optional<std::string> templateName_;  // cleared once the root exists
  std::vector<ChildCursor> cursors_;         // a stack: the innermost is last
  std::vector<Unfilled> unfilled_;           // fields come last, since they refer to objects
  std::size_t filled_ = 0;

  std::unique_ptr<TemplateBuilder> base_;  // the base template being built for the next object
  std::string basePath_;
  int basesLeft_ = 8;  // nesting limit for incremental bases; deeper ones are read in one go
};

// The template cache, for the builder: whether a path is in it, and adding a finished base.
bool knowsTemplate(std::string_view path);
void keepTemplate(const std::string& path, SceneObject* object);
// Returns null for a model or a missing file.
std::unique_ptr<TemplateBuilder> builderOf(const std::string& path);

}  // namespace platform
