#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/profile/kits/KitSlots.h"
#include "game/profile/kits/ServerSlots.h"

// The slots of the local player. A change is visible immediately, and is sent to the servers. If they refuse it, the
// slots get their previous items again.
//
// `delayedRequest` is false for a click by the player, and true for changes that follow from a purchase or a reward.
// OnSet and OnUnset are raised even if nothing changed; their last argument tells whether anything did. The ...Response
// events have the web server's result.

// Base class of the local player's kit slots. `Slots` is one of the containers of KitSlots.h.
template <class Slots>
class LocalSlot : public Slots {
 public:
  int UserKitSlot() const { return _server.Kit(); }
  bool IsChanging() const { return _server.IsChanging(); }
  // Sets the slots to the server's state.
  void Restore(const ItemIds& ids) { _server.Restore(ids); }
  // Call this after the player has received more of a consumable item. If the item was used up before, the server has
  // cleared its slot, so this sends the slots again.
  void Refill(const auto* item) {
    if (this->IsSet(item) && !_server.Holds(item->ItemID)) SendChanges(true);
  }

 protected:
  LocalSlot(const ServerSlots::Route& route, int userKitSlot, const ItemIds& ids)
      : Slots(ids), _server(route, userKitSlot, ids, {{this, &LocalSlot::Assign}, {this, &LocalSlot::OnResponse}}) {}
  void SendChanges(bool delayedRequest) { _server.Send(this->GetSlotIDs(), delayedRequest); }

 private:
  virtual void OnResponse(bool result) = 0;

  ServerSlots _server;
};

class LocalWeaponSlot : public LocalSlot<WeaponSlot> {
 public:
  LocalWeaponSlot(int userKitSlot, const ItemIds& ids);

  void Set(Weapon* newWpn, bool sendChanges, bool delayedRequest);
  // Removes a weapon from its slot. With `tryToEquipPrev`, and if the weapon's rental has ended, first tries to replace
  // it by the previous weapon, see TryToEquipPrevWpn.
  void Unset(Weapon* weapon, bool tryToEquipPrev);
  // Change several weapons with one request.
  void Set(const std::vector<Weapon*>& weapons, bool delayedRequest);
  void Unset(const std::vector<Weapon*>& weapons);

  // After a rental, puts the weapon back that was in the slot before. This permanent weapon is stored in the
  // preferences, one for each slot, for all kits together. Returns false if the weapon in the slot does not change.
  bool TryToEquipPrevWpn(int wpnSlot);
  static int GetPrevWpnID(int wpnSlot);  // -1: none
  static void CleanPrefsData();

  engine::Event<Weapon*, Weapon*, bool> OnSet;  // new and previous weapon, whether they differ
  engine::Event<Weapon*, bool> OnUnset;
  engine::Event<const std::vector<Weapon*>&, bool> OnSlotFullySet, OnSlotFullyUnset;
  engine::Event<bool> OnWeaponsChangedResponse;

 private:
  void OnResponse(bool result) override { OnWeaponsChangedResponse(result); }
};

class LocalGrenadeSlot : public LocalSlot<GrenadeSlot> {
 public:
  LocalGrenadeSlot(int userKitSlot, const ItemIds& ids);

  void Set(Grenade* grenade, bool sendChanges, bool delayedRequest);
  void Unset(Grenade* grenade);
  void Unset(Slot slot);
  // Replaces the used-up grenades of the selected kit by others from the inventory.
  static void EquipNotEmptyGrenades();

  // Moves grenades that are in the wrong slot.
  void SyncWithInventory(const std::vector<Grenade*>& inventoryListOfItems) override;

  engine::Event<Grenade*, Grenade*, bool> OnSet;  // new and previous grenade, whether they differ
  engine::Event<Grenade*, bool> OnUnset;
  engine::Event<bool> OnGrenadeChangedResponse;

 private:
  void OnResponse(bool result) override { OnGrenadeChangedResponse(result); }
  void TryFixGrenadesInInvalidSlots();
};

class LocalBoosterSlot : public LocalSlot<BoosterSlot> {
 public:
  LocalBoosterSlot(int userKitSlot, const ItemIds& ids);

  void Set(Booster* booster, bool delayedRequest);
  void Unset(Booster* booster);
  // Replaces the used-up boosters of the selected kit by others from the inventory.
  static void EquipNotEmptyBooster();

  engine::Event<Booster*, Booster*, bool> OnSet;  // new and previous booster, whether they differ
  engine::Event<Booster*, bool> OnUnset;
  engine::Event<bool> OnBoosterChangedResponse;

 private:
  void OnResponse(bool result) override { OnBoosterChangedResponse(result); }
};

// The server stores only the first two slots.
class LocalKillStreakSlot : public LocalSlot<KillStreakSlot> {
 public:
  LocalKillStreakSlot(int userKitSlot, const ItemIds& ids);

  void Set(KillStreak* killStreak, int slot, bool delayedRequest);
  // Sets two killstreaks with one request.
  void Set(KillStreak* first, int firstSlot, KillStreak* second, int secondSlot, bool delayedRequest);
  void Unset(KillStreak* killStreak, int slot);

  engine::Event<KillStreak*, KillStreak*, int, bool> OnSet;  // new and previous killstreak, slot, whether they differ
  // The arguments are those of OnSet for both killstreaks.
  engine::Event<KillStreak*, KillStreak*, int, KillStreak*, KillStreak*, int, bool> OnSetGroup;
  engine::Event<KillStreak*, int, bool> OnUnset;
  engine::Event<bool> OnKillStreakChangedResponse;

 private:
  void OnResponse(bool result) override { OnKillStreakChangedResponse(result); }
};

class LocalMedalSlot : public MedalSlot {
 public:
  LocalMedalSlot();
  void Init(int mID1, int mID2) override { _server.Restore({mID1, mID2}); }

  // Puts the medals into the two slots. A slot is cleared if its medal is a default one, or not owned.
  void SetMedals(Medal* first, Medal* second, bool delayedRequest);

 private:
  ServerSlots _server;
};
