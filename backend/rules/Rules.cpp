#include "backend/rules/Rules.h"

#include <algorithm>
#include <map>

#include "backend/accounts/Accounts.h"
#include "backend/accounts/Names.h"
#include "backend/progression/EventRules.h"
#include "backend/progression/Progression.h"
#include "backend/rules/Catalogue.h"
#include "backend/rules/Chests.h"
#include "backend/rules/Documents.h"
#include "backend/rules/SetPacks.h"
#include "backend/rules/Trade.h"
#include "engine/json/Json.h"
#include "engine/text/Unicode.h"
#include "game/core/config/Configuration.h"
#include "game/records/ItemRecords.h"
#include "game/records/Permission.h"

using namespace engine;
using gamelogic::OperationCode;
using Code = ErrorInfo::CODE;

namespace backend {

ENGINE_DESCRIBE(Drop) {
  is.Key<&Drop::type>(1);
  is.OptionalKey<&Drop::id>(2);
  is.OptionalKey<&Drop::count>(3);
}

ENGINE_DESCRIBE(Approval) {
  is.OptionalKey<&Approval::name>(1);
  is.OptionalKey<&Approval::gain>(3);
  is.OptionalKey<&Approval::subject>(4);
  is.OptionalKey<&Approval::items>(5);
  is.OptionalKey<&Approval::usesFreeChange>(6);
  is.OptionalKey<&Approval::isBought>(7);
  is.OptionalKey<&Approval::gold>(8);
  is.OptionalKey<&Approval::drops>(9);
  is.OptionalKey<&Approval::number>(10);
  is.OptionalKey<&Approval::nextTime>(11);
  is.OptionalKey<&Approval::source>(12);
  is.OptionalKey<&Approval::period>(13);
  is.OptionalKey<&Approval::advert>(14);
}

namespace {

Code Pay(Account& account, const ShopCost& price) {
  return account.Pay(price) ? Code::NONE : Code::MISSING_MONEY;
}

// Charges a price from the settings document. An item without a price there is not for sale.
Code PayBySetting(Account& account, int setting) {
  const std::optional<ShopCost> price = PriceSetting(setting);
  return price ? Pay(account, *price) : Code::SYSTEM_ERROR;
}

// --- kits

struct KitRow {
  std::vector<int> Loadout::*slots;
  CCItemType type;
  CRCType document;
  // Key of an item's record whose value is the only slot for the item. Empty if the item fits any slot.
  std::string_view slotKey;
};
constexpr KitRow kWeapons{&Loadout::weapons, CCItemType::WEAPON, CRCType::WEAPONS, "ws"};
constexpr KitRow kWears{&Loadout::wears, CCItemType::WEAR, CRCType::WEARS, "wt"};
constexpr KitRow kGrenades{&Loadout::grenades, CCItemType::GRENADE, CRCType::GRENADES, "ws"};
constexpr KitRow kBoosters{&Loadout::boosters, CCItemType::BOOSTER, CRCType::BOOSTERS, "bs"};
constexpr KitRow kKillStreaks{&Loadout::killStreaks, CCItemType::KILLSTREAK, CRCType::KILLSTREAK, ""};

template <const KitRow& row>
Code FillKit(const Change& change) {
  const std::vector<int>& items = change.approval.items;
  const auto kit = change.account.kits.find(change.approval.subject);
  if (kit == change.account.kits.end() || items.size() > (kit->second.*row.slots).size()) {
    return Code::ITEM_INCORRECT_SLOT;
  }
  int slot = 0;
  for (const int id : items) {
    ++slot;
    if (id == 0) continue;
    if (!change.account.Owns(row.type, id)) return Code::INVENTORY_ITEM_NOT_FOUND;
    const bool fits = row.slotKey.empty() || ItemRecord(row.document, id)[row.slotKey].Int() == slot;
    if (!fits || std::ranges::count(items, id) > 1) return Code::ITEM_INCORRECT_SLOT;
  }
  std::ranges::copy(items, (kit->second.*row.slots).begin());
  return Code::NONE;
}

Code BuyKit(const Change& change) {
  // Number of the first kit that is sold; the settings with the prices are consecutive.
  constexpr int kFirstForSale = 2;
  // The sixth kit is only sold to players with the right to extra kits, because others would lose it at the next login.
  Permission permission;
  permission.Update(change.account.rights);
  const int lastForSale = permission.ExtraKits ? 6 : 5;
  const int kit = change.approval.subject;
  if (kit < kFirstForSale || kit > lastForSale) return Code::ITEM_INCORRECT_SLOT;
  const auto [bought, isNew] = change.account.kits.try_emplace(kit);
  if (!isNew) return Code::ITEM_INCORRECT_SLOT;
  // Copies the previous kit. The client does so later, but if it was interrupted, the new kit would have no weapons.
  if (bought != change.account.kits.begin()) {
    Loadout& copy = bought->second = std::prev(bought)->second;
    const auto keepFirst = [](std::vector<int>& slots, int count) { std::fill(slots.begin() + count, slots.end(), 0); };
    keepFirst(copy.weapons, 3);
    keepFirst(copy.grenades, 2);
    keepFirst(copy.boosters, 1);
    keepFirst(copy.killStreaks, 2);
  }
  return PayBySetting(change.account, Configuration::SETTING_BUY_USER_KIT_2_ID + kit - kFirstForSale);
}

Code CheckPart(const Account& account, int weapon, int slot, int id) {
  if (id == 0 || id == IncludedParts(weapon).at(slot - 1)) return Code::NONE;
  if (!account.Owns(CCItemType::WEAPON_PART, id)) return Code::INVENTORY_ITEM_NOT_FOUND;
  const Json& part = ItemRecord(CRCType::WEAPON_PARTS, id);
  const bool fits = std::ranges::any_of(part["wids"].Items(), [&](const Json& other) { return other.Int() == weapon; });
  return fits && part["wpt"].Int() == slot ? Code::NONE : Code::ITEM_INCORRECT_SLOT;
}

Code FitParts(const Change& change) {
  using Weapon = JSON_InventoryWeapon;
  const Approval& approval = change.approval;
  if (!change.account.Owns(CCItemType::WEAPON, approval.subject)) return Code::INVENTORY_ITEM_NOT_FOUND;
  Weapon& weapon = *std::ranges::find(change.account.inventory.we, approval.subject, &Weapon::id);
  for (int i = 0; i < std::ssize(kPartSlots); ++i) {
    const int id = approval.items.at(i);
    if (const Code refusal = CheckPart(change.account, weapon.id, i + 1, id); refusal != Code::NONE) return refusal;
    weapon.*kPartSlots[i] = id;
  }
  return Code::NONE;
}

// --- blueprints

void GiveIncludedParts(Account& account, int weapon) {
  for (const int part : IncludedParts(weapon)) {
    if (part != 0) account.Give(CCItemType::WEAPON_PART, part);
  }
}

// Buys a single part, or adds the parts that come with a weapon that the player owns.
Code TakeParts(const Change& change) {
  if (change.approval.isBought) return BuyItem<CCItemType::WEAPON_PART>(change);
  if (!change.account.Owns(CCItemType::WEAPON, change.approval.subject)) return Code::INVENTORY_ITEM_NOT_FOUND;
  GiveIncludedParts(change.account, change.approval.subject);
  return Code::NONE;
}

// Whether copies of the blueprint can only pay for an upgrade, and not make a new item. This is so if the blueprint
// belongs to an upgrade of an item that the shop sells.
bool IsOnlyForUpgrades(const JSON_Blueprint& plan) {
  const Json& item = ItemRecord(static_cast<CCItemType>(plan.it), plan.iid);
  return ItemStateType{item["ena"].Int()} == ItemStateType::Upgrade;
}

// Makes an item from copies of its blueprint. Does not check the player's level, because blueprints give early access
// to items.
Code Craft(const Change& change) {
  Account& account = change.account;
  const auto plan = FindBlueprint(change.approval.subject);
  if (!plan || IsOnlyForUpgrades(*plan) || account.CopiesOf(plan->i) < plan->cnt) return Code::INVENTORY_ITEM_NOT_FOUND;
  const auto type = static_cast<CCItemType>(plan->it);
  if (type == CCItemType::ABILITY || account.OwnedOfChain(type, plan->iid) != 0) return Code::SYSTEM_ERROR;
  account.AddCopies(plan->i, -plan->cnt);
  account.Give(type, plan->iid);
  if (type == CCItemType::WEAPON) GiveIncludedParts(account, plan->iid);
  return Pay(account, plan->csc.ToShopCost());
}

// --- grenades and boosters

// Buys a pack of items. The price is in credits or, if there is no such price, in gold.
template <const KitRow& row, class Record, auto stock>
Code BuyPack(const Change& change) {
  constexpr int kPackSize = 10, kMaxHeld = 30'000;  // kMaxHeld: battle servers send these counts as 16-bit numbers
  Account& account = change.account;
  const auto item = FindItem<Record>(row.document, change.approval.subject);
  const ShopCost price = item && item->sc ? item->sc->ToShopCost() : ShopCost();
  if (price.VCost == 0 && price.RCost == 0) return Code::INVENTORY_ITEM_NOT_FOUND;
  if (static_cast<ItemStateType>(item->ena) == ItemStateType::Disable) return Code::SYSTEM_ERROR;
  if (std::cmp_greater(item->nl, account.info.lvl)) return Code::YOUR_LEVEL_IS_NOT_ENOUGH;
  account.Give(row.type, item->i);
  auto& held = *std::ranges::find_if(account.inventory.*stock, [&](const auto& each) { return each.id == item->i; });
  if (held.cnt > kMaxHeld - kPackSize) return Code::SYSTEM_ERROR;
  held.cnt += kPackSize;
  return Pay(account, price.VCost != 0 ? ShopCost{.VCost = price.VCost} : ShopCost{.RCost = price.RCost});
}

// --- the profile

Code Show(const Account& account, CCItemType type, int id, int& shown) {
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
  constexpr size_t kMinLength = 3, kMaxLength = 16;
  auto& info = change.account.info;
  const std::string& name = change.approval.name;
  if (const size_t length = CountUtf16(name); length < kMinLength || length > kMaxLength) return Code::USER_NAME_LEN;
  if (!IsValidName(name)) return Code::USER_NAME_INVALID;
  // Players may change the upper and lower case of their own names.
  const Account* const holder = change.accounts.FindByName(name);
  if (holder && (holder->Id() != info.u_id || name == info.un)) return Code::USER_NAME_EXISTS;
  if (change.approval.usesFreeChange && info.fcn <= 0) return Code::MISSING_MONEY;
  info.un = name;
  info.fcn = std::max(info.fcn - 1, 0);
  if (change.approval.usesFreeChange) return Code::NONE;
  return PayBySetting(change.account, Configuration::SETTING_CHANGE_NAME_COST);
}

Code DoubleReward(const Change& change) {
  const auto reward = std::exchange(change.account.reward, {});
  const bool isOwed = reward && reward == change.approval.gain;
  return isOwed && TakeAdvert(change.account, change.approval.advert) ? Code::NONE : Code::SYSTEM_ERROR;
}

// Claims a step of a season or of a timed event, because both use the same operation.
Code ClaimStep(const Change& change) {
  return change.approval.source == RewardSource::GameEvent ? ClaimEventStep(change) : ClaimSeasonStep(change);
}

// The rule of each operation. An operation without a rule is always allowed, and only pays the approval's gain.
const std::map<OperationCode, Code (*)(const Change&)> kRules = {
    {OperationCode::UserKitSetWeapon, &FillKit<kWeapons>},
    {OperationCode::UserKitSetWear, &FillKit<kWears>},
    {OperationCode::UserKitSetGrenade, &FillKit<kGrenades>},
    {OperationCode::UserKitSetBooster, &FillKit<kBoosters>},
    {OperationCode::UserKitSetKillstrike, &FillKit<kKillStreaks>},
    {OperationCode::BuyUserKit, &BuyKit},
    {OperationCode::SetWeaponPart, &FitParts},
    {OperationCode::BuyWeapon, &BuyItem<CCItemType::WEAPON>},
    {OperationCode::BuyWear, &BuyItem<CCItemType::WEAR>},
    {OperationCode::BuyKillstrike, &BuyItem<CCItemType::KILLSTREAK>},
    {OperationCode::BuyWeaponPart, &TakeParts},
    {OperationCode::BuyWeaponUpgrade, &BuyUpgrade<CCItemType::WEAPON>},
    {OperationCode::BuyWearUpgrade, &BuyUpgrade<CCItemType::WEAR>},
    {OperationCode::BuyKillstrikeUpgrade, &BuyUpgrade<CCItemType::KILLSTREAK>},
    {OperationCode::UpgradeItemComplete, &CompleteUpgrade},
    {OperationCode::OpenChest, &OpenChest},
    {OperationCode::CraftBlueprint, &Craft},
    {OperationCode::BuyGrenade, &BuyPack<kGrenades, JSON_Grenade, &JSON_InventoryData::gr>},
    {OperationCode::BuyBooster, &BuyPack<kBoosters, JSON_Booster, &JSON_InventoryData::bo>},
    {OperationCode::BuyBankPackage, &BuySetPack},
    {OperationCode::SetCard, &ShowCard},
    {OperationCode::SetLogo, &ShowLogo},
    {OperationCode::SetMedals, &ShowMedals},
    {OperationCode::SetUserName, &Rename},
    {OperationCode::BattleRewardX2, &DoubleReward},
    {OperationCode::ConfirmSEvent, &ConfirmLevel},
    {OperationCode::CompleteGloryItem, &ClaimGloryStep},
    {OperationCode::CompleteAchievement, &ClaimAchievement},
    {OperationCode::CompleteSeasonItem, &ClaimStep},
    {OperationCode::ActivateGameEventGroup, &BeginEvent},
    {OperationCode::ActivateGameEventGroupCircular, &BeginCircularEvent},
    {OperationCode::CompleteGameEventStepCircular, &ClaimCircularStep},
    {OperationCode::AddAbility, &LearnAbility},
    {OperationCode::CompleteArmoryItem, &ClaimArmoryStep},
    {OperationCode::GachaSpin, &SpinGacha},
};

}  // namespace

Code ApplyRules(OperationCode operation, const Change& change) {
  const auto rule = kRules.find(operation);
  return rule == kRules.end() ? Code::NONE : rule->second(change);
}

}  // namespace backend
