#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Toggle;
}  // namespace engine

// Shows one of two objects, depending on the state of a toggle. If no toggle is set, uses the one on its own object.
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

// A LumenUIToggleExtraScript that also plays a sound when it is switched on, and raises events.
class LumenToggleSwitchObject : public LumenUIToggleExtraScript {
 public:
  engine::Event<> ToggleIsOnEvent, ToggleIsOffEvent;
  static void Describe(engine::ClassBuilder<LumenToggleSwitchObject>& is);

 private:
  void ToggleValueChanged(bool isOn) override;

  std::string _sound;  // a sound name for Theme::OnSound, or empty
};
