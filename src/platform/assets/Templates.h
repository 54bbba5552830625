// Templates: object trees that are read from files once and copied into scenes as often as needed.
//
//   {
//     "name": "Lamp post",                     // the file's name if left out
//     "base": "models/station/lamp.glb",       // starts as a copy of another template or a model
//     "active": true, "layer": 0, "tag": "",
//     "position": [0, 0, 0], "angles": [0, 90, 0], "scale": 1,
//     "components": {                          // by type; a second one of a type is "Speaker#2"
//       "Lamp": { "bulb": "@head/bulb", "colour": "#ffd080" }
//     },
//     "children": [ { "name": "head" } ]       // of a base's child with that name only what stands here changes;
//                                              // "arm/hand" is a part further down
//   }
//
// "@way/to/child" refers to another object of the same file, or to a component on it: "@" is the outermost object, and
// in a scene the way starts with the name of one. "@door#2" means the second component of the wanted type. Without "@"
// a reference means another template. Mistakes are logged with their place and cost only the field or object that they
// stand in.
#pragma once

#include "platform/assets/AssetFiles.h"
#include "platform/scene/SceneObject.h"

namespace platform {

// "people/boy" is assets/templates/people/boy.json or, failing that, assets/people/boy.json; models go by their file's
// path. Empty when there is no such template or it can't be read; the log says why, once. The template can be read,
// searched and changed; copies made later follow.
Ref<SceneObject> findTemplate(std::string_view path);
// A copy of it; none when there is none.
Ref<SceneObject> place(std::string_view templatePath, Ref<SceneObject> parent = nullptr);
// Reads templates from files with this ending (".glb").
using TemplateReader = SceneObject* (*)(const std::string& bytes, const std::string& path);
bool readTemplatesWith(std::string ending, TemplateReader reader);
// Forgets the templates of a package, or one: the next copy reads it anew. References to them end too, unless they
// stay.
void forgetTemplates(std::string_view pathBeginning, bool endThem = true);

// The object that a text asset describes, outside of all scenes. An Error when it describes none.
SceneObject* buildTemplate(std::shared_ptr<AssetFile> file, std::string name);

}  // namespace platform
