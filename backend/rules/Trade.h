#pragma once

#include "backend/rules/Rules.h"
#include "game/core/types/ItemTypes.h"

namespace backend {

// Purchases of items and upgrades: operations for the table in Rules.cpp.

// Buys an item. Refused if the player already owns it or an upgrade of it.
template <CCItemType type>
ErrorInfo::CODE BuyItem(const Change& change);

// Buys the next rank of an upgrade chain. An upgrade that takes time is not bought by this operation: the web server
// starts it with `StartUpgrade`.
template <CCItemType type>
ErrorInfo::CODE BuyUpgrade(const Change& change);
// Whether this upgrade of a killstreak takes time.
bool TakesTime(int chain, int rank);
ErrorInfo::CODE StartUpgrade(Account& account, int chain, int rank);
// Finishes an upgrade whose time is over, or at once for gold.
ErrorInfo::CODE CompleteUpgrade(const Change& change);
// The price in gold for finishing the killstreak's upgrade now; 0 if none is in progress.
int SpeedUpPrice(const Account& account, int killStreak);
// Shortens the upgrade after an advert. Returns the new end time, or 0 if no upgrade is in progress.
int SpeedUpUpgrade(Account& account, int killStreak);

}  // namespace backend
