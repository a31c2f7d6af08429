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

// What his side is about. assets/AIBehaviourTrees/Shared/BombPlan decides it.
ENGINE_ENUM(TerrorBehaviourStrategyType, uint8_t, None, PlantBomb, DefendPlantedBomb, PickDroppedBomb, Warmup,
            EndRound);
ENGINE_ENUM(SwatBehaviourStrategyType, uint8_t, None, DefendPlantArea, DefuseBomb, DefendDroppedBomb, Warmup, EndRound,
            ChaseBombBearer);

// A bot of a mode about a bomb.
class BombBotContext : public BotContext {
 public:
  BombBotContext(BattlePlayerAIController& botCtrl, BombRoundsGameMode& gameMode, BombBotsGlobalContext& shared);

  bool AreHandsFree() const override;

  const BombRoundsGameMode& Mode;
  BombPlay& Bomb;
  BombBotsGlobalContext& Shared;
  // One for each side, since he may change it. The other means nothing.
  TerrorBehaviourStrategyType CurrentTerrorBehaviourStrategy = TerrorBehaviourStrategyType::None;
  SwatBehaviourStrategyType CurrentSwatBehaviourStrategy = SwatBehaviourStrategyType::None;
  // Where he plants in this round, or waits for whoever comes to. Null until he has chosen.
  const battle::PlaceDC* PlantArea = nullptr;
};

// What the bots agree on: who fetches the bomb, who defuses it, who hunts its bearer, who guards which site.
class BombBotsGlobalContext : public BotsGlobalContext {
 public:
  static constexpr int MAX_KNOWN_BOMB_BEARER_CHASERS_COUNT = 3;
  static constexpr float SEC_TO_REMEMBER_BOMB_BEARER_AFTER_SAW_HIM = 8;

  explicit BombBotsGlobalContext(BattleAI& battleAI);

  std::unique_ptr<BotContext> CreateBotContext(BattlePlayerAIController& bot) override;
  void Update() override;

  // One does it while the others cover him. Null: nobody does. Whoever dies does it no longer.
  using Chosen = engine::Ref<BattlePlayerAIController>;
  Chosen DroppedBombPicker, BombDefuser;

  const BombBotContext* BearersPlan() const;  // null unless a bot has the bomb

  // Swat knows where the bearer is for a while after one of them has seen him, and the nearest hunt him.
  void MarkBombBearerAsVisibleBySwat();
  float TimeToForgetBombBearer() const { return _timeToForgetBombBearer; }  // game time; 0: he is not known
  bool IsKnownBombBearerChaser(const BattlePlayerAIController& bot) const;
  void UnmarkBotAsKnownBombBearerChaser(const BattlePlayerAIController& bot);  // another takes his place

  int SwatPlantAreaToPatrolLoad(const battle::PlaceDC& area) const;  // how many guard it

 private:
  void ChooseChasers(const BattlePlayerAIController* butNot = nullptr);
  bool DoesLocalPlayerSeeBombBearer() const;
  void OnRoundStarted();

  BombRoundsGameMode& _gameMode;  // the battle's, which outlasts its bots
  std::vector<Chosen> _knownBombBearerChasersSwat;
  float _timeToForgetBombBearer = 0;
};
