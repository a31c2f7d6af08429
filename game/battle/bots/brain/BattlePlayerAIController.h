// This folder is one bot on the client that runs him: what joins his parts, his hands, and what his tasks share.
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
class ThirdLookBattlePlayer;
namespace engine {
class BehaviourGraph;
}

// A bot's brain. His graph decides, his calculator walks and aims, his shot controller fires; this puts his body where
// they have brought him, and tells the server. It lasts from his coming, or his hand-over, until he is let go.
class BattlePlayerAIController : public engine::Object {
 public:
  // With the graph "AIBehaviourTrees/MODE/MODE_FSM". Without one he stands still.
  BattlePlayerAIController(ThirdLookBattlePlayer& botPlayer, ::BattleAI& battleAI);
  ~BattlePlayerAIController() override;

  // --- His lives
  void Spawn();  // where his body has
  void Kill();
  void Pass();  // the bot comes from another client, dead or alive
  bool IsSpawned() const { return _isSpawned; }
  void Dispose();  // the bot decides nothing more

  // Called in every frame. The bot thinks and looks only in the primary ones.
  void Update(bool isPrimaryUpdateFrame);

  // --- His parts
  ::BattleAI& BattleAI() const { return *_battleAI; }
  ThirdLookBattlePlayer& BotPlayer() const { return *_botPlayer; }
  BattlePlayerAICalculator& BotCalculator() const { return *_botCalculator; }
  BattlePlayerAIShotController& BotShotController() { return _botShotController; }
  ::BotContext& BotContext() { return *_botContext; }
  IBattleRequests& Requests() { return _requests; }
  BattleWeapon* CurrentWeapon() const;  // none while he is dead
  std::string ActiveBranch() const;     // of his graph

  // --- How he moves
  engine::Vec3 GetPosition() const { return _botCalculator->Position(); }
  engine::Vec3 GetOrientation() const;  // x from 0, straight up, to 1; y is the yaw in degrees
  void SetSpeedParameters(const BotSpeedParameters& speeds) { _botAccelerator.Speeds = speeds; }
  void SetTotalSpeedMultiplierParameter(float multiplier) { _botAccelerator.TotalSpeedMultiplier = multiplier; }
  float TopSpeed() const;   // that he can gather, with what he holds
  float FullSpeed() const;  // and that he has gathered
  // One step of gathering speed. He walks at the full one, or at the one that is given.
  void UpdateSpeed(std::optional<float> speed = std::nullopt);
  void ResetSpeed();

 private:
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

  std::optional<int> _lastSendTime_OLD;  // milliseconds, the server's
  uint8_t _sendPosSequenceID = 0, _sentMotionState = 0;
};
