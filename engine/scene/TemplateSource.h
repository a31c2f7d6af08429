#pragma once

#include <string_view>

namespace engine {

class SceneObject;

// A function that creates templates from other file types. It is called for paths that have neither a template file nor
// a definition, and returns a new object among the templates, or null. May be set before main.
using TemplateSource = SceneObject* (*)(std::string_view path);
void SetTemplateSource(TemplateSource source);

}  // namespace engine
