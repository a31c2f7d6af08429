#include "game/battle/weapons/ColdWeapon.h"

#include "game/battle/weapons/calculators/ColdWeaponCalculator.h"

std::unique_ptr<WeaponCalculator> ColdWeapon::CreateCalculator(const Recipe& recipe) {
  return std::make_unique<ColdWeaponCalculator>(*this, recipe.owner, recipe.battle);
}

ColdWeaponCalculator& ColdWeapon::StrikeCalculator() const {
  return static_cast<ColdWeaponCalculator&>(Calculator());
}

void ColdWeapon::LaunchLogic() {
  StrikeCalculator().Launch(0);
}

void ColdWeapon::LaunchQuickShotLogic() {
  StrikeCalculator().Launch(ColdWeaponCalculator::ADDITIONAL_VALUE_FOR_QUICK_SHOT_SHOT_DUR_MSEC);
}

std::optional<Shot> ColdWeapon::Strike() {
  return StrikeCalculator().Strike();
}

void ColdWeapon::ResetState() {
  StrikeCalculator().ResetState();
}

float ColdWeapon::GetProgress() const {
  return 1 - StrikeCalculator().GetShotTime() / static_cast<float>(ShotDurMSec);
}

bool ColdWeapon::CanFire() {
  return StrikeCalculator().CanFire();
}
