// This folder has the bots that this client runs. The server applies the same rules to them as to players, and assigns
// each to a client. Begin with BattleAI.h for all bots, brain/ for one bot, and assets/AIBehaviourTrees/ for their
// behaviour.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Object.h"
#include "game/battle/bots/legs/AIPoints.h"
#include "game/battle/bots/skill/AIPlayersIndexation.h"
#include "game/battle/contracts/Ids.h"
#include "game/core/types/LayersHelper.h"

class BattleKillstreakBase;
class BattlePlayerAIController;
class BotsGlobalContext;
class IBattle;
class IBattlePlayer;
class ThirdLookBattlePlayer;

// The bots that this client runs in one battle, and their shared data. Updating the behaviour graphs and the vision of
// the bots is slow, so it is only done in "primary" frames. With N bots, at most every Nth frame is primary, and only
// if MoveSendTimer is due.
class BattleAI : public engine::Object {
 public:
  static constexpr int DEFAULT_AI_LAYER = LayersHelper::AI_RESERVE_1;  // layer of the bots' hit colliders
  using Controllers = std::vector<std::unique_ptr<BattlePlayerAIController>>;

  // Without `aiData`, the bots have no destinations and see nothing.
  BattleAI(IBattle& battle, const std::optional<battle::AIDataContract>& aiData);
  ~BattleAI() override;

  void Start();  // call this after the battle has created its KillstreakMngr()
  void Update();
  void UpdatePossibleTargets();
  void Dispose();  // stops the behaviour of all bots
  void Clean();    // stops and removes all bots

  // --- The bots
  BattlePlayerAIController* AddBotPlayer(ThirdLookBattlePlayer& botPlayer);  // null if the bot is already known
  void RemoveBot(ActorId botActorID);  // the bot's body stays in the battle; unknown bots are ignored
  BattlePlayerAIController* Find(ActorId actorID) const;  // may be null
  bool IsBotPlayer(ActorId actorID) const { return Find(actorID) != nullptr; }
  BattlePlayerAIController* GetRandomBotInTeam(BattleTeam team) const;  // may be null
  const Controllers& Bots() const { return _bots; }                     // in the order in which they were added

  // --- Shared data
  BotsGlobalContext& GlobalContext();  // its class depends on the game mode
  IBattle& Battle() const { return *_battle; }
  const battle::AIDataContract& AIData() const { return _aiData; }
  const AIPoints& Points() const { return _points; }
  AIPlayersIndexation Indexation() const;  // rates the players; bots play better against good players

 private:
  void OnKillstreakActivated(IBattlePlayer& owner, BattleKillstreakBase& killstreak);
  void OnKillstreakFinished(IBattlePlayer& owner, BattleKillstreakBase& killstreak);

  const engine::Ref<IBattle> _battle;
  const battle::AIDataContract _aiData;
  const AIPoints _points;
  std::unique_ptr<BotsGlobalContext> _globalContext;
  Controllers _bots;
  size_t _framesSinceThought = 0;
};
