#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/GameModeType.h"

namespace engine {
class Text;
}

// Says from which level on a player who asks for any mode may get this one: "Menu/ModeLine".
class RandomModeAccessDescriptionPanelV2 : public engine::Component {
 public:
  void Fill();  // hidden for a mode without a map
  static void Describe(engine::ClassBuilder<RandomModeAccessDescriptionPanelV2>& is);

 private:
  GameModeType _mode = GameModeType::NONE;
  engine::Ref<engine::Text> _modeNameLabel, _modeAccessLvlLabel;
  engine::Color _activeColor = engine::Color::FromBytes(0xBE, 0xBE, 0xBE);
  engine::Color _inactiveColor = engine::Color::FromBytes(0x57, 0x58, 0x5C);
};
