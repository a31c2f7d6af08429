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

// This folder is the world and its frames: objects, components, routines, templates, scenes.

namespace engine {

// A thing in the scene: a place in the hierarchy, a transform, and the components that make it do something.
//
// The scene owns its objects. Everybody else keeps a Ref; bare pointers and references are for parameters.
class alignas(64) SceneObject final : public Object {
 public:
  // A new object in the active scene, or below `parent`, at the parent's own place.
  static SceneObject& Create(std::string_view name, SceneObject* parent = nullptr);
  // A copy of a template or of a live object with everything below it. References inside the copied part point to the
  // copies, all others stay; fields that no description lists are as the constructor leaves them. The copy's name ends
  // in "(Clone)"; it keeps its local place and is active as its source is.
  static SceneObject& Clone(const SceneObject& source, SceneObject* parent = nullptr);
  // The same for the object of a component; the result is the component's copy.
  template <std::derived_from<Component> T>
  static T& Clone(const T& component, SceneObject* parent = nullptr);

  // Removes it with everything below, before this frame is drawn or, with a delay in game time, the frame that reaches
  // it. Until then nothing changes: it is found, and its callbacks run. From then on every Ref to it reads as null.
  static void Destroy(SceneObject* object, float delaySeconds = 0);
  static void Destroy(Component* component, float delaySeconds = 0);
  // Removes it before the call returns.
  static void DestroyNow(SceneObject* object);
  static void DestroyNow(Component* component);
  // The object, which must have no parent, survives scene loads.
  static void KeepAcrossScenes(SceneObject& object);

  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }
  const std::string& Tag() const { return _tag; }
  void SetTag(std::string tag) { _tag = std::move(tag); }
  int Layer() const { return _layer; }  // 0..31
  void SetLayer(int layer);
  int InstanceId() const { return _instanceId; }  // unique in this run

  bool IsActiveSelf() const { return _isActiveSelf; }
  bool IsActive() const { return _isActive; }  // itself and all its parents
  // Runs the callbacks of everything below that wakes or falls asleep before it returns.
  void SetActive(bool active);

  // --- hierarchy
  SceneObject* Parent() const { return _parent && _parent->_parent ? _parent : nullptr; }
  SceneObject& Root();
  int ChildCount() const { return static_cast<int>(_children.size()); }
  SceneObject& Child(int index) const { return *_children[index]; }
  // for (SceneObject& child : object.Children()): the direct ones. The loop may change them, and then misses some.
  class ChildRange;
  ChildRange Children() const;
  // A direct child by name, or one further down by "Body/Hand".
  SceneObject* Find(std::string_view path) const;
  // The object becomes the last child. By default it keeps its place in the world.
  void SetParent(SceneObject* parent, bool keepWorldPlace = true);
  bool IsChildOf(const SceneObject& other) const;  // true for itself
  int SiblingIndex() const;
  void SetSiblingIndex(int index);  // the nearest one there is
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
  Vec3 TransformVector(const Vec3& local) const;     // with scale, without place
  Vec3 TransformDirection(const Vec3& local) const;  // rotation only
  Vec3 InverseTransformPoint(const Vec3& world) const;
  Vec3 InverseTransformVector(const Vec3& world) const;
  Vec3 InverseTransformDirection(const Vec3& world) const;
  void LookAt(const Vec3& target, const Vec3& up = Vec3::Up());
  // True since the place last changed, until somebody clears it.
  bool HasChanged() const { return _hasChanged; }
  void ClearHasChanged();

  // --- components. T may be a class, a base class or an interface. Searches run in hierarchy order.
  template <class T>
  T& AddComponent();
  Component* AddComponent(const ClassInfo& type);  // null when the class is no component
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
  // Which copy belongs to which object or component.
  using Copies = std::unordered_map<const Object*, Object*>;

  explicit SceneObject(std::string_view name);

  template <class T>
  void Collect(std::vector<T*>& found, bool includeInactive) const;
  Component& Attach(const ClassInfo& type);
  // The copy of `original`, which is the source or one of its components.
  static Object& Clone(const SceneObject& source, SceneObject* parent, const Object& original);
  static std::unique_ptr<SceneObject> Copy(const SceneObject& source, Copies& copies);

  SceneObject& Adopt(std::unique_ptr<SceneObject> child);
  void MoveTo(SceneObject& parent);
  // Brings the object and all below in line with its parent, then runs the callbacks.
  void RefreshActive();
  bool UpdateActive();
  void RefreshComponents();
  // Runs the last callbacks of all from here down; what remains is only to be taken out of its parent.
  void Finish();
  void HandOverDestroyedChildren();
  void End();
  void ExpireAll();

  void MarkMoved();
  void NoteListeners();
  void Tell(uint8_t listeners, const char* name, void (Component::*method)());
  Quat RotationFromWorld(const Quat& world) const;

  // What a frame reads of most objects comes first: one line of the processor's cache has it all.
  bool _isActiveSelf = true, _isActive = false, _isDestroyed = false;
  // Where it is set, it is set for everything below, and so is _hasChanged.
  mutable bool _isWorldStale = true;
  bool _hasChanged = true;
  mutable bool _hasFreshChildren = false;  // or had, since it was last marked
  // A bit for each of the first seven components that wants to know, and the last one for any of the others.
  uint8_t _moveListeners = 0, _placeListeners = 0;
  Vec3 _localPosition;
  Quat _localRotation;
  Vec3 _localScale{1, 1, 1};

  // An object without a parent stands below a hidden one, which alone has null here.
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
