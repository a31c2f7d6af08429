/*
 * Declares what a battle can be told about the player's input, as callbacks that an implementer
 * overrides selectively. Ordinary actions reach their methods through tables of action, phase and
 * method, while shop actions share one method with the action as its argument. The spectator
 * interface adds four callbacks, which its implementers must provide.
 */
#pragma once

#include "engine/base/Enum.h"

// Actions of the battle's shop, named as in the action map. Rows count from 1.
ENGINE_ENUM(ShopAction, uint8_t, Shop, ShopRow_1, ShopRow_2, ShopRow_3, ShopRow_4, ShopRow_5, ShopRow_6, ShopRow_7,
            ShopRow_8, ShopRow_9, ShopBack, ShopUp, ShopDown, ShopChoose);

// Receives the input actions of a battle. The tables in InputActionWrappers.cpp assign a method to each action and
// phase. By default, the methods do nothing.
class IInputActionsHandler {
 public:
  virtual ~IInputActionsHandler() = default;

  virtual void OnExplosionGrenadeStarted() {}
  virtual void OnTacticalGrenadeStarted() {}
  virtual void OnExplosionGrenadeCanceled() {}
  virtual void OnTacticalGrenadeCanceled() {}
  virtual void OnExplosionGrenadePerformed() {}
  virtual void OnTacticalGrenadePerformed() {}
  virtual void OnKillstreak_1_Performed() {}
  virtual void OnKillstreak_2_Performed() {}
  // Belongs to an action of its own, InterruptKillstreak_1, and not to the canceled phase of
  // Killstreak_1.
  virtual void OnKillstreak_1_InterruptionPerformed() {}
  virtual void OnKillstreak_2_InterruptionPerformed() {}
  virtual void OnPlaceBattleUnitPerformed() {}
  virtual void OnCrouchPerformed() {}
  // Pressed and Released stand for the phases started and canceled of the same action.
  virtual void OnJumpPressed() {}
  virtual void OnJumpReleased() {}
  virtual void OnDropBombPerformed() {}
  virtual void OnPlaceBombPressed() {}
  virtual void OnPlaceBombReleased() {}
  virtual void OnQuickShotPerformed() {}
  virtual void OnBoosterPerformed() {}
  virtual void OnReloadInspectPerformed() {}
  virtual void OnNextWeaponPerformed() {}
  virtual void OnPrevWeaponPerformed() {}
  virtual void OnNextMainWeaponPerformed() {}
  virtual void OnWeapon_1_Performed() {}
  virtual void OnWeapon_2_Performed() {}
  virtual void OnWeapon_3_Performed() {}
  virtual void OnWeapon_4_Performed() {}
  virtual void OnWeapon_5_Performed() {}
  virtual void OnWeapon_6_Performed() {}
  virtual void OnQuickSwitchWeaponPerformed() {}
  virtual void OnSprintStarted() {}
  virtual void OnSprintCanceled() {}
  virtual void OnDropWeaponPerformed() {}
  virtual void OnShowTabScorePopupPerformed() {}
  virtual void OnShowGameMenuPopupPerformed() {}
  virtual void OnShowChatPopupPerformed() {}
  virtual void OnPickDroppedPerformed() {}
  virtual void OnZoomPressed() {}
  virtual void OnZoomReleased() {}
  // Comes from the separate action CancelZoom, when that is canceled; the end of Zoom itself calls
  // OnZoomReleased.
  virtual void OnZoomCanceled() {}
  virtual void OnFirePressed() {}
  virtual void OnFireReleased() {}
  virtual void OnHipFirePressed() {}
  virtual void OnHipFireReleased() {}
  virtual void OnZoomCanceled_DebugForced() {}
  // Not in the tables: the player's wrapper parses the action name as a ShopAction, so the names
  // of the enum must equal those in the action map.
  virtual void OnShopActionPerformed(ShopAction) {}
};

// The base is virtual, so a class that also inherits IInputActionsHandler by another virtual path
// has only one copy of it.
class IInputActionsHandlerForSpectator : public virtual IInputActionsHandler {
 public:
  virtual void OnNextPlayerPerformed() = 0;
  virtual void OnPrevPlayerPerformed() = 0;
  virtual void OnUnfollowPlayerPerformed() = 0;
  virtual void OnToggleViewTypePerformed() = 0;
};
