#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "game/input/actions/IInputActionsHandler.h"

class UI_BaseInputActionWrapper;
enum class PopupType : int32_t;
namespace engine {
class Component;
}

// The state of the player's controls, which the local fighter and the HUD read.
class IBattleInputController {
 public:
  virtual ~IBattleInputController() = default;

  // x: right, y: forward. Clamp its length: the on-screen stick's vector is far longer than 1.
  virtual engine::Vec2 MoveInputVector() const = 0;
  // The turn in this frame in degrees, with the player's options applied. x: right, y: down; a fighter's look
  // controller halves y.
  virtual engine::Vec2 LookInputVector() const = 0;
  virtual bool IsCrouchPressed() const = 0;  // each press of the button changes the value
  virtual void SetIsCrouchPressed(bool isPressed) = 0;
  virtual bool IsJumpPressed() const = 0;
  virtual void SetIsJumpPressed(bool isPressed) = 0;
  virtual bool IsSprintPressed() const = 0;
  virtual bool IsPlantingDiffusingBtnPressed() const = 0;
  virtual bool IsGamepadInUse() const { return false; }

  // The battle calls CustomUpdate once per frame while it is running, and Clean when it ends.
  virtual void CustomUpdate() = 0;
  virtual void Clean() = 0;

  // Call it when the list of the battle's shop opens or closes. The list uses keys that otherwise select weapons and
  // killstreaks.
  virtual void SetIsShopOpen(bool /*isOpen*/) {}
  engine::Event<ShopAction> OnShopActionEvent;

  engine::Event<bool> OnCrouchStateChangedEvent, OnSprintStateChangedEvent;
  engine::Event<engine::Component*> OnFoundDroppedWeaponEvent;  // null: no weapon is within reach
};

// Also switches the action maps for popups. While a popup is open, the player's action maps are disabled and the cursor
// is free. The changes are queued: each CustomUpdate applies one, in the order of the calls.
class IBattleInputUIController : public IBattleInputController {
 public:
  virtual UI_BaseInputActionWrapper& EnableUIActionMapForPopup(int popupInstanceID, PopupType pt) = 0;
  virtual void DisableUIActionMapForPopup(int popupInstanceID, PopupType pt) = 0;
};
