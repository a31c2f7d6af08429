/*
 * Adapts the general shot logic to a fighter whose whole figure shows each shot, reload of the
 * bolt and weapon change. Fire and StopFire share two flags that hold back the first shot of a
 * sniper rifle or shotgun, so that aim assistance can act first. An empty weapon is either
 * replaced or reloaded, depending on its reserve, its kind and the player's options. Shots
 * themselves are still made by the base class.
 */
#include "game/battle/players/topdown/TopDownLocalPlayerShotController.h"

#include "engine/base/Log.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IHands.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/contracts/PlayerMotionState.h"
#include "game/battle/hands/figure/FigureHands.h"
#include "game/battle/units/killstreaks/BattleKillstreakBase.h"
#include "game/core/config/OptionsManager.h"

using namespace engine;
using enum WeaponType;

TopDownLocalPlayerShotController::TopDownLocalPlayerShotController(IBattle& battle, IHands& hands, FigureHands& figure)
    : ShotController(battle, hands), _figure(&figure) {}

// --- Rules that depend on the kind of body

bool TopDownLocalPlayerShotController::AreHandsFull() const {
  // While this is true, Fire does nothing and StopFire drops a first shot that is still waiting.
  return IsBoosterOrGrenadeBusy() || IsBusyByColdWpnCtrl() || Hands().IsInProcessorChanging();
}

float TopDownLocalPlayerShotController::CrosshairSize(const BattleWeapon& weapon, PlayerMotionState motion) const {
  constexpr float kUnitsPerDegree = 50;
  // Being in the air widens the crosshair like walking does. `motion` is a copy, so the caller's
  // state is unchanged. A spread of 2 degrees gives a size of 100.
  motion.Move |= motion.InAirLocal;
  return SpreadAngle(weapon, motion) * kUnitsPerDegree;
}

bool TopDownLocalPlayerShotController::LeavesNoHandFree(const BattleKillstreakBase& killstreak) const {
  return killstreak.IsWeapon();
}

void TopDownLocalPlayerShotController::ReplaceEmptyWeapon(const BattleWeapon& weapon) {
  // Without a reserve there is nothing to reload, so the next weapon is taken. A killstreak weapon
  // stays in hand, unless it was picked up after being dropped. With a reserve, reloading is the
  // fallback when the option is off or the automatic change fails.
  if (weapon.AmmoReserve < 1) {
    if (!weapon.IsKillstreakWeapon() || weapon.IsPickedDroppedWeapon) ProcessChangeToNextWeapon();
  } else if (!OptionsManager::AutoSwitchWeapon() || !ProcessWeaponAutoChange(weapon)) {
    TryToStartReloading();
  }
}

// If the empty weapon is an automatic main weapon, switches to the second slot, because that is faster than reloading.
bool TopDownLocalPlayerShotController::ProcessWeaponAutoChange(const BattleWeapon& weapon) {
  const bool isFast = weapon.Type == MACHINE_GUN || weapon.Type == GATLING_GUN || weapon.Type == SUB_MACHINE_GUN;
  // The order matters: SwitchAutomatically comes last, because it acts, and the tests before it
  // only ask. Slot indices start at 0, so index 1 is the second slot.
  return isFast && weapon.SlotIndex == 0 && Player().WeaponController()->HasWeaponWithAmmo(true) &&
         SwitchAutomatically(SlotNumberOf(1));
}

bool TopDownLocalPlayerShotController::ChangeWeapon(SlotNumber slot, bool forceChange) {
  const BattleWeapon* const current = CurrentWeapon();
  const BattleWeapon* const target = Player().WeaponController()->Item(SlotIndexOf(slot));
  const bool isSame = current && target && target->SlotIndex == current->SlotIndex;
  // Choosing the slot already in hand is refused only for ordinary weapons. Killstreak weapons and
  // picked-up ones pass, since the weapon in a slot can change while its index stays the same.
  if (isSame && !current->IsKillstreakWeapon() && !target->IsKillstreakWeapon() && !target->IsPickedDroppedWeapon &&
      !target->IsPickedWeapon) {
    Log::Info("[TopDownLocalPlayerShotController.ChangeWeapon] Switch on weapon with same slot {0} is not allowed",
              current->SlotIndex);
    return false;
  }
  return ShotController::ChangeWeapon(slot, forceChange);
}

// --- Shots

void TopDownLocalPlayerShotController::Fire(BattleWeapon& weapon) {
  if (AreHandsFull()) return;
  const bool isAimedFirst = weapon.Type == SNIPER_RIFLE || weapon.Type == SHOT_GUN;
  // The exchange sets the waiting flag and returns its old value. The first call therefore only
  // resets the auto-aim and returns; the second finds the flag set and goes on to fire.
  if (isAimedFirst && _isFirstShot && !std::exchange(_isWaitingForFirstShot, true)) {
    return Soldier().ResetLookAutoAimProperties();
  }
  _isFirstShot = false;
  ShotController::Fire(weapon);
}

// Ends the burst. A click that ends before the first shot still fires, unless the hands are busy.
void TopDownLocalPlayerShotController::StopFire(BattleWeapon& weapon) {
  // Fire sees the waiting flag and shoots at once. It also clears `_isFirstShot`, so the next call
  // of StopFire takes the path below and ends the burst.
  if (_isFirstShot && _isWaitingForFirstShot && !AreHandsFull()) return Fire(weapon);
  _isFirstShot = true;
  _isWaitingForFirstShot = false;
  ShotController::StopFire(weapon);
}

void TopDownLocalPlayerShotController::ShowShot(const BattleWeapon& weapon) {
  ShotController::ShowShot(weapon);
  _figure->Shoot(weapon);
  NotifyShotProcessor();
}

void TopDownLocalPlayerShotController::WorkBolt(BattleWeapon& weapon) {
  // The duration is converted to seconds: 1200 ms becomes 1.2. Completion is reported right after
  // the figure is told, without a callback from it.
  _figure->WorkBolt(static_cast<float>(weapon.BoltReloadDurMSec) * 0.001f);
  OnBoltComplete();
}
