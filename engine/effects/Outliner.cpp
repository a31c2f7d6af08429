#include "engine/effects/Outliner.h"

namespace engine {

void Outliner::OnLateFrame() {
  TakeBack();
  Give(Owner());
}

void Outliner::OnDisable() {
  TakeBack();
}

void Outliner::TakeBack() {
  for (const Ref<Visual>& visual : _outlined) {
    if (visual) visual->outline = nullptr;
  }
  _outlined.clear();
}

void Outliner::Give(const SceneObject& object) {
  for (const auto& component : object.Components()) {
    auto* const visual = dynamic_cast<Visual*>(component.get());
    if (visual) _outlined.emplace_back(visual)->outline = material;
  }
  for (const SceneObject& child : object.Children()) Give(child);
}

ENGINE_DESCRIBE(Outliner) {
  is.Base<Component>();
  is.Fields<&Outliner::material>();
}

}  // namespace engine
