// This folder is the fighters that this client steers for its room. The server judges them as it does players, and says
// whose they are. Begin with BattleAI.h for all of them, brain/ for one, and assets/AIBehaviourTrees/ for what they do.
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

// The bots that this client runs in one battle, and what they share. They think and look all in the same frame, on a
// beat, and then not for at least as many frames as there are bots.
class BattleAI : public engine::Object {
 public:
  static constexpr int DEFAULT_AI_LAYER = LayersHelper::AI_RESERVE_1;  // where they can be hit
  using Controllers = std::vector<std::unique_ptr<BattlePlayerAIController>>;

  // Without the server's data they have no points to go to, and see nothing.
  BattleAI(IBattle& battle, const std::optional<battle::AIDataContract>& aiData);
  ~BattleAI() override;

  void Start();  // once the battle has its killstreaks
  void Update();
  void UpdatePossibleTargets();
  void Dispose();  // nobody decides anything more
  void Clean();    // and all are let go

  // --- Who they are
  BattlePlayerAIController* AddBotPlayer(ThirdLookBattlePlayer& botPlayer);  // null for one who is here already
  void RemoveBot(ActorId botActorID);                                        // if he is here; his body stays
  BattlePlayerAIController* Find(ActorId actorID) const;                     // or null
  bool IsBotPlayer(ActorId actorID) const { return Find(actorID) != nullptr; }
  BattlePlayerAIController* GetRandomBotInTeam(BattleTeam team) const;  // or null
  const Controllers& Bots() const { return _bots; }                     // in the order in which they came

  // --- What they share
  BotsGlobalContext& GlobalContext();  // the mode's
  IBattle& Battle() const { return *_battle; }
  const battle::AIDataContract& AIData() const { return _aiData; }
  const AIPoints& Points() const { return _points; }
  AIPlayersIndexation Indexation() const;  // leans to the side on which this client's player is now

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
