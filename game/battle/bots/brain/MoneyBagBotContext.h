#pragma once

#include <map>
#include <optional>
#include <vector>

#include "engine/base/Enum.h"
#include "game/battle/bots/brain/BotContext.h"
#include "game/battle/contracts/Ids.h"

class CoinView;
class IBattlePlayer;
class MoneyBagBotsGlobalContext;
class MoneyBagGameMode;
enum class BattleTeam : uint8_t;

// A bot who gathers coins.
class MoneyBagBotContext : public BotContext {
 public:
  MoneyBagBotContext(BattlePlayerAIController& botCtrl, MoneyBagGameMode& gameMode, MoneyBagBotsGlobalContext& shared);

  MoneyBagGameMode& Mode;
  MoneyBagBotsGlobalContext& Shared;
  // What he is about. assets/AIBehaviourTrees/Shared/CoinsPlan decides it.
  ENGINE_NESTED_ENUM(BotState, uint8_t, Default, SaveOwnCoins, TakeAwayEnemiesCoins, ChaseRichestEnemy);
  BotState CurrentBotState = BotState::Default;
  engine::Ref<CoinView> CoinToPick;  // for which he is on his way

  // Where coins have fallen that he may think of: his own, and those of the last whom he has killed.
  bool NeedToCheckLastOwnDeathPlace = false;
  std::optional<engine::Vec3> LastKilledEnemyDeathPlace;
  std::optional<ActorId> LastKilledEnemy;
};

// What the bots agree on: who fetches which coin, and who hunts the enemy that has most.
class MoneyBagBotsGlobalContext : public BotsGlobalContext {
 public:
  static constexpr int MAX_BOTS_COUNT_TO_FOLLOW_RICHEST_ENEMY = 2;  // of a team

  explicit MoneyBagBotsGlobalContext(BattleAI& battleAI);

  std::unique_ptr<BotContext> CreateBotContext(BattlePlayerAIController& bot) override;
  void Update() override;

  IBattlePlayer* GetRichestEnemy(const BattlePlayerAIController& bot) const;  // null: they have no coins
  bool CanChaseRichestEnemy(const BattlePlayerAIController& bot) const;
  // The nearest that lies free, that he can get to, and that no bot of his team is after. Null: there is none.
  CoinView* GetClosestCoin(const BattlePlayerAIController& bot) const;
  // Nobody gets there. It counts again when it has moved.
  void AddCoinToIgnore(const CoinView& coin);

 private:
  using Chasers = std::vector<engine::Ref<BattlePlayerAIController>>;
  bool IsIgnored(const CoinView& coin) const;
  void OnPlayerKilled(IBattlePlayer& killer, IBattlePlayer& victim);
  void OnCoinsDropped(ActorId owner, const engine::Vec3& place);

  MoneyBagGameMode& _gameMode;  // the battle's, which outlasts its bots
  std::map<BattleTeam, Chasers> _botsChasingRichestEnemy;
  std::map<uint8_t, engine::Vec3> _coinsToIgnore;  // and where they lay
};
