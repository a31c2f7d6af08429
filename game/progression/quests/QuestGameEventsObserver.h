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

// Tells the quests of the day what the player does in one battle. There is one from the moment when the battle is ready
// until it is cleaned.
class QuestGameEventsObserver : public engine::Object {
 public:
  explicit QuestGameEventsObserver(BattleManager& battle);

 private:
  void OnAddFrag(std::span<const FragKill* const> frags);
  void OnPlayerGameScoreUpdated(const ScorePlayer& player);
  void OnLaunchGrenade(const BattleGrenade& grenade);
  void OnWorldStateChanged(WorldStateType state);
  void Act(QuestGameActionType action, int value, int count) const;

  engine::Ref<BattleManager> _battleMngr;
  int _points = 0;  // the local player's score when it was last updated
};
