// Templates: object trees that are read from files once and copied into scenes as often as needed.
//
//   {
//     "name": "Lamp post",                     // the file's name if left out
//     "base": "models/station/lamp.glb",       // starts as a copy of another template or a model
//     "active": true, "layer": 0, "tag": "",
//     "position": [0, 0, 0], "angles": [0, 90, 0], "scale": 1,
//     "components": {                          // by type; a second one of a type is "SoundSource#2"
//       "Lamp": { "bulb": "@head/bulb", "colour": "#ffd080" }
//     },
//     "children": [ { "name": "head" } ]       // of a base's child with that name only what stands here changes;
//                                              // "arm/hand" is a part further down
//   }
//
// "@path/to/child" refers to another object of the same file, or to a component on it. "@" is the root; in a scene file
// the path starts with a root's name. "@door#2" is the second component of the required type. Without "@" a reference
// names another template. An error is logged with its location, and only that field or object is skipped.
#pragma once

#include "platform/assets/AssetFiles.h"
#include "platform/scene/SceneObject.h"

namespace platform {

// "people/boy" is assets/templates/people/boy.json or, failing that, assets/people/boy.json; models are named by their
// file path. Returns null, and logs the reason once, if the template is missing or unreadable. Changes to the returned
// template affect later copies.
Ref<SceneObject> findTemplate(std::string_view path);
// Instantiates a template. Returns null if there is no such template.
Ref<SceneObject> spawn(std::string_view templatePath, Ref<SceneObject> parent = nullptr);
// Registers a reader for template files with this extension (".glb").
using TemplateReader = SceneObject* (*)(const std::string& bytes, const std::string& path);
bool readTemplatesWith(std::string ending, TemplateReader reader);
// Drops cached templates whose path has this prefix, so that the next use reads the file again. With `endThem` they are
// also destroyed.
void forgetTemplates(std::string_view pathPrefix, bool endThem = true);

// Builds the object that a text asset describes, outside any scene. Throws an Error if the file describes none.
SceneObject* buildTemplate(std::shared_ptr<AssetFile> file, std::string name);

}  // namespace platform
