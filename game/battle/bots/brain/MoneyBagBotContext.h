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

// The context of a bot that collects coins.
class MoneyBagBotContext : public BotContext {
 public:
  MoneyBagBotContext(BattlePlayerAIController& botCtrl, MoneyBagGameMode& gameMode, MoneyBagBotsGlobalContext& shared);

  MoneyBagGameMode& Mode;
  MoneyBagBotsGlobalContext& Shared;
  // The bot's current plan. Set by assets/AIBehaviourTrees/Shared/CoinsPlan.
  ENGINE_NESTED_ENUM(BotState, uint8_t, Default, SaveOwnCoins, TakeAwayEnemiesCoins, ChaseRichestEnemy);
  BotState CurrentBotState = BotState::Default;
  engine::Ref<CoinView> CoinToPick;  // the coin that the bot is walking to

  // Where the bot will search for dropped coins: at the place where it last died (if true), and where its last victim
  // died.
  bool NeedToCheckLastOwnDeathPlace = false;
  std::optional<engine::Vec3> LastKilledEnemyDeathPlace;
  std::optional<ActorId> LastKilledEnemy;
};

// Coordinates the bots of a client: who collects which coin, and who hunts the enemy with the most coins.
class MoneyBagBotsGlobalContext : public BotsGlobalContext {
 public:
  static constexpr int MAX_BOTS_COUNT_TO_FOLLOW_RICHEST_ENEMY = 2;  // per team

  explicit MoneyBagBotsGlobalContext(BattleAI& battleAI);

  std::unique_ptr<BotContext> CreateBotContext(BattlePlayerAIController& bot) override;
  void Update() override;

  IBattlePlayer* GetRichestEnemy(const BattlePlayerAIController& bot) const;  // null if no enemy has coins
  bool CanChaseRichestEnemy(const BattlePlayerAIController& bot) const;
  // Returns the nearest free coin that the bot can reach and that no teammate is collecting. Null if there is none.
  CoinView* GetClosestCoin(const BattlePlayerAIController& bot) const;
  // Call this if no bot can reach the coin. It is ignored until it has moved.
  void AddCoinToIgnore(const CoinView& coin);

 private:
  using Chasers = std::vector<engine::Ref<BattlePlayerAIController>>;
  bool IsIgnored(const CoinView& coin) const;
  void OnPlayerKilled(IBattlePlayer& killer, IBattlePlayer& victim);
  void OnCoinsDropped(ActorId owner, const engine::Vec3& place);

  MoneyBagGameMode& _gameMode;  // belongs to the battle, which outlives its bots
  std::map<BattleTeam, Chasers> _botsChasingRichestEnemy;
  std::map<uint8_t, engine::Vec3> _coinsToIgnore;  // by coin id: where the coin was when no bot could reach it
};
