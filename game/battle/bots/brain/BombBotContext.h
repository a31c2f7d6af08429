#pragma once

#include <vector>

#include "engine/base/Enum.h"
#include "game/battle/bots/brain/BotContext.h"

class BombBotsGlobalContext;
class BombPlay;
class BombRoundsGameMode;
namespace battle {
struct PlaceDC;
}

// The current objective of the bot's team. Set by assets/AIBehaviourTrees/Shared/BombPlan.
ENGINE_ENUM(TerrorBehaviourStrategyType, uint8_t, None, PlantBomb, DefendPlantedBomb, PickDroppedBomb, Warmup,
            EndRound);
ENGINE_ENUM(SwatBehaviourStrategyType, uint8_t, None, DefendPlantArea, DefuseBomb, DefendDroppedBomb, Warmup, EndRound,
            ChaseBombBearer);

// The context of a bot in a mode with a bomb.
class BombBotContext : public BotContext {
 public:
  BombBotContext(BattlePlayerAIController& botCtrl, BombRoundsGameMode& gameMode, BombBotsGlobalContext& shared);

  bool AreHandsFree() const override;

  const BombRoundsGameMode& Mode;
  BombPlay& Bomb;
  BombBotsGlobalContext& Shared;
  // The bot's current objective. The first one is valid while the bot is in the Terror team, the second one while it is
  // in the Swat team.
  TerrorBehaviourStrategyType CurrentTerrorBehaviourStrategy = TerrorBehaviourStrategyType::None;
  SwatBehaviourStrategyType CurrentSwatBehaviourStrategy = SwatBehaviourStrategyType::None;
  // The site at which the bot plants in this round, or guards. Null until it has selected one.
  const battle::PlaceDC* PlantArea = nullptr;
};

// Coordinates the bots of a client: who picks up the bomb, who defuses it, who hunts its carrier, and who guards which
// site.
class BombBotsGlobalContext : public BotsGlobalContext {
 public:
  static constexpr int MAX_KNOWN_BOMB_BEARER_CHASERS_COUNT = 3;
  static constexpr float SEC_TO_REMEMBER_BOMB_BEARER_AFTER_SAW_HIM = 8;

  explicit BombBotsGlobalContext(BattleAI& battleAI);

  std::unique_ptr<BotContext> CreateBotContext(BattlePlayerAIController& bot) override;
  void Update() override;

  // The bot that performs a task while the other bots protect it. Null: no bot. A bot that dies loses its task.
  using Chosen = engine::Ref<BattlePlayerAIController>;
  Chosen DroppedBombPicker, BombDefuser;

  // The context of the bot that carries the bomb. Null if no bot of this client carries it.
  const BombBotContext* BearersPlan() const;

  // Called when a member of Swat sees the carrier. The team then knows the carrier's position for a while, and the
  // nearest bots hunt the carrier.
  void MarkBombBearerAsVisibleBySwat();
  // Game time until which the carrier's position is known; 0: unknown.
  float TimeToForgetBombBearer() const { return _timeToForgetBombBearer; }
  bool IsKnownBombBearerChaser(const BattlePlayerAIController& bot) const;
  // The bot stops hunting the bomb carrier, and another bot takes over.
  void UnmarkBotAsKnownBombBearerChaser(const BattlePlayerAIController& bot);

  int SwatPlantAreaToPatrolLoad(const battle::PlaceDC& area) const;  // number of bots that guard this site

 private:
  void ChooseChasers(const BattlePlayerAIController* excludedBot = nullptr);
  bool DoesLocalPlayerSeeBombBearer() const;
  void OnRoundStarted();

  BombRoundsGameMode& _gameMode;  // belongs to the battle, which outlives its bots
  std::vector<Chosen> _knownBombBearerChasersSwat;
  float _timeToForgetBombBearer = 0;
};
