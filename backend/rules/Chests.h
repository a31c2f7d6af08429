#pragma once

#include <vector>

#include "backend/rules/Rules.h"
#include "game/core/types/ItemTypes.h"

namespace backend {

// Returns the contents of the player's next chest of this type, drawn by the odds in the catalogue. The result stays
// the same until the chest is opened. Items that the player owns are replaced by credits.
std::vector<Drop> DrawChest(const Account& account, ChestType type);

// Returns the credits that a chest contains instead of this reward if the player owns it or an upgrade of it. Returns 0
// if the player does not own it, and for rewards that he can have more than once.
int CreditsIfOwned(const Account& account, const Reward& reward);

// The rule for the operation OpenChest: the player buys the chest, owns it, or gets it for free after a waiting time.
ErrorInfo::CODE OpenChest(const Change& change);
// Returns when the next free chest is available if the player opens one now. 0: chests of this type are never free.
uint32_t NextFreeTime(ChestType type);
// Returns the chest types that are free after a waiting time. The client needs them even if the player has none.
std::vector<ChestType> FreeChests();

}  // namespace backend
