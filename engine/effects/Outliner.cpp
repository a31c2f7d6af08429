/*
 * Lends its material as outline to the visuals of a whole hierarchy, and remembers them in order
 * to undo this each late frame and when disabled.
 */
#include "engine/effects/Outliner.h"

namespace engine {

void Outliner::OnLateFrame() {
  RemoveOutlines();
  AddOutlines(Owner());
}

void Outliner::OnDisable() {
  RemoveOutlines();
}

void Outliner::RemoveOutlines() {
  for (const Ref<Visual>& visual : _outlined) {
    // A visual from the last frame may be gone by now.
    if (visual) visual->outline = nullptr;
  }
  _outlined.clear();
}

void Outliner::AddOutlines(const SceneObject& object) {
  for (const auto& component : object.Components()) {
    auto* const visual = dynamic_cast<Visual*>(component.get());
    if (visual) _outlined.emplace_back(visual)->outline = material;
  }
  // Recursion reaches children at any depth.
  for (const SceneObject& child : object.Children()) AddOutlines(child);
}

ENGINE_DESCRIBE(Outliner) {
  is.Base<Component>();
  is.Fields<&Outliner::material>();
}

}  // namespace engine
