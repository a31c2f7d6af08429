#include "game/ui/menu/armory/WearsWindowV2.h"

#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/battle/views/wear/WearMakers.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Wear.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/armory/SellBlueprintsWindowV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/items/AssemblagePopup.h"
#include "game/ui/menu/items/GearCharacteristics.h"
#include "game/ui/menu/items/UpgradePopupV2.h"
#include "game/ui/menu/viewer/CharacterView3DContainer.h"
#include "game/ui/menu/viewer/Viewer3DController.h"
#include "game/ui/menu/viewer/Viewer3DDragController.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;
using WearsWindow = WearsWindowV2;

namespace {

bool IsSkin(CCWearType type) {
  return type == CCWearType::Shirts || type == CCWearType::Pants;
}
// The type of the tab that lists wears of `type`.
CCWearType TabOf(CCWearType type) {
  return IsSkin(type) ? CCWearType::Shirts : type;
}

}  // namespace

ENGINE_DESCRIBE(WearsFilterButtonV2) {
  is.Base<BaseFilterButtonV2>();
  is.Fields<&WearsFilterButtonV2::_wearType>();
}

// --- WearInfoViewV2

ENGINE_DESCRIBE(WearInfoViewV2) {
  using Self = WearInfoViewV2;
  is.Base<EquipmentBaseInfoViewV2>();
  is.Fields<&Self::_sellBlueprintBtn, &Self::_assemblageBtn, &Self::_skinTypeWarningLocLabel>();
}

std::vector<ItemCharacteristic> WearInfoViewV2::Characteristics(CCItem& item) const {
  return GearCharacteristics::Rows(dynamic_cast<const Wear&>(item), dynamic_cast<const Wear*>(EquippedInPlaceOf(item)));
}

void WearInfoViewV2::Fill(CCItem& item) {
  EquipmentBaseInfoViewV2::Fill(item);
  ApplyLockedStatsTest(item);
  if (_sellBlueprintBtn) _sellBlueprintBtn->Fill(item);
  if (_assemblageBtn) _assemblageBtn->Fill(item);
}

const CCItem* WearInfoViewV2::EquippedInPlaceOf(const CCItem& item) const {
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  const CCItem* const worn = kit ? kit->View[dynamic_cast<const Wear&>(item).WearType] : nullptr;
  return worn != &item ? worn : nullptr;
}

void WearInfoViewV2::ShowState(CCItem& item) {
  EquipmentBaseInfoViewV2::ShowState(item);
  ShowTeamOf(dynamic_cast<const Wear&>(item).WearType);
}

void WearInfoViewV2::ShowTeamOf(CCWearType wt) {
  if (!_skinTypeWarningLocLabel) return;
  _skinTypeWarningLocLabel->SetTerm(wt == CCWearType::Shirts  ? "Gui/txtAvailableSkinCTTip"
                                    : wt == CCWearType::Pants ? "Gui/txtAvailableSkinTerTip"
                                                              : "");
  _skinTypeWarningLocLabel->Owner().SetActive(IsSkin(wt));
}

void WearInfoViewV2::FillWithoutWear(CCWearType wt) {
  FillWithoutItem(Format("Gui/defaultWear_{0}", wt), [wt] {
    const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
    return kit && kit->View.IsTypeDressed(wt);
  });
  if (_sellBlueprintBtn) _sellBlueprintBtn->Owner().SetActive(false);
  if (_assemblageBtn) _assemblageBtn->Owner().SetActive(false);
  ShowTeamOf(wt);
  _emptyStateView->InitCallbacks({this, [wt] {
                                    if (UserKit* const kit = LocalUser::KitsCtrl().SelectedKit()) kit->View.Undress(wt);
                                  }});
}

// --- WearSelectWindowV2

ENGINE_DESCRIBE(WearSelectWindowV2) {
  is.Base<EquipmentSelectWindowV2>();
}

void WearSelectWindowV2::OnBuyBtnClicked(CCItem& item) {
  ShopManager::Instance().BuyWear(dynamic_cast<Wear&>(item));
}

void WearSelectWindowV2::OnUpgradeBtnClicked(CCItem& item) {
  auto& wear = dynamic_cast<Wear&>(item);
  if (!wear.CanBeUpgradedToNextLevel()) return;
  if (auto* const popup = PopupManagerV2::Instance().Show<UpgradePopup_WearV2>()) popup->Fill(wear.Upgrade.Get());
}

// --- DefaultWearScrollListItemV2

ENGINE_DESCRIBE(DefaultWearScrollListItemV2) {
  using Self = DefaultWearScrollListItemV2;
  is.Fields<&Self::_nameLoc, &Self::_selectedState, &Self::_equippedState>();
  is.Methods<&Self::OnItemClicked>();
}

void DefaultWearScrollListItemV2::Fill(CCWearType wearType, bool isWorn, bool isSelected) {
  _nameLoc->SetTerm(Format("Gui/defaultWear_{0}", wearType));
  _equippedState->SetActive(isWorn);
  _selectedState->SetActive(isSelected);
}

// --- WearsWindowV2

ENGINE_DESCRIBE(WearsWindowV2) {
  is.Base<WearSelectWindowV2>();
  is.Fields<&WearsWindow::_tabs, &WearsWindow::_defaultWear, &WearsWindow::_dragArea, &WearsWindow::_picture>();
}

void WearsWindow::Open(CCWearType type, Wear* wear) {
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  auto* const window = dynamic_cast<WearsWindow*>(windows ? windows->Show(WindowType::WearsWindow) : nullptr);
  if (window) window->InitWearTypeToSelect(type, wear);
}

void WearsWindow::InitWearTypeToSelect(CCWearType type, Wear* wear) {
  _wearType = TabOf(type);
  _isDefaultSelected = false;
  Remember(wear);
}

std::string WearsWindow::WindowTitle() const {
  return Localisation::Translate(Format("GuiWindows/txtWindowName_Wears_{0}", _wearType));
}

CharacterView3DContainer* WearsWindow::CharacterView() const {
  Viewer3DController* const viewers = Viewer3DController::Instance();
  return viewers ? viewers->Character() : nullptr;
}

void WearsWindow::OnCreate() {
  _tabs->OnFilterHasBeenChanged.Add(this, [this](BaseFilterButtonV2& tab) {
    InitWearTypeToSelect(dynamic_cast<WearsFilterButtonV2&>(tab).WearType());
    TakeOff();
    Fill();
    WindowsManagerV2* const windows = WindowsManagerV2::Instance();
    if (windows && windows->Head()) windows->Head()->UpdateWindowsTitles();
  });
  _defaultWear->InitCallbacks({this, &WearsWindow::SelectDefaultWearItem});
}

void WearsWindow::OnEnable() {
  if (CharacterView3DContainer* const fighter = CharacterView()) {
    fighter->InstantiateCharacter3DModel();
    fighter->ResetViewToSelectedKit();
    fighter->EnableCurrent();
    _dragArea->SetItemType(fighter->ItemType());
  }
  _kit.emplace(Callback<>{this, &WearsWindow::OnKitChanged});
  EquipmentSelectWindowV2::OnEnable();
}

void WearsWindow::OnDisable() {
  EquipmentSelectWindowV2::OnDisable();
  _kit.reset();
  TakeOff();
  if (CharacterView3DContainer* const fighter = CharacterView()) fighter->DisableCurrent();
}

// Takes off wears that were only tried on.
void WearsWindow::TakeOff() {
  if (CharacterView3DContainer* const fighter = CharacterView()) fighter->ResetViewToSelectedKit();
}

void WearsWindow::OnKitChanged() {
  // Equipping a set changes several slots, so show the kit's wears on the fighter again. Skip the type that the window
  // lists, because the player may be trying on another wear of this type.
  for (const CCWearType type : PlayerView::kSlots) {
    CharacterView3DContainer* const fighter = CharacterView();
    if (fighter && TabOf(type) != _wearType) fighter->ResetViewWearSlotToSelectedKit(type, false);
  }
  Refresh();
  FillDefaultItem();
  if (_isDefaultSelected) SelectDefaultWearItem();
}

void WearsWindow::Fill() {
  const auto tabs = _tabs->AllTabs<WearsFilterButtonV2>();
  const auto tab = std::ranges::find(tabs, _wearType, &WearsFilterButtonV2::WearType);
  _tabs->SelectTypeTab(tab != tabs.end() ? *tab : nullptr);
  UpdateNewItemNotification();

  std::vector<CCItem*> listed;
  for (const auto& wear : ShopManager::Instance().Wears) {
    if (TabOf(wear->WearType) == _wearType) listed.push_back(wear.get());
  }
  // The kit may have a skin for each team. Select the skin of the displayed team.
  const CCWearType shown = TypeToTakeOff();
  if (const UserKit* const kit = _kit ? _kit->Kit() : nullptr; kit && !LastSelected()) Remember(kit->View[shown]);
  const bool isDefaultWanted = listed.empty() || StartsWithoutItem();
  FillItemsList(listed, {});
  if (isDefaultWanted) {
    ShowTeamOf(shown);
    SelectDefaultWearItem();
  } else {
    ScrollToSelectedItem();
  }
}

bool WearsWindow::StartsWithoutItem() const {
  return _isDefaultSelected || !LastSelected();
}

void WearsWindow::SelectItem(Card& itemToSelect, bool firstSelection) {
  _isDefaultSelected = false;
  EquipmentSelectWindowV2::SelectItem(itemToSelect, firstSelection);
  auto* const wear = dynamic_cast<Wear*>(itemToSelect.ItemModel());
  CharacterView3DContainer* const fighter = CharacterView();
  if (wear && fighter && fighter->PlayerView()) {
    ShowTeamOf(wear->WearType);
    fighter->PlayerView()->Dress(wear, false);
  }
  ShowPictureOf(wear && !IsSeenOnFighter(*wear) ? wear : nullptr);
  FillDefaultItem();  // selecting a skin may have changed the displayed team
}

// Shows a picture of the item instead of the fighter, or the fighter if `item` is null.
void WearsWindow::ShowPictureOf(CCItem* item) {
  _picture->Owner().SetActive(item);
  if (item) _picture->SetSprite(item->IcoBig().Sprite());
  CharacterView3DContainer* const fighter = CharacterView();
  if (fighter && fighter->IsShown() == (item != nullptr)) item ? fighter->DisableCurrent() : fighter->EnableCurrent();
}

void WearsWindow::ShowTeamOf(CCWearType skin) {
  CharacterView3DContainer* const fighter = CharacterView();
  if (!fighter || !IsSkin(skin)) return;
  fighter->SetTeamSkin(skin == CCWearType::Shirts ? BattleTeam::Swat : BattleTeam::Terror);
}

CCWearType WearsWindow::TypeToTakeOff() const {
  if (!IsSkin(_wearType)) return _wearType;
  const CharacterView3DContainer* const fighter = CharacterView();
  return fighter && fighter->CurrentTeam() == BattleTeam::Swat ? CCWearType::Shirts : CCWearType::Pants;
}

void WearsWindow::SelectDefaultWearItem() {
  _isDefaultSelected = true;
  DeselectItem();
  CharacterView3DContainer* const fighter = CharacterView();
  if (fighter && fighter->PlayerView()) fighter->PlayerView()->Undress(TypeToTakeOff());
  ShowPictureOf(nullptr);
  dynamic_cast<WearInfoViewV2&>(*_infoView).FillWithoutWear(TypeToTakeOff());
  FillDefaultItem();
}

void WearsWindow::FillDefaultItem() {
  const UserKit* const kit = _kit ? _kit->Kit() : nullptr;
  const CCWearType type = TypeToTakeOff();
  _defaultWear->Fill(type, kit && !kit->View.IsTypeDressed(type), _isDefaultSelected);
}

void WearsWindow::UpdateNewItemNotification() {
  for (WearsFilterButtonV2* tab : _tabs->AllTabs<WearsFilterButtonV2>()) {
    tab->SetNewItemNotificationsCount(NewlyAddedItemsManager::GetCount(
        NewlyAddedItemsManager::ItemsOf(CCItemType::WEAR), [type = tab->WearType()](const CCItem& item) {
          return TabOf(dynamic_cast<const Wear&>(item).WearType) == type;
        }));
  }
}
