/*
 * Decides whether an operation on a player's account may be done, and makes the change on the
 * draft in the same pass. ApplyRules looks the operation up in a table of rule functions, which
 * check ownership, slots or names against the account and the catalogue documents, and then takes
 * the price. Rules write to the draft as they go, so a caller must drop it on any code but NONE.
 * Parsed catalogue documents are kept in a static map that the rules share.
 */
#include "backend/Rules.h"

#include <algorithm>
#include <map>

#include "backend/Accounts.h"
#include "backend/Documents.h"
#include "engine/json/Json.h"
#include "engine/text/Unicode.h"
#include "game/profile/data/CRCType.h"

using namespace engine;
using gamelogic::MainStat;
using gamelogic::OperationCode;
using Code = ErrorInfo::CODE;

namespace backend {

ENGINE_DESCRIBE(Approval) {
  is.OptionalKey<&Approval::name>(1);
  is.OptionalKey<&Approval::price>(2);
  is.OptionalKey<&Approval::gain>(3);
  is.OptionalKey<&Approval::subject>(4);
  is.OptionalKey<&Approval::items>(5);
  is.OptionalKey<&Approval::usesFreeChange>(6);
}

namespace {

// An item's record in the catalogue; null for one that it lacks.
const Json& Record(CRCType document, int id) {
  // Each document is parsed when first asked for and then kept. Records are handed out by
  // reference, which works because a std::map leaves its elements in place when others are added.
  static std::map<CRCType, Json> documents;
  static const Json kNone;
  auto found = documents.find(document);
  if (found == documents.end()) {
    found = documents.emplace(document, Json::Parse(DocumentText(Format("CRCD{0:D}", document)))).first;
  }
  const std::vector<Json>& records = found->second["d"].Items();
  const auto record = std::ranges::find(records, id, [](const Json& item) { return item["i"].Int(); });
  return record == records.end() ? kNone : *record;
}

// Prices are signed, a cost being negative. The price is applied first and the balances are looked
// at afterwards: one refuses only if the price lowers it and it ends below zero. A change of -150
// that leaves -50 is refused, while a balance that the price does not lower cannot block the
// purchase.
Code Pay(Account& account, const MainStat& price) {
  account.Apply(price);
  const auto& left = account.info;
  const std::pair<int, int> balances[] = {{price.VCur, left.vcur}, {price.RCur, left.rcur}, {price.PCur, left.pcur},
                                          {price.SCur, left.scur}, {price.TCur, left.tcur}, {price.ACur, left.acur},
                                          {price.DCur, left.dcur}, {price.FCur, left.fcur}};
  const bool isShort =
      std::ranges::any_of(balances, [](const auto& pair) { return pair.first < 0 && pair.second < 0; });
  return isShort ? Code::MISSING_MONEY : Code::NONE;
}

// --- kits

struct KitRow {
  // Points to the list of a loadout that this kind of item goes into, so that one function can
  // fill all of them.
  std::vector<int> Loadout::*slots;
  CCItemType type;
  CRCType document;
  std::string_view slotKey;  // of an item's record: the one slot that it fits; empty where any will do
};
constexpr KitRow kWeapons{&Loadout::weapons, CCItemType::WEAPON, CRCType::WEAPONS, "ws"};
constexpr KitRow kWears{&Loadout::wears, CCItemType::WEAR, CRCType::WEARS, "wt"};
constexpr KitRow kGrenades{&Loadout::grenades, CCItemType::GRENADE, CRCType::GRENADES, "ws"};
constexpr KitRow kBoosters{&Loadout::boosters, CCItemType::BOOSTER, CRCType::BOOSTERS, "bs"};
constexpr KitRow kKillStreaks{&Loadout::killStreaks, CCItemType::KILLSTREAK, CRCType::KILLSTREAK, ""};

// An item's position in the list is its slot. All ids are checked before any is copied, so a
// refusal leaves the kit as it was. A list shorter than the kit's changes only the first slots.
template <const KitRow& row>
Code FillKit(const Change& change) {
  const std::vector<int>& items = change.approval.items;
  const auto kit = change.account.kits.find(change.approval.subject);
  if (kit == change.account.kits.end() || items.size() > (kit->second.*row.slots).size()) {
    return Code::ITEM_INCORRECT_SLOT;
  }
  int slot = 0;
  for (const int id : items) {
    // Slots count from 1 and empty ones count too, so this comes before the skip: in {0, 7} item 7
    // is checked against slot 2. An id of 0 empties its slot.
    ++slot;
    if (id == 0) continue;
    if (!change.account.Owns(row.type, id)) return Code::INVENTORY_ITEM_NOT_FOUND;
    const bool fits = row.slotKey.empty() || Record(row.document, id)[row.slotKey].Int() == slot;
    // The same item may not fill two slots. Zeros never get here, so several slots may be empty.
    if (!fits || std::ranges::count(items, id) > 1) return Code::ITEM_INCORRECT_SLOT;
  }
  std::ranges::copy(items, (kit->second.*row.slots).begin());
  return Code::NONE;
}

Code BuyKit(const Change& change) {
  // Inserts an empty kit only if the player lacks it; for one already there nothing changes and
  // the purchase is refused.
  return change.account.kits.try_emplace(change.approval.subject).second ? Code::NONE : Code::ITEM_INCORRECT_SLOT;
}

// An empty slot and the part that the weapon's own record names for the slot, under "bS1" for slot
// 1, need no ownership. Any other part must be owned, list this weapon under "wids" and name this
// slot under "wpt".
Code CheckPart(const Account& account, int weapon, int slot, int id) {
  if (id == 0 || id == Record(CRCType::WEAPONS, weapon)[Format("bS{0}", slot)].Int()) return Code::NONE;
  if (!account.Owns(CCItemType::WEAPON_PART, id)) return Code::INVENTORY_ITEM_NOT_FOUND;
  const Json& part = Record(CRCType::WEAPON_PARTS, id);
  const bool fits = std::ranges::any_of(part["wids"].Items(), [&](const Json& other) { return other.Int() == weapon; });
  return fits && part["wpt"].Int() == slot ? Code::NONE : Code::ITEM_INCORRECT_SLOT;
}

Code FitParts(const Change& change) {
  using Weapon = JSON_InventoryWeapon;
  constexpr int Weapon::*kSlots[] = {&Weapon::s1, &Weapon::s2, &Weapon::s3, &Weapon::s4,
                                     &Weapon::s5, &Weapon::s6, &Weapon::s7, &Weapon::s8};
  const Approval& approval = change.approval;
  if (!change.account.Owns(CCItemType::WEAPON, approval.subject)) return Code::INVENTORY_ITEM_NOT_FOUND;
  // The result is dereferenced at once, so this relies on the ownership check before it.
  Weapon& weapon = *std::ranges::find(change.account.inventory.we, approval.subject, &Weapon::id);
  for (int i = 0; i < std::ssize(kSlots); ++i) {
    // The list must hold an id for each of the eight slots, with 0 for an empty one; at() throws
    // if it is shorter.
    const int id = approval.items.at(i);
    if (const Code refusal = CheckPart(change.account, weapon.id, i + 1, id); refusal != Code::NONE) return refusal;
    // Written slot by slot, so a refusal at slot 3 leaves slots 1 and 2 already changed in the
    // draft.
    weapon.*kSlots[i] = id;
  }
  return Code::NONE;
}

// --- the profile

Code Show(const Account& account, CCItemType type, int id, int& shown) {
  // Written before the check, which is fine for a draft that is dropped on refusal. An id of 0
  // shows nothing and needs no ownership.
  shown = id;
  return id == 0 || account.Owns(type, id) ? Code::NONE : Code::INVENTORY_ITEM_NOT_FOUND;
}

Code ShowCard(const Change& change) {
  return Show(change.account, CCItemType::CARD, change.approval.subject, change.account.profile.cid);
}

Code ShowLogo(const Change& change) {
  return Show(change.account, CCItemType::LOGO, change.approval.subject, change.account.profile.lid);
}

Code ShowMedals(const Change& change) {
  Account& account = change.account;
  const Code first = Show(account, CCItemType::MEDAL, change.approval.items.at(0), account.profile.mid1);
  return first != Code::NONE ? first
                             : Show(account, CCItemType::MEDAL, change.approval.items.at(1), account.profile.mid2);
}

Code Rename(const Change& change) {
  constexpr size_t kShortest = 3, kLongest = 16;
  auto& info = change.account.info;
  // Counted in UTF-16 units, so a character outside the basic plane, such as an emoji, counts as
  // two.
  const size_t length = CountUtf16(change.approval.name);
  if (length < kShortest || length > kLongest) return Code::USER_NAME_LEN;
  if (change.accounts.FindByName(change.approval.name)) return Code::USER_NAME_EXISTS;
  if (change.approval.usesFreeChange && info.fcn <= 0) return Code::MISSING_MONEY;
  info.un = change.approval.name;
  // Stops at zero, so that a rename with no free changes left does not make the counter negative.
  info.fcn = std::max(info.fcn - 1, 0);
  return Code::NONE;
}

Code DoubleReward(const Change& change) {
  // The exchange empties the reward whatever the comparison says, so one reward cannot match
  // twice. An approval without a gain is refused, since a stored reward never equals an empty
  // optional.
  const std::optional<MainStat> reward = std::exchange(change.account.reward, {});
  return reward && reward == change.approval.gain ? Code::NONE : Code::SYSTEM_ERROR;
}

// An operation without a rule costs its price, and does no more.
const std::map<OperationCode, Code (*)(const Change&)> kRules = {
    {OperationCode::UserKitSetWeapon, &FillKit<kWeapons>},
    {OperationCode::UserKitSetWear, &FillKit<kWears>},
    {OperationCode::UserKitSetGrenade, &FillKit<kGrenades>},
    {OperationCode::UserKitSetBooster, &FillKit<kBoosters>},
    {OperationCode::UserKitSetKillstrike, &FillKit<kKillStreaks>},
    {OperationCode::BuyUserKit, &BuyKit},
    {OperationCode::SetWeaponPart, &FitParts},
    {OperationCode::SetCard, &ShowCard},
    {OperationCode::SetLogo, &ShowLogo},
    {OperationCode::SetMedals, &ShowMedals},
    {OperationCode::SetUserName, &Rename},
    {OperationCode::BattleRewardX2, &DoubleReward},
};

}  // namespace

Code ApplyRules(OperationCode operation, const Change& change) {
  const auto rule = kRules.find(operation);
  // The rule runs before the payment, so a refused operation never reaches the price, and the
  // rule's own code is the one reported.
  const Code refusal = rule == kRules.end() ? Code::NONE : rule->second(change);
  return refusal != Code::NONE ? refusal : Pay(change.account, change.approval.price);
}

std::optional<MainStat> SettingPrice(int setting) {
  const std::string text = Setting(setting);
  if (text.empty()) return std::nullopt;
  const Json price = Json::Parse(text);
  return MainStat{.VCur = -price["vcur"].Int(), .RCur = -price["rcur"].Int()};
}

}  // namespace backend
