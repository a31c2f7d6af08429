// This folder has the tasks used by the bots' behaviour graphs: conditions, actions and decorators. The graphs are in
// assets/AIBehaviourTrees/.
#pragma once

#include <stdexcept>

#include "engine/behaviour/Blackboard.h"
#include "engine/behaviour/Task.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"

// A task with access to its bot.
template <class Kind>
class BotTask : public Kind {
 public:
  void Initialize(const engine::Blackboard& blackboard) override {
    _botContext = blackboard.FindObject<BotContext>(BotContext::kVariable);
    if (!_botContext) throw std::runtime_error("the blackboard has no BotContext");
  }

 protected:
  BotContext& Context() const { return *_botContext; }
  BattlePlayerAIController& Bot() const { return _botContext->BotCtrl; }
  ThirdLookBattlePlayer& Body() const { return Bot().BotPlayer(); }
  BattlePlayerAICalculator& Calculator() const { return Bot().BotCalculator(); }
  const AISettings& Skill() const { return Calculator().AISettings; }
  bool Holds(WeaponType type) const { return Bot().CurrentWeapon() && Bot().CurrentWeapon()->Type == type; }

 private:
  engine::Ref<BotContext> _botContext;
};

// A condition checks something and changes nothing.
using BaseCondition = BotTask<engine::ConditionTask>;

// An action starts with OnEnter, continues with OnProcess until that returns anything but Running, and ends with
// OnExit, also if it is interrupted.
class BaseAction : public BotTask<engine::ActionTask> {
 public:
  void Start() final;
  engine::TaskStatus Tick() final;
  void Stop() final { OnExit(); }

 protected:
  using Status = engine::TaskStatus;

  virtual void OnEnter() {}
  // `deltaTime` is the time in seconds since the action's last tick, which may be many frames ago.
  virtual Status OnProcess(float deltaTime) = 0;
  virtual void OnExit() {}

 private:
  float _lastUpdateTime = 0;
};
