#include "game/ui/menu/armory/ArmoryItems.h"

#include "engine/ui/Image.h"
#include "game/profile/items/BaseUpgrade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/armory/WeaponPartWindowV2.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;

// --- WeaponPartItemV2

ENGINE_DESCRIBE(WeaponPartItemV2) {
  is.Base<ShopCCItemViewItemV2>();
  is.Fields<&WeaponPartItemV2::_buyedState>();
}

bool WeaponPartItemV2::IsForSale() const {
  const auto* const window = Owner().GetComponentInParent<WeaponPartWindowV2>();
  return !window || !window->CurrentWeapon() || window->CurrentWeapon()->IsBuyed;
}

WeaponPartItemV2::ViewState WeaponPartItemV2::DetermineState(const CCItem& item) const {
  const ViewState state = ShopCCItemViewItemV2::DetermineState(item);
  return state == ViewState::Equipped || IsForSale() ? state : ViewState::Unequipped;
}

void WeaponPartItemV2::SetState(ViewState state) {
  ShopCCItemViewItemV2::SetState(state);
  _buyedState->SetActive(state == ViewState::Unequipped && ItemModel()->IsBuyed && !IsForSale());
}

// --- KillStreakItemViewV2

ENGINE_DESCRIBE(KillStreakItemViewV2) {
  is.Base<CCUpgradableItemViewV2>();
  is.Fields<&KillStreakItemViewV2::_equippedSlot, &KillStreakItemViewV2::_inProgressNotification>();
}

void KillStreakItemViewV2::Fill(CCItem& itemData) {
  CCUpgradableItemViewV2::Fill(itemData);
  const auto& killStreak = dynamic_cast<const KillStreak&>(itemData);
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  const int slot = kit ? kit->KillStreakSlot.IsSet(&killStreak) : 0;
  _equippedSlot->Owner().SetActive(slot != 0);
  if (slot != 0) _equippedSlot->SetSprite(SpriteAtlasCache::Sign(Format("Digit{0}", slot)));
  _inProgressNotification->SetActive(killStreak.Upgrade && killStreak.Upgrade->IsInProgress());
}
