#pragma once

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "game/profile/kits/UserKit.h"

// This folder has the kits that a player takes into battle: their slots, what is in them, and how he looks.

struct ShopCost;

// The player's loadout kits, numbered from 1. One of them is selected.
class UserKitsController : public engine::Object {
 public:
  static constexpr int DEFAULT_SLOTS_COUNT = 5;  // kits of a player who may not have extra ones
  static constexpr int DEFAULT_KIT_SLOT_ID = 1;
  static constexpr int BOOSTER_DEFAULT_SLOT = 1;
  static constexpr DurationType DEFAULT_DT_FOR_GRENADE_PURCHASING = DurationType::DAY;
  static constexpr DurationType DEFAULT_DT_FOR_BOOSTER_PURCHASING = DurationType::DAY;

  // New kits: those that are bought, and empty ones for the other numbers. The one that he chose last on this device
  // is selected, else the default one.
  void Init(const std::map<int, Loadout>& bought);
  // The server says that it holds these. The kits that it knows stay the same objects.
  void Restore(const std::map<int, Loadout>& bought);
  void SetKit(int slot, std::unique_ptr<UserKit> kit);
  void Dispose();

  // Null, with an error, when the player has no kit of this number; without one while nobody is signed in.
  UserKit* operator[](int slot) const;
  UserKit* DefaultKit() const { return (*this)[DEFAULT_KIT_SLOT_ID]; }
  int KitsCount() const { return static_cast<int>(_kits.size()); }
  std::vector<UserKit*> Kits() const;  // by number, the empty ones included
  std::string ToString() const;

  UserKit* SelectedKit() const { return (*this)[_selectedKitSlot]; }
  void SelectKit(int slot);
  engine::Event<> OnSelectedUserKitChangedEvent;  // also when the same one is selected again

  // Nothing for a number that cannot be bought.
  static std::optional<ShopCost> GetUserKitShopCost(int slotID);
  // Asks the player, then the server. The new kit starts as a copy of the bought one before it, and is selected. The
  // handler gets it, or null when the server did not sell it; it hears nothing when the server was never asked.
  void BuyNewSlot(int slotID, engine::Callback<UserKit*> onResponseHandler);

  // An item was upgraded into another: every kit that held the old one takes the new.
  void ProcessWeaponUpgradePurchasing(const Weapon* prevWpn, Weapon* newWpn);
  void ProcessWearUpgradePurchasing(const Wear* prevWear, Wear* newWear);
  void ProcessKillStreakUpgradePurchasing(const KillStreak* prevKS, KillStreak* newKS);
  // The killstreak slot in which the first kit that has one holds a killstreak of this upgrade chain, or 0.
  int GetKillStreakUpgradeEquippedSlot(int upgradeID) const;

 private:
  struct Purchase;
  void RequestNewSlot(const Purchase& purchase);
  void OnNewSlotHasBeenBought(const Purchase& purchase);

  std::map<int, std::unique_ptr<UserKit>> _kits;
  int _selectedKitSlot = DEFAULT_KIT_SLOT_ID;
};
