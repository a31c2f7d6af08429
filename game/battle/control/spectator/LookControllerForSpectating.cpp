/*
 * Adds up the look input in two target angles and turns the owner towards them in each frame.
 * OnStart takes the angles from the owner's rotation, so that the view does not swing away at
 * first. Init supplies the controller through which the input is read; until then the rotation
 * stays as it is.
 */
#include "game/battle/control/spectator/LookControllerForSpectating.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/render/Camera.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/control/spectator/MoveControllerForSpectator.h"
#include "game/input/battle/IBattleInputController.h"

using namespace engine;

ENGINE_DESCRIBE(LookControllerForSpectating) {
  using L = LookControllerForSpectating;
  is.Fields<&L::_rotationSpeed, &L::_mainCamera, &L::_audioSource>();
}

void LookControllerForSpectating::Init(ISoldierController& soldierCtrl, IBattle&, const ShotAssistSetting&) {
  _soldierController = &soldierCtrl;
}

std::unique_ptr<Texture> LookControllerForSpectating::CaptureView(int, int) {
  return nullptr;
}

// Starts with the orientation in which the battle has placed the spectator.
void LookControllerForSpectating::OnStart() {
  _horizontal = Owner().EulerAngles().y;
  // Makes the pitch a signed angle around 0, so 350 becomes -10.
  _vertical = DeltaAngle(0, Owner().EulerAngles().x);
}

void LookControllerForSpectating::OnFrame() {
  const IBattleInputController* const input = _soldierController ? _soldierController->InputCtrl() : nullptr;
  // Input that arrives during the view from the head is dropped, not stored up, so the angles keep
  // their earlier values.
  if (!input || MoveControllerForSpectator::IsFirstLookViewSimulationEnabled) return;
  _horizontal += input->LookInputVector().x;
  _vertical += input->LookInputVector().y;
  Owner().SetRotation(Lerp(Owner().Rotation(), Quat::Euler(_vertical, _horizontal, 0), _rotationSpeed * Time::Delta()));
}
