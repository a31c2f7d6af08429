#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Toggle;
}  // namespace engine

// Shows one of two objects by the state of a toggle: the one that it is given, else its object's own.
class LumenUIToggleExtraScript : public engine::Component {
 public:
  void OnStart() override;
  static void Describe(engine::ClassBuilder<LumenUIToggleExtraScript>& is);

 protected:
  virtual void ToggleValueChanged(bool isOn);

  engine::Ref<engine::SceneObject> _isOnToggle, _isOffToggle;

 private:
  engine::Ref<engine::Toggle> _toggle;
};

// The same with a sound as it goes on, and events.
class LumenToggleSwitchObject : public LumenUIToggleExtraScript {
 public:
  engine::Event<> ToggleIsOnEvent, ToggleIsOffEvent;
  static void Describe(engine::ClassBuilder<LumenToggleSwitchObject>& is);

 private:
  void ToggleValueChanged(bool isOn) override;

  std::string _sound;  // one of those that Theme::OnSound names, or none
};
