#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "game/profile/kits/UserKit.h"

// This folder has the kits that a player takes into battle: their slots and items, and the character's clothes.

struct ShopCost;

// The player's loadout kits, numbered from 1. One is selected.
class UserKitsController : public engine::Object {
 public:
  static constexpr int DEFAULT_SLOTS_COUNT = 5;  // number of kits for players without the ExtraKits permission
  static constexpr int DEFAULT_KIT_SLOT_ID = 1;
  static constexpr int BOOSTER_DEFAULT_SLOT = 1;
  static constexpr DurationType DEFAULT_DT_FOR_GRENADE_PURCHASING = DurationType::DAY;
  static constexpr DurationType DEFAULT_DT_FOR_BOOSTER_PURCHASING = DurationType::DAY;

  // Creates the bought kits, and empty ones for the other numbers. Selects the kit that the player last chose on this
  // device, or the default one.
  void Init(const std::map<int, Loadout>& bought);
  // Sets the kits to the server's state. Kits that exist already stay the same objects.
  void Restore(const std::map<int, Loadout>& bought);
  void SetKit(int slot, std::unique_ptr<UserKit> kit);
  void Dispose();

  // Returns null if the player has no kit with this number, and also logs an error if a player is logged in.
  UserKit* operator[](int slot) const;
  UserKit* DefaultKit() const { return (*this)[DEFAULT_KIT_SLOT_ID]; }
  int KitsCount() const { return static_cast<int>(_kits.size()); }
  std::vector<UserKit*> Kits() const;  // sorted by number, including empty ones
  std::string ToString() const;

  UserKit* SelectedKit() const { return (*this)[_selectedKitSlot]; }
  void SelectKit(int slot);
  engine::Event<> OnSelectedUserKitChangedEvent;  // also raised if the same kit is selected again

  // Returns nullopt if the kit cannot be bought.
  static std::optional<ShopCost> GetUserKitShopCost(int slotID);
  // Asks the player for confirmation, then sends the request. The new kit is selected, and starts as a copy of the
  // previous bought one. `onResponseHandler` gets the new kit, or null if the purchase failed. It is not called if no
  // request was sent, for example because the kit is being bought already.
  void BuyNewSlot(int slotID, engine::Callback<UserKit*> onResponseHandler);

  // Call these after an upgrade. They replace the old item by the new one in all kits.
  void ProcessWeaponUpgradePurchasing(const Weapon* prevWpn, Weapon* newWpn);
  void ProcessWearUpgradePurchasing(const Wear* prevWear, Wear* newWear);
  void ProcessKillStreakUpgradePurchasing(const KillStreak* prevKS, KillStreak* newKS);
  // Returns the slot that contains a killstreak of this upgrade chain, in the first kit that has one. 0 if there is
  // none.
  int GetKillStreakUpgradeEquippedSlot(int upgradeID) const;

 private:
  // Adds the kit as a copy of the previous bought one, and selects it.
  UserKit* AddBoughtKit(int slot);

  std::map<int, std::unique_ptr<UserKit>> _kits;
  int _selectedKitSlot = DEFAULT_KIT_SLOT_ID;
};
