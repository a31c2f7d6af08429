#include "game/input/battle/BattleInputControllerTutorial.h"

#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "game/input/actions/PlayerInputActions.h"
#include "game/profile/items/Grenade.h"

using namespace engine;
using TutorialInput = BattleInputControllerTutorial;
using Step = TutorialStepKind;

ENGINE_DESCRIBE(BattleInputControllerTutorial) {
  is.Base<BaseBattleInputController>();
}

TutorialInput& TutorialInput::CreateController(IControlledFighter& localPlayer, IControlledBattle& battle) {
  return Create<TutorialInput>(localPlayer, battle);
}

void TutorialInput::Init(IControlledFighter& localPlayer, IControlledBattle& battle) {
  const DeviceFacts& device = Device();
  Log::Info(
      "[BattleInputControllerTutorial.Init] deviceModel={0}, deviceName={1}, deviceType={2}, operatingSystem={3}, "
      "operatingSystemFamily={4}",
      device.model, device.name, device.type, device.operatingSystem, device.operatingSystemFamily);
  BaseBattleInputController::Init(localPlayer, battle);
  battle.OnKillstreakLaunchingHasBeenInterruptedEvent.Add(this,
                                                          &TutorialInput::OnKillstreakLaunchingHasBeenInterrupted);
  battle.OnKillstreakHasBeenActivatedEvent.Add(this, &TutorialInput::OnKillstreakHasBeenActivated);
  battle.OnKillstreakHasBeenFinishedEvent.Add(this, &TutorialInput::OnKillstreakHasBeenFinished);
  SkipEnterBattlePopup();
  CurrentInputCtrlForUI = this;
}

void TutorialInput::Clean() {
  BaseBattleInputController::Clean();
  if (CurrentInputCtrlForUI == this) CurrentInputCtrlForUI = nullptr;
}

void TutorialInput::CreateInputActionWrappers() {
  PlayerInputActions& maps = *_playerInputActions;
  _usualInputActionsWrapper = AddWrapper<Player_InputActionWrapper>(maps.Player_Tutorial, *this);
  _rocketLauncherWrapper = AddWrapper<Player_InputActionWrapper>(maps.Player_Killstreak_RocketLauncher, *this);
}

void TutorialInput::SetCurrentPlayerActionMap(BaseInputActionWrapper& wrapper) {
  if (_curInputActionsWrapper) _curInputActionsWrapper->Disable();
  Log::Info("[BattleInputControllerTutorial.SetCurrentPlayerActionMap {0}] prev={1}", wrapper.Name(),
            _curInputActionsWrapper ? _curInputActionsWrapper->Name() : "");
  BaseBattleInputController::SetCurrentPlayerActionMap(wrapper);
  if (!wrapper.Enabled()) return;
  Log::Info("[BattleInputControllerTutorial.SetCurrentPlayerActionMap] {0} has been enabled!", wrapper.Name());
}

void TutorialInput::ReadValues() {
  BaseBattleInputController::ReadValues();
  if (IsAt(Step::Overlook)) _moveInputVector = {};
}

void TutorialInput::OnKillstreakLaunchingHasBeenInterrupted(KillStreakType type) {
  if (IsPlaced(type)) SetCurrentPlayerActionMap(*_usualInputActionsWrapper);
}

void TutorialInput::OnKillstreakHasBeenActivated(KillStreakType type) {
  if (IsPlaced(type)) SetCurrentPlayerActionMap(*_usualInputActionsWrapper);
  if (type == KillStreakType::RocketLauncher) SetCurrentPlayerActionMap(*_rocketLauncherWrapper);
}

void TutorialInput::OnKillstreakHasBeenFinished(KillStreakType type) {
  if (IsCarried(type)) SetCurrentPlayerActionMap(*_usualInputActionsWrapper);
}

void TutorialInput::OnExplosionGrenadeStarted() {
  if (IsAt(Step::Grenade)) SwingExplosiveGrenade();
}

void TutorialInput::OnExplosionGrenadeCanceled() {
  // Finish the throw even after the step has ended, because the player may still hold the grenade.
  _localPlayer->TryFinishLaunchGrenadeSwing(GrenadeSlotType::Explosive);
}

void TutorialInput::OnKillstreak_1_Performed() {
  if (IsAt(Step::LaunchRocketLauncherKillstreak)) _localPlayer->LaunchKillStreak(0);
}

void TutorialInput::OnNextWeaponPerformed() {
  if (IsAt(Step::ChangeWeapon)) ChangeToNextWeapon();
}

void TutorialInput::OnNextMainWeaponPerformed() {
  if (!IsAt(Step::ChangeWeapon) || _localPlayer->IsDead()) return;
  if (const auto weapon = _localPlayer->CurrentWeapon()) _localPlayer->ChangeWeapon(weapon->SlotIndex == 0 ? 2 : 1);
}

void TutorialInput::OnWeapon_2_Performed() {
  if (IsAt(Step::ChangeWeapon)) _localPlayer->ChangeWeapon(2);
}

// Whether the current step allows firing. Includes the steps in which the weapon fires automatically, because a mouse
// button without effect would seem broken.
bool TutorialInput::MayFire() const {
  return IsAt(Step::ShotWithMainWeapon) || IsAt(Step::ChangeWeapon) || IsAt(Step::ShotWithRocketLauncher);
}

void TutorialInput::OnFirePressed() {
  if (MayFire()) _localPlayer->OnFirstShotButtonInputStart();
}

void TutorialInput::OnHipFirePressed() {
  if (MayFire()) _localPlayer->OnSecondShotButtonInputStart();
}
