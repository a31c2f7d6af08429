#pragma once

#include <vector>

#include "backend/rules/Rules.h"
#include "game/core/types/ItemTypes.h"

namespace backend {

// What the player's next chest of this type holds, by the odds that the catalogue tells. It is the same whenever he
// asks, until he has opened it. Things that he owns come as credits.
std::vector<Drop> DrawChest(const Account& account, ChestType type);

// A rule for the table of Rules.cpp: bought, free after a time, or one that he has.
ErrorInfo::CODE OpenChest(const Change& change);
// When the next one opens, if the player opens a free one now; 0 for a type that is not free.
uint32_t NextFreeTime(ChestType type);
// The types that are, which the client wants to know of even when none is there.
std::vector<ChestType> FreeChests();

}  // namespace backend
