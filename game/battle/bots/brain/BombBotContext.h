#pragma once

#include <vector>

#include "game/battle/bots/brain/BotContext.h"

class BombBotsGlobalContext;
class BombPlay;
class BombRoundsGameMode;
namespace battle {
struct PlaceDC;
}

// A bot of a mode about a bomb.
class BombBotContext : public BotContext {
 public:
  BombBotContext(BattlePlayerAIController& botCtrl, BombRoundsGameMode& gameMode, BombBotsGlobalContext& shared);

  BombPlay& Bomb;
  BombBotsGlobalContext& Shared;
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

  // The nearest bot of the team when somebody is needed, and the same one for as long as he lives. Null: all are dead.
  const BattlePlayerAIController* DroppedBombPicker() { return Choose(_droppedBombPicker, BattleTeam::Terror); }
  const BattlePlayerAIController* BombDefuser() { return Choose(_bombDefuser, BattleTeam::Swat); }

  const BombBotContext* BearersPlan() const;  // null unless a bot has the bomb

  // Swat knows where the bearer is while one of them sees him, and for a while after.
  bool IsKnownBombBearerChaser(const BattlePlayerAIController& bot) const;

  int SwatPlantAreaToPatrolLoad(const battle::PlaceDC& area) const;  // how many guard it

 private:
  using Chosen = engine::Ref<BattlePlayerAIController>;

  std::vector<Chosen> NearestToBomb(BattleTeam team) const;  // the living
  const BattlePlayerAIController* Choose(Chosen& chosen, BattleTeam team) const;
  bool DoesSwatSeeBombBearer() const;
  void OnRoundStarted();

  BombRoundsGameMode& _gameMode;  // the battle's, which outlasts its bots
  Chosen _droppedBombPicker, _bombDefuser;
  std::vector<Chosen> _knownBombBearerChasersSwat;
  float _timeToForgetBombBearer = 0;  // game time; 0: nobody knows where he is
};
