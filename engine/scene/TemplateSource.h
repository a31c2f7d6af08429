#pragma once

#include <string_view>

namespace engine {

class SceneObject;

// Who makes templates of files of another kind: asked for a path that has neither a template's file nor a definition,
// it answers a new object among the world's templates, or null. May be set before main.
using TemplateSource = SceneObject* (*)(std::string_view path);
void SetTemplateSource(TemplateSource source);

}  // namespace engine
