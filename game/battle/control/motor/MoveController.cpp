#include "game/battle/control/motor/MoveController.h"

#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/contracts/PlayerMotionState.h"
#include "game/battle/control/motor/CharacterMotor.h"
#include "game/battle/control/motor/SoldierControlSettings.h"
#include "game/core/config/Configuration.h"
#include "game/input/battle/IBattleInputController.h"

using namespace engine;

ENGINE_DESCRIBE(MoveController) {}

void MoveController::Init(ISoldierController& soldierController, SceneObject& calculator) {
  _soldierController = &soldierController;
  calculator.SetParent(Owner().Parent());
  calculator.SetPositionAndRotation(Owner().Position(), Owner().Rotation());
  _motor = calculator.GetComponent<CharacterMotor>();
}

void MoveController::OnDestroy() {
  if (_motor) SceneObject::Destroy(&_motor->Owner());
}

void MoveController::Spawn(const Vec3& pos) {
  _motor->Owner().SetPositionAndRotation(pos, Owner().Rotation());
  _motor->Reset();
  _avePosition = pos;
  _timeSpaceCurve.Clear();
  _runningSetStartTime.reset();
  _inAir = _inAirLocal = _isRunning = _isSprinting = false;
}

void MoveController::Kill() {
  _motor->Reset();
}

void MoveController::Block(bool block) {
  if (block) Step({}, _soldierController->LocalPlayer().MotionState(), 0);
  SetEnabled(!block);
}

void MoveController::UpdateFunction(const PlayerMotionState& motionState, float weaponSpeedMultiplier) {
  const bool isBlocked = !IsActiveAndEnabled();
  if (isBlocked && !_inAir && !_inAirLocal) return;  // a blocked body that is in the air must still fall
  const IBattleInputController* const input = isBlocked ? nullptr : _soldierController->InputCtrl();
  Step(input ? input->MoveInputVector() : Vec2{}, motionState, weaponSpeedMultiplier);
}

void MoveController::Step(Vec2 stick, const PlayerMotionState& motionState, float speedMultiplier) {
  UpdateRunning(stick, motionState);
  UpdateMotor(stick, motionState, speedMultiplier);
  UpdateGUIController();
  UpdatePosition();
}

void MoveController::UpdateRunning(Vec2 stick, const PlayerMotionState& motionState) {
  // Slightly less than a half, because two keys together give sqrt(1/2) on each axis and must still count as forward.
  constexpr float kMinForwardSquared = 0.4999f;
  _isMoving = stick != Vec2{};
  const bool isForward = stick.y >= std::abs(stick.x) && stick.y * stick.y > kMinForwardSquared;
  const bool wantsSprint = _soldierController->InputCtrl() && _soldierController->InputCtrl()->IsSprintPressed();
  // With a touch stick, running ends a crouch, because the player can move slowly to stay crouched. A key always gives
  // full input, so without a touch screen only sprinting ends it.
  const bool staysDown = motionState.Crouch && !wantsSprint && !Devices::HasTouchScreen();
  if (!isForward || staysDown || motionState.Aim || motionState.Shooting || motionState.InAirLocal) {
    _runningSetStartTime.reset();
    _isRunning = _isSprinting = false;
    return;
  }
  if (!_runningSetStartTime) _runningSetStartTime = Time::Now();
  _isSprinting = wantsSprint;
  if (_isSprinting || Time::Now() - *_runningSetStartTime > Configuration::RunOnDelay) _isRunning = true;
}

void MoveController::UpdateMotor(Vec2 stick, const PlayerMotionState& motionState, float speedMultiplier) {
  _motor->InputMoveDirection = {stick.x, 0, stick.y};
  _motor->Owner().SetRotation(Owner().Rotation());

  const IBattleInputController* const input = _soldierController->InputCtrl();
  const bool wantsJump = std::exchange(_isDoubleJump, false) || (input && input->IsJumpPressed());
  const bool hasFoothold = !motionState.InAirLocal && !_motor->IsOnSteepSurface();
  _motor->InputJumpPressed = wantsJump && (hasFoothold || _motor->IsClimb());

  const SoldierControlSettings& settings = _soldierController->Settings();
  const bool isSlow = motionState.Crouch || motionState.InAirLocal || motionState.Walk || motionState.Stunned;
  const float speed = settings.GetSpeed(!_isRunning && !motionState.Aim, isSlow, _isSprinting) * speedMultiplier;
  _motor->movementSettings = {.maxForwardSpeed = speed,
                              .maxSidewaysSpeed = speed * settings.StrafeCoefficient,
                              .maxBackwardsSpeed = speed,
                              .jumpBaseHeight = settings.Jump};
  _motor->UpdateFunction();
}

void MoveController::UpdateGUIController() {
  const SoldierControlSettings& settings = _soldierController->Settings();
  const bool isShown =
      _isRunning && settings.RunSpeed() != settings.Speed() && settings.RunSpeed() != settings.SprintSpeed();
  if (std::exchange(_isSprintBtnShown, isShown) != isShown) _soldierController->OnSprintBtnStateChanged(isShown);
}

// Uses the device's clock, because corrections of the server's clock would be visible as jumps.
void MoveController::UpdatePosition() {
  const auto now = static_cast<int64_t>(Time::RealSinceStart() * 1000);
  _timeSpaceCurve.Push(GetPosition(), _motor->IsGrounded(), now);
  const TimeSpaceTransform sample = _timeSpaceCurve.Pop(now - Configuration::MotorPrediction);
  _inAir = !_motor->IsGrounded();
  _inAirLocal = !sample.Grounded;
  Owner().SetPosition(BodyPosition(sample.Position));
}

Vec3 MoveController::BodyPosition(const Vec3& delayed) {
  return _avePosition = Lerp(_avePosition, delayed, Configuration::MotorPredictionSmooth);
}

Vec3 MoveController::GetPosition() const {
  return _motor->Owner().Position();
}

const std::string& MoveController::ColliderTag() const {
  return _motor->ColliderTag();
}
