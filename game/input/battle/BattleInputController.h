#pragma once

#include "game/core/config/Option.h"
#include "game/input/battle/BaseBattleInputController.h"

// Turns the actions of a battle's controls into commands to the local player, and switches to the action map of a
// killstreak or popup while one is active.
class BattleInputController : public BaseBattleInputController {
 public:
  // The controller of the current battle; null outside a battle. Popups need it only to handle keys of their own,
  // because the events of PopupInfoV2 switch the action maps.
  static inline engine::Ref<IBattleInputUIController> CurrentInputCtrlForUI;

  static BattleInputController& CreateController(IControlledFighter& localPlayer, IControlledBattle& battle);
  void Clean() override;
  bool IsJumpPressed() const override;

  // --- handlers of the actions, in BattleInputActions.cpp
  void OnFirePressed() override;
  void OnFireReleased() override;
  void OnHipFirePressed() override;
  void OnHipFireReleased() override;
  void OnZoomPressed() override;
  void OnZoomReleased() override;
  void OnZoomCanceled() override { _localPlayer->CancelZoom(); }
  void OnZoomCanceled_DebugForced() override { _localPlayer->CancelZoom(); }
  void OnReloadInspectPerformed() override;
  void OnQuickShotPerformed() override;

  void OnCrouchPerformed() override;
  void OnJumpPressed() override;
  void OnJumpReleased() override { SetIsJumpPressed(false); }
  void OnSprintStarted() override { SetIsSprintPressed(true); }
  void OnSprintCanceled() override { SetIsSprintPressed(false); }

  void OnNextWeaponPerformed() override { ChangeToNextWeapon(); }
  void OnPrevWeaponPerformed() override { ChangeToPrevWeapon(); }
  void OnNextMainWeaponPerformed() override;
  void OnWeapon_1_Performed() override { ChooseWeapon(1); }
  void OnWeapon_2_Performed() override { ChooseWeapon(2); }
  void OnWeapon_3_Performed() override;
  void OnWeapon_4_Performed() override { ChooseWeapon(4); }
  void OnWeapon_5_Performed() override { ChooseWeapon(5); }
  void OnWeapon_6_Performed() override { ChooseWeapon(6); }
  void OnDropWeaponPerformed() override { _localPlayer->DropCurrentWeapon(); }
  void OnPickDroppedPerformed() override { _localPlayer->PickDroppedWeapon(_currentDroppedWeapon.Get()); }

  void OnExplosionGrenadeStarted() override { SwingExplosiveGrenade(); }
  void OnExplosionGrenadePerformed() override;
  void OnExplosionGrenadeCanceled() override;
  void OnTacticalGrenadeStarted() override;
  void OnTacticalGrenadeCanceled() override;
  void OnBoosterPerformed() override { _localPlayer->LaunchBooster(); }
  void OnKillstreak_1_Performed() override { _localPlayer->LaunchKillStreak(0); }
  void OnKillstreak_2_Performed() override { _localPlayer->LaunchKillStreak(1); }
  void OnKillstreak_1_InterruptionPerformed() override { _battle->TryFinishKillstreak(0); }
  void OnKillstreak_2_InterruptionPerformed() override { _battle->TryFinishKillstreak(1); }
  void OnPlaceBattleUnitPerformed() override { _localPlayer->TryPlaceBattleUnit(); }

  void OnDropBombPerformed() override { SendBombRequest(BombRequest::DropBomb, BombRequest::DropBomb); }
  void OnPlaceBombPressed() override;
  void OnPlaceBombReleased() override;

  void OnShopActionPerformed(ShopAction action) override { OnShopActionEvent(action); }
  void SetIsShopOpen(bool isOpen) override;

  void OnShowTabScorePopupPerformed() override { _battle->ShowTabScorePopup(); }
  void OnShowGameMenuPopupPerformed() override;
  void OnShowChatPopupPerformed() override { _battle->ShowChatPopup(); }

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<BattleInputController>& is);

 protected:
  friend class BaseBattleInputController;
  void Init(IControlledFighter& localPlayer, IControlledBattle& battle);
  void CreateInputActionWrappers() override;
  UI_BaseInputActionWrapper& WrapperForPopup(PopupType pt) override;
  void OnPlayerKilled() override;

 private:
  void OnKillstreakHasBeenLaunched(KillStreakType type);
  void OnKillstreakLaunchingHasBeenInterrupted(KillStreakType type);
  void OnKillstreakHasBeenActivated(KillStreakType type);
  void OnKillstreakHasBeenFinished(KillStreakType type);
  void OptionsManager_OnOptionChanged(OptionFieldType field, const OptionValue& oldValue);

  void ChooseWeapon(int slot);
  void OnGrenadeButtonCanceled(GrenadeSlotType slot);
  void SendBombRequest(BombRequest ofTerror, BombRequest ofOthers);
  void OnWeaponSwitchingHasBeenStarted(const ControlledWeapon& weapon);
  void OnWeaponReloadingFinished();
  void OnFoundDroppedWeapon(engine::Component* dropped);

  // Starts or ends zooming and aiming together. A busy fighter cannot zoom. If the aim button is still held when he
  // is free again, HoldZoomingUpdaterRoutine starts the zoom.
  void SetZoomAndAim(bool isOn);
  void OnZoomOptionChanged(OptionFieldType field);
  void StartHoldZoomingUpdaterRoutine();
  engine::Routine HoldZoomingUpdaterRoutine();
  void TryToSyncZoomValueWithAimBtnPressedFlag();

  std::map<KillStreakType, engine::Ref<BaseInputActionWrapper>> _killstreakWrappers;
  engine::Ref<BaseInputActionWrapper> _shopWrapper;
  engine::Ref<UI_BaseInputActionWrapper> _ui_TabScoresPopup, _ui_RespawnPopup, _ui_ChatPopup;

  int _jumpFrame = -1;    // the frame in which the jump button was last pressed
  int _prevMainSlot = 1;  // slot (from 1) of the last weapon that was neither a knife nor lent by a killstreak
  engine::Ref<engine::Component> _currentDroppedWeapon;
  bool _isFireBtnPressed = false, _isHipFireBtnPressed = false;
  bool _isAimBtnPressed = false;
  // Whether the fighter was busy at the last check of HoldZoomingUpdaterRoutine.
  bool _isBusy = false;
  WeaponState _wpnCurrMode = WeaponState::None;
  engine::RoutineHandle _holdZoomingUpdaterRoutine;
};
