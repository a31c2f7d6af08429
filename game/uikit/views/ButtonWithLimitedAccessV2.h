#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Button;
class LocalisedText;
class Text;
}  // namespace engine

// A menu button that is unlocked at a player level (template "Kit/MenuButton").
class ButtonWithLimitedAccessV2 : public engine::Component {
 public:
  void FillAccessMinLevel(int minLevelToAccess);
  void SetLockState(bool isLocked);
  static void Describe(engine::ClassBuilder<ButtonWithLimitedAccessV2>& is);

 private:
  engine::Ref<engine::SceneObject> _unlockStateGO, _lockStateGO;
  engine::Ref<engine::Button> _btnComp;
  engine::Ref<engine::LocalisedText> _minAccessLvlParams;
  engine::Ref<engine::Text> _numberOfKeys;  // number of the player's keys; null if the button's feature needs none
};
