#include "backend/progression/Counting.h"

#include <algorithm>

#include "backend/rules/Catalogue.h"
#include "game/net/protocol/UserSaveData.h"

namespace backend {

void CountDeeds(Account& account, const Deeds& deeds, gamelogic::UserSaveData& changes) {
  DoneDeeds done;
  for (const auto& [code, times] : deeds) {
    Deed deed = Deed::Read(code);
    if (deed.Type == QuestType::Kill && deed.WeaponType != WeaponType::GRENADE) {
      // A weapon is also all that it was made of.
      const int weapon = deed.WeaponIDs.front();
      deed.WeaponIDs = ChainOf(CCItemType::WEAPON, weapon);
      deed.WeaponIDs.erase(std::ranges::find(deed.WeaponIDs, weapon) + 1, deed.WeaponIDs.end());
    }
    done.emplace_back(std::move(deed), times);
  }
  CountForAchievements(account, done, changes);
  CountForEvents(account, done, changes);
}

void CountPurchase(Account& account, CCItemType type, int id, bool isUpgrade) {
  using enum QuestUseBuyActionAdditionalType;
  gamelogic::UserSaveData changes;
  const Deed purchase{
      .Type = QuestType::Buy, .ItemType = type, .ItemID = id, .UseBuyActionAdditional = isUpgrade ? IsUpgrade : None};
  CountForAchievements(account, {{purchase, 1}}, changes);
}

int TimesOf(const std::string& condition, const DoneDeeds& deeds) {
  const QuestConditions conditions = QuestConditions::Read(condition);
  int sum = 0;
  for (const auto& [deed, times] : deeds) sum += conditions.Accepts(deed) ? times : 0;
  return sum;
}

}  // namespace backend
