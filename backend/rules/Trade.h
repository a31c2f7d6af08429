#pragma once

#include "backend/rules/Rules.h"
#include "game/core/types/ItemTypes.h"

namespace backend {

// Purchases of items and upgrades: operations for the table in Rules.cpp.

// Buys an item. Refused if the player already owns it or an upgrade of it.
template <CCItemType type>
ErrorInfo::CODE BuyItem(const Change& change);

// Buys the next rank of an upgrade chain. Refuses upgrades that take time. The web server starts them with
// `StartUpgrade`.
template <CCItemType type>
ErrorInfo::CODE BuyUpgrade(const Change& change);
// Whether this upgrade of a killstreak takes time.
bool TakesTime(int chain, int rank);
ErrorInfo::CODE StartUpgrade(Account& account, int chain, int rank);
// Finishes an upgrade. The player must have waited for its end, or pays gold to skip the remaining time.
ErrorInfo::CODE CompleteUpgrade(const Change& change);
// The price in gold for finishing the killstreak's upgrade now; 0 if none is in progress.
int SpeedUpPrice(const Account& account, int killStreak);
// Shortens an upgrade after the player has watched an advert. Returns its new end time, or 0 if there is no upgrade.
int SpeedUpUpgrade(Account& account, int killStreak);

}  // namespace backend
