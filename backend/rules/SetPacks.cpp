/*
 * Sells bundles of bank items and works out what a bundle holds. BuySetPack finds the pack and its
 * price, asks BoughtSetPacks what counts as bought, checks exclusions and the player's
 * eligibility, charges him and then calls GiveSetPack. GiveSetPack records the purchase in
 * account.setPacks and account.setPackRuns, and the next BoughtSetPacks reads both. MoneyIn goes
 * through the same contents but changes no account.
 */
#include "backend/rules/SetPacks.h"

#include <algorithm>

#include "backend/accounts/Accounts.h"
#include "backend/rules/Catalogue.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "game/core/config/TimeUtils.h"

using namespace engine;
using Code = ErrorInfo::CODE;

namespace backend {

namespace {

using SetPack = JSON_BankItemPackageBase;

enum class OfferKind { Always, BetweenDates, FromALevelOn, AfterAnotherPack };

bool HasId(const std::vector<int>& ids, int id) {
  return std::ranges::find(ids, id) != ids.end();
}

// Whether the pack is sold at this time. Its dates are in the player's local time. The server does not know the time
// zone, so it accepts the largest possible difference.
bool IsWithinDates(const SetPack& pack) {
  // UTC+14 is the largest offset in use. A pack that ends at noon UTC is therefore still accepted
  // until 02:00 UTC on the next day.
  constexpr int64_t kMaxTimeZoneSeconds = 14 * 3600;
  const int64_t now = Time::UtcMilliseconds() / 1000;
  return TimeUtils::ReadUnixDate(pack.sD) - kMaxTimeZoneSeconds <= now &&
         now <= TimeUtils::ReadUnixDate(pack.eD) + kMaxTimeZoneSeconds;
}

bool IsForPlayer(const SetPack& pack, const Account& account) {
  const int level = account.info.lvl;
  // The last digit of the account id is the player's group. If the list holds 3 and 7, account
  // 1243 gets the offer and account 1240 does not. An empty list admits everyone.
  const bool isInGroup = pack.m10.empty() || HasId(ReadIdList(pack.m10), account.Id() % 10);
  if (!pack.ena || pack.uig != 0 || !isInGroup || level < pack.l) return false;
  switch (static_cast<OfferKind>(pack.t)) {
    case OfferKind::FromALevelOn:
      return true;  // the offer stays for a while, even if the player's level rises above its maximum
    case OfferKind::BetweenDates:
      return level <= pack.lM && IsWithinDates(pack);
    case OfferKind::AfterAnotherPack: {
      // The trigger names one pack in `id` or several in `ids`, and one match is enough. This
      // reads account.setPacks directly, so a pack from an earlier run of a repeating offer still
      // counts as a trigger.
      const Json trigger = Json::Parse(pack.tr);
      return level <= pack.lM && std::ranges::any_of(account.setPacks, [&](int bought) {
               return trigger["id"].Int() == bought ||
                      std::ranges::any_of(trigger["ids"].Items(), [&](const Json& id) { return id.Int() == bought; });
             });
    }
    default:
      return level <= pack.lM;
  }
}

// The exclusion has a direction: if pack 5 lists 8 in its eIds, owning 5 blocks 8, but owning 8
// blocks 5 only if 8 lists it too.
bool IsExcludedByAnother(int id, const std::vector<int>& bought) {
  return std::ranges::any_of(bought, [id](int each) {
    const auto other = FindItem<SetPack>(CRCType::BANK_PACKAGE, each);
    return other && HasId(ReadIdList(other->eIds), id);
  });
}

}  // namespace

std::vector<int> BoughtSetPacks(const Account& account) {
  std::vector<int> bought = account.setPacks;
  std::erase_if(bought, [&](int id) {
    const Json& pack = ItemRecord(CRCType::BANK_PACKAGE, id);
    const auto run = account.setPackRuns.find(id);
    // The start date identifies the run. When the catalogue gives a repeating pack a new date, the
    // stored text no longer matches and the pack can be bought again.
    const bool isOfThisRun = run != account.setPackRuns.end() && run->second == pack["sD"].Text();
    return pack["every"].Int() > 0 && !isOfThisRun;
  });
  return bought;
}

Code BuySetPack(const Change& change) {
  Account& account = change.account;
  const int id = change.approval.subject;
  const auto pack = FindItem<SetPack>(CRCType::BANK_PACKAGE, id);
  const ShopCost price = pack && pack->sc ? pack->sc->ToShopCost() : ShopCost();
  if (price == ShopCost()) return Code::INVENTORY_ITEM_NOT_FOUND;  // unknown, or sold only for real money
  const std::vector<int> bought = BoughtSetPacks(account);
  // An unknown pack has already left through the empty price, so `*pack` is valid here.
  if (HasId(bought, id) || IsExcludedByAnother(id, bought) || !IsForPlayer(*pack, account)) return Code::SYSTEM_ERROR;
  if (!account.Pay(price)) return Code::MISSING_MONEY;
  GiveSetPack(account, *pack);
  return Code::NONE;
}

void GiveSetPack(Account& account, const SetPack& pack) {
  for (const auto& item : ItemsOf(pack)) {
    if (const auto reward = RewardOf(item)) account.Give(*reward);
  }
  // A repeated purchase keeps a single id in the list, while the overwritten start date marks the
  // current run as used.
  if (!HasId(account.setPacks, pack.i)) account.setPacks.push_back(pack.i);
  account.setPackRuns[pack.i] = pack.sD;
}

JSON_DataResponse MoneyIn(const SetPack& pack) {
  JSON_Mon money;
  for (const auto& item : ItemsOf(pack)) {
    const auto reward = RewardOf(item);
    if (!reward || reward->kind != Reward::Kind::Currency) continue;
    if (reward->Currency() == ShopCost::Currency::VCur) money.vcur += reward->count;
    if (reward->Currency() == ShopCost::Currency::RCur) money.rcur += reward->count;
    if (reward->Currency() == ShopCost::Currency::PVPCur) money.pcur += reward->count;
  }
  return {.mon = money};
}

}  // namespace backend
