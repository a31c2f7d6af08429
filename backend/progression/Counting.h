#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "game/core/types/ItemTypes.h"
#include "game/records/PlayerAction.h"

namespace gamelogic {
struct UserSaveData;
}

// What counts towards something that a player is paid for.
namespace backend {

struct Account;

// What he has done in a battle, by the digits of PlayerAction::Code, and how often.
using ActionCounts = std::map<int64_t, int>;

// Adds his actions to all that counts them, and to `changes` what his client is to hear of it: once for each report.
void CountActions(Account& account, const ActionCounts& actions, gamelogic::UserSaveData& changes);

// --- Whoever counts something adds a line to CountActions.
using CountedActions = std::vector<std::pair<PlayerAction, int>>;
// How often a document's condition was met.
int TimesOf(const std::string& condition, const CountedActions& actions);
void CountForAchievements(Account& account, const CountedActions& actions, gamelogic::UserSaveData& changes);
void CountForEvents(Account& account, const CountedActions& actions, gamelogic::UserSaveData& changes);

// --- What the shop counts. GameLogic tells the client of it.
void CountPurchase(Account& account, CCItemType type, int id, bool isUpgrade);
void CountChest(Account& account, ChestType type);

}  // namespace backend
