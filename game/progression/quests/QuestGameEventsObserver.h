#pragma once

#include <span>

#include "engine/base/Object.h"

class BattleGrenade;
class BattleManager;
class BattleWeapon;
struct PlayerAction;
struct FragKill;
struct ScorePlayer;
enum class QuestGameActionType : uint8_t;
enum class RewardType : uint8_t;
enum class WorldStateType : uint8_t;

// Reports the player's actions in a battle to the daily quests. Exists from the start of the battle until its clean-up.
class QuestGameEventsObserver : public engine::Object {
 public:
  explicit QuestGameEventsObserver(BattleManager& battle);

 private:
  void OnAddFrag(std::span<const FragKill* const> frags);
  void OnPlayerGameScoreUpdated(const ScorePlayer& player);
  void OnLaunchGrenade(const BattleGrenade& grenade);
  void OnWorldStateChanged(WorldStateType state);
  void ReportAction(QuestGameActionType action, int value, int count) const;

  engine::Ref<BattleManager> _battleMngr;
  int _points = 0;  // the local player's score when it was last updated
};
