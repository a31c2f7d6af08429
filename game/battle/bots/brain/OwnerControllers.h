// Several of a bot's tasks may run at once. Each of these guards one thing that he does, and obeys only the task that
// has claimed it last; a claim is never given back.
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

  BattlePlayerAIController& _botCtrl;  // which owns this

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
  bool SetDestination(const engine::Vec3& dest, const engine::Task& task);  // whether he goes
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
