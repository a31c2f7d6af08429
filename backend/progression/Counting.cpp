/*
 * Turns reported actions and purchases into lists of PlayerAction with counts, and passes them to
 * the achievements and events. These call back TimesOf to learn how many of the actions meet a
 * condition.
 */
#include "backend/progression/Counting.h"

#include <algorithm>

#include "backend/rules/Catalogue.h"
#include "game/net/protocol/UserSaveData.h"

namespace backend {

void CountActions(Account& account, const ActionCounts& actions, gamelogic::UserSaveData& changes) {
  CountedActions done;
  for (const auto& [code, times] : actions) {
    PlayerAction action = PlayerAction::Read(code);
    if (action.Type == QuestType::Kill && action.WeaponType != WeaponType::GRENADE) {
      // Actions with an upgraded weapon also count for the weapons from which it was upgraded.
      const int weapon = action.WeaponIDs.front();
      // If the chain is 10, 11, 12 and the kill was made with 11, the list becomes 10, 11. Later
      // upgrades must not profit from it. The chain has to contain the weapon itself.
      action.WeaponIDs = ChainOf(CCItemType::WEAPON, weapon);
      action.WeaponIDs.erase(std::ranges::find(action.WeaponIDs, weapon) + 1, action.WeaponIDs.end());
    }
    done.emplace_back(std::move(action), times);
  }
  CountForAchievements(account, done, changes);
  CountForEvents(account, done, changes);
}

// Purchases count for achievements but not for events. The local `changes` is dropped on return.
void CountPurchase(Account& account, CCItemType type, int id, bool isUpgrade) {
  using enum QuestUseBuyActionAdditionalType;
  gamelogic::UserSaveData changes;
  const PlayerAction purchase{
      .Type = QuestType::Buy, .ItemType = type, .ItemID = id, .UseBuyActionAdditional = isUpgrade ? IsUpgrade : None};
  CountForAchievements(account, {{purchase, 1}}, changes);
}

int TimesOf(const std::string& condition, const CountedActions& actions) {
  const QuestConditions conditions = QuestConditions::Read(condition);
  int sum = 0;
  for (const auto& [action, times] : actions) sum += conditions.Accepts(action) ? times : 0;
  return sum;
}

}  // namespace backend
