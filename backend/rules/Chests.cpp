#include "backend/rules/Chests.h"

#include <algorithm>
#include <random>

#include "backend/accounts/Account.h"
#include "backend/progression/Counting.h"
#include "backend/rules/Adverts.h"
#include "backend/rules/Catalogue.h"
#include "backend/rules/Documents.h"
#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "engine/text/Hex.h"
#include "game/core/config/Configuration.h"

using namespace engine;
using Code = ErrorInfo::CODE;

namespace backend {

namespace {

using PossibleDrop = JSON_ChestPossibleDrop::DropItem;

int64_t ChestTime() {
  return Time::UtcMilliseconds() / 1000;
}

// --- possible contents of chests

// A drop type can stand for a random item. From this value on, it is the number of a group in the tables below.
constexpr int kFirstGroup = 100;
constexpr int kSkin = static_cast<int>(WeaponPartType::SKIN), kMasks = static_cast<int>(CCWearType::Masks);

bool Has(const Json& item, const char* key, int value) {
  return item[key].Int() == value;
}

struct DropGroup {
  int number, drop;
  CRCType document;
  bool (*contains)(const Json& item);
};
constexpr DropGroup kGroups[] = {
    {100, 23, CRCType::WEARS, [](const Json& item) { return Has(item, "wt", kMasks); }},
    {101, 23, CRCType::WEARS, [](const Json& item) { return !Has(item, "wt", kMasks); }},
    {102, 22, CRCType::WEAPONS, [](const Json&) { return true; }},
    {108, 26, CRCType::KILLSTREAK, [](const Json&) { return true; }},
    {109, 19, CRCType::CARD, [](const Json&) { return true; }},
    {110, 12, CRCType::WEAPON_PARTS, [](const Json& item) { return Has(item, "wpt", kSkin); }},
    {111, 12, CRCType::WEAPON_PARTS, [](const Json& item) { return !Has(item, "wpt", kSkin); }},
    {112, 17, CRCType::LOGO, [](const Json&) { return true; }}};

struct PlanGroup {
  int number, drop;
  CCItemType makes;
  int wearType = 0;  // only for clothes of this type; 0: any type
};
constexpr PlanGroup kPlanGroups[] = {{103, 21, CCItemType::WEAPON},
                                     {104, 20, CCItemType::WEAR},
                                     {106, 20, CCItemType::WEAR, kMasks},
                                     {113, 28, CCItemType::KILLSTREAK}};

bool IsOfRarity(const Json& item, int rarity) {
  const auto own = ItemRarityTypeHelper::ConvertOldToNew(ItemRarityType{item["rar"].Int()});
  return rarity == 0 || own == ItemRarityTypeHelper::ConvertOldToNew(ItemRarityType{rarity});
}

bool IsInGame(const Json& item) {
  return ItemStateType{item["ena"].Int()} != ItemStateType::Disable;
}

bool IsInChests(const Json& item) {
  const ItemStateType state{item["ena"].Int()};
  return state == ItemStateType::Enable || state == ItemStateType::OnlyInChest;
}

bool IsOwned(const Account& account, const Reward& reward) {
  if (reward.kind != Reward::Kind::Item) return false;
  if (reward.itemType == CCItemType::GRENADE || reward.itemType == CCItemType::BOOSTER) return false;
  return account.OwnedOfChain(reward.itemType, reward.id) != 0;
}

bool IsOwned(const Account& account, const Drop& drop) {
  const auto reward = Reward::Read(RewardSource::Chest, drop.type, drop.id, drop.count);
  return reward && IsOwned(account, *reward);
}

// Returns all items that this row of a chest's table can give, without those that the player owns.
std::vector<Drop> Candidates(const Account& account, const PossibleDrop& row) {
  std::vector<Drop> drops;
  if (row.t < kFirstGroup) drops.push_back({row.t, row.i});
  for (const DropGroup& group : kGroups) {
    if (group.number != row.t) continue;
    for (const Json& item : ItemRecords(group.document)) {
      if (item["i"].Int() > 0 && IsInChests(item) && IsOfRarity(item, row.r) && group.contains(item))
        drops.push_back({group.drop, item["i"].Int()});
    }
  }
  for (const PlanGroup& group : kPlanGroups) {
    if (group.number != row.t) continue;
    for (const Json& plan : ItemRecords(CRCType::BLUEPRINT)) {
      if (!Has(plan, "it", static_cast<int>(group.makes))) continue;
      const int made = plan["iid"].Int();
      const Json& item = ItemRecord(group.makes, made);
      // Skips blueprints of upgrades whose basic item is not in the game.
      if (!IsInGame(item) || !IsInGame(ItemRecord(group.makes, ChainOf(group.makes, made).front()))) continue;
      if (IsOfRarity(item, row.r) && (group.wearType == 0 || Has(item, "wt", group.wearType)))
        drops.push_back({group.drop, plan["i"].Int()});
    }
  }
  std::erase_if(drops, [&](const Drop& drop) { return IsOwned(account, drop); });
  return drops;
}

// Returns the credits that replace an item which the player already owns.
Drop CreditsForDuplicate(int rarity) {
  constexpr int kCredits = 1;
  const auto kind = ItemRarityTypeHelper::ConvertOldToNew(ItemRarityType{rarity});
  const int amount = kind >= ItemRarityType::LEGENDARY ? 5000
                     : kind >= ItemRarityType::EPIC    ? 2500
                     : kind >= ItemRarityType::RARE    ? 1000
                                                       : 300;
  return {.type = kCredits, .count = amount};
}

// Returns the rarity of what this row of a chest's table can give. Rows for a certain item do not state it.
int RarityOf(const PossibleDrop& row) {
  const auto group = std::ranges::find(kGroups, row.t, &DropGroup::drop);
  return group == std::end(kGroups) ? row.r : ItemRecord(group->document, row.i)["rar"].Int();
}

// --- drawing

// A random generator whose numbers depend only on the seed, so that a chest's contents are the same on every machine.
class SeededRandom {
 public:
  explicit SeededRandom(const std::string& seed)
      : _numbers(std::stoull(engine::Sha256Hex(seed).substr(0, 16), nullptr, 16)) {}
  int Range(int first, int last) { return first + static_cast<int>(_numbers() % (last - first + 1)); }
  bool Chance(double percent) { return static_cast<double>(_numbers() % 1'000'000) < percent * 10'000; }

 private:
  std::mt19937_64 _numbers;
};

// Draws a number from a range such as "3-6"; the text may also be a single number.
int DrawCount(const std::string& text, SeededRandom& luck) {
  const size_t dash = text.find('-');
  const int min = ParseNumber<int>(text.substr(0, dash)).value_or(1);
  return dash == std::string::npos ? min : luck.Range(min, ParseNumber<int>(text.substr(dash + 1)).value_or(min));
}

// Returns the chest's table for the player's level or, if there is none, the one for all levels.
std::vector<PossibleDrop> RowsOf(ChestType type, int level) {
  const Json* chosen = nullptr;
  for (const Json& row : ItemRecords(CRCType::CHEST_LOC)) {
    if (row["t"].Int() != static_cast<int>(type)) continue;
    const int from = row["l"].Int(), to = row["lm"].Int();
    const bool isForAll = from == 0 && to == 0;
    if (isForAll ? !chosen : level >= from && level <= to) chosen = &row;
  }
  return chosen ? FromJson<JSON_ChestPossibleDrop>((*chosen)["i"].Text()).items : std::vector<PossibleDrop>();
}

void AddDrop(std::vector<Drop>& drops, const Drop& drop) {
  const auto same =
      std::ranges::find_if(drops, [&](const Drop& other) { return other.type == drop.type && other.id == drop.id; });
  if (same == drops.end()) {
    drops.push_back(drop);
  } else {
    same->count += drop.count;
  }
}

constexpr int kChestsOnPallet = 3;
// A chest type that contains kChestsOnPallet chests of another type, at a lower price.
struct Pallet {
  ChestType type, holds;
};
constexpr Pallet kPallets[] = {{ChestType::COMMON_X3, ChestType::COMMON},
                               {ChestType::RARE_X3, ChestType::RARE},
                               {ChestType::LEGENDARY_X3, ChestType::LEGENDARY},
                               {ChestType::ELITE_X3, ChestType::ELITE},
                               {ChestType::CHEST_TYPE_HOLLIDAY_X3, ChestType::CHEST_TYPE_HOLLIDAY}};

const Json& OfferOf(ChestType type) {
  static const Json kNone{};
  const std::vector<Json>& offers = ItemRecords(CRCType::CHESTS);
  const auto found =
      std::ranges::find(offers, static_cast<int>(type), [](const Json& offer) { return offer["t"].Int(); });
  return found == offers.end() ? kNone : *found;
}

bool IsFree(const Json& offer) {
  return offer["iS"].Int() == 0 && offer["oM"].Int() > 0;
}

// Takes what the chest costs: money, a chest that the player owns, or the waiting time until the next free one.
Code TakeChest(Account& account, const Approval& approval) {
  constexpr int64_t kSlackSec = 2;  // allows for a difference between the clocks of client and server
  const ChestType type{approval.subject};
  const Json& offer = OfferOf(type);
  if (offer["ena"].Int() != 1) return Code::CHEST_NOT_FOUND;
  if (approval.isBought) {
    if (offer["iS"].Int() != 1) return Code::CHEST_NOT_FOUND;
    JSON_ShopCost price;
    ReadJson(offer["sc"], TypeOf<JSON_ShopCost>(), &price);
    return account.Pay(price.ToShopCost()) ? Code::NONE : Code::MISSING_MONEY;
  }
  auto& chests = account.inventory.ch;
  auto held = std::ranges::find(chests, static_cast<uint32_t>(type), &JSON_InventoryChest::cT);
  if (approval.nextTime == 0) {
    if (held == chests.end() || held->cnt == 0) return Code::CHEST_NOT_FOUND;
    --held->cnt;
    return Code::NONE;
  }
  if (!IsFree(offer)) return Code::CHEST_NOT_FOUND;
  if (held == chests.end()) held = chests.insert(held, {.cT = static_cast<uint32_t>(type)});
  if (held->opTime > ChestTime() + kSlackSec) return Code::CHEST_IS_LOCKED;
  if (approval.advert != AdvertPlace::None && !TakeAdvert(account, approval.advert)) return Code::CHEST_IS_LOCKED;
  held->opTime = approval.nextTime;
  return Code::NONE;
}

// Counts a bought chest for the tasks of events. A pallet also counts as the chests that it contains.
void CountBought(Account& account, ChestType type) {
  CountChest(account, type);
  const auto pallet = std::ranges::find(kPallets, type, &Pallet::type);
  if (pallet == std::end(kPallets)) return;
  for (int chest = 0; chest < kChestsOnPallet; ++chest) CountChest(account, pallet->holds);
}

}  // namespace

std::vector<Drop> DrawChest(const Account& account, ChestType type) {
  const auto pallet = std::ranges::find(kPallets, type, &Pallet::type);
  const bool isPallet = pallet != std::end(kPallets);
  const auto opened = account.openedChests.find(static_cast<int>(type));
  SeededRandom luck(
      Format("{0} {1} {2}", account.luck, type, opened == account.openedChests.end() ? 0 : opened->second));
  std::vector<Drop> drops;
  // A copy of the account that already has the drops of this chest. This avoids duplicates.
  Account accountWithDrops = account;
  for (int chest = 0; chest < (isPallet ? kChestsOnPallet : 1); ++chest) {
    for (const PossibleDrop& row : RowsOf(isPallet ? pallet->holds : type, account.info.lvl)) {
      if (!luck.Chance(ParseNumber<double>(row.p.substr(0, row.p.find('%'))).value_or(0))) continue;
      const int count = DrawCount(row.c, luck);
      const std::vector<Drop> candidates = Candidates(accountWithDrops, row);
      Drop drop = CreditsForDuplicate(RarityOf(row));
      if (!candidates.empty()) {
        drop = candidates[luck.Range(0, static_cast<int>(candidates.size()) - 1)];
        drop.count = count;
      }
      AddDrop(drops, drop);
      if (const auto reward = Reward::Read(RewardSource::Chest, drop.type, drop.id, drop.count))
        accountWithDrops.Give(*reward);
    }
  }
  return drops;
}

Code OpenChest(const Change& change) {
  Account& account = change.account;
  const Approval& approval = change.approval;
  // The client may request the same chest twice after a lost reply. It is opened only once.
  if (account.openedChests[approval.subject] != approval.number) return Code::CHEST_ALREADY_OPENED;
  if (const Code refusal = TakeChest(account, approval); refusal != Code::NONE) return refusal;
  ++account.openedChests[approval.subject];
  if (approval.isBought) CountBought(account, ChestType{approval.subject});
  for (const Drop& drop : approval.drops) {
    if (const auto reward = Reward::Read(RewardSource::Chest, drop.type, drop.id, drop.count)) account.Give(*reward);
  }
  return Code::NONE;
}

int CreditsIfOwned(const Account& account, const Reward& reward) {
  if (!IsOwned(account, reward)) return 0;
  return CreditsForDuplicate(ItemRecord(reward.itemType, reward.id)["rar"].Int()).count;
}

uint32_t NextFreeTime(ChestType type) {
  const Json& offer = OfferOf(type);
  return IsFree(offer) ? static_cast<uint32_t>(ChestTime() + offer["oM"].Int() * 60) : 0;
}

std::vector<ChestType> FreeChests() {
  std::vector<ChestType> types;
  for (const Json& offer : ItemRecords(CRCType::CHESTS)) {
    if (IsFree(offer)) types.push_back(ChestType{offer["t"].Int()});
  }
  return types;
}

}  // namespace backend
