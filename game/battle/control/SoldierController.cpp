/*
 * Runs the local player's frame, passing data between the input, the motion flags, the look
 * controller and the move controller. CustomUpdate sets the stance, corrects the aim, moves the
 * body, sends the result to the server and then updates the camera view. The motion flags are the
 * shared state: UpdateStance writes crouch and walk, then Move reads the flags for the speed and
 * writes back air and movement. Blocking is kept as a bit mask, and the move controller only
 * learns whether it is empty.
 */
#include "game/battle/control/SoldierController.h"

#include "engine/render/Camera.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/control/motor/MoveController.h"
#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/config/Configuration.h"
#include "game/input/battle/IBattleInputController.h"

using namespace engine;

SoldierController::SoldierController(IFirstLookBattlePlayer& localPlayer, const SoldierControlSettings& settings,
                                     const ShotAssistSetting& shotAssistSettings, IBattle& battle,
                                     SceneObject& calculator)
    : BaseSoldierController(localPlayer, settings, shotAssistSettings, battle),
      _moveController(localPlayer.Body().GetComponent<MoveController>()) {
  _moveController->Init(*this, calculator);
  // A juggernaut is too heavy for double jumps.
  const auto allowDoubleJump = [this](bool isAllowed) {
    return [this, isAllowed](IBattlePlayer& owner, BattleKillstreakBase& killstreak) {
      // The events carry an owner and a killstreak, so another player's juggernaut must be
      // filtered out here.
      if (owner.IsLocalPlayer() && killstreak.Type == KillStreakType::Juggernaut)
        _moveController->IsDoubleTapJumpAvailable = isAllowed;
    };
  };
  battle.KillstreakMngr().OnKillstreakHasBeenActivatedEvent.Add(this, allowDoubleJump(false));
  battle.KillstreakMngr().OnKillstreakHasBeenFinishedEvent.Add(this, allowDoubleJump(true));
}

void SoldierController::Spawn(const Vec3& position, const Vec3& rotation) {
  // Drops blockers left from the previous life; otherwise the new one could start unable to move.
  SetMoveBlockers(0);
  _look->Spawn(rotation);
  _moveController->Spawn(position);
}

void SoldierController::Kill() {
  _look->Kill();
  _moveController->Kill();
  UpdateSpeedMultiplier(1);
}

void SoldierController::BlockMoveController(MoveBlocker who, bool block) {
  const auto bit = static_cast<uint8_t>(1 << static_cast<int>(who));
  // Each blocker has its own bit, so movement stays blocked until the last one lets go. The mask
  // has eight bits, so a MoveBlocker value must be from 0 to 7.
  SetMoveBlockers(block ? _moveBlockers | bit : _moveBlockers & ~bit);
}

void SoldierController::SetMoveBlockers(int blockers) {
  const bool wasBlocked = std::exchange(_moveBlockers, static_cast<uint8_t>(blockers)) != 0;
  // Calls the move controller only when the mask changes between zero and non-zero. With bits 0
  // and 2 set the mask is 5; releasing bit 0 leaves 4 and calls nothing.
  if (wasBlocked != (blockers != 0)) _moveController->Block(blockers != 0);
}

void SoldierController::SetSoldierCamerasEnabled(bool wpnCamera, bool mainCamera) {
  WeaponCamera()->Owner().SetActive(wpnCamera);
  MainCamera()->Owner().SetActive(mainCamera);
}

void SoldierController::CustomUpdate() {
  UpdateStance();
  _look->CustomUpdateAutoAim();
  Move();
  if (Configuration::ENABLE_SIM_TICK) {
    _remoteControlSender.SendMove(_battle->Requests(), *this);
  } else {
    _remoteControlSender.SendTransform_OLD(_battle->Requests(), *this);
  }
  _look->CustomUpdateCameraView();
}

// Sets the motion flags for crouching and walking. Uses this frame's input, so that the first step already has full
// speed.
void SoldierController::UpdateStance() {
  const IBattleInputController* const input = InputCtrl();
  const bool moves = input && input->MoveInputVector() != Vec2{} && _moveController->IsEnabled();
  const PlayerMotionState& state = _localPlayer->MotionState();
  // Crouch is set before walk because the next line reads it.
  _localPlayer->SetPlayerMotionState(MotionStateType::CROUCH, input && input->IsCrouchPressed());
  _localPlayer->SetPlayerMotionState(MotionStateType::WALK, !moves || state.Crouch || state.Aim);
}

void SoldierController::Move() {
  const PlayerMotionState& state = _localPlayer->MotionState();
  const BattleWeapon* const weapon = _localPlayer->WeaponController()->CurrentWeapon();
  _moveController->UpdateFunction(state, weapon ? weapon->SpeedValue : 1);
  // Crouch can be set here only if UpdateStance found an input controller in this frame, so Move
  // must run after it. The crouch flag itself follows the changed input in the next UpdateStance.
  if (_moveController->IsRunning() && state.Crouch && DoesRunningEndCrouch()) InputCtrl()->SetIsCrouchPressed(false);

  _localPlayer->SetPlayerMotionState(MotionStateType::AIR, _moveController->InAir());
  if (_localPlayer->SetInAirLocal(_moveController->InAirLocal())) _look->Land(state.InAirLocal);
  _localPlayer->SetPlayerMotionState(MotionStateType::MOVE, _moveController->IsMoving());
}

bool SoldierController::IsRunning() const {
  return _moveController->IsRunning();
}

bool SoldierController::IsSprinting() const {
  return _moveController->IsSprinting();
}

const std::string& SoldierController::ColliderTag() const {
  return _moveController->ColliderTag();
}

Vec3 SoldierController::CalculatorPosition() const {
  return _moveController->GetPosition();
}

Vec3 SoldierController::Orientation() const {
  // x is the normalised pitch and y the yaw in degrees. A pitch of -45 gives -45 / 180 + 0.5 =
  // 0.25.
  return {NormalisedPitch(_look->Y()), _localPlayer->Body().LocalEulerAngles().y, 0};
}

void SoldierController::SetOrientation(const Vec3& yawAndPitch) {
  _localPlayer->Body().SetLocalEulerAngles({0, yawAndPitch.x, 0});
}

void SoldierController::OnDoubleTapJump() {
  _moveController->OnDoubleTapJump();
}
