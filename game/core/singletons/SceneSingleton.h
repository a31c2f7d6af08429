#pragma once

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

// Base of the managers that are scene components. `Instance` makes the manager on first use, alone on an object that
// bears its name and survives scene loads.
//
//   class ConnectionManager : public SceneSingleton<ConnectionManager> { ... };
//
// A manager's own OnCreate runs before it is registered and must not read Instance; set-up that needs it belongs into
// InitializeSingleton. Overriders call the base. While the app quits, HasInstance is false though Instance still makes
// a new manager: shutdown code asks HasInstance first.
template <class T>
class SceneSingleton : public engine::Component {
 public:
  static T& Instance() {
    if (!_instance) Make();
    return *_instance;
  }
  static bool HasInstance() { return !_isAppQuiting && _instance; }

  virtual void InitializeSingleton() { engine::Log::Info("[SceneSingleton.InitializeSingleton] {0}", TypeName()); }
  void OnQuit() override {
    _isAppQuiting = true;
    _instance = nullptr;
  }
  // The end of any component of this type drops the registration.
  void OnDestroy() override { _instance = nullptr; }

 private:
  static void Make() {
    const std::string& name = engine::ClassOf<T>().Name();
    engine::Log::Info("[SceneSingleton] Created new singleton! {0}", name);
    engine::SceneObject& object = engine::SceneObject::Create(name);
    engine::SceneObject::KeepAcrossScenes(object);
    T& made = object.AddComponent<T>();
    _instance = &made;
    made.InitializeSingleton();
  }

  static inline engine::Ref<T> _instance;
  static inline bool _isAppQuiting = false;
};
