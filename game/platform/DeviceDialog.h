#pragma once

#include <string>
#include <vector>

#include "engine/device/LocalServices.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Pointer.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

// A system dialog of the simulated device. The game continues behind it.
class DeviceDialog : public engine::Component, public engine::BackHandler {
 public:
  static void Show(const engine::LocalQuestion& question, const engine::Callback<int>& answer);

  void Answer(int button);
  bool OnBack() override;  // presses the last button, which refuses the request
  static void Describe(engine::ClassBuilder<DeviceDialog>& is);

 private:
  engine::Ref<engine::Text> _title, _text;
  std::vector<engine::Ref<engine::Button>> _buttons;
  int _lastButton = 0;
  engine::Callback<int> _answer;
};
