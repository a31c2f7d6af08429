#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/GameModeType.h"

namespace engine {
class Text;
}

// Shows the level at which "any mode" includes this mode (template "Menu/ModeLine").
class RandomModeAccessDescriptionPanelV2 : public engine::Component {
 public:
  void Fill();  // hides the line if the mode has no map
  static void Describe(engine::ClassBuilder<RandomModeAccessDescriptionPanelV2>& is);

 private:
  GameModeType _mode = GameModeType::NONE;
  engine::Ref<engine::Text> _modeNameLabel, _modeAccessLvlLabel;
  engine::Color _activeColor = engine::Color::FromBytes(0xBE, 0xBE, 0xBE);
  engine::Color _inactiveColor = engine::Color::FromBytes(0x57, 0x58, 0x5C);
};
