#pragma once

class BaseCombatUnit;
class IBattlePlayer;

// Decides who is whose enemy. Every game mode has its own rules.
class IPlayersRelationshipsController {
 public:
  virtual ~IPlayersRelationshipsController() = default;

  virtual bool ArePlayersEnemies(const IBattlePlayer& player1, const IBattlePlayer& player2) const = 0;
  virtual bool AreEnemies(const BaseCombatUnit& gameCombatUnit1, const BaseCombatUnit& gameCombatUnit2) const = 0;
  virtual bool IsPlayerEnemyForCombatUnit(const IBattlePlayer& player, const BaseCombatUnit& gameCombatUnit) const = 0;
  virtual bool IsEnemyForLocalPlayer(const BaseCombatUnit& gameCombatUnit) const = 0;
  virtual bool IsPlayerEnemyForLocalPlayer(const IBattlePlayer& player) const = 0;
};
