// The movement of bots in a fight. These actions neither aim nor fire; they only allow the bot's shot controller to
// fire.
#include "engine/navigation/Navigation.h"
#include "game/battle/bots/behaviour/BaseMoveAction.h"
#include "game/battle/bots/skill/BotStaticParams.h"

using namespace engine;
using BotStaticParams::MinTargetChaseDistance;
using BotStaticParams::SqrMinTargetChaseDistance;

namespace {

// Sometimes requests a quick melee attack. Returns false if the bot should use its gun instead.
bool TryKnifeQuickShot(BattlePlayerAIController& bot, const BaseCombatUnit& target) {
  BotColdWeaponController& blade = bot.BotShotController().ColdWeaponController();
  return Random::Value() <= bot.BotCalculator().AISettings.KnifeQuickShotChance &&
         blade.CanDoQuickShotToCombatUnit(target) && blade.TryLaunchColdWeaponForQuickShot();
}

}  // namespace

// Allows the bot to shoot, and to zoom if it has a sniper rifle. Does not control the movement. Never ends by itself.
class AttackWithoutMovingAction : public BaseAction {
 public:
  static void Describe(ClassBuilder<AttackWithoutMovingAction>& is);

 protected:
  void OnEnter() override {
    Context().ShootingOwnerCtrl.SetOwner(*this);
    Context().ShootingOwnerCtrl.AllowShooting(*this);
    Context().ZoomingOwnerCtrl.SetOwner(*this);
    if (Holds(WeaponType::SNIPER_RIFLE)) Context().ZoomingOwnerCtrl.ZoomingIn(*this);
  }

  void OnExit() override {
    Context().ShootingOwnerCtrl.DisallowShooting(*this);
    Context().ZoomingOwnerCtrl.ZoomingOut(*this);
  }

  Vec3 VectorTo(const BaseCombatUnit& target) const { return target.WorldPosition() - Bot().GetPosition(); }

 private:
  Status OnProcess(float) override {
    const BaseCombatUnit* const target = Calculator().TryGetTargetUnit();
    if (target && VectorTo(*target).SqrLength() < SqrMinTargetChaseDistance) TryKnifeQuickShot(Bot(), *target);
    return Status::Running;
  }
};
ENGINE_DESCRIBE(AttackWithoutMovingAction) {}

// Base of the attacks in which the bot moves, one step at a time. Succeeds when the bot has no target.
class BaseSteppingAttackAction : public AttackWithoutMovingAction {
 protected:
  void OnEnter() override {
    AttackWithoutMovingAction::OnEnter();
    Context().MovementOwnerCtrl.SetOwner(*this);
    Context().SpeedOwnerCtrl.SetOwner(*this);
  }

  void OnExit() override {
    Context().SpeedOwnerCtrl.ResetSpeed(*this);
    Context().MovementOwnerCtrl.ResetDestination(*this);
    AttackWithoutMovingAction::OnExit();
  }

  virtual Status Fight(const BaseCombatUnit& target, float deltaTime) = 0;
  void StepBy(const Vec3& step) { Context().MovementOwnerCtrl.SetDestination(Bot().GetPosition() + step, *this); }

 private:
  Status OnProcess(float deltaTime) final {
    const BaseCombatUnit* const target = Calculator().TryGetTargetUnit();
    return target ? Fight(*target, deltaTime) : Status::Success;
  }
};

// The bot stands or crouches, and moves away from targets that come too close.
class AttackAction : public BaseSteppingAttackAction {
 public:
  static void Describe(ClassBuilder<AttackAction>& is);

 private:
  void OnEnter() override {
    BaseSteppingAttackAction::OnEnter();
    Context().SpeedOwnerCtrl.ResetSpeed(*this);
    Context().MovementOwnerCtrl.ResetDestination(*this);
    Context().MotionStateOwnerCtrl.SetOwner(*this);
    const bool crouches = Random::Range(0.f, 100.f) <= static_cast<float>(Skill().CrouchChance);
    Context().MotionStateOwnerCtrl.SetMotionState(MotionStateType::CROUCH, crouches, *this);
  }

  Status Fight(const BaseCombatUnit& target, float) override {
    const bool isTooNear = VectorTo(target).SqrLength() < SqrMinTargetChaseDistance;
    if (isTooNear && !TryKnifeQuickShot(Bot(), target)) StepBy(-Calculator().OrbitalForward());
    return Status::Running;
  }

  void OnExit() override {
    BaseSteppingAttackAction::OnExit();
    Context().MotionStateOwnerCtrl.SetMotionState(MotionStateType::CROUCH, false, *this);
  }
};
ENGINE_DESCRIBE(AttackAction) {
  is.Base<AttackWithoutMovingAction>();
}

// The bot moves in random directions while it attacks.
class AttackAndMoveAroundAction : public BaseSteppingAttackAction {
 public:
  static void Describe(ClassBuilder<AttackAndMoveAroundAction>& is);

 private:
  static constexpr float TIME_FOR_CHANGE_DIR = 0.7f;

  void OnEnter() override {
    BaseSteppingAttackAction::OnEnter();
    PickRandomDirection();
  }

  void PickRandomDirection() {
    const Vec2 way = Random::InsideUnitCircle();
    _currentMovementDirection = {way.x, 0, way.y};
    _currentDirTime = 0;
  }

  Status Fight(const BaseCombatUnit& target, float deltaTime) override {
    Context().SpeedOwnerCtrl.UpdateSpeed(*this);
    if (VectorTo(target).Length() >= 2 * MinTargetChaseDistance) {
      Strafe(deltaTime);
    } else if (!TryKnifeQuickShot(Bot(), target)) {
      StepBy(VectorTo(target).Normalized() * -MinTargetChaseDistance);
    }
    return Status::Running;
  }

  void Strafe(float deltaTime) {
    if (_currentDirTime >= TIME_FOR_CHANGE_DIR) PickRandomDirection();
    const Vec3 here = Bot().GetPosition();
    if (Navigation::Raycast(here, here + _currentMovementDirection)) _currentMovementDirection *= -1;
    StepBy(_currentMovementDirection);
    _currentDirTime += deltaTime;
  }

  Vec3 _currentMovementDirection;  // horizontal, at most one metre long
  float _currentDirTime = 0;
};
ENGINE_DESCRIBE(AttackAndMoveAroundAction) {
  is.Base<AttackWithoutMovingAction>();
}

// The bot walks straight towards its target, and succeeds when it is close enough.
class AttackAndMoveTowardsAction : public BaseSteppingAttackAction {
 public:
  static void Describe(ClassBuilder<AttackAndMoveTowardsAction>& is);

 private:
  Status Fight(const BaseCombatUnit& target, float) override {
    if (VectorTo(target).SqrLength() <= BotStaticParams::ApproachSqrDistance) return Status::Success;
    Context().SpeedOwnerCtrl.UpdateSpeed(*this);
    StepBy(VectorTo(target).Normalized() * MinTargetChaseDistance);
    return Status::Running;
  }
};
ENGINE_DESCRIBE(AttackAndMoveTowardsAction) {
  is.Base<AttackWithoutMovingAction>();
}

// The bot moves to the distance for melee attacks, and stays there.
class CloseCombatAction : public BaseSteppingAttackAction {
 public:
  static void Describe(ClassBuilder<CloseCombatAction>& is);

 private:
  Status Fight(const BaseCombatUnit& target, float) override {
    StepBy(VectorTo(target) - VectorTo(target).Normalized() * MinTargetChaseDistance);
    return Status::Running;
  }
};
ENGINE_DESCRIBE(CloseCombatAction) {
  is.Base<AttackWithoutMovingAction>();
}

// The bot follows its target around corners, and shoots when the target is visible. Fails if there is no path.
class ChaseAttackTargetAction : public BaseMoveAction {
 public:
  float intervalToUpdatePath = 1;  // seconds

  static void Describe(ClassBuilder<ChaseAttackTargetAction>& is);

 private:
  void OnEnter() override {
    BaseMoveAction::OnEnter();
    Context().ShootingOwnerCtrl.SetOwner(*this);
    Context().ShootingOwnerCtrl.AllowShooting(*this);
    _secLeftToUpdatePath = 0;
  }

  Status OnProcess(float deltaTime) override {
    const BaseCombatUnit* const target = Calculator().TryGetTargetUnit();
    if (target) Follow(*target, deltaTime);
    if (ProcessMoveToDestination(deltaTime) == Status::Failure) return Status::Failure;
    if (target) UpdateLookDirection(target->WorldPosition());
    return Status::Running;
  }

  void Follow(const BaseCombatUnit& target, float deltaTime) {
    const Vec3 here = Bot().GetPosition();
    _secLeftToUpdatePath -= deltaTime;
    if ((target.WorldPosition() - here).SqrLength() <= SqrMinTargetChaseDistance) {
      if (!TryKnifeQuickShot(Bot(), target))
        SetMoveDestination(here - Calculator().OrbitalForward(), Ending::KeepLookDirection);
    } else if (_secLeftToUpdatePath <= 0) {
      SetMoveDestination(target.WorldPosition(), Ending::KeepLookDirection);
      _secLeftToUpdatePath = intervalToUpdatePath;
    }
  }

  void OnExit() override {
    BaseMoveAction::OnExit();
    Context().ShootingOwnerCtrl.DisallowShooting(*this);
  }

  float _secLeftToUpdatePath = 0;
};
ENGINE_DESCRIBE(ChaseAttackTargetAction) {
  is.Base<BaseMoveAction>();
  is.Fields<&ChaseAttackTargetAction::intervalToUpdatePath>();
}
