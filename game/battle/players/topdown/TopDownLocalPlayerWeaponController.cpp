/*
 * Puts the local player's weapons into the right hand of the visible figure and leaves the
 * animation of each change to FigureHands. A switch first changes the slot in the base controller,
 * then tells the figure which kind of change to show. Models are loaded into the weapon container
 * and shoot from a separate raycast origin.
 */
#include "game/battle/players/topdown/TopDownLocalPlayerWeaponController.h"

#include "engine/base/Log.h"
#include "game/battle/hands/carried/ThirdLookWeaponController.h"
#include "game/battle/hands/carried/WeaponEffectController.h"
#include "game/battle/hands/figure/FigureHands.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

TopDownLocalPlayerWeaponController::TopDownLocalPlayerWeaponController(const ICharacterContainer& body,
                                                                       IShotController& shotController,
                                                                       WeaponEffectController& wpnEffectCtrl,
                                                                       SceneObject& customShotRaycastOrigin,
                                                                       FigureHands& figure)
    : FirstLookWeaponController(*body.RightHandContainer(), shotController),
      _body(body),
      _weaponEffectsCtrl(&wpnEffectCtrl),
      _customShotRaycastOrigin(&customShotRaycastOrigin),
      _figure(&figure) {}

int TopDownLocalPlayerWeaponController::GetWeaponLayer() const {
  return LayersHelper::IGNORE_PHYSICS;
}

// --- Models

BaseWeaponViewController* TopDownLocalPlayerWeaponController::LoadWeapon(const BattleWeapon& weapon) {
  // The loaded model passes through the same step as the weapons of third-person fighters, which
  // attaches it to the hand. The result can be null, and is then returned as it is.
  BaseWeaponViewController* const view = ThirdLookWeaponController::PutInHand(
      PersonModelLoader::LoadWeaponTopDown(weapon.ModelName, weapon.Type, WeaponContainer(), GetWeaponLayer()), _body);
  // Makes shots start at the given point instead of at the weapon model.
  if (view) view->CustomShotRaycastOrigin = _customShotRaycastOrigin;
  return view;
}

void TopDownLocalPlayerWeaponController::InitEffects(AudioSource* audioSource) {
  // Effects need the fighter, so nothing is set up as long as there is none.
  if (Fighter()) _weaponEffectsCtrl->Init(*this, audioSource, *Fighter());
}

// --- Switching

bool TopDownLocalPlayerWeaponController::SwitchWeapon(uint8_t slotIndex, Callback<>) {
  // The base class is named explicitly, so any override in FirstLookWeaponController is passed
  // over. The slot changes before the figure is told, because the code below relies on
  // CurrentWeapon() being the new weapon and PreviousWeapon() the old one.
  if (!BaseWeaponController::SwitchWeapon(slotIndex)) return false;
  // Hands that are taken cannot show a change, so the figure only prepares the weapon. The switch
  // still counts as done.
  if (AreHandsTaken()) {
    _figure->PrepareWeapon();
    return true;
  }
  const auto secondsOf = [](int milliseconds) { return static_cast<float>(milliseconds) * 0.001f; };
  if (const BattleWeapon* const lowered = PreviousWeapon()) {
    // The old weapon sets the time for hiding and the new one the time for showing. 400 ms and 250
    // ms become 0.4 s and 0.25 s.
    _figure->ChangeWeapon(secondsOf(lowered->HidingDurationMSec), secondsOf(CurrentWeapon()->ShowingDurationMSec));
  } else {
    _figure->TakeWeapon();
  }
  return true;
}

void TopDownLocalPlayerWeaponController::HardSwitchWeapon(uint8_t slotIndex) {
  Log::Error("[TDLPWC.HardSwitchWeapon] wpnSlotIndex={0}, wpnToReset={1}, CurrentWeapon={2}", slotIndex,
             Item(slotIndex), CurrentWeapon());
  // Needs both a weapon in hand and one in the slot. If either is missing, or the base switch
  // fails, the figure is left alone.
  if (CurrentWeapon() && Item(slotIndex) && BaseWeaponController::SwitchWeapon(slotIndex))
    _figure->ChangeWeaponAtOnce();
}

int TopDownLocalPlayerWeaponController::SlotToReturnTo() const {
  return FirstUsableSlot();
}
