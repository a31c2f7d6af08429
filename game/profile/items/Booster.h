#pragma once

#include "game/profile/items/ItemFamilies.h"

struct JSON_Booster;

// An item that restores health in battle, and sometimes armour.
class Booster : public IConsumableCCItem {
 public:
  using Type = ::BoosterType;

  Booster() = default;
  explicit Booster(const JSON_Booster& json);

  CCItemType ItemType() const override { return CCItemType::BOOSTER; }
  std::string ToString() const override;
  bool IsUsedByLocalUser() const override;
  void EquipToLocalUser(bool delayedRequest) override;

  const std::string& ModelName() const { return SystemName; }
  Type BoosterType = Type::None;
  int Slot = 0;   // slot in a kit, from 1
  int Value = 0;  // health points restored
  int CooldownMillisec = 0;
  int UsageLimit = 0;
};
