/*
 * Changes and queries the state of one player: his items, balances, level and statistics. Rewards
 * come in through Give, which sorts them by kind, passes experience on to Apply and respects
 * upgrade chains for items. Purchases go through Pay, and the results of a battle through Apply.
 * These methods change the account in memory only; Accounts::Store makes the change last. Times
 * are in seconds since 1970, and levels count from 1.
 */
#include "backend/accounts/Account.h"

#include <algorithm>
#include <limits>

#include "backend/battle/kits/Tuning.h"
#include "backend/progression/Progression.h"
#include "backend/rules/Catalogue.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"

using namespace engine;

namespace backend {

// New fills an account through this description, and the stored JSON follows it too. A new field
// of Account needs an entry here, or its value is lost.
ENGINE_DESCRIBE(Account) {
  is.Fields<&Account::info, &Account::profile, &Account::rights, &Account::inventory, &Account::kits,
            &Account::statistics, &Account::weaponStatistics, &Account::reward, &Account::paidBattles,
            &Account::openBattle, &Account::events, &Account::days, &Account::achievements, &Account::abilities,
            &Account::gachas, &Account::armorySteps, &Account::glorySteps, &Account::seasons, &Account::setPacks,
            &Account::orders, &Account::moneyBox, &Account::subscriptions, &Account::answered, &Account::luck,
            &Account::openedChests, &Account::adverts, &Account::quests, &Account::timedEvents,
            &Account::circularEvents, &Account::clan, &Account::excludedFrom, &Account::nextWish, &Account::friends,
            &Account::requests, &Account::device, &Account::registration, &Account::session,
            &Account::earlierRegistrations, &Account::links, &Account::deletionTime, &Account::endedSeason,
            &Account::endedSeasons, &Account::setPackRuns>();
}

ENGINE_DESCRIBE(Account::Gacha) {
  is.Fields<&Account::Gacha::id, &Account::Gacha::start, &Account::Gacha::prizes>();
}

ENGINE_DESCRIBE(Account::EndedSeason) {
  is.Fields<&Account::EndedSeason::passes, &Account::EndedSeason::points>();
}

ENGINE_DESCRIBE(Account::Day) {
  using Day = Account::Day;
  is.Fields<&Day::day, &Day::experience, &Day::kills, &Day::headShots, &Day::dominations, &Day::assists>();
}

ENGINE_DESCRIBE(Account::AnsweredRequest) {
  is.Fields<&Account::AnsweredRequest::request, &Account::AnsweredRequest::reply>();
}

namespace {

int64_t Now() {
  return Time::UtcMilliseconds() / 1000;
}

// The fields of JSON_BaseInfo with the player's balances, in the order of ShopCost::Currency.
using Info = JSON_LocalUserTotalInfo::JSON_BaseInfo;
// Lets Pay, Earn and Give treat all currencies alike. The position decides the meaning: swapping
// two entries would charge the wrong balance.
constexpr int Info::*kBalances[ShopCost::kCurrencies] = {&Info::vcur, &Info::rcur, &Info::pcur, &Info::scur,
                                                         &Info::bcur, &Info::gcur, &Info::tcur, &Info::acur,
                                                         &Info::dcur, &Info::fcur};

// Adds in 64 bits and cuts the result at the largest int: 2,147,483,000 plus 1,000 gives
// 2,147,483,647 instead of overflowing.
int Sum(int balance, int64_t change) {
  return static_cast<int>(std::min<int64_t>(balance + change, std::numeric_limits<int>::max()));
}

int64_t Total(const ShopCost& price, int currency, int count) {
  return int64_t{price.Amount(static_cast<ShopCost::Currency>(currency))} * count;
}

// Calls `visit` with the list of the items of this type in `inventory`. Does nothing if the type has no list.
void VisitItems(auto& inventory, CCItemType type, const auto& visit) {
  switch (type) {
    case CCItemType::WEAPON:
      return visit(inventory.we);
    case CCItemType::WEAPON_PART:
      return visit(inventory.wep);
    case CCItemType::WEAR:
      return visit(inventory.wr);
    case CCItemType::GRENADE:
      return visit(inventory.gr);
    case CCItemType::BOOSTER:
      return visit(inventory.bo);
    case CCItemType::KILLSTREAK:
      return visit(inventory.ks);
    case CCItemType::CARD:
      return visit(inventory.cd);
    case CCItemType::LOGO:
      return visit(inventory.lg);
    case CCItemType::MEDAL:
      return visit(inventory.md);
    default:
      return;
  }
}

// `eD` is the end of the rent, and 0 means that the weapon is permanent. The overload below lets
// Owns ask the same question about the other item types, which do not expire.
bool HasExpired(const JSON_InventoryWeapon& weapon) {
  return weapon.u_id == 0 && weapon.eD > 0 && weapon.eD < Now();
}

bool HasExpired(const auto&) {
  return false;
}

// Keeps the entry of an item that is used up, so it stays owned with a count of 0. With 2 held and
// 3 used, the count is 0 too.
void TakeUsed(auto& owned, const std::optional<gamelogic::UserSaveData::UsedItems>& used) {
  if (!used) return;
  for (const auto& [id, count] : *used) {
    for (auto& item : owned) {
      if (item.id == id) item.cnt = std::max(item.cnt - count, 0);
    }
  }
}

void Count(Account::Counters& total, const gamelogic::UserSaveData::Statistics& battle) {
  for (const auto& [key, value] : battle) {
    const int number = value.Number<int>();
    // Adds the battle's numbers to the totals. Two kinds are not added, but keep the larger value: the weapon's id, and
    // the best results in a single battle, whose keys begin with 'm'.
    const bool isSum = !key.starts_with('m') && key != "wid";
    total[key] = isSum ? total[key] + number : std::max(total[key], number);
  }
}

void GiveItem(Account& account, const Reward& reward) {
  const std::vector<int> chain = ChainOf(reward.itemType, reward.id);
  const int owned = account.OwnedOfChain(reward.itemType, reward.id);
  // A later place in the chain is a higher upgrade: in the chain 11, 12, 13, a player with 13 gets
  // nothing for a reward of 11. The check for 0 is needed because an item that is not found
  // compares as later than any place.
  if (std::ranges::find(chain, owned) > std::ranges::find(chain, reward.id) && owned != 0) return;
  if (owned != 0 && owned != reward.id) {
    account.Upgrade(reward.itemType, owned, reward.id);
  } else {
    account.Give(reward.itemType, reward.id);
  }
  const auto add = [&](auto& stock) {
    // Give or Upgrade has just listed the item, so the search finds it and needs no check.
    std::ranges::find(stock, reward.id, [](const auto& item) { return item.id; })->cnt += reward.count;
  };
  if (reward.itemType == CCItemType::GRENADE) add(account.inventory.gr);
  if (reward.itemType == CCItemType::BOOSTER) add(account.inventory.bo);
  if (reward.itemType != CCItemType::WEAPON) return;
  for (const int part : IncludedParts(reward.id)) {
    if (part != 0) account.Give(CCItemType::WEAPON_PART, part);
  }
}

void RaiseLevel(Account& account) {
  constexpr int kNewLevelEvent = 10;
  const std::vector<int>& beginnings = Tuning::Get().levels;
  // Level n begins at entry n - 1; levels beyond the table use its last entry. With beginnings of
  // 0, 100 and 300, the bar of level 2 runs from 100 to 300, and that of level 3, the last, from
  // 300 to 2 * 300 - 100 = 500.
  const auto beginningOf = [&](int level) { return beginnings[std::min<size_t>(level, beginnings.size()) - 1]; };
  const int level = ++account.info.lvl;
  account.info.exp.min = beginningOf(level);
  // The experience bar ends where the next level begins. The last level has no next one, so its bar is as long as that
  // of the previous level.
  account.info.exp.max = std::max(beginningOf(level + 1), 2 * beginningOf(level) - beginningOf(std::max(level - 1, 1)));
  const JSON_LocalUserTotalInfo::JSON_SEventNewLvlAdditionalData reached{level};
  account.events.push_back({.i = level, .uid = account.Id(), .et = kNewLevelEvent, .d = ToJson(reached)});
}

}  // namespace

Account Account::New(int id, const std::string& name, const char* beginning) {
  std::string text;
  if (!Resources::ReadText(Format("Config/{0}", beginning), text))
    throw std::runtime_error(Format("Config/{0} is missing", beginning));
  Account account;
  ReadJson(Json::ParseAuthored(text), TypeOf<Account>(), &account);
  // Set after reading, so that they replace whatever the file holds for the id and the name.
  account.info.u_id = id;
  account.info.un = name;
  return account;
}

bool Account::HasPremium() const {
  return info.pE > Now();
}

bool Account::Owns(CCItemType type, int id) const {
  bool isOwned = false;
  VisitItems(inventory, type, [&](const auto& items) {
    isOwned = std::ranges::any_of(items, [id](const auto& item) { return item.id == id && !HasExpired(item); });
  });
  return isOwned;
}

void Account::Give(CCItemType type, int id) {
  VisitItems(inventory, type, [id]<class Item>(std::vector<Item>& items) {
    // Reuses an existing entry, so the item is not listed twice and a stock keeps its count.
    // Clearing `eD` below turns a rented weapon into a permanent one.
    const auto listed = std::ranges::find(items, id, &Item::id);
    Item& item = listed == items.end() ? items.emplace_back() : *listed;
    item.id = static_cast<decltype(item.id)>(id);
    if constexpr (requires { item.eD; }) item.eD = 0;
  });
}

int Account::OwnedOfChain(CCItemType type, int id) const {
  for (const int item : ChainOf(type, id)) {
    if (Owns(type, item)) return item;
  }
  return 0;
}

void Account::Upgrade(CCItemType type, int from, int to) {
  // Comes before the look-ups, because a new entry may move the list and invalidate iterators into
  // it. `from` and `to` must differ, or the entry erased below would be the one just given.
  Give(type, to);
  VisitItems(inventory, type, [=]<class Item>(std::vector<Item>& items) {
    const auto before = std::ranges::find(items, from, &Item::id);
    if (before == items.end()) return;
    if constexpr (std::is_same_v<Item, JSON_InventoryWeapon>) {
      const auto after = std::ranges::find(items, to, &Item::id);
      for (int Item::*const slot : kPartSlots) (*after).*slot = (*before).*slot;
    }
    items.erase(before);
  });
  std::vector<int> Loadout::*const slots = type == CCItemType::WEAPON ? &Loadout::weapons
                                           : type == CCItemType::WEAR ? &Loadout::wears
                                                                      : &Loadout::killStreaks;
  for (auto& [number, kit] : kits) std::ranges::replace(kit.*slots, from, to);
}

void Account::Give(const Reward& reward) {
  switch (reward.kind) {
    case Reward::Kind::Currency:
      info.*kBalances[reward.id] = Sum(info.*kBalances[reward.id], reward.count);
      return;
    case Reward::Kind::Experience:
      // The levels are worked out before the experience is added, because Apply does not derive
      // them itself.
      return Apply(gamelogic::MainStat{.Lvl = LevelsGainedBy(reward.count), .Exp = reward.count});
    case Reward::Kind::Item:
      return GiveItem(*this, reward);
    case Reward::Kind::Blueprint:
      return AddCopies(reward.id, reward.count);
    case Reward::Kind::Chest: {
      auto held = std::ranges::find(inventory.ch, static_cast<uint32_t>(reward.id), &JSON_InventoryChest::cT);
      if (held == inventory.ch.end()) held = inventory.ch.insert(held, {.cT = static_cast<uint32_t>(reward.id)});
      held->cnt += static_cast<uint32_t>(reward.count);
      return;
    }
    case Reward::Kind::Premium:
      // Extends a running premium and starts an expired one from now. At time 1000, a reward of
      // 300 moves an end of 1200 to 1500, and an end of 500 to 1300.
      info.pE = std::max(info.pE, Now()) + reward.count;
      return;
    case Reward::Kind::SeasonPass:
      GiveSeasonPass(*this, reward.id);
      return;
  }
}

int Account::CopiesOf(int blueprint) const {
  const auto held = std::ranges::find(inventory.bp, blueprint, &JSON_InventoryBlueprint::id);
  return held == inventory.bp.end() ? 0 : held->cnt;
}

void Account::AddCopies(int blueprint, int count) {
  auto held = std::ranges::find(inventory.bp, blueprint, &JSON_InventoryBlueprint::id);
  if (held == inventory.bp.end()) held = inventory.bp.insert(held, {.id = blueprint});
  held->cnt += count;
  // Removing more copies than are held is not refused but ends at none, so the caller has to check
  // CopiesOf first.
  if (held->cnt <= 0) inventory.bp.erase(held);
}

bool Account::Pay(const ShopCost& price, int count) {
  // Works on a copy, so that a price in several currencies is paid completely or not at all. A
  // balance below 0 counts as empty. Two items at 30 each cost 60, which a balance of 50 refuses.
  Info left = info;
  for (int currency = 0; currency < ShopCost::kCurrencies; ++currency) {
    int& balance = left.*kBalances[currency];
    const int64_t due = Total(price, currency, count);
    if (due > std::max(balance, 0)) return false;
    balance -= static_cast<int>(due);
  }
  info = std::move(left);
  return true;
}

void Account::Earn(const ShopCost& amount, int count) {
  for (int currency = 0; currency < ShopCost::kCurrencies; ++currency) {
    int& balance = info.*kBalances[currency];
    balance = Sum(balance, Total(amount, currency, count));
  }
}

int Account::LevelsGainedBy(int experience) const {
  const std::vector<int>& beginnings = Tuning::Get().levels;
  // The number of beginnings up to the new total is the level reached. With beginnings of 0, 100
  // and 300, a player of level 1 with 90 points who earns 20 has 110 and passes two of them: level
  // 2, one gained.
  const auto reached = std::ranges::upper_bound(beginnings, info.exp.cur + experience) - beginnings.begin();
  return std::max(static_cast<int>(reached) - info.lvl, 0);
}

void Account::Apply(const gamelogic::UserSaveData& changes) {
  if (changes.MainStat) Apply(*changes.MainStat);
  TakeUsed(inventory.gr, changes.UsedGrenades);
  TakeUsed(inventory.bo, changes.UsedBoosters);
  if (changes.PlayerStat) Count(statistics, *changes.PlayerStat);
  if (!changes.WeaponStat) return;
  for (const auto& weapon : *changes.WeaponStat) {
    if (weapon && weapon->contains("wid")) Count(weaponStatistics[weapon->at("wid").Number<int>()], *weapon);
  }
}

void Account::Apply(const gamelogic::MainStat& changes) {
  // Takes the number of new levels as given, so the caller has to ask LevelsGainedBy before the
  // experience is added. Each level is raised singly and gets its own event.
  for (int gained = 0; gained < changes.Lvl; ++gained) RaiseLevel(*this);
  info.exp.cur += changes.Exp;
  info.trop = std::max(info.trop + changes.Trop, 0);
  info.vcur += changes.VCur;
  info.rcur += changes.RCur;
  info.pcur += changes.PCur;
  info.scur += changes.SCur;
  info.tcur += changes.TCur;
  info.acur += changes.ACur;
  info.dcur += changes.DCur;
  info.fcur += changes.FCur;
}

}  // namespace backend
