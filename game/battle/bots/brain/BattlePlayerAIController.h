// This folder has what a client needs to run a single bot: the controller, its hands, and the data that its tasks
// share.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "engine/behaviour/Blackboard.h"
#include "game/battle/bots/brain/BattlePlayerAIShotController.h"
#include "game/battle/bots/brain/BotContext.h"
#include "game/battle/bots/brain/BotRequests.h"
#include "game/battle/bots/legs/SpeedController.h"
#include "game/battle/bots/senses/BattlePlayerAICalculator.h"

class BattleAI;
class SupplyCaseBattleUnit;
class ThirdLookBattlePlayer;
namespace engine {
class BehaviourGraph;
}

// Controls one bot. The behaviour graph decides, the calculator walks and aims, and the shot controller fires. This
// class moves the bot's body accordingly, and sends the moves to the server. It exists as long as this client runs the
// bot.
class BattlePlayerAIController : public engine::Object {
 public:
  // Loads the graph "AIBehaviourTrees/MODE/MODE_FSM". Without one, the bot stands still.
  BattlePlayerAIController(ThirdLookBattlePlayer& botPlayer, ::BattleAI& battleAI);
  ~BattlePlayerAIController() override;

  // --- Life cycle
  void Spawn();  // starts the bot at the position of its body
  void Kill();
  void Pass();  // takes over the bot, dead or alive, from another client
  bool IsSpawned() const { return _isSpawned; }
  void Dispose();  // stops the behaviour graph

  // Called in every frame. Updates the behaviour graph and the vision only in primary frames, which BattleAI selects.
  void Update(bool isPrimaryUpdateFrame);

  // --- The battle, and the body and controllers of the bot
  ::BattleAI& BattleAI() const { return *_battleAI; }
  ThirdLookBattlePlayer& BotPlayer() const { return *_botPlayer; }
  BattlePlayerAICalculator& BotCalculator() const { return *_botCalculator; }
  BattlePlayerAIShotController& BotShotController() { return _botShotController; }
  ::BotContext& BotContext() { return *_botContext; }
  IBattleRequests& Requests() { return _requests; }
  BattleWeapon* CurrentWeapon() const;               // null while the bot is dead
  std::string ActiveBranch() const;                  // the active branch of the behaviour graph, for testers
  engine::Ref<SupplyCaseBattleUnit> CaseDropTarget;  // the supply case that the bot wants

  // --- Movement
  engine::Vec3 GetPosition() const { return _botCalculator->Position(); }
  engine::Vec3 GetOrientation() const;  // x: the normalised pitch, 0 is up, 1 is down; y: the yaw in degrees
  void SetSpeedParameters(const BotSpeedParameters& speeds) { _botAccelerator.Speeds = speeds; }
  void SetTotalSpeedMultiplierParameter(float multiplier) { _botAccelerator.TotalSpeedMultiplier = multiplier; }
  float TopSpeed() const;       // maximum speed with the current weapon
  float AttainedSpeed() const;  // the speed that the bot has reached by accelerating
  // Accelerates by one step. The bot walks at `speed`, or at AttainedSpeed() if it is empty.
  void UpdateSpeed(std::optional<float> speed = std::nullopt);
  void ResetSpeed();

 private:
  void FollowSupplyCases();
  void OnEffectStart(Combatant&, ImpactType type, uint8_t value);
  void OnEffectEnd(Combatant&, ImpactType type);
  float CurrentWeaponSpeedMultiplier() const;
  void Move(float seconds);
  void SendMove();
  void SendTransform_OLD();
  void SendMotionState();

  const engine::Ref<::BattleAI> _battleAI;
  const engine::Ref<ThirdLookBattlePlayer> _botPlayer;
  const engine::Ref<BattlePlayerAICalculator> _botCalculator;
  BotRequests _requests;
  SpeedController _botAccelerator;
  const std::unique_ptr<::BotContext> _botContext;
  BattlePlayerAIShotController _botShotController;
  engine::Blackboard _blackboard;
  std::unique_ptr<engine::BehaviourGraph> _graph;
  bool _isSpawned = false;

  std::optional<int> _lastSendTime_OLD;  // server time, milliseconds
  uint8_t _sendPosSequenceID = 0, _sentMotionState = 0;
};
