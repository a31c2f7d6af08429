#include "engine/scene/SceneObject.h"

#include "engine/base/Log.h"
#include "engine/scene/HierarchyWatcher.h"
#include "engine/scene/SceneInternals.h"

namespace engine {

namespace {

// Applies the action to all elements of a list that the action may change. After a change it starts again. This is
// cheap, because the action ignores elements that it has already processed.
template <class T, class Action>
void ForEach(const std::vector<std::unique_ptr<T>>& list, Action action) {
  for (size_t i = 0; i < list.size();) {
    T* const item = list[i].get();
    action(*item);
    i = i < list.size() && list[i].get() == item ? i + 1 : 0;
  }
}

// Replaces references in a copied value by the copies of their targets.
void MapReferences(const TypeInfo& type, void* value, const std::unordered_map<const Object*, Object*>& copies) {
  switch (type.kind) {
    case TypeKind::Reference: {
      const auto copy = copies.find(type.getObject(value));
      if (copy != copies.end()) type.setObject(value, copy->second);
      return;
    }
    case TypeKind::List:
    case TypeKind::Optional:
      if (type.element().kind < TypeKind::List) return;
      for (size_t i = 0; i < type.count(value); ++i) MapReferences(type.element(), type.at(value, i), copies);
      return;
    case TypeKind::Map: {
      struct Context {
        const TypeInfo& element;
        const std::unordered_map<const Object*, Object*>& copies;
      } context{type.element(), copies};
      type.each(value, &context, [](void* given, const void*, const void* element) {
        const Context& in = *static_cast<const Context*>(given);
        MapReferences(in.element, const_cast<void*>(element), in.copies);
      });
      return;
    }
    case TypeKind::Record:
      for (const FieldInfo& field : type.classInfo().Fields()) MapReferences(*field.type, field.In(value), copies);
      return;
    default:
      return;
  }
}

uint8_t ListenerBit(size_t component) {
  return static_cast<uint8_t>(1 << std::min<size_t>(component, 7));
}

// Divides by the scale. An axis with the scale 0 becomes 0.
Vec3 Unscale(const Vec3& v, const Vec3& scale) {
  const auto divide = [](float a, float b) { return b == 0 ? 0 : a / b; };
  return {divide(v.x, scale.x), divide(v.y, scale.y), divide(v.z, scale.z)};
}

// Mirrors the rotation along each axis on which the scale is negative.
Quat Mirror(const Quat& q, const Vec3& scale) {
  const auto sign = [](float factor) { return factor < 0 ? -1.0f : 1.0f; };
  const float x = sign(scale.x), y = sign(scale.y), z = sign(scale.z);
  return {q.x * y * z, q.y * x * z, q.z * x * y, q.w};
}

}  // namespace

SceneObject::SceneObject(std::string_view name) : _name(name) {
  static int lastId = 0;
  _instanceId = ++lastId;
}

SceneObject::~SceneObject() = default;

SceneObject& SceneObject::Create(std::string_view name, SceneObject* parent) {
  SceneObject& home = parent ? *parent : SceneInternals::Get().Scene();
  SceneObject& object = home.Adopt(std::unique_ptr<SceneObject>(new SceneObject(name)));
  object.UpdateActive();
  return object;
}

// --- copies

SceneObject& SceneObject::Clone(const SceneObject& source, SceneObject* parent) {
  return static_cast<SceneObject&>(Clone(source, parent, source));
}

Object& SceneObject::Clone(const SceneObject& source, SceneObject* parent, const Object& original) {
  Copies copies;
  std::unique_ptr<SceneObject> made = Copy(source, copies);
  for (const auto& [from, to] : copies) {
    const Component* const component = dynamic_cast<Component*>(to);
    if (!component) continue;
    const ClassInfo& type = component->Class();
    for (const FieldInfo& field : type.Fields()) MapReferences(*field.type, field.In(type.Instance(*to)), copies);
  }
  made->_name += "(Clone)";
  SceneObject& copy = (parent ? *parent : SceneInternals::Get().Scene()).Adopt(std::move(made));
  copy.RefreshActive();
  return *copies.at(&original);
}

std::unique_ptr<SceneObject> SceneObject::Copy(const SceneObject& source, Copies& copies) {
  std::unique_ptr<SceneObject> copy(new SceneObject(source._name));
  copies[&source] = copy.get();
  copy->_tag = source._tag;
  copy->_layer = source._layer;
  copy->_isActiveSelf = source._isActiveSelf;
  copy->_localPosition = source._localPosition;
  copy->_localRotation = source._localRotation;
  copy->_localScale = source._localScale;
  for (const auto& component : source._components) {
    const ClassInfo& type = component->Class();
    Component& made = copy->Attach(type);
    copies[component.get()] = &made;
    made._isEnabled = component->_isEnabled;
    const void* const from = type.Instance(*component);
    void* const to = type.Instance(made);
    for (const FieldInfo& field : type.Fields()) field.type->Copy(field.In(to), field.In(from));
  }
  copy->_children.reserve(source._children.size());
  for (const auto& child : source._children) copy->Adopt(Copy(*child, copies));
  return copy;
}

// --- destruction

void SceneObject::Destroy(SceneObject* object, float delaySeconds) {
  if (object) SceneInternals::Get().DestroyLater(object, nullptr, delaySeconds);
}
void SceneObject::Destroy(Component* component, float delaySeconds) {
  if (component) SceneInternals::Get().DestroyLater(nullptr, component, delaySeconds);
}

void SceneObject::DestroyNow(SceneObject* object) {
  if (!object || object->_isDestroyed) return;
  object->Finish();
  object->MoveTo(SceneInternals::Get().Removed());
}

void SceneObject::Finish() {
  _isDestroyed = true;
  RefreshActive();
  End();
  ExpireAll();
}

void SceneObject::HandOverDestroyedChildren() {
  SceneObject& removed = SceneInternals::Get().Removed();
  if (_isDestroyed || this == &removed) return;
  for (auto& child : _children) {
    if (child->_isDestroyed) removed.Adopt(std::move(child));
  }
  std::erase(_children, nullptr);
  // Notify again, because a callback may have rebuilt a cached list, which then still contains the destroyed children.
  HierarchyWatcher::Notify(*this);
}

void SceneObject::DestroyNow(Component* component) {
  if (!component || component->_isDestroyed) return;
  component->End();
  component->ExpireRefs();
  SceneObject& owner = *component->_owner;
  HierarchyWatcher::Notify(owner);
  auto& siblings = owner._components;
  const auto place = std::ranges::find(siblings, component, &std::unique_ptr<Component>::get);
  if (place == siblings.end()) return;  // OnDisable or OnDestroy has already removed it
  SceneInternals::Get().removedComponents.push_back(std::move(*place));
  siblings.erase(place);
  owner.NoteListeners();
}

void SceneObject::End() {
  _isDestroyed = true;
  ForEach(_components, [](Component& component) { component.End(); });
  ForEach(_children, [](SceneObject& child) { child.End(); });
}

void SceneObject::ExpireAll() {
  ExpireRefs();
  for (const auto& component : _components) component->ExpireRefs();
  for (const auto& child : _children) child->ExpireAll();
}

void SceneObject::KeepAcrossScenes(SceneObject& object) {
  if (object.Parent()) {
    Log::Error("[SceneObject] \"{0}\" has a parent and cannot be kept across scenes", object._name);
    return;
  }
  if (object._isDestroyed) return;
  object.MoveTo(SceneInternals::Get().Kept());
  object.RefreshActive();
}

// --- active state

void SceneObject::SetActive(bool active) {
  _isActiveSelf = active;
  RefreshActive();
}

void SceneObject::RefreshActive() {
  if (!UpdateActive()) return;
  if (_parent) HierarchyWatcher::Notify(*_parent);
  RefreshComponents();
}

bool SceneObject::UpdateActive() {
  const bool isActive = _isActiveSelf && !_isDestroyed && (!_parent || _parent->_isActive);
  if (isActive == _isActive) return false;
  _isActive = isActive;
  for (const auto& child : _children) child->UpdateActive();
  return true;
}

void SceneObject::RefreshComponents() {
  ForEach(_components, [](Component& component) { component.Refresh(); });
  ForEach(_children, [](SceneObject& child) { child.RefreshComponents(); });
}

// --- hierarchy

SceneObject& SceneObject::Root() {
  SceneObject* root = this;
  while (SceneObject* parent = root->Parent()) root = parent;
  return *root;
}

SceneObject* SceneObject::Find(std::string_view path) const {
  const size_t slash = path.find('/');
  for (const auto& child : _children) {
    if (child->_name != path.substr(0, slash)) continue;
    if (slash == std::string_view::npos) return child.get();
    if (SceneObject* found = child->Find(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

SceneObject& SceneObject::Adopt(std::unique_ptr<SceneObject> child) {
  child->_parent = this;
  HierarchyWatcher::Notify(*this);
  return *_children.emplace_back(std::move(child));
}

void SceneObject::MoveTo(SceneObject& parent) {
  HierarchyWatcher::Notify(*_parent);
  auto& siblings = _parent->_children;
  const auto place = siblings.begin() + SiblingIndex();
  std::unique_ptr<SceneObject> self = std::move(*place);
  siblings.erase(place);
  parent.Adopt(std::move(self));
  MarkMoved();
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPlace) {
  if (parent == Parent() || _isDestroyed) return;
  if (parent && (parent->IsChildOf(*this) || parent->_isDestroyed)) {
    Log::Error("[SceneObject] \"{0}\" cannot move below \"{1}\"", _name, parent->_name);
    return;
  }
  const Vec3 position = Position(), scale = LossyScale();
  const Quat rotation = Rotation();
  MoveTo(parent ? *parent : *Root()._parent);
  if (keepWorldPlace) {
    SetPositionAndRotation(position, rotation);
    SetLocalScale(parent ? Unscale(scale, parent->LossyScale()) : scale);
  }
  RefreshActive();
}

bool SceneObject::IsChildOf(const SceneObject& other) const {
  for (const SceneObject* object = this; object; object = object->_parent) {
    if (object == &other) return true;
  }
  return false;
}

int SceneObject::SiblingIndex() const {
  const auto& siblings = _parent->_children;
  // Searches from both ends, because the oldest and the newest children are removed most often.
  for (int first = 0, last = static_cast<int>(siblings.size()) - 1;; ++first, --last) {
    if (siblings[first].get() == this) return first;
    if (siblings[last].get() == this) return last;
  }
}

void SceneObject::SetSiblingIndex(int index) {
  const auto first = _parent->_children.begin();
  const auto from = first + SiblingIndex();
  const auto to = first + Clamp(index, 0, static_cast<int>(_parent->_children.size()) - 1);
  if (from < to) {
    std::rotate(from, from + 1, to + 1);
  } else {
    std::rotate(to, from, from + 1);
  }
  HierarchyWatcher::Notify(*_parent);
}

// --- components

Component& SceneObject::Attach(const ClassInfo& type) {
  Component& component = *_components.emplace_back(static_cast<Component*>(type.NewObject().release()));
  component._owner = this;
  component._class = &type;
  NoteListeners();
  component.Refresh();
  return component;
}

Component* SceneObject::AddComponent(const ClassInfo& type) {
  return type.IsComponent() ? &Attach(type) : nullptr;
}

// --- transform

void SceneObject::MarkMoved() {
  _hasChanged = true;
  if (_isWorldStale) return;
  _isWorldStale = true;
  if (_moveListeners) CallListeners(_moveListeners, "OnMoved", &Component::OnMoved);
  // If no child has a valid world transform, everything below is already marked.
  if (!std::exchange(_hasFreshChildren, false)) return;
  // Uses an index instead of iterators, because callbacks may add children.
  for (size_t i = 0; i < _children.size(); ++i) _children[i]->MarkMoved();
}

void SceneObject::NoteListeners() {
  _moveListeners = _placeListeners = 0;
  for (size_t i = 0; i < _components.size(); ++i) {
    const unsigned callbacks = _components[i]->_class->Callbacks();
    if (callbacks & kMoved) _moveListeners |= ListenerBit(i);
    if (callbacks & kPlaced) _placeListeners |= ListenerBit(i);
  }
}

void SceneObject::CallListeners(uint8_t listeners, const char* name, void (Component::*method)()) {
  for (size_t i = 0; i < _components.size(); ++i) {
    if (!(listeners & ListenerBit(i))) continue;
    Component& component = *_components[i];
    if (component._isRunning) RunCallback(component, name, [&] { (component.*method)(); });
  }
}

void SceneObject::SetLayer(int layer) {
  if (std::exchange(_layer, layer) != layer) CallListeners(_moveListeners, "OnMoved", &Component::OnMoved);
}

void SceneObject::ClearHasChanged() {
  LocalToWorld();
  _hasChanged = false;
}

void SceneObject::SetLocalPosition(const Vec3& position) {
  if (_localPosition == position) return;
  _localPosition = position;
  if (_placeListeners) CallListeners(_placeListeners, "OnLocalTransformChanged", &Component::OnLocalTransformChanged);
  MarkMoved();
}

void SceneObject::SetLocalRotation(const Quat& rotation) {
  if (_localRotation == rotation) return;
  _localRotation = rotation;
  MarkMoved();
}

void SceneObject::SetLocalScale(const Vec3& scale) {
  if (_localScale == scale) return;
  _localScale = scale;
  MarkMoved();
}

const Mat4& SceneObject::LocalToWorld() const {
  if (_isWorldStale) {
    const Mat4 local = Mat4::TRS(_localPosition, _localRotation, _localScale);
    const SceneObject* const parent = Parent();
    _localToWorld = parent ? parent->LocalToWorld() * local : local;
    if (parent) parent->_hasFreshChildren = true;
    _isWorldStale = false;
  }
  return _localToWorld;
}

Vec3 SceneObject::Position() const {
  return LocalToWorld().Position();
}

Quat SceneObject::Rotation() const {
  Quat rotation = _localRotation;
  for (const SceneObject* parent = Parent(); parent; parent = parent->Parent()) {
    rotation = parent->_localRotation * Mirror(rotation, parent->_localScale);
  }
  return rotation;
}

// The scale that remains if the rotation is removed from the matrix.
Vec3 SceneObject::LossyScale() const {
  const Mat4& world = LocalToWorld();
  const Quat back = Rotation().Inverse();
  return {(back * world.TransformVector(Vec3::Right())).x, (back * world.TransformVector(Vec3::Up())).y,
          (back * world.TransformVector(Vec3::Forward())).z};
}

Quat SceneObject::RotationFromWorld(const Quat& world) const {
  const SceneObject* const parent = Parent();
  const Quat outer = parent ? parent->RotationFromWorld(world) : world;
  return Mirror(_localRotation.Inverse() * outer, _localScale);
}

void SceneObject::SetPosition(const Vec3& position) {
  const SceneObject* const parent = Parent();
  SetLocalPosition(parent ? parent->InverseTransformPoint(position) : position);
}

void SceneObject::SetRotation(const Quat& rotation) {
  const SceneObject* const parent = Parent();
  SetLocalRotation(parent ? parent->RotationFromWorld(rotation) : rotation);
}

void SceneObject::SetPositionAndRotation(const Vec3& position, const Quat& rotation) {
  SetPosition(position);
  SetRotation(rotation);
}

Vec3 SceneObject::TransformPoint(const Vec3& local) const {
  return LocalToWorld().TransformVector(local) + Position();
}
Vec3 SceneObject::TransformVector(const Vec3& local) const {
  return LocalToWorld().TransformVector(local);
}
Vec3 SceneObject::TransformDirection(const Vec3& local) const {
  return Rotation() * local;
}

Vec3 SceneObject::InverseTransformPoint(const Vec3& world) const {
  const SceneObject* const parent = Parent();
  const Vec3 outer = parent ? parent->InverseTransformPoint(world) : world;
  return Unscale(_localRotation.Inverse() * (outer - _localPosition), _localScale);
}
Vec3 SceneObject::InverseTransformVector(const Vec3& world) const {
  const SceneObject* const parent = Parent();
  const Vec3 outer = parent ? parent->InverseTransformVector(world) : world;
  return Unscale(_localRotation.Inverse() * outer, _localScale);
}
Vec3 SceneObject::InverseTransformDirection(const Vec3& world) const {
  return Rotation().Inverse() * world;
}

void SceneObject::LookAt(const Vec3& target, const Vec3& up) {
  SetRotation(Quat::Look(target - Position(), up));
}

}  // namespace engine
