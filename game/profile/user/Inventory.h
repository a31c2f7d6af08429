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

// What the signed-in player owns. The items are those of the catalogue, marked as bought; only the chests are its own.
class Inventory : public Singleton<Inventory> {
 public:
  Inventory();
  ~Inventory() override;

  using Singleton::Init;
  // Takes the web server's list, and learns its clock. std::runtime_error, and nothing is owned, for a refusal.
  void Init(const JSON_Inventory& response);
  // The same in the midst of the game: what the list lacks is not owned any more.
  void Refresh(const JSON_Inventory& response);
  bool Initialized() const { return _initialized; }
  static inline engine::Event<> OnLoad;  // after each list

  // --- What is owned, in the order in which it came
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
  std::vector<Grenade*> Grenades() const;  // also those of which none is left
  std::vector<Booster*> Boosters() const;
  std::vector<KillStreak*> Killstreaks() const;
  std::vector<Card*> Cards() const;
  std::vector<Medal*> Medals() const;
  std::vector<Logo*> Logos() const;
  std::vector<::Blueprint*> Blueprint() const;
  const std::vector<std::unique_ptr<InventoryChest>>& Chests() const { return _chests; }

  // Of that kind and id. False for cards, logos and medals.
  bool HaveItemWithID(const CCItem* item) const;
  // One that is left for this slot of a kit and that the selected kit does not carry, or null.
  Grenade* GetNotEmptyGrenade(GrenadeSlotType slot) const;
  Booster* GetNotEmptyBooster(int slot) const;

  // --- Gaining. With `markAsNew` the player's attention is drawn to what he does not use yet.
  // False for what is owned already, and for cards, logos and medals.
  bool AddItem(CCItem* item, bool markAsNew);
  void AddCard(int cardID, bool markAsNew);
  void AddLogo(int logoID, bool markAsNew);
  void AddMedal(int medalID, bool markAsNew);
  bool AddBlueprint(int bp_id, int count);  // false when the catalogue has none
  void AddChest(const JSON_InventoryChest& jsonInvData);
  // An item that has been upgraded into another one, for instance.
  void RemoveItem(CCItem& item);
  void RemoveBlueprint(const ::Blueprint& blueprint);  // of which no copy is left

  engine::Event<CCItem&> OnAddedSomeItem;  // after each purchase, also of more of the same
  engine::Event<::Blueprint&> OnBlueprintItemAdded;
  engine::Event<CCItem&> OnItemTimerEnd;  // a rent is over

  // --- Fitting parts. A list is sent to the server; single parts wait for LocalWeaponPartSlot::SendChangesToAjax.
  void SetWeaponPart(Weapon* wpn, WeaponPart* part);
  void UnsetWeaponPart(Weapon* wpn, WeaponPart* part);
  void SetWeaponParts(Weapon* wpn, const std::vector<WeaponPart*>& parts);
  void SetWeaponPartsDelayed(Weapon* wpn, const std::vector<WeaponPart*>& parts);

  engine::Event<Weapon&, WeaponPart*, WeaponPart*> OnWeaponPartHasBeenSetEvent;  // previous, new; null after a list
  engine::Event<Weapon&, WeaponPart&> OnWeaponPartHasBeenUnsetEvent;

 private:
  // These two answer the rented weapons whose time is over.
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

  std::vector<engine::Ref<CCItem>> _items;  // of all kinds
  std::vector<engine::Ref<::Blueprint>> _blueprints;
  std::vector<std::unique_ptr<InventoryChest>> _chests;
  bool _initialized = false;
};
