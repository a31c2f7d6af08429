#pragma once

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

// What the two bases below share.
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
  // The end of any component of this type drops the registration.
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

// Base of the managers that are scene components. `Instance` makes the manager on first use, alone on an object that
// bears its name and survives scene loads.
//
//   class ConnectionManager : public SceneSingleton<ConnectionManager> { ... };
//
// A manager's own OnCreate runs before it is registered and must not read Instance; set-up that needs it belongs into
// InitializeSingleton. Overriders call the base. While the app quits, HasInstance is false though Instance still makes
// a new manager: shutdown code asks HasInstance first. `Base` is for a manager that is a special kind of component.
template <class T, class Base = engine::Component>
class SceneSingleton : public SceneSingletonBase<T, true, Base> {
 public:
  using SceneSingletonBase<T, true, Base>::SceneSingletonBase;
};

// The same for a manager that ends with the scene in which it was made; the next use makes a new one.
template <class T>
class SceneSingletonDestroyable : public SceneSingletonBase<T, false> {};
