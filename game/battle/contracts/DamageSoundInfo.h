#pragma once

#include "game/battle/contracts/Combatant.h"

// What a hit means for its victim, by which his voice is chosen. It is made before the damage is taken off.
struct DamageSoundInfo {
  int overallPlayerDamagedPercent = 0;  // of health and armour together, that he has left; below 0 for a mortal hit
  bool isfirstHit = false;              // the victim was unhurt
  bool isHalfIndicatorMark = false;     // the hit takes the victim below a half

  DamageSoundInfo() = default;
  DamageSoundInfo(const Combatant& victim, int damage) {
    const float total = victim.Armor() + victim.Health(), maximum = victim.MaxArmor() + victim.MaxHealth();
    if (maximum <= 0) return;
    isfirstHit = total == maximum;
    overallPlayerDamagedPercent = static_cast<int>((total - static_cast<float>(damage)) * 100 / maximum);
    isHalfIndicatorMark = total * 100 / maximum >= 50 && overallPlayerDamagedPercent < 50;
  }
};
