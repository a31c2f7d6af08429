#pragma once

#include "backend/rules/Rules.h"
#include "game/core/types/ItemTypes.h"

namespace backend {

// How items and their upgrades are sold: rules for the table of Rules.cpp.

// Once: neither the item nor an upgrade of it may be the player's.
template <CCItemType type>
ErrorInfo::CODE BuyItem(const Change& change);

// A rank of a chain whose last rank he has. One that takes time is no operation: the web server starts it itself.
template <CCItemType type>
ErrorInfo::CODE BuyUpgrade(const Change& change);
// Whether this upgrade of a killstreak takes time.
bool TakesTime(int chain, int rank);
ErrorInfo::CODE StartUpgrade(Account& account, int chain, int rank);
// Whose time is over, or for gold.
ErrorInfo::CODE CompleteUpgrade(const Change& change);
// The gold for finishing the killstreak's upgrade now; 0 when none runs.
int SpeedUpPrice(const Account& account, int killStreak);
// After an advert. Answers when it ends then, or 0 when none runs.
int SpeedUpUpgrade(Account& account, int killStreak);

}  // namespace backend
