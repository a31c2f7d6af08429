/*
 * Shows one kit as a button in one of several states and, for a kit that is not owned, its price.
 * Fill stores the kit and the weapon slot and then runs UpdateView, which reads both back.
 * UpdateView can therefore be repeated alone after the kit or the selection changes, but not
 * called before the first Fill. LockInGameKit overrides the result only until the next UpdateView.
 */
#include "game/uikit/slots/UIKitViewItemV2.h"

#include "engine/base/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/views/BigPriceViewV2.h"

using namespace engine;

ENGINE_DESCRIBE(UIKitViewItemV2) {
  using K = UIKitViewItemV2;
  is.Fields<&K::_unselectedState, &K::_selectedState, &K::_lockedState, &K::_lockedInGameState, &K::_unlockedStateObj,
            &K::_kitNumLabel, &K::_kitNameLocLabel, &K::_wpnSprite, &K::_priceView, &K::_btn>();
  is.Methods<&K::OnItemClicked>();
}

UserKit* UIKitViewItemV2::KitModel() const {
  return _kitModel.Get();
}

void UIKitViewItemV2::Fill(UserKit& kit, int wpnSlotToShow) {
  _kitModel = &kit;
  _wpnSlotToShow = wpnSlotToShow;
  _kitNumLabel->SetText(ToText(kit.Slot));
  UpdateView();
}

void UIKitViewItemV2::UpdateView() {
  // FillPrice decides here whether the button reacts, since an empty kit can still be bought.
  if (_kitModel->IsEmpty) {
    ShowState(_lockedState);
    return FillPrice();
  }
  const bool isSelected = _kitModel == LocalUser::KitsCtrl().SelectedKit();
  ShowState(isSelected ? _selectedState : _unselectedState);
  // The selected kit cannot be clicked again. This line also re-enables a button that an earlier
  // state had disabled.
  _btn->SetInteractable(!isSelected);

  Weapon* const weapon = _kitModel->WeaponSlot.GetSlotItemModel(_wpnSlotToShow);
  _wpnSprite->Owner().SetActive(weapon != nullptr);
  if (!weapon) return;
  _wpnSprite->SetSprite(ItemPicture(*weapon));
  if (_kitNameLocLabel) _kitNameLocLabel->SetTerm(weapon->Name);
}

void UIKitViewItemV2::LockInGameKit() {
  ShowState(_lockedInGameState);
  _btn->SetInteractable(false);
}

void UIKitViewItemV2::ShowState(const Ref<SceneObject>& state) {
  for (const Ref<SceneObject>* const each : {&_unselectedState, &_selectedState, &_lockedState, &_lockedInGameState}) {
    // States are compared by address, so callers must pass the member itself; a copy of the
    // reference would match none and hide them all. Null states are skipped.
    if (*each) (*each)->SetActive(each == &state);
  }
  _unlockedStateObj->SetActive(&state == &_selectedState || &state == &_unselectedState);
}

// Shows the kit's price. Kits can only be bought in order, so the button is disabled until the previous one is owned.
void UIKitViewItemV2::FillPrice() {
  // Slots 1 and 2 have no condition. Slot 3 looks at kit 2: if that is empty, the button is
  // disabled and no price is passed on.
  const UserKit* const before = _kitModel->Slot > 2 ? LocalUser::KitsCtrl()[_kitModel->Slot - 1] : nullptr;
  const bool isForSale = !before || !before->IsEmpty;
  _btn->SetInteractable(isForSale);
  // The price view is optional, so the button's state is set before this return.
  if (!_priceView) return;
  _priceView->FillWithInGameCurrency(isForSale ? UserKitsController::GetUserKitShopCost(_kitModel->Slot) : std::nullopt,
                                     false, true);
}
