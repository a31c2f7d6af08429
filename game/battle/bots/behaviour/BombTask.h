#pragma once

#include <stdexcept>

#include "game/battle/bots/behaviour/PatrolActions.h"
#include "game/battle/bots/brain/BombBotContext.h"
#include "game/battle/modes/bomb/BombPlay.h"

// A task about a bomb. In the graph of a mode without one it cannot be made.
template <class Kind>
class BombTask : public Kind {
 public:
  void Initialize(const engine::Blackboard& blackboard) override {
    Kind::Initialize(blackboard);
    _bombBotContext = dynamic_cast<BombBotContext*>(&this->Context());
    if (!_bombBotContext) throw std::runtime_error("the mode has no bomb");
  }

 protected:
  BombBotContext& Plan() const { return *_bombBotContext; }
  BombPlay& Bomb() const { return _bombBotContext->Bomb; }
  bool IsHe(const BattlePlayerAIController* bot) const { return bot == &this->Bot(); }

 private:
  engine::Ref<BombBotContext> _bombBotContext;
};

// What ends with its first tick.
class BombStepAction : public BombTask<BaseAction> {
 protected:
  virtual void Do() = 0;

 private:
  void OnEnter() final { Do(); }
  Status OnProcess(float) final { return Status::Success; }
};

// Who of his side has taken it upon himself to fetch the bomb, or to defuse it: `Chosen` is the one's place in
// BombBotsGlobalContext.

template <auto Chosen>
struct HasChosenCondition : BombTask<BaseCondition> {
  bool Check() override { return static_cast<bool>(Plan().Shared.*Chosen); }
};

template <auto Chosen>
struct IsChosenCondition : BombTask<BaseCondition> {
  bool Check() override { return IsHe((Plan().Shared.*Chosen).Get()); }
};

template <auto Chosen>
struct TrySetAsChosenAction : BombStepAction {
  void Do() override {
    if (!(Plan().Shared.*Chosen)) Plan().Shared.*Chosen = &Bot();
  }
};

template <auto Chosen>
struct TryResetChosenAction : BombStepAction {
  void Do() override {
    if (IsHe((Plan().Shared.*Chosen).Get())) Plan().Shared.*Chosen = nullptr;
  }
};

// A walk to the bomb. Where it lies on something that nobody can climb, it ends on the ground next to it.
class MoveToBombAction : public BombTask<SimpleMoveToPointAction> {
  static constexpr float maxDistToFindClosestPointOnNavMesh = 10;

  void OnEnter() override;
  Status OnProcess(float deltaTime) override;
  void OnPointReached() override {}
  void Aim(const engine::Vec3& bomb);

  engine::Vec3 _bomb;
};

// A walk around the bomb.
struct BaseBombPatrolAction : BombTask<BaseScaledRadiusPatrolAction> {
  std::optional<engine::Vec3> PatrolPoint() const override { return Bomb().BombPosition(); }
  bool IsPointOutdated() const override;
};

// A walk around the site that the round is about for him.
struct BasePlantAreaPatrolAction : BombTask<BaseZoneScaledRadiusPatrolAction> {
  std::optional<engine::Vec3> PatrolPoint() const override;
  float MaxRadius() const override;
  std::string PatrolPointDescription() const override;
};

// The bot stands still for as long as the action takes, and asks again after a refusal. The task succeeds with the
// action.
class BaseTimedBombAction : public BombTask<BaseAction> {
 protected:
  explicit BaseTimedBombAction(battle::BombState whenPossible) : _whenPossible(whenPossible) {}
  virtual bool SendStartedRequest() = 0;

 private:
  static constexpr float kSecondsToAskAgain = 0.5f;

  void OnEnter() override;
  Status OnProcess(float deltaTime) override;
  void OnExit() override;

  const battle::BombState _whenPossible;
  float _secondsToAsk = 0;
};
