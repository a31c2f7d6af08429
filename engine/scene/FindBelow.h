#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// The first object of this name at any depth below `top`, or null.
inline SceneObject* FindBelow(const SceneObject& top, std::string_view name) {
  for (SceneObject& child : top.Children()) {
    if (child.Name() == name) return &child;
    if (SceneObject* const found = FindBelow(child, name)) return found;
  }
  return nullptr;
}

}  // namespace engine
