#pragma once

class BaseCombatUnit;
class IBattlePlayer;

// Who is whose enemy; every game mode has its own rules.
class IPlayersRelationshipsController {
 public:
  virtual ~IPlayersRelationshipsController() = default;
  virtual bool IsEnemyForLocalPlayer(const BaseCombatUnit& gameCombatUnit) const = 0;
  virtual bool IsPlayerEnemyForLocalPlayer(const IBattlePlayer& player) const = 0;
};
