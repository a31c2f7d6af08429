#pragma once

// This folder says what others know of a fighter: as a combat unit, as a target, and whether he is seen.

// Who takes part in a battle: the local player, the others, bots. One that others see from outside is also a
// BaseThirdLookCombatUnit.
class IBattlePlayer {
 public:
  virtual ~IBattlePlayer() = default;
  virtual bool IsLocalPlayer() const = 0;
  virtual bool IsDead() const = 0;  // or not yet spawned
};
