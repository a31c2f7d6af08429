#include "game/profile/catalogue/ShopManager.h"

#include <stdexcept>

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "game/profile/items/Assemblage.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Logo.h"
#include "game/profile/items/Medal.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/records/CatalogueRecords.h"
#include "game/records/ItemRecords.h"

using namespace engine;

namespace {

void Require(const auto& document, std::string_view step) {
  if (document.d.empty()) throw std::runtime_error(Format("[ShopManager] {0} items is null or empty", step));
}

void LogIfEmpty(const auto& document, std::string_view step) {
  if (document.d.empty()) Log::Info("[ShopManager] {0} is empty", step);
}

template <class T>
void Fill(ItemList<T>& items, const auto& document, const auto&... context) {
  for (const auto& record : document.d) items.push_back(std::make_unique<T>(record, context...));
}

}  // namespace

ShopManager::ShopManager() = default;
ShopManager::~ShopManager() = default;

// --- loading

void ShopManager::InitBegin() {
  UpgradesManager.Clean();
  WearKillstreakManager.Clean();
  Blueprint.clear();
  Weapons.clear();
  WeaponParts.clear();
  Wears.clear();
  KillStreaks.clear();
  Grenades.clear();
  Boosters.clear();
  Chests.clear();
  Assemblages.clear();
  WpnSlotToTypeBindDict.clear();
  MaxItemsCharacteristics = {};
}

void ShopManager::InitWeapons(const JSON_WEAPONS& json) {
  Require(json, "InitWeapons");
  Fill(Weapons, json);
  for (const auto& weapon : Weapons) WpnSlotToTypeBindDict.try_emplace(weapon->WeaponType, weapon->Slot);
}

void ShopManager::InitWeaponsParts(const JSON_WEAPON_PARTS& json) {
  Require(json, "InitWeaponsParts");
  Fill(WeaponParts, json, Weapons);
  for (const auto& part : WeaponParts) {
    for (const Ref<Weapon>& weapon : part->AllowedWeapons) weapon->AddPossibleWeaponPart(*part);
  }
  for (const auto& weapon : Weapons) weapon->InitIncludedWeaponParts();
}

void ShopManager::InitWears(const JSON_WEARS& json) {
  Require(json, "InitWears");
  Fill(Wears, json);
}

void ShopManager::InitKillstreaks(const JSON_KILLSTREAKS& json) {
  LogIfEmpty(json, "InitKillstreaks");
  Fill(KillStreaks, json);
}

void ShopManager::InitBlueprints(const JSON_BLUEPRINTS& json) {
  if (json.d.empty()) Log::Info("[ShopManager] InitBlueprints items is null or empty");
  for (const JSON_Blueprint& record : json.d) {
    const ::Blueprint read(record);
    IUpgradableCCItem* item = GetBlueprintItem(read);
    if (!item && read.ContainedItemType != CCItemType::ABILITY) {
      Log::Error("[ShopManager] OnLoadingBlueprints. Blueprint load Failed! ContainedItem is null!");
      continue;
    }
    // If an id is listed twice, the last record is used. Erasing the earlier blueprint also unlinks its item.
    Blueprint.erase(read.ID);
    ::Blueprint& kept = Blueprint.emplace(read.ID, read).first->second;
    if (item) kept.SetContainedItem(*item);
  }
}

void ShopManager::InitChests(const JSON_CHESTS& json) {
  Require(json, "InitChests");
  Fill(Chests, json);
}

void ShopManager::InitGrenades(const JSON_GRENADES& json) {
  Require(json, "InitGrenades");
  Fill(Grenades, json);
  int& best = MaxItemsCharacteristics.GrenadeDamage;
  for (const auto& grenade : Grenades) best = std::max(best, grenade->Damage);
}

void ShopManager::InitBoosters(const JSON_BOOSTERS& json) {
  LogIfEmpty(json, "InitBoosters");
  Fill(Boosters, json);
  int& best = MaxItemsCharacteristics.HealBoosterValue;
  for (const auto& booster : Boosters) {
    if (booster->BoosterType == Booster::Type::First_AidKit) best = std::max(best, booster->Value);
  }
}

void ShopManager::InitWeaponUpgrades(const JSON_WEAPON_UPGRADES& json) {
  LogIfEmpty(json, "InitWeaponUpgrades");
  UpgradesManager.LoadWeaponsUpgrades(json.d, Weapons);
  for (const auto& weapon : Weapons) MaxItemsCharacteristics.ProcessWeapon(*weapon);
}

void ShopManager::InitWearUpgrades(const JSON_WEAR_UPGRADES& json) {
  LogIfEmpty(json, "InitWearUpgrades");
  UpgradesManager.LoadWearsUpgrades(json.d, Wears);
}

void ShopManager::InitKillstreakUpgrades(const JSON_KILLSTREAK_UPGRADES& json) {
  LogIfEmpty(json, "InitKillstreakUpgrades");
  UpgradesManager.LoadKillStreakUpgrades(json.d, KillStreaks);
}

void ShopManager::InitAssemblages(const JSON_ASSEMBLAGES& json) {
  LogIfEmpty(json, "InitAssemblages");
  Fill(Assemblages, json);
  for (const auto& set : Assemblages) set->SyncWithShop(Wears, Weapons);
}

void ShopManager::InitWearRefKillstreak(const JSON_WEAR_REF_KILLSTREAK& json) {
  LogIfEmpty(json, "InitWearRefKillstreak");
  WearKillstreakManager.LoadWearKillstreak(json, KillStreaks);
}

void ShopManager::InitEnd() {
  UpgradesManager.Init();
  _isInitialized = true;
}

// --- look-ups

void ShopManager::LogMissingItem(const std::type_info& kind, int id) {
  Log::Error("[ShopManager.GetItemByID<{0}>(...)] Cant find item with ID {1}", ShortTypeName(kind.name()), id);
}

CCItem* ShopManager::GetItemByID(CCItemType type, int id) const {
  switch (type) {
    case CCItemType::WEAPON:
      return GetItemByID(Weapons, id);
    case CCItemType::WEAPON_PART:
      return GetItemByID(WeaponParts, id);
    case CCItemType::WEAR:
      return GetItemByID(Wears, id);
    case CCItemType::KILLSTREAK:
      return GetItemByID(KillStreaks, id);
    case CCItemType::GRENADE:
      return GetItemByID(Grenades, id);
    case CCItemType::BOOSTER:
      return GetItemByID(Boosters, id);
    case CCItemType::CARD:
      return GetItemByID(CardList::Instance().Cards, id);
    case CCItemType::LOGO:
      return GetItemByID(LogoList::Instance().Logos, id);
    case CCItemType::MEDAL:
      return GetItemByID(MedalsList::Instance().Medals, id);
    default:
      LogMissingItem(typeid(CCItem), id);
      return nullptr;
  }
}

Blueprint* ShopManager::GetBlueprintByID(int id) {
  if (id == 0) return nullptr;
  if (const auto found = Blueprint.find(id); found != Blueprint.end()) return &found->second;
  Log::Error("[ShopManager.GetBlueprintByID(...)] Cannot found blueprint bpID={0}", id);
  return nullptr;
}

IUpgradableCCItem* ShopManager::GetBlueprintItem(const ::Blueprint& blueprint) const {
  const CCItemType type = blueprint.ContainedItemType;
  if (type == CCItemType::ABILITY) return nullptr;
  IUpgradableCCItem* item = nullptr;
  if (type == CCItemType::WEAPON) item = FindItem(Weapons, blueprint.ContainedItemID);
  if (type == CCItemType::WEAR) item = FindItem(Wears, blueprint.ContainedItemID);
  if (type == CCItemType::KILLSTREAK) item = FindItem(KillStreaks, blueprint.ContainedItemID);
  if (!item) Log::Error("[ShopManager.GetBlueprint(Blueprint bp={0})] Cannot found item ItemType={1}", blueprint, type);
  return item;
}

std::vector<Wear*> ShopManager::GetWearsListByType(CCWearType type) const {
  if (std::ranges::find(CCWearTypeIEnumerable, type) == CCWearTypeIEnumerable.end()) {
    Log::Error("List with type {0} does not exist", type);
    return {};
  }
  std::vector<Wear*> wears;
  for (const auto& wear : Wears) {
    if (wear->WearType == type) wears.push_back(wear.get());
  }
  return wears;
}

void ShopManager::UnloadResource() {
  const auto unload = [](const auto&... lists) {
    (std::ranges::for_each(lists, [](const auto& item) { item->UnloadAsset(); }), ...);
  };
  unload(Wears, Weapons, Grenades, WeaponParts, Boosters, KillStreaks);
  OnUnloadResource();
}
