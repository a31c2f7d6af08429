#pragma once

#include <memory>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"

class Blueprint;
class Booster;
class Card;
class CCItem;
class Grenade;
class IItemWithDuration;
class InventoryChest;
class KillStreak;
class Logo;
class Medal;
class Weapon;
class WeaponPart;
class Wear;
enum class GrenadeSlotType : int32_t;
struct JSON_Inventory;
struct JSON_InventoryChest;
struct JSON_InventoryData;

// The items that the local player owns. They belong to the catalogue and are marked as bought; only the chests belong
// to the inventory.
class Inventory : public Singleton<Inventory> {
 public:
  Inventory();
  ~Inventory() override;

  using Singleton::Init;
  // Reads the web server's list, and synchronises the clock. Throws std::runtime_error if the request was refused; the
  // inventory is empty then.
  void Init(const JSON_Inventory& response);
  // Reads a newer list during the game. Items that are no longer in the list are removed.
  void Refresh(const JSON_Inventory& response);
  bool Initialized() const { return _initialized; }
  static inline engine::Event<> OnLoad;  // raised each time after the web server's list was read

  // --- Owned items, in the order in which they were added
  template <class T>
  std::vector<T*> Owned() const {
    std::vector<T*> owned;
    for (const engine::Ref<CCItem>& item : _items) {
      if (T* const ofKind = dynamic_cast<T*>(item.Get())) owned.push_back(ofKind);
    }
    return owned;
  }
  std::vector<Weapon*> Weapons() const;
  std::vector<WeaponPart*> WeaponParts() const;
  std::vector<Wear*> Wears() const;
  std::vector<Grenade*> Grenades() const;  // including those that are used up
  std::vector<Booster*> Boosters() const;
  std::vector<KillStreak*> Killstreaks() const;
  std::vector<Card*> Cards() const;
  std::vector<Medal*> Medals() const;
  std::vector<Logo*> Logos() const;
  std::vector<::Blueprint*> Blueprint() const;
  const std::vector<std::unique_ptr<InventoryChest>>& Chests() const { return _chests; }

  // Compares type and id. Always false for cards, logos and medals.
  bool HaveItemWithID(const CCItem* item) const;
  // Returns an item for this kit slot that is not used up and not in the selected kit, or null.
  Grenade* GetNotEmptyGrenade(GrenadeSlotType slot) const;
  Booster* GetNotEmptyBooster(int slot) const;

  // --- Adding items. `markAsNew` draws the player's attention to items that are not in use yet. AddItem returns false
  // if the item is already owned, and for cards, logos and medals.
  bool AddItem(CCItem* item, bool markAsNew);
  void AddCard(int cardID, bool markAsNew);
  void AddLogo(int logoID, bool markAsNew);
  void AddMedal(int medalID, bool markAsNew);
  bool AddBlueprint(int bp_id, int count);  // returns false if the catalogue has no such blueprint
  void AddChest(const JSON_InventoryChest& jsonInvData);
  // Call this for an item that the player no longer owns, for example after upgrading it to another one.
  void RemoveItem(CCItem& item);
  void RemoveBlueprint(const ::Blueprint& blueprint);  // call this when no copy is left

  engine::Event<CCItem&> OnAddedSomeItem;            // after each purchase, even if the player already had the item
  engine::Event<::Blueprint&> OnBlueprintItemAdded;  // the player got copies of it, or crafted its item
  engine::Event<CCItem&> OnItemTimerEnd;             // a rental has ended

  // --- Fitting weapon parts. The functions for several parts notify the server. After changing single parts, call
  // LocalWeaponPartSlot::SendChangesToAjax.
  void SetWeaponPart(Weapon* wpn, WeaponPart* part);
  void UnsetWeaponPart(Weapon* wpn, WeaponPart* part);
  void SetWeaponParts(Weapon* wpn, const std::vector<WeaponPart*>& parts);
  void SetWeaponPartsDelayed(Weapon* wpn, const std::vector<WeaponPart*>& parts);

  // Previous and new part; both null after a change of several parts.
  engine::Event<Weapon&, WeaponPart*, WeaponPart*> OnWeaponPartHasBeenSetEvent;
  engine::Event<Weapon&, WeaponPart&> OnWeaponPartHasBeenUnsetEvent;

 private:
  // Load and FillWeapons return the weapons whose rental has ended.
  std::vector<Weapon*> Load(const JSON_Inventory& response);
  std::vector<Weapon*> FillWeapons(const JSON_InventoryData& data);
  void FillBlueprints(const JSON_InventoryData& data);
  void FillChests(const JSON_InventoryData& data);
  void FillWearsAndParts(const JSON_InventoryData& data);
  void FillConsumables(const JSON_InventoryData& data);
  void FillKillstreaks(const JSON_InventoryData& data);
  bool Contains(const CCItem& item) const;
  bool Own(CCItem& item, bool markAsNew);

  void Subscribe();
  void OnBoughtSomeItem(CCItem& boughtItem, bool result);
  void OnBlueprintCrafted(::Blueprint& blueprint);
  void OnDurationEnd(IItemWithDuration& expiredItem);

  std::vector<engine::Ref<CCItem>> _items;  // the owned items of all types
  std::vector<engine::Ref<::Blueprint>> _blueprints;
  std::vector<std::unique_ptr<InventoryChest>> _chests;
  bool _initialized = false;
};
