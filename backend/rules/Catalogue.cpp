/*
 * Looks up game items in JSON documents and derives upgrade chains, weapon parts and a full
 * inventory from them. ItemRecords loads a document when it is first needed and keeps it, and the
 * other lookups of items search its records. The ability ranks have a separate list that is
 * filtered once. GiveEverything combines these lookups to fill an account.
 */
#include "backend/rules/Catalogue.h"

#include <algorithm>
#include <map>

#include "backend/accounts/Account.h"
#include "backend/rules/Documents.h"
#include "engine/json/Json.h"

using namespace engine;

namespace backend {

namespace {

// The documents of the items that players can own.
struct ItemKind {
  CRCType document;
  CCItemType type;
};
constexpr ItemKind kItemKinds[] = {
    {CRCType::WEAPONS, CCItemType::WEAPON},   {CRCType::WEAPON_PARTS, CCItemType::WEAPON_PART},
    {CRCType::WEARS, CCItemType::WEAR},       {CRCType::GRENADES, CCItemType::GRENADE},
    {CRCType::BOOSTERS, CCItemType::BOOSTER}, {CRCType::KILLSTREAK, CCItemType::KILLSTREAK},
    {CRCType::CARD, CCItemType::CARD},        {CRCType::LOGO, CCItemType::LOGO},
    {CRCType::MEDAL, CCItemType::MEDAL}};

}  // namespace

const std::vector<Json>& ItemRecords(CRCType document) {
  using enum CRCType;
  // Documents with offers that repeat. Their dates can change each day, so they are loaded again each day.
  constexpr CRCType kWithDates[] = {BANK_PACKAGE, SEASON, GAME_EVENT_GROUP, GACHA};
  // The key includes the day, which is 0 for documents without dates. On day 100, GACHA is kept
  // under 100, and the next day loads another copy under 101. Earlier copies stay in the map, so
  // references to their records remain valid.
  static std::map<std::pair<CRCType, int>, Json> documents;
  const int day = std::ranges::count(kWithDates, document) > 0 ? Today() : 0;
  Json& read = documents[{document, day}];
  if (read.IsNull()) read = Json::Parse(DocumentText(Format("CRCD{0:D}", document)));
  return read["d"].Items();
}

// The reference is valid even without a match: it then refers to a shared null record, which
// callers can recognise with IsNull.
const Json& ItemRecord(CRCType document, int id) {
  static const Json kNone{};
  const std::vector<Json>& records = ItemRecords(document);
  const auto record = std::ranges::find(records, id, [](const Json& item) { return item["i"].Int(); });
  return record == records.end() ? kNone : *record;
}

// Types that are not in kItemKinds give the null record, just like unknown ids.
const Json& ItemRecord(CCItemType type, int id) {
  static const Json kNone{};
  const auto kind = std::ranges::find(kItemKinds, type, &ItemKind::type);
  return kind == std::end(kItemKinds) ? kNone : ItemRecord(kind->document, id);
}

std::optional<JSON_Blueprint> FindBlueprint(int id) {
  return FindItem<JSON_Blueprint>(CRCType::BLUEPRINT, id);
}

const std::vector<JSON_Ability_Item>& AbilityRanks() {
  static const std::vector<JSON_Ability_Item> kRanks = [] {
    auto ranks = FromJson<JSON_ABILITIES>(DocumentText("CRCD4")).d;
    // Ranks without values are dropped here, so FindAbility does not find them either.
    std::erase_if(ranks, [](const JSON_Ability_Item& rank) { return rank.v.empty(); });
    return ranks;
  }();
  return kRanks;
}

const JSON_Ability_Item* FindAbility(int id, int rank) {
  const auto found = std::ranges::find_if(
      AbilityRanks(), [&](const JSON_Ability_Item& each) { return each.i == id && each.l == rank; });
  // The list is static and does not change after it is built, so the pointer stays valid.
  return found == AbilityRanks().end() ? nullptr : &*found;
}

std::vector<int> ChainOf(CCItemType type, int id) {
  struct Row {
    CCItemType type;
    CRCType upgrades;
    const char *source, *result;
  };
  static constexpr Row kRows[] = {{CCItemType::WEAPON, CRCType::WEAPON_UPGRADES, "w_id", "rw_id"},
                                  {CCItemType::WEAR, CRCType::WEAR_UPGRADES, "w_id", "rw_id"},
                                  {CCItemType::KILLSTREAK, CRCType::KILLSTREAK_UPGRADES, "sid", "rid"}};
  // The chain grows from the given item in both directions. If 10 leads to 11 and 11 to 12, a call
  // with 11 starts with {11}, puts 10 in front, then appends 12, and returns {10, 11, 12}.
  std::vector<int> chain{id};
  const auto row = std::ranges::find(kRows, type, &Row::type);
  // Types without upgrades have a chain of just the item itself.
  if (row == std::end(kRows)) return chain;
  const std::vector<Json>& upgrades = ItemRecords(row->upgrades);
  // Returns the next lower or higher item of the chain, or 0 at its end. Also returns 0 if a corrupt document would
  // lead back to an earlier item.
  const auto next = [&](const char* from, const char* to, int item) {
    // If several records match, the first one decides.
    const auto found = std::ranges::find(upgrades, item, [from](const Json& level) { return level[from].Int(); });
    const int neighbour = found == upgrades.end() ? 0 : (*found)[to].Int();
    return std::ranges::find(chain, neighbour) == chain.end() ? neighbour : 0;
  };
  while (const int lower = next(row->result, row->source, chain.front())) chain.insert(chain.begin(), lower);
  while (const int higher = next(row->source, row->result, chain.back())) chain.push_back(higher);
  return chain;
}

std::vector<int> IncludedParts(int weapon) {
  const Json& record = ItemRecord(CRCType::WEAPONS, weapon);
  std::vector<int> parts;
  // The order of the keys matters: GiveEverything uses the position in this list as the index into
  // kPartSlots.
  for (const char* key : {"bS1", "bS2", "bS3", "bS4", "bS5", "bS6", "bS7", "bS8"}) parts.push_back(record[key].Int());
  return parts;
}

void GiveEverything(Account& account) {
  for (const auto& [document, type] : kItemKinds) {
    for (const Json& item : ItemRecords(document)) {
      const bool isUpgrade = item["ena"].Int() == static_cast<int>(ItemStateType::Upgrade);
      // Upgrades and records without a positive id are left out.
      if (item["i"].Int() > 0 && !isUpgrade) account.Give(type, item["i"].Int());
    }
  }
  // This needs the weapons given above. Only empty slots are filled, so parts that the player has
  // already fitted stay.
  for (JSON_InventoryWeapon& weapon : account.inventory.we) {
    const std::vector<int> included = IncludedParts(weapon.id);
    for (size_t slot = 0; slot < included.size(); ++slot) {
      if (weapon.*kPartSlots[slot] == 0) weapon.*kPartSlots[slot] = included[slot];
    }
  }
  constexpr int kConsumablesCount = 20;
  // The counts are added to what is there, so a second call gives another 20 of each.
  for (auto& grenade : account.inventory.gr) grenade.cnt += kConsumablesCount;
  for (auto& booster : account.inventory.bo) booster.cnt += kConsumablesCount;
  account.Earn({.VCost = 100'000, .RCost = 1000, .BCost = 10'000, .GCost = 1000, .ACost = 100});
}

}  // namespace backend
