#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "game/core/types/ItemTypes.h"
#include "game/records/Deeds.h"

namespace gamelogic {
struct UserSaveData;
}

// What counts towards something that a player is paid for.
namespace backend {

struct Account;

// What he has done in a battle, by the digits of Deed::Code, and how often.
using Deeds = std::map<int64_t, int>;

// Adds his deeds to all that counts them, and to `changes` what his client is to hear of it: once for each report.
void CountDeeds(Account& account, const Deeds& deeds, gamelogic::UserSaveData& changes);

// --- Whoever counts something adds a line to CountDeeds.
using DoneDeeds = std::vector<std::pair<Deed, int>>;
// How often a document's condition was met.
int TimesOf(const std::string& condition, const DoneDeeds& deeds);
void CountForAchievements(Account& account, const DoneDeeds& deeds, gamelogic::UserSaveData& changes);
void CountForEvents(Account& account, const DoneDeeds& deeds, gamelogic::UserSaveData& changes);

// --- What the shop counts. GameLogic tells the client of it.
void CountPurchase(Account& account, CCItemType type, int id, bool isUpgrade);
void CountChest(Account& account, ChestType type);

}  // namespace backend
