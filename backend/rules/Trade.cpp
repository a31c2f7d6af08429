/*
 * Carries out purchases of items and upgrade ranks, including killstreak upgrades that run on a
 * timer. FindRank finds a rank's record, and PayRank checks and charges it for both BuyUpgrade and
 * StartUpgrade. A timed upgrade is stored in the owned killstreak: StartUpgrade sets u_id and
 * u_eD, SpeedUpUpgrade moves the end forward, and CompleteUpgrade replaces the item. Some steps
 * change the account before the last check, so its contents count only after Code::NONE.
 */
#include "backend/rules/Trade.h"

#include <algorithm>

#include "backend/accounts/Account.h"
#include "backend/progression/Counting.h"
#include "backend/rules/Catalogue.h"
#include "backend/rules/Documents.h"
#include "engine/base/Time.h"
#include "game/core/config/Configuration.h"

using namespace engine;
using Code = ErrorInfo::CODE;

namespace backend {

namespace {

int64_t TradeTime() {
  return Time::UtcMilliseconds() / 1000;
}

ShopCost ReadPrice(const Json& record) {
  JSON_ShopCost price;
  if (!record["sc"].IsNull()) ReadJson(record["sc"], TypeOf<JSON_ShopCost>(), &price);
  return price.ToShopCost();
}

// --- upgrades

struct Rank {
  // Which record fields these come from depends on the item type: killstreaks use other names than
  // weapons and wear.
  int source = 0, result = 0;  // item ids before and after the upgrade
  Json record;
};

std::optional<Rank> FindRank(CCItemType type, int chain, int rank) {
  const bool isKillStreak = type == CCItemType::KILLSTREAK;
  const CRCType document = isKillStreak               ? CRCType::KILLSTREAK_UPGRADES
                           : type == CCItemType::WEAR ? CRCType::WEAR_UPGRADES
                                                      : CRCType::WEAPON_UPGRADES;
  for (const Json& record : ItemRecords(document)) {
    if (record["u_id"].Int() != chain || record["lvl"].Int() != rank) continue;
    return Rank{record[isKillStreak ? "sid" : "w_id"].Int(), record[isKillStreak ? "rid" : "rw_id"].Int(), record};
  }
  return std::nullopt;
}

// Blueprint copies are taken before the money is checked. If a rank needs 3 copies and the player
// has 5, a MISSING_MONEY from the last line leaves 2, so the caller must drop the account after a
// refusal.
Code PayRank(Account& account, CCItemType type, const std::optional<Rank>& rank) {
  if (!rank || !rank->record["ena"].Bool()) return Code::SYSTEM_ERROR;
  if (!account.Owns(type, rank->source)) return Code::INVENTORY_ITEM_NOT_FOUND;
  if (rank->record["nlvl"].Int() > account.info.lvl) return Code::YOUR_LEVEL_IS_NOT_ENOUGH;
  if (const int blueprint = rank->record["bid"].Int(); blueprint != 0) {
    const int copies = rank->record["bcn"].Int();
    if (account.CopiesOf(blueprint) < copies) return Code::MISSING_MONEY;
    account.AddCopies(blueprint, -copies);
  }
  return account.Pay(ReadPrice(rank->record)) ? Code::NONE : Code::MISSING_MONEY;
}

// Returns the player's killstreak that is being upgraded, or null. If `id` is not 0, it must be this killstreak.
template <class AnyAccount>
auto FindRunning(AnyAccount& account, int id) {
  // The result points into this list, and is a pointer to const if the account is const. A u_id of
  // 0 marks a killstreak with no upgrade in progress.
  auto& owned = account.inventory.ks;
  const auto isIt = [id](const auto& item) { return item.u_id != 0 && (id == 0 || item.id == id); };
  const auto found = std::ranges::find_if(owned, isIt);
  return found == owned.end() ? nullptr : &*found;
}

}  // namespace

template <CCItemType type>
Code BuyItem(const Change& change) {
  Account& account = change.account;
  const int id = change.approval.subject;
  const Json& item = ItemRecord(type, id);
  const ShopCost price = ReadPrice(item);
  // An empty price means that the item is not for sale, not that it is free.
  if (ItemStateType{item["ena"].Int()} != ItemStateType::Enable || price == ShopCost()) return Code::SYSTEM_ERROR;
  if (account.OwnedOfChain(type, id) != 0) return Code::SYSTEM_ERROR;
  if (item["nl"].Int() > account.info.lvl) return Code::YOUR_LEVEL_IS_NOT_ENOUGH;
  // The item is given and counted before the payment, so after MISSING_MONEY the copy already
  // contains it and must be discarded.
  account.Give({.kind = Reward::Kind::Item, .itemType = type, .id = id});
  CountPurchase(account, type, id, false);
  return account.Pay(price) ? Code::NONE : Code::MISSING_MONEY;
}

// The template's body is only in this file, so other files can link just the types instantiated
// here. Another item type needs its own line.
template Code BuyItem<CCItemType::WEAPON>(const Change&);
template Code BuyItem<CCItemType::WEAR>(const Change&);
template Code BuyItem<CCItemType::WEAPON_PART>(const Change&);
template Code BuyItem<CCItemType::KILLSTREAK>(const Change&);

template <CCItemType type>
Code BuyUpgrade(const Change& change) {
  // `at` throws if the approval carries no rank.
  const int chain = change.approval.subject, number = change.approval.items.at(0);
  // Without this check a timed killstreak rank would be finished at once for its normal price.
  if (type == CCItemType::KILLSTREAK && TakesTime(chain, number)) return Code::SYSTEM_ERROR;
  const std::optional<Rank> rank = FindRank(type, chain, number);
  if (const Code refusal = PayRank(change.account, type, rank); refusal != Code::NONE) return refusal;
  change.account.Upgrade(type, rank->source, rank->result);
  CountPurchase(change.account, type, rank->result, true);
  return Code::NONE;
}

template Code BuyUpgrade<CCItemType::WEAPON>(const Change&);
template Code BuyUpgrade<CCItemType::WEAR>(const Change&);
template Code BuyUpgrade<CCItemType::KILLSTREAK>(const Change&);

// --- upgrades that take time

bool TakesTime(int chain, int rank) {
  const auto found = FindRank(CCItemType::KILLSTREAK, chain, rank);
  return found && found->record["tm"].Int() > 0;
}

Code StartUpgrade(Account& account, int chain, int rank) {
  const std::optional<Rank> found = FindRank(CCItemType::KILLSTREAK, chain, rank);
  // The id 0 matches any killstreak, so only one upgrade can run at a time. Checking this before
  // PayRank means that a second start costs nothing.
  if (FindRunning(account, 0)) return Code::SYSTEM_ERROR;
  if (const Code refusal = PayRank(account, CCItemType::KILLSTREAK, found); refusal != Code::NONE) return refusal;
  // PayRank has confirmed that the player owns the source item, so the search result is used
  // without a check.
  auto& item = *std::ranges::find(account.inventory.ks, found->source, &JSON_InventoryKillStreak::id);
  item.u_id = chain;
  // `tm` is in minutes and u_eD in Unix seconds: a start at 1000 with a `tm` of 30 ends at 2800.
  item.u_eD = static_cast<int>(TradeTime() + found->record["tm"].Int() * 60);
  return Code::NONE;
}

Code CompleteUpgrade(const Change& change) {
  constexpr int kSlackSec = 2;  // allows for a difference between the clocks of client and server
  Account& account = change.account;
  // The approval must name the killstreak. Otherwise the client could keep the approval of a cheap upgrade, and finish
  // a more expensive one with it.
  const int subject = change.approval.subject;
  const JSON_InventoryKillStreak* const running = subject != 0 ? FindRunning(account, subject) : nullptr;
  if (!running) return Code::INVENTORY_ITEM_NOT_FOUND;
  // Kept as a value, because `running` points into the inventory that Upgrade works on.
  const int id = running->id;
  const std::vector<int> chain = ChainOf(CCItemType::KILLSTREAK, id);
  // In a chain 11, 12, 13 a running 12 becomes 13. The last item has no successor and is refused.
  const auto next = std::next(std::ranges::find(chain, id));
  if (next == chain.end()) return Code::SYSTEM_ERROR;
  const int gold = change.approval.gold;
  // Without gold the end must have come, less the slack: an end at 2800 is accepted from 2798 on.
  // With gold the time is not checked, and the amount from the approval is charged below.
  if (gold == 0 && running->u_eD > TradeTime() + kSlackSec) return Code::SYSTEM_ERROR;
  account.Upgrade(CCItemType::KILLSTREAK, id, *next);
  CountPurchase(account, CCItemType::KILLSTREAK, *next, true);
  return account.Pay({.RCost = static_cast<uint32_t>(gold)}) ? Code::NONE : Code::MISSING_MONEY;
}

int SpeedUpPrice(const Account& account, int killStreak) {
  const JSON_InventoryKillStreak* const running = FindRunning(account, killStreak);
  // After the end has passed, the difference handed to GoldToSkip is negative. A killStreak of 0
  // selects whichever upgrade is running.
  return running ? static_cast<int>(GoldToSkip(static_cast<double>(running->u_eD - TradeTime()))) : 0;
}

int SpeedUpUpgrade(Account& account, int killStreak) {
  JSON_InventoryKillStreak* const running = FindRunning(account, killStreak);
  if (!running) return 0;
  // The setting is in minutes: a value of 15 moves an end at 2800 to 1900. The new end may lie in
  // the past, and CompleteUpgrade then accepts it without gold.
  running->u_eD -= NumberSetting(Configuration::SETTING_ADS_UPGRADE_TIME_DECREASE) * 60;
  return running->u_eD;
}

}  // namespace backend
