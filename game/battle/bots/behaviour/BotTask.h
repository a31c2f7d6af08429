// This folder has the tasks that the bots' graphs name: conditions, actions and decorators. The graphs are in
// assets/AIBehaviourTrees/.
#pragma once

#include <stdexcept>

#include "engine/behaviour/Blackboard.h"
#include "engine/behaviour/Task.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"

// A task that knows its bot.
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

// A condition asks, and changes nothing.
using BaseCondition = BotTask<engine::ConditionTask>;

// A run is OnEnter, OnProcess until that answers something else than Running, and OnExit, which also comes when the run
// is interrupted.
class BaseAction : public BotTask<engine::ActionTask> {
 public:
  void Start() final;
  engine::TaskStatus Tick() final;
  void Stop() final { OnExit(); }

 protected:
  using Status = engine::TaskStatus;

  virtual void OnEnter() {}
  // Bots think now and then: `deltaTime` is the seconds since this action's last tick, and many frames long.
  virtual Status OnProcess(float deltaTime) = 0;
  virtual void OnExit() {}

 private:
  float _lastUpdateTime = 0;
};
