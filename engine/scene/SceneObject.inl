// The searches of SceneObject.h.

namespace engine {

template <class T>
T* ComponentAs(Component* component) {
  if constexpr (std::is_convertible_v<Component*, T*>) {
    return component;
  } else {
    return dynamic_cast<T*>(component);
  }
}

template <std::derived_from<Component> T>
T& SceneObject::Clone(const T& component, SceneObject* parent) {
  return static_cast<T&>(Clone(component.Owner(), parent, component));
}

template <class T>
T& SceneObject::AddComponent() {
  static_assert(std::derived_from<T, Component> && std::is_default_constructible_v<T>);
  return static_cast<T&>(Attach(ClassOf<T>()));
}

template <class T>
T* SceneObject::GetComponent() const {
  for (const auto& component : _components) {
    if (T* found = ComponentAs<T>(component.get())) return found;
  }
  return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetComponents() const {
  std::vector<T*> found;
  for (const auto& component : _components) {
    if (T* match = ComponentAs<T>(component.get())) found.push_back(match);
  }
  return found;
}

template <class T>
void SceneObject::Collect(std::vector<T*>& found, bool includeInactive) const {
  if (!includeInactive && !_isActive) return;
  for (const auto& component : _components) {
    if (T* match = ComponentAs<T>(component.get())) found.push_back(match);
  }
  for (const auto& child : _children) child->Collect(found, includeInactive);
}

template <class T>
T* SceneObject::GetComponentInChildren(bool includeInactive) const {
  if (!includeInactive && !_isActive) return nullptr;
  if (T* found = GetComponent<T>()) return found;
  for (const auto& child : _children) {
    if (T* found = child->GetComponentInChildren<T>(includeInactive)) return found;
  }
  return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetComponentsInChildren(bool includeInactive) const {
  std::vector<T*> found;
  Collect(found, includeInactive);
  return found;
}

template <class T>
T* SceneObject::GetComponentInParent() const {
  for (const SceneObject* object = this; object; object = object->Parent()) {
    if (T* found = object->GetComponent<T>()) return found;
  }
  return nullptr;
}

template <class T>
T* Component::GetComponent() const {
  return Owner().GetComponent<T>();
}

}  // namespace engine
