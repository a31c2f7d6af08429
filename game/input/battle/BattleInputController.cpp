#include "game/input/battle/BattleInputController.h"

#include "game/core/config/OptionsManager.h"
#include "game/input/actions/PlayerInputActions.h"
#include "game/uikit/PopupInfoV2.h"

using namespace engine;
using FighterInput = BattleInputController;

ENGINE_DESCRIBE(BattleInputController) {
  is.Base<BaseBattleInputController>();
}

FighterInput& FighterInput::CreateController(IControlledFighter& localPlayer, IControlledBattle& battle) {
  return Create<FighterInput>(localPlayer, battle);
}

void FighterInput::Init(IControlledFighter& localPlayer, IControlledBattle& battle) {
  BaseBattleInputController::Init(localPlayer, battle);
  localPlayer.OnWeaponReloadingFinishedEvent.Add(this, &FighterInput::OnWeaponReloadingFinished);
  localPlayer.OnWeaponSwitchingHasBeenStartedEvent.Add(this, &FighterInput::OnWeaponSwitchingHasBeenStarted);
  battle.OnFoundDroppedWeaponEvent.Add(this, &FighterInput::OnFoundDroppedWeapon);
  battle.OnKillstreakHasBeenLaunchedEvent.Add(this, &FighterInput::OnKillstreakHasBeenLaunched);
  battle.OnKillstreakLaunchingHasBeenInterruptedEvent.Add(this, &FighterInput::OnKillstreakLaunchingHasBeenInterrupted);
  battle.OnKillstreakHasBeenActivatedEvent.Add(this, &FighterInput::OnKillstreakHasBeenActivated);
  battle.OnKillstreakHasBeenFinishedEvent.Add(this, &FighterInput::OnKillstreakHasBeenFinished);
  OptionsManager::OnOptionChanged.Add(this, &FighterInput::OptionsManager_OnOptionChanged);
  if (IsActiveAndEnabled()) StartHoldZoomingUpdaterRoutine();

  CurrentInputCtrlForUI = this;
  PopupInfoV2::OnInputActionMapWanted.Add(this,
                                          [this](int id, PopupType type) { EnableUIActionMapForPopup(id, type); });
  PopupInfoV2::OnInputActionMapReleased.Add(this, &FighterInput::DisableUIActionMapForPopup);
}

void FighterInput::OnEnable() {
  if (_playerInputActions) StartHoldZoomingUpdaterRoutine();
}

void FighterInput::Clean() {
  BaseBattleInputController::Clean();
  _holdZoomingUpdaterRoutine.Stop();
  if (_localPlayer) {
    _localPlayer->OnWeaponReloadingFinishedEvent.RemoveReceiver(*this);
    _localPlayer->OnWeaponSwitchingHasBeenStartedEvent.RemoveReceiver(*this);
  }
  OptionsManager::OnOptionChanged.RemoveReceiver(*this);
  PopupInfoV2::OnInputActionMapWanted.RemoveReceiver(*this);
  PopupInfoV2::OnInputActionMapReleased.RemoveReceiver(*this);
  if (CurrentInputCtrlForUI == this) CurrentInputCtrlForUI = nullptr;
}

void FighterInput::CreateInputActionWrappers() {
  PlayerInputActions& maps = *_playerInputActions;
  const auto wrap = [this](InputActionMap& map) { return AddWrapper<Player_InputActionWrapper>(map, *this); };
  _usualInputActionsWrapper = wrap(maps.Player);
  _shopWrapper = wrap(maps.Player_Shop);
  _killstreakWrappers = {{KillStreakType::Turret, wrap(maps.Player_Killstreak_Turret)},
                         {KillStreakType::Juggernaut, wrap(maps.Player_Killstreak_Juggernaut)},
                         {KillStreakType::RocketLauncher, wrap(maps.Player_Killstreak_RocketLauncher)},
                         {KillStreakType::Shield, wrap(maps.Player_Killstreak_Shield)},
                         {KillStreakType::Flamer, wrap(maps.Player_Killstreak_Flamer)},
                         {KillStreakType::Wall, wrap(maps.Player_Killstreak_Wall)},
                         {KillStreakType::EnergyShield, wrap(maps.Player_Killstreak_EnergyShield)},
                         {KillStreakType::MGPlane, wrap(maps.Player_Killstreak_MGPlane)}};
  _ui_TabScoresPopup = AddWrapper<UI_TabScoresPopup_InputActionWrapper>(maps.UI_TabScoresPopup);
  _ui_RespawnPopup = AddWrapper<UI_RespawnPopup_InputActionWrapper>(maps.UI_RespawnPopup);
  _ui_ChatPopup = AddWrapper<UI_ChatPopup_InputActionWrapper>(maps.UI_ChatPopup);
}

UI_BaseInputActionWrapper& FighterInput::WrapperForPopup(PopupType pt) {
  if (IsRespawnPopup(pt)) return *_ui_RespawnPopup;
  switch (pt) {
    case PopupType::TMTabScorePopup:
    case PopupType::DMTabScorePopup:
    case PopupType::GGTabScorePopup:
      return *_ui_TabScoresPopup;
    case PopupType::ChatPopup:
      return *_ui_ChatPopup;
    default:
      return BaseBattleInputController::WrapperForPopup(pt);
  }
}

void FighterInput::OnKillstreakHasBeenLaunched(KillStreakType type) {
  if (IsPlaced(type)) SetCurrentPlayerActionMap(*_killstreakWrappers.at(type));
}

void FighterInput::OnKillstreakLaunchingHasBeenInterrupted(KillStreakType type) {
  if (IsPlaced(type)) SetCurrentPlayerActionMap(*_usualInputActionsWrapper);
}

void FighterInput::OnKillstreakHasBeenActivated(KillStreakType type) {
  if (IsPlaced(type)) SetCurrentPlayerActionMap(*_usualInputActionsWrapper);
  if (IsCarried(type)) SetCurrentPlayerActionMap(*_killstreakWrappers.at(type));
  // The juggernaut's action map has no crouch button, so a player who crouches could not stand up again.
  if (type == KillStreakType::Juggernaut) SetIsCrouchPressed(false);
}

void FighterInput::OnKillstreakHasBeenFinished(KillStreakType type) {
  // If the player already uses another killstreak, its action map must stay enabled.
  if (IsCarried(type) && _curInputActionsWrapper == _killstreakWrappers.at(type)) {
    SetCurrentPlayerActionMap(*_usualInputActionsWrapper);
  }
}

void FighterInput::SetIsShopOpen(bool isOpen) {
  const bool wasOpen = _curInputActionsWrapper && _curInputActionsWrapper == _shopWrapper;
  if (!_isCleaned && isOpen != wasOpen) SetCurrentPlayerActionMap(isOpen ? *_shopWrapper : *_usualInputActionsWrapper);
}

void FighterInput::OnPlayerKilled() {
  BaseBattleInputController::OnPlayerKilled();
  _isAimBtnPressed = _isBusy = false;
  _localPlayer->SetIsAiming(false);
}

void FighterInput::OptionsManager_OnOptionChanged(OptionFieldType field, const OptionValue&) {
  using enum OptionFieldType;
  const bool isInversion = field == InvertX || field == InvertY;
  if (field == GamepadDeadzone) UpdateMovingGamepadProcessorsValues();
  if (isInversion || field == GamepadDeadzone || field == GamepadRStickSens) UpdateLookingGamepadProcessorsValues();
  if (isInversion || field == MouseSens) UpdateLookingMouseProcessorsValues();
  if (field == ZoomMode || field == AutoShooting || field == AimShooting) OnZoomOptionChanged(field);
}
