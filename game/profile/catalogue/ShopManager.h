#pragma once

#include <algorithm>
#include <array>
#include <map>

#include "engine/base/Callback.h"
#include "game/core/singletons/Singleton.h"
#include "game/profile/catalogue/ShopUpgradesManager.h"
#include "game/profile/catalogue/WearRefKillstreakManager.h"
#include "game/profile/items/Blueprint.h"
#include "game/profile/items/CCItem.h"
#include "game/profile/items/MaxItemsCharacteristics.h"

// This folder contains the catalogue of all items, and the purchases of items, upgrades and blueprints.

class Assemblage;
class Booster;
class Grenade;
class KillStreak;
class ShopChest;
class Weapon;
class WeaponPart;
class Wear;
struct JSON_ASSEMBLAGES;
struct JSON_BLUEPRINTS;
struct JSON_BOOSTERS;
struct JSON_CHESTS;
struct JSON_GRENADES;
struct JSON_KILLSTREAKS;
struct JSON_KILLSTREAK_UPGRADES;
struct JSON_WEAPONS;
struct JSON_WEAPON_PARTS;
struct JSON_WEAPON_UPGRADES;
struct JSON_WEARS;
struct JSON_WEAR_REF_KILLSTREAK;
struct JSON_WEAR_UPGRADES;

// The catalogue of everything that players can own. It has one object for each item, and all other code refers to these
// objects. Each start-up creates them again.
class ShopManager : public Singleton<ShopManager> {
 public:
  ShopManager();
  ~ShopManager() override;

  // --- Loading. Each function reads one document of the server. Call them in this order, because later documents refer
  // to items of earlier ones. They throw std::runtime_error if the document of weapons, parts, wears, chests or
  // grenades is empty.
  void InitBegin();
  void InitWeapons(const JSON_WEAPONS& json);
  void InitWeaponsParts(const JSON_WEAPON_PARTS& json);
  void InitWears(const JSON_WEARS& json);
  void InitKillstreaks(const JSON_KILLSTREAKS& json);
  void InitBlueprints(const JSON_BLUEPRINTS& json);
  void InitChests(const JSON_CHESTS& json);
  void InitGrenades(const JSON_GRENADES& json);
  void InitBoosters(const JSON_BOOSTERS& json);
  void InitWeaponUpgrades(const JSON_WEAPON_UPGRADES& json);
  void InitWearUpgrades(const JSON_WEAR_UPGRADES& json);
  void InitKillstreakUpgrades(const JSON_KILLSTREAK_UPGRADES& json);
  void InitAssemblages(const JSON_ASSEMBLAGES& json);
  void InitWearRefKillstreak(const JSON_WEAR_REF_KILLSTREAK& json);
  void InitEnd();
  bool IsInitialized() const { return _isInitialized; }  // true after the first complete loading

  // --- Contents. Each list has the order of the server's document.
  ItemList<Weapon> Weapons;
  ItemList<WeaponPart> WeaponParts;
  ItemList<Wear> Wears;
  ItemList<KillStreak> KillStreaks;
  ItemList<Grenade> Grenades;
  ItemList<Booster> Boosters;
  ItemList<ShopChest> Chests;
  ItemList<Assemblage> Assemblages;
  std::map<int, ::Blueprint> Blueprint;  // by id
  ShopUpgradesManager UpgradesManager;
  WearRefKillstreakManager WearKillstreakManager;
  ::MaxItemsCharacteristics MaxItemsCharacteristics;
  // The kit slot of each weapon type, taken from the first weapon of that type.
  std::map<WeaponType, int> WpnSlotToTypeBindDict;
  // The chest types that can be for sale, in the shop's order.
  static constexpr std::array ChestsToBuy = {ChestType::COMMON,
                                             ChestType::RARE,
                                             ChestType::LEGENDARY,
                                             ChestType::ELITE,
                                             ChestType::CHEST_TYPE_HOLLIDAY,
                                             ChestType::CHEST_TYPE_HOLLIDAY_X3,
                                             ChestType::COMMON_X3,
                                             ChestType::RARE_X3,
                                             ChestType::LEGENDARY_X3,
                                             ChestType::ELITE_X3};

  // --- Look-ups. They log an error if there is no such item; FindItem does not.
  template <class T>
  static T* GetItemByID(const ItemList<T>& items, int id) {
    T* const item = FindItem(items, id);
    if (!item) LogMissingItem(typeid(T), id);
    return item;
  }
  CCItem* GetItemByID(CCItemType type, int id) const;                       // `type` can also be CARD, LOGO or MEDAL
  ::Blueprint* GetBlueprintByID(int id);                                    // null without an error for id 0
  IUpgradableCCItem* GetBlueprintItem(const ::Blueprint& blueprint) const;  // null for the blueprint of an ability
  std::vector<Wear*> GetWearsListByType(CCWearType type) const;

  // Returns pointers to the enabled items of the list, sorted by `Order`. The list may contain any kind of pointer.
  template <class List>
  static auto SortAndRemoveDisabledItems(const List& items) {
    std::vector<decltype(&*items.front())> shown;
    for (const auto& item : items) {
      if (item->IsEnabled) shown.push_back(&*item);
    }
    std::ranges::stable_sort(shown, {}, [](const CCItem* item) { return item->Order; });
    return shown;
  }

  // Unloads the images of the items.
  void UnloadResource();
  static inline engine::Event<> OnUnloadResource;  // raised so that other managers unload their images, too

  // --- Buying, see Purchase.h. Each function returns false without starting a purchase if the item is owned or not for
  // sale, if the player cannot pay, or if the same purchase is in progress. Otherwise the event for the item's type
  // reports the result, unless the player declines the confirmation. Bought items are equipped immediately.
  bool BuyWeapon(Weapon& weapon);
  bool BuyWear(Wear& wear);
  bool BuyWeaponPart(WeaponPart& part, Weapon& weapon);  // attaches the part to `weapon`
  bool BuyKillStreak(KillStreak& killStreak, int slot);  // puts the killstreak into this slot of the selected kit
  // Buy several grenades or boosters in one purchase, without a confirmation. `dt` selects how many, see
  // BoostersHelper.
  bool BuyGrenade(Grenade& grenade, DurationType dt);
  bool BuyBooster(Booster& booster, DurationType dt);
  // Buys the missing pieces of an equipment set for the sum of their prices. Each bought piece also raises its own
  // event. Code that announces bought items ignores these events while IsHandingOutSet() is true.
  bool BuyAssemblage(Assemblage& assemblage);
  bool IsHandingOutSet() const { return _isHandingOutSet; }
  // The price of the missing pieces, or nothing if the player owns the whole set.
  std::optional<ShopCost> MissingPiecesCost(const Assemblage& assemblage) const;
  // Returns the item that the player owns from the upgrade chain of `piece`, or null.
  IUpgradableCCItem* FindOwnedPiece(IUpgradableCCItem& piece) const;
  void EquipOwnedPieces(const Assemblage& assemblage) const;
  // Apply a completed purchase, whether it was paid with the game's money or in the store.
  void ApplyBuyedWeapon(Weapon& weapon);
  void ApplyBuyedWear(Wear& wear);
  void ApplyBuyedKillstreak(KillStreak& killStreak);  // does not equip the killstreak; the player selects the slot

  // --- Raised at the end of a purchase, and for rewards. The second argument is whether the player owns the item now.
  // If so, the inventory adds the item.
  engine::Event<Wear&, bool> OnBuyWearRequestDone;
  engine::Event<Weapon&, bool> OnBuyWeaponRequestDone;
  engine::Event<KillStreak&, bool> OnBuyKillStreakRequestDone;
  engine::Event<WeaponPart&, bool> OnBuyWeaponPartRequestDone;
  engine::Event<Grenade&, bool> OnBuyGrenadeRequestDone;
  engine::Event<Booster&, bool> OnBuyBoosterRequestDone;
  engine::Event<Assemblage&, bool> OnBuyAssemblageRequestDone;

  // --- Blueprints. The player's copies and balances only change after the web server has accepted the request.
  // The arguments are the blueprint, the number of copies, and whether they were sold.
  using BlueprintsSoldEvent = engine::Callback<::Blueprint&, int, bool>;
  void CraftBlueprint(::Blueprint& blueprint);  // does nothing without enough copies
  void BuyBlueprints(::Blueprint& blueprint, int count);
  void SellBlueprints(::Blueprint& blueprint, int count, BlueprintsSoldEvent onSoldHandler = {});
  static int GetBlueprintsCountByDurationType(DurationType durationType);  // the number of copies in an offer

  engine::Event<::Blueprint&> OnBlueprintCraftRequestDone;  // only raised on success
  engine::Event<::Blueprint&, bool> OnBlueprintsPurchaseRequestDone;
  engine::Event<::Blueprint&, int, bool> OnSellBlueprintsRequestDone;  // only raised on success

  // --- The parts that are included with a weapon. `equip` also attaches them.
  void CheckDefaultWeaponParts(Weapon* weapon, bool equip);          // requests missing parts from the web server
  static void ApplyIncludedWeaponParts(Weapon& weapon, bool equip);  // adds the parts to the inventory

 private:
  static void LogMissingItem(const std::type_info& kind, int id);
  void OnCrafted(::Blueprint& blueprint);
  void OnBlueprintsSold(::Blueprint& blueprint, int count, const BlueprintsSoldEvent& handler);

  bool _isInitialized = false, _isHandingOutSet = false;
};
