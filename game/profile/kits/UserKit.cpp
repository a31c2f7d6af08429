#include "game/profile/kits/UserKitsController.h"

#include "game/profile/user/Inventory.h"

namespace {

template <class T, int kSlots, class Find>
void Refill(KitSlot<T, kSlots>& slots, Find find) {
  for (int slot = 1; slot <= kSlots; ++slot) {
    const T* item = slots.GetSlotItemModel(slot);
    if (item && item->Count > 0) continue;
    if (T* other = find(slot)) slots.SetSlot(slot, other);
  }
}

}  // namespace

void LocalGrenadeSlot::EquipNotEmptyGrenades() {
  Refill(*this, [](int slot) { return Inventory::Instance().GetNotEmptyGrenade(slot); });
}

void LocalBoosterSlot::EquipNotEmptyBooster() {
  Refill(*this, [](int slot) { return Inventory::Instance().GetNotEmptyBooster(slot); });
}

UserKit* UserKitsController::operator[](int slot) const {
  const auto found = _kits.find(slot);
  return found == _kits.end() ? nullptr : found->second.get();
}

void UserKitsController::SetKit(int slot, std::unique_ptr<UserKit> kit) {
  _kits[slot] = std::move(kit);
}

void UserKitsController::SelectKit(int slot) {
  _selectedKitSlot = slot;
  OnSelectedUserKitChangedEvent();
}
