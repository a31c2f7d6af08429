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

// Counts the player's actions for everything that pays rewards: achievements, events and so on.
namespace backend {

struct Account;

// How often the player did each action in a battle. The key is PlayerAction::Code.
using ActionCounts = std::map<int64_t, int>;

// Counts the actions for achievements and events. Adds the new counts to `changes`, which is sent to the client. Call
// it once for each battle report.
void CountActions(Account& account, const ActionCounts& actions, gamelogic::UserSaveData& changes);

// --- Called by CountActions. Add a call there for each new function that counts actions.
using CountedActions = std::vector<std::pair<PlayerAction, int>>;
// Returns how often the player did an action that meets `condition`, a text from a catalogue document.
int TimesOf(const std::string& condition, const CountedActions& actions);
void CountForAchievements(Account& account, const CountedActions& actions, gamelogic::UserSaveData& changes);
void CountForEvents(Account& account, const CountedActions& actions, gamelogic::UserSaveData& changes);

// --- Purchases and opened chests. GameLogic sends the new counts to the client.
void CountPurchase(Account& account, CCItemType type, int id, bool isUpgrade);
void CountChest(Account& account, ChestType type);

}  // namespace backend
