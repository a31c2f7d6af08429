#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "game/input/actions/IInputActionsHandler.h"

class UI_BaseInputActionWrapper;
enum class PopupType : int32_t;
namespace engine {
class Component;
}

// What the player's hands do, for his fighter and his display.
class IBattleInputController {
 public:
  virtual ~IBattleInputController() = default;

  // Right and forward. A direction: the on-screen stick's is far longer than 1.
  virtual engine::Vec2 MoveInputVector() const = 0;
  // Degrees in this frame, right and down, with the player's options applied.
  virtual engine::Vec2 LookInputVector() const = 0;
  virtual bool IsCrouchPressed() const = 0;  // a press turns it on or off
  virtual void SetIsCrouchPressed(bool isPressed) = 0;
  virtual bool IsJumpPressed() const = 0;
  virtual void SetIsJumpPressed(bool isPressed) = 0;
  virtual bool IsSprintPressed() const = 0;
  virtual bool IsPlantingDiffusingBtnPressed() const = 0;

  // The battle calls it once a frame while it is played, and Clean at its end.
  virtual void CustomUpdate() = 0;
  virtual void Clean() = 0;

  // While the list of a battle's shop is open, it has keys that are his weapons' and killstreaks' else.
  virtual void SetIsShopOpen(bool /*isOpen*/) {}
  engine::Event<ShopAction> OnShopActionEvent;

  engine::Event<bool> OnCrouchStateChangedEvent, OnSprintStateChangedEvent;
  engine::Event<engine::Component*> OnFoundDroppedWeaponEvent;  // null: none is within reach
};

// The same for popups. While one has its map, the player's maps rest and the cursor is free. Changes are made in the
// order of the calls, one in each CustomUpdate.
class IBattleInputUIController : public IBattleInputController {
 public:
  virtual UI_BaseInputActionWrapper& EnableUIActionMapForPopup(int popupInstanceID, PopupType pt) = 0;
  virtual void DisableUIActionMapForPopup(int popupInstanceID, PopupType pt) = 0;
};
