/*
 * Runs a bot's melee attacks by joining the base class's request and hit logic to the controller
 * of the bot's body, which plays the motion. A launch goes through the base's LaunchOn or
 * LaunchQuickShotOn, whose animation event later makes the hit and ends in OnAttackSent. Quick
 * attacks are also spaced out in time.
 */
#include "game/battle/hands/knife/BotColdWeaponController.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/battle/contracts/IThirdLookBattlePlayer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/hands/knife/ThirdlLookColdWeaponController.h"
#include "game/battle/weapons/ColdWeapon.h"
#include "game/battle/world/BattleEffectsManager.h"

using namespace engine;

BotColdWeaponController::BotColdWeaponController(IThirdLookBattlePlayer& bot, Trigger& trigger,
                                                 IBattleRequests& requests)
    : StrikingColdWeaponController(bot, requests),
      _bot(&bot),
      _trigger(trigger),
      _bodyController(dynamic_cast<ThirdlLookColdWeaponController*>(bot.ColdWeaponController())) {}

// Units derived from BattleUnitViewBase are judged by their unit type alone; the combat unit type
// decides only for the others.
bool BotColdWeaponController::CanDoQuickShotToCombatUnit(const BaseCombatUnit& combatUnit) const {
  const CombatUnitType type = combatUnit.CombatUnitType();
  if (const auto* const unit = dynamic_cast<const BattleUnitViewBase*>(&combatUnit)) {
    using enum BattleUnitType;
    return unit->UnitType == Dog || unit->UnitType == Shield || unit->UnitType == EnergyShield;
  }
  return type == CombatUnitType::LocalPlayer || type == CombatUnitType::ThirdLookPlayer;
}

bool BotColdWeaponController::TryLaunchColdWeaponForQuickShot() {
  // If a quick attack was accepted at 10 s, tries at 11.9 s fail and one at 12 s may pass. The
  // field starts at -2, so the first attack needs no wait.
  if (Time::Now() - _lastTimeBotMakeQuickShot < MIN_DELAY_BEFORE_QUICK_SHOTS_SEC) return false;
  if (!StrikingColdWeaponController::TryLaunchColdWeaponForQuickShot()) return false;
  // Stored only once the base has sent the request, so a refused try does not delay the next one.
  _lastTimeBotMakeQuickShot = Time::Now();
  return true;
}

void BotColdWeaponController::LaunchColdWeapon() {
  LaunchOn(*_bodyController);
}

void BotColdWeaponController::LaunchColdWeaponQuickShot() {
  LaunchQuickShotOn(*_bodyController);
}

void BotColdWeaponController::OnAttackSent(const Shot& shot, ColdWeapon& knife, bool isQuickShot) {
  if (!isQuickShot) BattleEffectsManager::Instance().ThirdLookShotEffect(shot, *_bot, knife.Type, nullptr);
}
