#pragma once

#include "engine/input/Input.h"
#include "engine/input/InputActionAsset.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Determines the current control scheme: that of the device that was used last, or else the first one whose devices are
// all available.
class PlayerInput : public Component {
 public:
  void SetSchemes(std::vector<ControlScheme> schemes);
  const std::string& CurrentControlScheme() const { return _current; }  // empty if no scheme has all of its devices

  Event<> OnControlsChanged;

  void OnCreate() override;
  static void Describe(ClassBuilder<PlayerInput>& is);

 private:
  void OnDeviceUsed(InputDevice& device);
  void OnDeviceChange(InputDevice& device, DeviceChange change);
  void KeepPlayable();
  void Choose(const std::string& scheme);

  std::vector<ControlScheme> _schemes;
  std::string _current;
  const InputDevice* _lastUsed = nullptr;
};

}  // namespace engine
