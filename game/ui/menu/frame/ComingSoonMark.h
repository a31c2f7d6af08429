#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/core/types/WindowType.h"
#include "game/uikit/PopupType.h"

namespace engine {
class Graphic;
}

// Stands on a button, and lets the player see before his click that the game does not have its window or popup yet.
// Once the game has it, this changes nothing.
class ComingSoonMark : public engine::Component {
 public:
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<ComingSoonMark>& is);

 private:
  // Where the button leads: one of the two.
  WindowType _window = WindowType::None;
  PopupType _popup = PopupType::None;

  std::vector<engine::Ref<engine::SceneObject>> _shown;
  std::vector<engine::Ref<engine::SceneObject>>
      _hidden;  // a badge, which nobody could clear; a plus that sells nothing
  std::vector<engine::Ref<engine::Graphic>> _greyed;
};
