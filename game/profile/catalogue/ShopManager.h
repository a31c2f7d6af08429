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

// This folder has the catalogue, which owns every item, and prices, upgrades and blueprints.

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

// The catalogue of everything that players can own. It holds the only object of each item, until it is read again.
class ShopManager : public Singleton<ShopManager> {
 public:
  ShopManager();
  ~ShopManager() override;

  // --- Filling it, in this order: later documents refer to earlier ones. std::runtime_error for an empty document of
  // weapons, parts, wears, chests or grenades.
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
  bool IsInitialized() const { return _isInitialized; }  // the catalogue has been filled once

  // --- What it holds, in the order of the documents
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
  // The kit slot of each weapon type: that of the first weapon of the type.
  std::map<WeaponType, int> WpnSlotToTypeBindDict;
  // The chests that may be for sale, as the shop lines them up.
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

  // --- Look-ups. They log an error for what is not there; FindItem does not.
  template <class T>
  static T* GetItemByID(const ItemList<T>& items, int id) {
    T* const item = FindItem(items, id);
    if (!item) LogMissingItem(typeid(T), id);
    return item;
  }
  CCItem* GetItemByID(CCItemType type, int id) const;                       // also among cards, logos and medals
  ::Blueprint* GetBlueprintByID(int id);                                    // 0 is nobody's id, and no error
  IUpgradableCCItem* GetBlueprintItem(const ::Blueprint& blueprint) const;  // an ability's has none
  std::vector<Wear*> GetWearsListByType(CCWearType type) const;

  // The enabled ones of a list of owners, references or pointers, by their order.
  template <class List>
  static auto SortAndRemoveDisabledItems(const List& items) {
    std::vector<decltype(&*items.front())> shown;
    for (const auto& item : items) {
      if (item->IsEnabled) shown.push_back(&*item);
    }
    std::ranges::stable_sort(shown, {}, [](const CCItem* item) { return item->Order; });
    return shown;
  }

  // Gives back the memory of the items' pictures.
  void UnloadResource();
  static inline engine::Event<> OnUnloadResource;  // for whoever has more of them

  // --- Buying, by Purchase.h. False when nothing was begun: the thing is owned or not for sale, the player cannot pay,
  // or the same purchase is under way. Else its event tells how it has ended, unless the player says no when he is
  // asked. What is bought is put in use at once.
  bool BuyWeapon(Weapon& weapon);
  bool BuyWear(Wear& wear);
  bool BuyWeaponPart(WeaponPart& part, Weapon& weapon);  // fitted to that weapon
  bool BuyKillStreak(KillStreak& killStreak, int slot);  // of the selected kit
  // A pack, of the size that BoostersHelper gives the duration. Nobody is asked first.
  bool BuyGrenade(Grenade& grenade, DurationType dt);
  bool BuyBooster(Booster& booster, DurationType dt);
  // A set's missing pieces, for the sum of their prices. Each tells by its own event, too; whoever shows the player
  // each thing that he has bought leaves these out.
  bool BuyAssemblage(Assemblage& assemblage);
  bool IsHandingOutSet() const { return _isHandingOutSet; }
  std::optional<ShopCost> LeftCost(const Assemblage& assemblage) const;  // nothing when he has it all
  // The piece or what upgrades have made of it, if it is the player's; else null.
  IUpgradableCCItem* OwnPiece(IUpgradableCCItem& piece) const;
  // What a purchase brings, once the price is paid, however it was.
  void ApplyBuyedWeapon(Weapon& weapon);
  void ApplyBuyedWear(Wear& wear);
  void ApplyBuyedKillstreak(KillStreak& killStreak);  // the killstreak waits for the player to choose its slot

  // --- A purchase or a reward has ended; true where the player now owns the item. The inventory listens.
  engine::Event<Wear&, bool> OnBuyWearRequestDone;
  engine::Event<Weapon&, bool> OnBuyWeaponRequestDone;
  engine::Event<KillStreak&, bool> OnBuyKillStreakRequestDone;
  engine::Event<WeaponPart&, bool> OnBuyWeaponPartRequestDone;
  engine::Event<Grenade&, bool> OnBuyGrenadeRequestDone;
  engine::Event<Booster&, bool> OnBuyBoosterRequestDone;
  engine::Event<Assemblage&, bool> OnBuyAssemblageRequestDone;

  // --- Blueprints. Nothing changes before the web server has agreed.
  using BlueprintsSoldEvent = engine::Callback<::Blueprint&, int, bool>;  // how many, and whether they were sold
  void CraftBlueprint(::Blueprint& blueprint);                            // if there are enough copies
  void BuyBlueprints(::Blueprint& blueprint, int count);
  void SellBlueprints(::Blueprint& blueprint, int count, BlueprintsSoldEvent onSoldHandler = {});
  static int GetBlueprintsCountByDurationType(DurationType durationType);  // the copies in an offer

  engine::Event<::Blueprint&> OnBlueprintCraftRequestDone;  // only where it succeeded
  engine::Event<::Blueprint&, bool> OnBlueprintsPurchaseRequestDone;
  engine::Event<::Blueprint&, int, bool> OnSellBlueprintsRequestDone;  // only where it succeeded

  // --- The parts that a weapon comes with belong to its owner. With `equip` they are fitted as well.
  void CheckDefaultWeaponParts(Weapon* weapon, bool equip);          // asks the web server for those that are missing
  static void ApplyIncludedWeaponParts(Weapon& weapon, bool equip);  // once the server has given them

 private:
  static void LogMissingItem(const std::type_info& kind, int id);
  void OnCrafted(::Blueprint& blueprint);
  void OnBlueprintsSold(::Blueprint& blueprint, int count, const BlueprintsSoldEvent& handler);

  bool _isInitialized = false, _isHandingOutSet = false;
};
