#pragma once

#include "game/battle/contracts/Combatant.h"

// The severity of a hit, which selects the victim's voice line. Create it before the damage is subtracted.
struct DamageSoundInfo {
  // Health and armour left after the hit, in percent of the maximum; negative for a fatal hit.
  int overallPlayerDamagedPercent = 0;
  bool isfirstHit = false;           // the victim had full health and armour
  bool isHalfIndicatorMark = false;  // the hit takes the victim below 50 %

  DamageSoundInfo() = default;
  DamageSoundInfo(const Combatant& victim, int damage) {
    const float total = victim.Armor() + victim.Health(), maximum = victim.MaxArmor() + victim.MaxHealth();
    if (maximum <= 0) return;
    isfirstHit = total == maximum;
    overallPlayerDamagedPercent = static_cast<int>((total - static_cast<float>(damage)) * 100 / maximum);
    isHalfIndicatorMark = total * 100 / maximum >= 50 && overallPlayerDamagedPercent < 50;
  }
};
