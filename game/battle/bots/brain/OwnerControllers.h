// Several tasks of a bot may run at the same time. Each of these controllers guards one activity, such as movement, and
// only obeys the task that has called SetOwner last. That task remains the owner until another one calls SetOwner.
#pragma once

#include <optional>

#include "engine/base/Math.h"
#include "engine/behaviour/Task.h"
#include "game/battle/contracts/PlayerMotionState.h"

class BattlePlayerAIController;

class BaseOwnerController {
 public:
  explicit BaseOwnerController(BattlePlayerAIController& botCtrl) : _botCtrl(botCtrl) {}
  void SetOwner(const engine::Task& task) { _owner = &task; }

 protected:
  bool IsOwner(const engine::Task& task) const { return _owner == &task; }

  BattlePlayerAIController& _botCtrl;  // owns this object

 private:
  engine::Ref<const engine::Task> _owner;
};

class MotionStateOwnerController : public BaseOwnerController {
 public:
  using BaseOwnerController::BaseOwnerController;
  void SetMotionState(MotionStateType state, bool value, const engine::Task& task);
};

class MovementOwnerController : public BaseOwnerController {
 public:
  using BaseOwnerController::BaseOwnerController;
  bool SetDestination(const engine::Vec3& dest, const engine::Task& task);  // returns whether the bot starts to walk
  void ResetDestination(const engine::Task& task);
};

class ShootingOwnerController : public BaseOwnerController {
 public:
  using BaseOwnerController::BaseOwnerController;
  void AllowShooting(const engine::Task& task) { _canShoot |= IsOwner(task); }
  void DisallowShooting(const engine::Task& task) { _canShoot &= !IsOwner(task); }
  bool CanShoot() const { return _canShoot; }

 private:
  bool _canShoot = false;
};

class SpeedOwnerController : public BaseOwnerController {
 public:
  using BaseOwnerController::BaseOwnerController;
  void UpdateSpeed(const engine::Task& task, std::optional<float> speed = std::nullopt);
  void ResetSpeed(const engine::Task& task);
};

class ZoomingOwnerController : public BaseOwnerController {
 public:
  using BaseOwnerController::BaseOwnerController;
  void ZoomingIn(const engine::Task& task);
  void ZoomingOut(const engine::Task& task);
};
