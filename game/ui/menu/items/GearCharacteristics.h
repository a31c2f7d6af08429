#pragma once

#include <vector>

#include "game/ui/menu/items/ItemCharacteristics.h"

class KillStreak;
class Wear;

// The characteristics of wears and killstreaks for panels and popups. `other` is the item to compare with, or null.
namespace GearCharacteristics {

// Lists the characteristics. A full bar is the value of the highest upgrade. Characteristics that only upgrades add are
// listed with the value 0.
std::vector<ItemCharacteristic> Rows(const Wear& wear, const Wear* other);
std::vector<ItemCharacteristic> Rows(const KillStreak& killStreak, const KillStreak* other);

// Begins with the cost of launching the killstreak.
std::vector<ItemCharacteristic> RowsWithCost(const KillStreak& killStreak, const KillStreak* other);

}  // namespace GearCharacteristics
