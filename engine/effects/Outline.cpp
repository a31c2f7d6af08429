/*
 * Sets its material as the outline of each visual on its object and below, and collects the list
 * anew every late frame.
 */
#include "engine/effects/Outline.h"

namespace engine {

void Outline::OnLateFrame() {
  // Must come first: a visual that has left the hierarchy would otherwise keep its outline.
  TakeBack();
  Give(Owner());
}

void Outline::OnDisable() {
  TakeBack();
}

void Outline::TakeBack() {
  for (const Ref<Visual>& visual : _outlined) {
    if (visual) visual->outline = nullptr;
  }
  _outlined.clear();
}

void Outline::Give(const SceneObject& object) {
  for (const auto& component : object.Components()) {
    auto* const visual = dynamic_cast<Visual*>(component.get());
    if (visual) _outlined.emplace_back(visual)->outline = material;
  }
  for (const SceneObject& child : object.Children()) Give(child);
}

ENGINE_DESCRIBE(Outline) {
  is.Base<Component>();
  is.Fields<&Outline::material>();
}

}  // namespace engine
