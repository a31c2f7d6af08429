#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/profile/kits/KitSlots.h"
#include "game/profile/kits/ServerSlots.h"

// The signed-in player's own slots: each change is shown at once and sent to the servers, and undone if they refuse it.
//
// `delayedRequest` is false for the player's own click, and true for what follows from a purchase or a reward. OnSet
// and OnUnset are raised even when nothing changed; their last argument says whether anything did. The ...Response
// events bring the web server's verdict.

// What they share. `Slots` is one of the containers of KitSlots.h.
template <class Slots>
class LocalSlot : public Slots {
 public:
  int UserKitSlot() const { return _server.Kit(); }
  bool IsChanging() const { return _server.IsChanging(); }
  // The server says that it holds these.
  void Restore(const ItemIds& ids) { _server.Restore(ids); }
  // There is more of the item. While none was left, each change has told the server that its slot is empty.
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
  // With `tryToEquipPrev`, a weapon whose rent is over gives way to the one that it had displaced.
  void Unset(Weapon* weapon, bool tryToEquipPrev);
  // Several with one request.
  void Set(const std::vector<Weapon*>& weapons, bool delayedRequest);
  void Unset(const std::vector<Weapon*>& weapons);

  // The permanent weapon that a rented one has displaced is remembered by slot, for all kits and across starts.
  bool TryToEquipPrevWpn(int wpnSlot);
  static int GetPrevWpnID(int wpnSlot);  // -1 for none
  static void CleanPrefsData();

  engine::Event<Weapon*, Weapon*, bool> OnSet;  // new, previous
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
  // A slot of the selected kit whose grenades are used up takes others of the inventory.
  static void EquipNotEmptyGrenades();

  // A grenade that stands in another slot than its own moves there.
  void SyncWithInventory(const std::vector<Grenade*>& inventoryListOfItems) override;

  engine::Event<Grenade*, Grenade*, bool> OnSet;  // new, previous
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
  // A slot of the selected kit whose boosters are used up takes others of the inventory.
  static void EquipNotEmptyBooster();

  engine::Event<Booster*, Booster*, bool> OnSet;  // new, previous
  engine::Event<Booster*, bool> OnUnset;
  engine::Event<bool> OnBoosterChangedResponse;

 private:
  void OnResponse(bool result) override { OnBoosterChangedResponse(result); }
};

// The server knows the first two slots only.
class LocalKillStreakSlot : public LocalSlot<KillStreakSlot> {
 public:
  LocalKillStreakSlot(int userKitSlot, const ItemIds& ids);

  void Set(KillStreak* killStreak, int slot, bool delayedRequest);
  // Two with one request.
  void Set(KillStreak* first, int firstSlot, KillStreak* second, int secondSlot, bool delayedRequest);
  void Unset(KillStreak* killStreak, int slot);

  engine::Event<KillStreak*, KillStreak*, int, bool> OnSet;                                      // new, previous, slot
  engine::Event<KillStreak*, KillStreak*, int, KillStreak*, KillStreak*, int, bool> OnSetGroup;  // the same, twice
  engine::Event<KillStreak*, int, bool> OnUnset;
  engine::Event<bool> OnKillStreakChangedResponse;

 private:
  void OnResponse(bool result) override { OnKillStreakChangedResponse(result); }
};

class LocalMedalSlot : public MedalSlot {
 public:
  LocalMedalSlot();
  void Init(int mID1, int mID2) override { _server.Restore({mID1, mID2}); }

  // A default medal, and one that is not owned, leave their slot empty.
  void SetMedals(Medal* first, Medal* second, bool delayedRequest);

 private:
  ServerSlots _server;
};
