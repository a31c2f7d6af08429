#pragma once

#include "game/battle/contracts/IBattlePlayer.h"

// A fighter as others see him: another player, or a bot. He is also a BaseThirdLookCombatUnit.
class IThirdLookBattlePlayer : public IBattlePlayer {
 public:
  bool IsLocalPlayer() const final { return false; }

  // Anew, after he or the local player has changed sides.
  virtual void SetupCapsuleCollider() = 0;
};
