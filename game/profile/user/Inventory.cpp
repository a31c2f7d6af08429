#include "game/profile/user/Inventory.h"

#include <algorithm>

#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"

namespace {

template <class T>
bool AddIfNew(std::vector<engine::Ref<T>>& owned, CCItem& item) {
  auto* const own = dynamic_cast<T*>(&item);
  if (!own) return false;
  if (std::ranges::find(owned, own) == owned.end()) owned.push_back(own);
  item.IsBuyed = true;
  return true;
}

template <class T, class Slots>
T* FindNotEmpty(const std::vector<T*>& owned, int slot, const Slots* inUse) {
  const auto found = std::ranges::find_if(owned, [&](const T* item) {
    return static_cast<int>(item->Slot) == slot && item->Count > 0 && !(inUse && inUse->IsSet(item));
  });
  return found == owned.end() ? nullptr : *found;
}

}  // namespace

void Inventory::AddItem(CCItem& item) {
  AddIfNew(_grenades, item) || AddIfNew(_boosters, item);
}

Grenade* Inventory::GetNotEmptyGrenade(int slot) const {
  const UserKit* kit = LocalUser::KitsCtrl().SelectedKit();
  return FindNotEmpty(Grenades(), slot, kit ? &kit->GrenadeSlot : nullptr);
}

Booster* Inventory::GetNotEmptyBooster(int slot) const {
  const UserKit* kit = LocalUser::KitsCtrl().SelectedKit();
  return FindNotEmpty(Boosters(), slot, kit ? &kit->BoosterSlot : nullptr);
}
