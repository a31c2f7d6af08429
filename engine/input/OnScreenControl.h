#pragma once

#include "engine/input/InputDevice.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Base class of widgets that act as a control of a device, such as "<HUDInputDevice>/FireButton". The device is
// available while any of its on-screen controls is enabled. Overrides of OnEnable and OnDisable must call the base
// class.
class OnScreenControl : public Component {
 public:
  const std::string& ControlPath() const { return _controlPath; }
  void SetControlPath(std::string path);

  void OnEnable() override;
  void OnDisable() override;  // releases the control
  static void Describe(ClassBuilder<OnScreenControl>& is);

 protected:
  void SendValueToControl(Vec2 value) const { _control.Write(value); }
  void SendValueToControl(float value) const { _control.Write(value); }

 private:
  std::string _controlPath;
  InputControl _control;  // empty while the component is disabled
};

}  // namespace engine
