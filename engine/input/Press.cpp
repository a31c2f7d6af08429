#include "engine/input/Press.h"

#include "engine/base/Parse.h"
#include "engine/input/Devices.h"

namespace engine {

Press Press::Read(std::string_view words) {
  const size_t space = words.rfind(' ');
  if (space == std::string_view::npos) return {std::string(words), {}};
  const std::optional<float> seconds = ParseNumber<float>(words.substr(space + 1));
  return {std::string(seconds ? words.substr(0, space) : words), seconds};
}

void Press::Hold(bool isDown) const {
  constexpr std::string_view kGamepadPrefix = "pad ";
  if (control == "mouse" || control == "mouse2") {
    Devices::SimulateMouseButton(control == "mouse" ? MouseButton::Left : MouseButton::Right, isDown);
  } else if (control.starts_with(kGamepadPrefix)) {
    if (!Devices::HasGamepad()) Devices::SimulateGamepad(true);
    Devices::SimulateGamepadButton(std::string_view(control).substr(kGamepadPrefix.size()), isDown);
  } else {
    Devices::SimulateKey(control, isDown);
  }
}

}  // namespace engine
