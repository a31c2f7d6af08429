#pragma once

#include "engine/input/Input.h"
#include "engine/input/InputActionAsset.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Knows how the player plays: the scheme of the device that he used last, be it before this was made, or the first one
// whose devices are there.
class PlayerInput : public Component {
 public:
  void SetSchemes(std::vector<ControlScheme> schemes);
  const std::string& CurrentControlScheme() const { return _current; }  // empty where none can be played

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
