// Making room in the cache of templates, which otherwise keeps every one that has been read.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace platform {

class SceneObject;

// Destroys the cached templates for which the condition holds; they are read again when they are next used. Their
// copies stay, but references to the templates themselves turn empty.
void forgetTemplatesIf(const std::function<bool(const std::string& path, const SceneObject& object)>& condition);
// The same for the models in a folder of which no copy is left, in a scene or in another template.
void forgetUnusedModels(std::string_view folder);

}  // namespace platform
