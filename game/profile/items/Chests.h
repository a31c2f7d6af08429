#pragma once

#include <optional>
#include <string>

#include "engine/base/Object.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/ShopCost.h"
#include "game/profile/items/Duration.h"

struct JSON_Chest;
struct JSON_InventoryChest;

ENGINE_ENUM(ChestState, int32_t, None, Locked, Unlocking, Unlocked);

// A box with random rewards. Its type determines its texts and its image.
class BaseChest : public engine::Object {
 public:
  explicit BaseChest(ChestType type) : Type(type) {}

  static std::string GetNameTerm(ChestType type);
  static std::string GetDescTerm(ChestType type);
  static std::string GetPossibleDropTerm(ChestType type);
  static std::string GetRewardCountTerm(ChestType type);
  static std::string GetSpriteName(ChestType type);

  const ChestType Type;
};

// The catalogue's entry for a type of chest.
class ShopChest : public BaseChest {
 public:
  explicit ShopChest(const JSON_Chest& json);
  std::string ToString() const;

  int OpenMins = 0;     // minutes needed to unlock the chest
  bool IsShop = false;  // whether it is for sale
  bool Enabled = false;
  int Discount = 0;
  bool IsHit = false;
  ShopCost Cost;
  std::optional<ShopCost> PrevShopCost;
};

// The chests of one type that the player owns.
class InventoryChest : public BaseChest, public IItemWithDuration {
 public:
  InventoryChest(const JSON_InventoryChest& json, ::ShopChest& shopChest);

  // Starts a countdown after which the chest is unlocked. The argument is its end in server Unix seconds; 0 locks the
  // chest. The caller must add the chest to DurationManager.
  void Unlock(uint32_t whenChestWillBeUnlocked);
  uint32_t WhenChestWillBeUnlocked() const { return _whenChestWillBeUnlocked; }
  ChestState State() const;
  bool IsUnlockingInProgress() const { return State() == ChestState::Unlocking; }
  float UnlockingTotalSecLeft() const { return _unlockDuration ? _unlockDuration->TotalSecLeft() : 0; }
  int16_t ForceUnlockPrice() const;  // gold for unlocking the chest without waiting
  static int16_t CalcForceUnlockGemPrice(float secLeft);

  void OnOpened();
  void IncreaseCount(const BaseChest& other);  // adds one chest if `other` has the same type

  std::optional<::Duration>& Duration() override { return _unlockDuration; }
  int HashForDurationManager() const override { return static_cast<int>(Type); }
  std::string ToString() const override;

  uint32_t Count = 0;
  engine::Ref<::ShopChest> ShopChest;

 private:
  uint32_t _whenChestWillBeUnlocked = 0;
  std::optional<::Duration> _unlockDuration;
};
