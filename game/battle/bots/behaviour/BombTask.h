#pragma once

#include <stdexcept>

#include "game/battle/bots/behaviour/PatrolActions.h"
#include "game/battle/bots/brain/BombBotContext.h"
#include "game/battle/modes/bomb/BombPlay.h"

// Base of all tasks about the bomb. Initialize throws std::runtime_error if the mode has no bomb.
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
  bool IsThisBot(const BattlePlayerAIController* bot) const { return bot == &this->Bot(); }

 private:
  engine::Ref<BombBotContext> _bombBotContext;
};

// How far the bomb can move before a bot changes its way. A thrown bomb may still be flying when the bot sets out.
constexpr float kMaxBombShiftMetres = 1;

// A task that completes in its first tick.
class BombStepAction : public BombTask<BaseAction> {
 protected:
  virtual void Do() = 0;

 private:
  void OnEnter() final { Do(); }
  Status OnProcess(float) final { return Status::Success; }
};

// These tasks choose the one bot of a team that fetches the bomb, or defuses it. `Chosen` is the member of
// BombBotsGlobalContext that stores this bot.

template <auto Chosen>
struct HasChosenCondition : BombTask<BaseCondition> {
  bool Check() override { return static_cast<bool>(Plan().Shared.*Chosen); }
};

template <auto Chosen>
struct IsChosenCondition : BombTask<BaseCondition> {
  bool Check() override { return IsThisBot((Plan().Shared.*Chosen).Get()); }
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
    if (IsThisBot((Plan().Shared.*Chosen).Get())) Plan().Shared.*Chosen = nullptr;
  }
};

// Walks to the bomb, or to a reachable point near it if no path leads to the bomb.
class MoveToBombAction : public BombTask<SimpleMoveToPointAction> {
  static constexpr float maxDistToFindClosestPointOnNavMesh = 10;

  void OnEnter() override;
  Status OnProcess(float deltaTime) override;
  void OnPointReached() override {}
  void Aim(const engine::Vec3& bomb);

  engine::Vec3 _bomb;
};

// Walks around the bomb.
struct BaseBombPatrolAction : BombTask<BaseScaledRadiusPatrolAction> {
  std::optional<engine::Vec3> PatrolPoint() const override { return Bomb().BombPosition(); }
  bool IsPointOutdated() const override;
};

// Walks around the site that the bot has selected for this round.
struct BasePlantAreaPatrolAction : BombTask<BaseZoneScaledRadiusPatrolAction> {
  std::optional<engine::Vec3> PatrolPoint() const override;
  float MaxRadius() const override;
  std::string PatrolPointDescription() const override;
};

// Plants or defuses the bomb. The bot stands still meanwhile, and repeats the request after a refusal. The task
// succeeds once the bomb is planted or defused.
class BaseTimedBombAction : public BombTask<BaseAction> {
 protected:
  explicit BaseTimedBombAction(battle::BombState whenPossible) : _requiredState(whenPossible) {}
  virtual bool SendStartedRequest() = 0;

 private:
  static constexpr float kSecondsToAskAgain = 0.5f;

  void OnEnter() override;
  Status OnProcess(float deltaTime) override;
  void OnExit() override;

  const battle::BombState _requiredState;
  float _secondsToNextRequest = 0;
};
