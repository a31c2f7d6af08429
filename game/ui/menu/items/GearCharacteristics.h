#pragma once

#include <vector>

#include "game/ui/menu/items/ItemCharacteristics.h"

class KillStreak;
class Wear;

// The rows of panels and popups for wears and killstreaks. `other` is what the item is compared with, or null.
namespace GearCharacteristics {

// A bar is full at the top of the wear's upgrades. What only they bring is listed from the start.
std::vector<ItemCharacteristic> Rows(const Wear& wear, const Wear* other);
std::vector<ItemCharacteristic> Rows(const KillStreak& killStreak, const KillStreak* other);

// With what it takes to call it, first.
std::vector<ItemCharacteristic> RowsWithCost(const KillStreak& killStreak, const KillStreak* other);

}  // namespace GearCharacteristics
