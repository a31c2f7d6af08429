#pragma once

#include <iterator>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/describe/ClassInfo.h"
#include "engine/scene/Component.h"

// This folder has scenes with their objects and components, templates, coroutines, and the frame loop.

namespace engine {

// An object in the scene. It has a position in the hierarchy, a transform, and components that define its behaviour.
//
// The scene owns its objects. Other code keeps a Ref; use plain pointers and references only for parameters.
class alignas(64) SceneObject final : public Object {
 public:
  // Creates an object in the active scene, or below `parent` with an identity transform.
  static SceneObject& Create(std::string_view name, SceneObject* parent = nullptr);
  // Copies a template or an object in the scene, with everything below it. References within the copied part refer to
  // the copies; all others are unchanged. Only described fields are copied, and the others keep their default values.
  // "(Clone)" is appended to the name. The copy keeps the local transform and the active state.
  static SceneObject& Clone(const SceneObject& source, SceneObject* parent = nullptr);
  // Clones the object of a component and returns the copy of that component.
  template <std::derived_from<Component> T>
  static T& Clone(const T& component, SceneObject* parent = nullptr);

  // Destroys the object with everything below it, before this frame is drawn or after `delaySeconds` of game time.
  // Until then it remains unchanged and its callbacks are called. Afterwards, every Ref to it is null.
  static void Destroy(SceneObject* object, float delaySeconds = 0);
  static void Destroy(Component* component, float delaySeconds = 0);
  // Destroys the object immediately.
  static void DestroyNow(SceneObject* object);
  static void DestroyNow(Component* component);
  // Keeps the object when another scene is loaded. It must not have a parent.
  static void KeepAcrossScenes(SceneObject& object);

  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }
  const std::string& Tag() const { return _tag; }
  void SetTag(std::string tag) { _tag = std::move(tag); }
  int Layer() const { return _layer; }  // 0..31
  void SetLayer(int layer);
  int InstanceId() const { return _instanceId; }  // unique until the program ends

  bool IsActiveSelf() const { return _isActiveSelf; }
  bool IsActive() const { return _isActive; }  // whether the object and all its parents are active
  // Calls the callbacks of all components that this activates or deactivates before it returns.
  void SetActive(bool active);

  // --- hierarchy
  SceneObject* Parent() const { return _parent && _parent->_parent ? _parent : nullptr; }
  SceneObject& Root();
  int ChildCount() const { return static_cast<int>(_children.size()); }
  SceneObject& Child(int index) const { return *_children[index]; }
  // for (SceneObject& child : object.Children()): the direct children. If the loop changes the list, it may skip
  // some of them.
  class ChildRange;
  ChildRange Children() const;
  // Finds a direct child by name, or a deeper one by its path, such as "Body/Hand". Null if there is none.
  SceneObject* Find(std::string_view path) const;
  // Makes the object the last child of `parent`. By default, its world position does not change.
  void SetParent(SceneObject* parent, bool keepWorldPlace = true);
  bool IsChildOf(const SceneObject& other) const;  // also true for the object itself
  int SiblingIndex() const;
  void SetSiblingIndex(int index);  // limited to the valid range
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling() { SetSiblingIndex(std::numeric_limits<int>::max()); }

  // --- transform: left-handed, y up, z forward
  const Vec3& LocalPosition() const { return _localPosition; }
  const Quat& LocalRotation() const { return _localRotation; }
  const Vec3& LocalScale() const { return _localScale; }
  Vec3 LocalEulerAngles() const { return _localRotation.EulerAngles(); }
  void SetLocalPosition(const Vec3& position);
  void SetLocalRotation(const Quat& rotation);
  void SetLocalScale(const Vec3& scale);
  void SetLocalEulerAngles(const Vec3& degrees) { SetLocalRotation(Quat::Euler(degrees)); }
  Vec3 Position() const;
  Quat Rotation() const;
  Vec3 EulerAngles() const { return Rotation().EulerAngles(); }
  Vec3 LossyScale() const;
  void SetPosition(const Vec3& position);
  void SetRotation(const Quat& rotation);
  void SetEulerAngles(const Vec3& degrees) { SetRotation(Quat::Euler(degrees)); }
  void SetPositionAndRotation(const Vec3& position, const Quat& rotation);
  Vec3 Forward() const { return Rotation() * Vec3::Forward(); }
  Vec3 Up() const { return Rotation() * Vec3::Up(); }
  Vec3 Right() const { return Rotation() * Vec3::Right(); }
  const Mat4& LocalToWorld() const;
  Vec3 TransformPoint(const Vec3& local) const;
  Vec3 TransformVector(const Vec3& local) const;     // applies rotation and scale
  Vec3 TransformDirection(const Vec3& local) const;  // rotation only
  Vec3 InverseTransformPoint(const Vec3& world) const;
  Vec3 InverseTransformVector(const Vec3& world) const;
  Vec3 InverseTransformDirection(const Vec3& world) const;
  void LookAt(const Vec3& target, const Vec3& up = Vec3::Up());
  // Whether the transform has changed since the flag was last cleared.
  bool HasChanged() const { return _hasChanged; }
  void ClearHasChanged();

  // --- components. T may be a class, a base class or an interface. Searches run in hierarchy order.
  template <class T>
  T& AddComponent();
  Component* AddComponent(const ClassInfo& type);  // null if the class is not a component
  template <class T>
  T* GetComponent() const;
  template <class T>
  std::vector<T*> GetComponents() const;
  template <class T>
  T* GetComponentInChildren(bool includeInactive = false) const;  // this object included
  template <class T>
  std::vector<T*> GetComponentsInChildren(bool includeInactive = false) const;
  template <class T>
  T* GetComponentInParent() const;  // this object included
  const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

  ~SceneObject() override;

 private:
  friend class Component;
  friend class Scenes;
  friend class Templates;
  friend class SceneInternals;
  // Maps each original object and component to its copy.
  using Copies = std::unordered_map<const Object*, Object*>;

  explicit SceneObject(std::string_view name);

  template <class T>
  void Collect(std::vector<T*>& found, bool includeInactive) const;
  Component& Attach(const ClassInfo& type);
  // Clones `source`, and returns the copy of `original`, which must be `source` or one of its components.
  static Object& Clone(const SceneObject& source, SceneObject* parent, const Object& original);
  static std::unique_ptr<SceneObject> Copy(const SceneObject& source, Copies& copies);

  SceneObject& Adopt(std::unique_ptr<SceneObject> child);
  void MoveTo(SceneObject& parent);
  // Updates the active state of the object and everything below it, and calls the callbacks.
  void RefreshActive();
  bool UpdateActive();
  void RefreshComponents();
  // Calls OnDisable and OnDestroy for the object and everything below it, and makes all Refs to them null. The object
  // can then be removed from its parent.
  void Finish();
  void HandOverDestroyedChildren();
  void End();
  void ExpireAll();

  void MarkMoved();
  void NoteListeners();
  void CallListeners(uint8_t listeners, const char* name, void (Component::*method)());
  Quat RotationFromWorld(const Quat& world) const;

  // The members that are read every frame come first, so that they share one cache line.
  bool _isActiveSelf = true, _isActive = false, _isDestroyed = false;
  // If _isWorldStale or _hasChanged is set, it is also set for all objects below.
  mutable bool _isWorldStale = true;
  bool _hasChanged = true;
  mutable bool _hasFreshChildren = false;  // whether a child may have a valid world transform
  // Which components override OnMoved, and which OnLocalTransformChanged: one bit for each of the first seven
  // components, and the last bit for all others.
  uint8_t _moveListeners = 0, _placeListeners = 0;
  Vec3 _localPosition;
  Quat _localRotation;
  Vec3 _localScale{1, 1, 1};

  // An object without a visible parent is the child of a hidden root object. Only that root has null here.
  SceneObject* _parent = nullptr;
  std::vector<std::unique_ptr<SceneObject>> _children;
  std::vector<std::unique_ptr<Component>> _components;
  int _layer = 0;
  int _instanceId;
  mutable Mat4 _localToWorld;

  std::string _name, _tag;
};

class SceneObject::ChildRange {
 public:
  struct Iterator {
    const SceneObject* parent;
    int index;
    SceneObject& operator*() const { return parent->Child(index); }
    Iterator& operator++() {
      ++index;
      return *this;
    }
    bool operator==(std::default_sentinel_t) const { return index >= parent->ChildCount(); }
  };

  explicit ChildRange(const SceneObject& parent) : _parent(parent) {}
  Iterator begin() const { return {&_parent, 0}; }
  std::default_sentinel_t end() const { return {}; }

 private:
  const SceneObject& _parent;
};

inline SceneObject::ChildRange SceneObject::Children() const {
  return ChildRange(*this);
}

}  // namespace engine

#include "engine/scene/SceneObject.inl"
