#pragma once

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

// Common base class of SceneSingleton and SceneSingletonDestroyable.
template <class T, bool kSurvivesSceneLoads, class Base = engine::Component>
class SceneSingletonBase : public Base {
 public:
  using Base::Base;

  static T& Instance() {
    if (!_instance) Make();
    return *_instance;
  }
  static bool HasInstance() { return !_isAppQuiting && _instance; }

  virtual void InitializeSingleton() { engine::Log::Info("[{0}.InitializeSingleton] {1}", kName, this->TypeName()); }
  void OnQuit() override {
    _isAppQuiting = true;
    _instance = nullptr;
  }
  // Destroying any component of this type clears the instance.
  void OnDestroy() override { _instance = nullptr; }

 private:
  static constexpr const char* kName = kSurvivesSceneLoads ? "SceneSingleton" : "SceneSingletonDestroyable";

  static void Make() {
    const std::string& name = engine::ClassOf<T>().Name();
    engine::Log::Info("[{0}] Created new singleton! {1}", kName, name);
    engine::SceneObject& object = engine::SceneObject::Create(name);
    if (kSurvivesSceneLoads) engine::SceneObject::KeepAcrossScenes(object);
    T& made = object.AddComponent<T>();
    _instance = &made;
    made.InitializeSingleton();
  }

  static inline engine::Ref<T> _instance;
  static inline bool _isAppQuiting = false;
};

// Base class of managers that are scene components. `Instance` creates the manager on first use, on an object of its
// own that has its class name and survives scene loads.
//
//   class ConnectionManager : public SceneSingleton<ConnectionManager> { ... };
//
// OnCreate of a manager runs before it is registered, so it must not call Instance. Put such initialisation into
// InitializeSingleton. Overrides must call the base class. While the app quits, HasInstance returns false, but Instance
// would still create a new manager, so shutdown code must check HasInstance first. `Base` allows a manager to derive
// from a special kind of component.
template <class T, class Base = engine::Component>
class SceneSingleton : public SceneSingletonBase<T, true, Base> {
 public:
  using SceneSingletonBase<T, true, Base>::SceneSingletonBase;
};

// Like SceneSingleton, but the manager is destroyed with the scene in which it was created. The next use creates a new
// one.
template <class T>
class SceneSingletonDestroyable : public SceneSingletonBase<T, false> {};
