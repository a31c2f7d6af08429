#include "game/profile/items/Chests.h"

#include <algorithm>
#include <map>

#include "engine/base/Format.h"
#include "game/records/CatalogueRecords.h"
#include "game/records/InventoryRecords.h"

using namespace engine;

std::string BaseChest::GetNameTerm(ChestType type) {
  return Format("Chests/chest_{0}", type);
}

std::string BaseChest::GetDescTerm(ChestType type) {
  return Format("Chests/desc_{0}", type);
}

std::string BaseChest::GetPossibleDropTerm(ChestType type) {
  return Format("ChestsDrop/{0}", type);
}

std::string BaseChest::GetRewardCountTerm(ChestType type) {
  return Format("Chests/reward_count_{0}", type);
}

std::string BaseChest::GetSpriteName(ChestType type) {
  using enum ChestType;
  static const std::map<ChestType, ChestType> kSameSpriteAs = {
      {CONTRACT_1, COMMON}, {TUTORIAL, COMMON}, {CONTRACT_2, RARE}, {LEVEL, RARE}, {CONTRACT_3, ELITE}};
  const auto other = kSameSpriteAs.find(type);
  return Format("img_{0}", other == kSameSpriteAs.end() ? type : other->second);
}

ShopChest::ShopChest(const JSON_Chest& json)
    : BaseChest(static_cast<ChestType>(json.t)),
      OpenMins(json.oM),
      IsShop(json.iS == 1),
      Enabled(json.ena == 1),
      Discount(json.d),
      IsHit(json.p),
      Cost(json.sc.ToShopCost()),
      PrevShopCost(ToShopCost(json.psc)) {}

std::string ShopChest::ToString() const {
  return Format(
      "[ShopChest] Type={0}, OpenMins={1}, IsShop={2}, Enabled={3}, Discount={4}, IsHit={5}, Cost={6}, "
      "PrevShopCost={7}",
      Type, OpenMins, IsShop, Enabled, Discount, IsHit, Cost, PrevShopCost ? &*PrevShopCost : nullptr);
}

InventoryChest::InventoryChest(const JSON_InventoryChest& json, ::ShopChest& shopChest)
    : BaseChest(static_cast<ChestType>(json.cT)), Count(json.cnt), ShopChest(&shopChest) {
  Unlock(json.opTime);
}

void InventoryChest::Unlock(uint32_t whenChestWillBeUnlocked) {
  _whenChestWillBeUnlocked = whenChestWillBeUnlocked;
  _unlockDuration = ::Duration::UntilIfAny(whenChestWillBeUnlocked);
}

ChestState InventoryChest::State() const {
  if (!_unlockDuration) return ChestState::Locked;
  return _unlockDuration->IsFinished() ? ChestState::Unlocked : ChestState::Unlocking;
}

int16_t InventoryChest::ForceUnlockPrice() const {
  return _unlockDuration ? CalcForceUnlockGemPrice(UnlockingTotalSecLeft()) : 0;
}

int16_t InventoryChest::CalcForceUnlockGemPrice(float secLeft) {
  constexpr float kShortWaitSec = 600;
  constexpr int16_t kShortWaitPrice = 5;
  constexpr float kPricePerSec = 0.017f;
  if (secLeft < kShortWaitSec) return kShortWaitPrice;
  return static_cast<int16_t>(std::min<float>(secLeft * kPricePerSec, INT16_MAX));
}

void InventoryChest::OnOpened() {
  if (Count > 0) --Count;
}

void InventoryChest::IncreaseCount(const BaseChest& other) {
  if (other.Type == Type) ++Count;
}

std::string InventoryChest::ToString() const {
  return Format(
      "[InventoryChest] Type={0}, Count={1}, OpeningUNIXTime={2}, ForceUnlockPrice={3}, State={4}\nUnlockDuration={5}",
      Type, Count, _whenChestWillBeUnlocked, ForceUnlockPrice(), State(),
      _unlockDuration ? &*_unlockDuration : nullptr);
}
