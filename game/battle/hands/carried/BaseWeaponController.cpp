#include "game/battle/hands/carried/BaseWeaponController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/config/Settings.h"
#include "game/battle/config/WeaponSwitchingRules.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/views/ItemViews.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/ColdWeapon.h"
#include "game/core/types/GameModes.h"
#include "game/net/battle/state/KitRecords.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"

using namespace engine;

BaseWeaponController::BaseWeaponController() = default;
BaseWeaponController::~BaseWeaponController() = default;

// --- Weapons

BattleWeapon* BaseWeaponController::Item(int slotIndex) const {
  const auto found = _wpnsSlots.find(slotIndex);
  return found != _wpnsSlots.end() ? found->second.Get() : nullptr;
}

// If the current melee weapon was borrowed and is gone, returns the fighter's own one.
ColdWeapon* BaseWeaponController::CurrentKnife() const {
  if (_currentKnife && Item(_currentKnife->SlotIndex) == _currentKnife.Get()) return _currentKnife.Get();
  for (const auto& [slotIndex, weapon] : _wpnsSlots) {
    if (auto* const knife = dynamic_cast<ColdWeapon*>(weapon.Get())) return knife;
  }
  return _currentKnife.Get();
}

uint8_t BaseWeaponController::GetFirstWeaponSlot() const {
  for (const auto& [slotIndex, weapon] : _wpnsSlots) {
    if (weapon) return static_cast<uint8_t>(slotIndex);
  }
  Log::Error("[BaseWeaponController.GetFirstWeaponSlot] Can't find min slot!");
  return 0;
}

BattleWeapon* BaseWeaponController::GetWeaponByType(WeaponType weaponType) const {
  if (_currentWeapon && _currentWeapon->Type == weaponType) return _currentWeapon.Get();
  for (const auto& [slotIndex, weapon] : _wpnsSlots) {
    if (weapon && weapon->Type == weaponType) return weapon.Get();
  }
  return nullptr;
}

BattleWeapon* BaseWeaponController::GetWeaponByID(int weaponID) const {
  for (BattleWeapon* const weapon : {_currentWeapon.Get(), _previousWeapon.Get()}) {
    if (weapon && weapon->WeaponID == weaponID) return weapon;
  }
  for (const auto& [slotIndex, weapon] : _wpnsSlots) {
    if (weapon && weapon->WeaponID == weaponID) return weapon.Get();
  }
  for (const auto& [slotIndex, weapon] : _wpnsSlotsSourceInstances) {
    if (weapon->WeaponID == weaponID) return weapon.get();
  }
  return nullptr;
}

float BaseWeaponController::GetRadarDistance(WeaponType weaponType) const {
  const BattleWeapon* const weapon = GetWeaponByType(weaponType);
  return weapon ? weapon->RadarSqrDistance : 0;
}

bool BaseWeaponController::CanSetWeapon(int slotIndex, bool considerColdWeapon) const {
  const BattleWeapon* const weapon = Item(slotIndex);
  return weapon && (weapon->HasAmmo() || (considerColdWeapon && weapon->IsColdWeapon()));
}

bool BaseWeaponController::HasWeaponWithAmmo(bool considerColdWeapon) const {
  return std::ranges::any_of(_wpnsSlots,
                             [&](const auto& slot) { return CanSetWeapon(slot.first, considerColdWeapon); });
}

bool BaseWeaponController::IsMainWpnSlotIndex(uint8_t slotIndex) const {
  const WeaponSwitchingRules* const rules = Settings::Instance().WeaponSwitchSequence.Get();
  return rules ? rules->IsSlotRespawnable(slotIndex) : slotIndex == 0;
}

bool BaseWeaponController::IsOfKit(int slotIndex, const BattleWeapon* weapon) const {
  const auto found = _wpnsSlotsSourceInstances.find(slotIndex);
  return found != _wpnsSlotsSourceInstances.end() && found->second.get() == weapon;
}

std::string BaseWeaponController::SlotsText() const {
  std::string text;
  for (const auto& [slotIndex, weapon] : _wpnsSlots) text += Format("{0}{1}", text.empty() ? "" : ",", slotIndex);
  return text;
}

// --- Life cycle

void BaseWeaponController::InitWeaponInstances(IBattlePlayer& owner, const KitWeapons* weaponsDC, IBattle& battle) {
  _owner = &owner;
  _buysWeapons = GameModeFacts::Of(battle.GameMode().Type()).hasShop;
  if (!weaponsDC) return;
  _hasNewKit = true;
  CleanWeaponInstances();
  _wpnsSlotsSourceInstances.clear();
  for (const auto& [slotIndex, record] : *weaponsDC) {
    const Weapon* const item = FindItem(ShopManager::Instance().Weapons, record.WeaponID);
    if (!item) {
      Log::Error(
          "[BattleWeaponController.InitWeaponInstances] Can't find shop weapon with id '{0}'! wpnData.Key={1} => "
          "wpnData.Value={2}",
          record.WeaponID, slotIndex, record);
    } else if (auto weapon = BattleWeapon::CreateBattleWeapon({slotIndex, item->SystemName, record, owner, battle})) {
      _wpnsSlotsSourceInstances[slotIndex] = std::move(weapon);
    }
  }
}

void BaseWeaponController::Spawn(AudioSource* audioSource) {
  std::exchange(_hasNewKit, false) || !_buysWeapons ? RestoreWeaponFromInstances() : RestoreRemainingWeapons();
  InitEffects(audioSource);
}

// Refills and resets the weapons of a fighter who has survived the round. After a death, the fighter has none left.
void BaseWeaponController::RestoreRemainingWeapons() {
  std::erase_if(_adopted, [this](const std::unique_ptr<BattleWeapon>& weapon) {
    if (Item(weapon->SlotIndex) == weapon.get()) return false;
    CleanAndAddToPool(weapon.get(), kPickedModelsKept);
    return true;
  });
  for (const auto& [slotIndex, weapon] : WeaponSlots(_wpnsSlots)) {
    if (!weapon) continue;
    weapon->RestoreAmmo();
    weapon->ResetWeapon();
    InitWeapon(slotIndex, *weapon, false);
  }
}

void BaseWeaponController::RestoreWeaponFromInstances() {
  RemoveAllButKit();
  for (const std::unique_ptr<BattleWeapon>& weapon : _adopted) CleanAndAddToPool(weapon.get(), kPickedModelsKept);
  _adopted.clear();
  for (const auto& [slotIndex, weapon] : _wpnsSlotsSourceInstances) {
    _hasSpawned = true;
    weapon->RestoreAmmo();
    weapon->ResetWeapon();
    InitWeapon(slotIndex, *weapon, false);
    // If a spy lost the weapon while disguised, the model still has the disguise.
    if (weapon->WeaponView()) weapon->WeaponView()->SetDisguise({});
  }
}

void BaseWeaponController::Kill() {
  _previousWeapon = _currentWeapon = nullptr;
  CleanWeapons();
  std::erase_if(_pickedWpns, [this](const Ref<BattleWeapon>& weapon) {
    if (weapon && weapon->IsKillstreakWeapon()) return false;
    CleanAndAddToPool(weapon.Get(), kPickedModelsKept);
    return true;
  });
  if (_buysWeapons) _wpnsSlots.clear();
}

void BaseWeaponController::InstantKill() {
  DeactivateModels();
  _previousWeapon = _currentWeapon = nullptr;
  CleanWeapons();
}

void BaseWeaponController::Hide() {
  DeactivateModels();
  CleanWeapons();
  CleanWeaponInstances();
  for (const Ref<BattleWeapon>& weapon : std::exchange(_pickedWpns, {})) {
    if (!weapon || !weapon->WeaponView()) continue;
    SceneObject::Destroy(&weapon->WeaponView()->Owner());
    weapon->SetWeaponView(nullptr);
  }
}

// --- During a life

bool BaseWeaponController::SwitchWeapon(uint8_t slotIndex) {
  BattleWeapon* const weapon = Item(slotIndex);
  if (!weapon) {
    Log::Error("[BaseWeaponController.SwitchWeapon] There is no slot index '{0}'! Slots={1}. UserID={2}", slotIndex,
               SlotsText(), _owner ? _owner->UserID() : UserId());
    return false;
  }
  _currentWeaponIndex = slotIndex;
  _previousWeapon = std::exchange(_currentWeapon, weapon);
  return true;
}

BattleWeapon& BaseWeaponController::Adopt(std::unique_ptr<BattleWeapon> weapon) {
  return *_adopted.emplace_back(std::move(weapon));
}

void BaseWeaponController::InitWeapon(int slotIndex, BattleWeapon& newWeapon, bool cleanDroppedWeapons) {
  if (!newWeapon.WeaponView()) CreateModel(newWeapon);
  if (!_hasSpawned) return;
  if (cleanDroppedWeapons) RemoveAllButKit();
  if (auto* const knife = dynamic_cast<ColdWeapon*>(&newWeapon)) _currentKnife = knife;
  _wpnsSlots[slotIndex] = &newWeapon;
}

void BaseWeaponController::PickupWeapon(BattleWeapon& weapon, AudioSource* audioSource) {
  InitWeapon(weapon.SlotIndex, weapon, false);
  InitEffects(audioSource);
  _pickedWpns.emplace_back(&weapon);
  RemoveReplacedWeapons();
}

// Removes weapons that other weapons have replaced. This happens at once, because a player may replace weapons again
// and again during one life. Weapons replaced by a killstreak's weapon are kept, because they come back.
void BaseWeaponController::RemoveReplacedWeapons() {
  const auto isKillstreaks = [](const auto& slot) { return slot.second && slot.second->IsKillstreakWeapon(); };
  if (std::ranges::any_of(_wpnsSlots, isKillstreaks)) return;
  std::erase_if(_adopted, [this](const std::unique_ptr<BattleWeapon>& weapon) {
    const auto isThisWeapon = [&](const Ref<BattleWeapon>& other) { return other.Get() == weapon.get(); };
    const bool isInSlot = std::ranges::any_of(_wpnsSlots, [&](const auto& slot) { return isThisWeapon(slot.second); });
    if (isInSlot || isThisWeapon(_currentWeapon) || isThisWeapon(_previousWeapon)) return false;
    CleanAndAddToPool(weapon.get(), kPickedModelsKept);
    return true;
  });
  std::erase(_pickedWpns, nullptr);
}

void BaseWeaponController::RestoreWeapon(BattleWeapon* weapon, bool cleanDroppedWeapons) {
  if (!weapon) return;
  _hasSpawned = true;
  InitWeapon(weapon->SlotIndex, *weapon, cleanDroppedWeapons);
}

void BaseWeaponController::RemoveAllButKit() {
  std::erase_if(_wpnsSlots, [this](const auto& slot) {
    if (slot.second && IsOfKit(slot.first, slot.second.Get())) return false;
    if (slot.second) _wpnsToClean.push_back(slot.second);
    return true;
  });
}

// --- Models

void BaseWeaponController::CreateModel(BattleWeapon& weapon) {
  BaseWeaponViewController* const view = LoadWeapon(weapon);
  if (!view) {
    throw std::runtime_error(
        Format("Weapon Model Not Found: SN={0}, MN={1}, Type={2}", weapon.SystemName, weapon.ModelName, weapon.Type));
  }
  weapon.WeaponInfo = view->GetComponent<WeaponSettings>();
  weapon.SetWeaponView(view);
  view->Owner().SetActive(false);
}

void BaseWeaponController::CleanAndAddToPool(BattleWeapon* weapon, int maxPoolCount) {
  BaseWeaponViewController* const view = weapon ? weapon->WeaponView() : nullptr;
  if (!view) return;
  AddToPool(*weapon, *view, maxPoolCount);
  weapon->SetWeaponView(nullptr);
}

// Removes the models of all weapons in slots that the kit leaves empty. The kit's weapons keep their models. Weapons
// picked up into the kit's slots are removed through `_pickedWpns`.
void BaseWeaponController::CleanWeapons() {
  for (const auto& [slotIndex, weapon] : _wpnsSlots) _wpnsToClean.push_back(weapon);
  for (const Ref<BattleWeapon>& weapon : _wpnsToClean) {
    if (weapon && !_wpnsSlotsSourceInstances.contains(weapon->SlotIndex)) CleanAndAddToPool(weapon.Get(), 0);
  }
  _wpnsToClean.clear();
}

void BaseWeaponController::CleanWeaponInstances() {
  for (const auto& [slotIndex, weapon] : _wpnsSlotsSourceInstances) CleanAndAddToPool(weapon.get(), 0);
}

void BaseWeaponController::DeactivateModels() {
  for (const auto& [slotIndex, weapon] : _wpnsSlots) Deactivate(weapon.Get());
}

void BaseWeaponController::Deactivate(const BattleWeapon* weapon) {
  if (weapon && weapon->WeaponView()) weapon->WeaponView()->Owner().SetActive(false);
}
