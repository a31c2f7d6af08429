/*
 * Fills the kit screen from the selected kit and passes clicks on to the windows for single slots.
 * `OnEnable` creates the `KitWatch`, whose callback is `Fill`, so a change to the kit or the
 * choice of another kit redraws the slots and the 3D character. `OnDisable` destroys the watch, so
 * `Fill` may run only between the two. The character is optional throughout: without a viewer the
 * slots are still filled.
 */
#include "game/ui/menu/armory/EquipmentWindowV2.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Wear.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/ChosenMode.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/ui/menu/armory/GrenadesAndBoostersWindowV2.h"
#include "game/ui/menu/armory/KillStreaksWindowV2.h"
#include "game/ui/menu/armory/SpecializationWindow.h"
#include "game/ui/menu/armory/WeaponsWindowV2.h"
#include "game/ui/menu/armory/WearsWindowV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/viewer/CharacterView3DContainer.h"
#include "game/ui/menu/viewer/Viewer3DController.h"
#include "game/ui/menu/viewer/Viewer3DDragController.h"
#include "game/uikit/slots/KitSlotsViewPanelV2.h"

using namespace engine;
using EquipmentWindow = EquipmentWindowV2;

ENGINE_DESCRIBE(EquipmentWindowV2) {
  is.Base<WindowBaseV2>();
  is.Fields<&EquipmentWindow::_kitSlotPanel, &EquipmentWindow::_skinSlotView, &EquipmentWindow::_changeViewToTPanel,
            &EquipmentWindow::_chageViewToCTPanel, &EquipmentWindow::_bootsBtn, &EquipmentWindow::_headsBtn,
            &EquipmentWindow::_dragArea, &EquipmentWindow::_modeLabel, &EquipmentWindow::_specialization,
            &EquipmentWindow::_otherPanel>();
  is.Methods<&EquipmentWindow::OnWeaponSlotClicked, &EquipmentWindow::OnWearSlotClicked,
             &EquipmentWindow::OnGrenadeSlotClicked, &EquipmentWindow::OnChangeBoosterBtnClicked,
             &EquipmentWindow::OnKillStreakSlotClicked, &EquipmentWindow::OnSpecializationBtnClicked,
             &EquipmentWindow::OnTeamBtnClicked, &EquipmentWindow::OnOpenBattleModesWindow,
             &EquipmentWindow::OnBattleBtnClicked>();
}

// Returns null if there is no viewer controller, so callers test the result each time and do not
// keep it.
CharacterView3DContainer* EquipmentWindow::CharacterView() const {
  Viewer3DController* const viewers = Viewer3DController::Instance();
  return viewers ? viewers->Character() : nullptr;
}

void EquipmentWindow::OnCreate() {
  _kitSlotPanel->InitCallbacks({this, &EquipmentWindow::OnKitItemClicked});
}

void EquipmentWindow::OnEnable() {
  // Must come before `Fill`, which reads `_kit` without testing it. Creating the watch does not
  // call the callback, hence the explicit `Fill` below.
  _kit.emplace(Callback<>{this, &EquipmentWindow::Fill});
  if (CharacterView3DContainer* const fighter = CharacterView()) {
    fighter->InstantiateCharacter3DModel();
    fighter->EnableCurrent();
    // The drag area has to know which kind of item it turns, and takes this from the character
    // itself.
    _dragArea->SetItemType(fighter->ItemType());
  }
  Fill();
  const auto has = [](CCWearType type) { return !ShopManager::Instance().GetWearsListByType(type).empty(); };
  // A button stays disabled while the shop lists no item of its type, since its window would have
  // nothing to offer.
  _bootsBtn->SetInteractable(has(CCWearType::Boots));
  _headsBtn->SetInteractable(has(CCWearType::Heads));
  _modeLabel->SetTerm(GameModeTypeUtils::GameModeLocaliaztionTerm(ChosenMode::Get()));
}

void EquipmentWindow::OnDisable() {
  // Stops the kit's callbacks first, so that none of them can call `Fill` while the character is
  // being disabled.
  _kit.reset();
  if (CharacterView3DContainer* const fighter = CharacterView()) fighter->DisableCurrent();
}

void EquipmentWindow::Fill() {
  UserKit* const kit = _kit->Kit();
  // No kit may be selected. The slots then keep what they showed before.
  if (!kit) return;
  _kitSlotPanel->Fill(kit);
  if (CharacterView3DContainer* const fighter = CharacterView()) {
    fighter->ResetViewToSelectedKit();
    fighter->OnChangeWeaponMainSlot(kit->WeaponSlot);
  }
  // Follows the reset of the character, because it reads the team that the character displays.
  SetChangeViewButtonsState();
  // Pairs with `_specialization` by index: view 0 shows gloves, view 1 boots and view 2 heads. The
  // list must not hold more than three views, because the loop takes its length from there and not
  // from this array.
  constexpr CCWearType kSpecializations[] = {CCWearType::Gloves, CCWearType::Boots, CCWearType::Heads};
  for (size_t i = 0; i < _specialization.size(); ++i) _specialization[i]->Fill(kit->View[kSpecializations[i]]);
}

// Offers to buy a kit if the clicked slot is empty. Otherwise does nothing, because the panel selects the kit itself.
void EquipmentWindow::OnKitItemClicked(UIKitViewItemV2& view) {
  const UserKit* const kit = view.KitModel();
  if (kit && kit->IsEmpty) LocalUser::KitsCtrl().BuyNewSlot(kit->Slot, {});
}

void EquipmentWindow::OnTeamBtnClicked(BattleTeam team) {
  if (CharacterView3DContainer* const fighter = CharacterView()) fighter->SetTeamSkin(team);
  // The skin slot belongs to the displayed team, so it has to be filled again along with the two
  // panels.
  SetChangeViewButtonsState();
}

// Without a character `isSwat` is false, so the slot shows the skin for the other team. The skin
// of Swat is stored under `Shirts` and that of the other team under `Pants`. `_kit` is tested
// here, unlike in `Fill`, so this also works without a watch.
void EquipmentWindow::SetChangeViewButtonsState() {
  const CharacterView3DContainer* const fighter = CharacterView();
  const bool isSwat = fighter && fighter->CurrentTeam() == BattleTeam::Swat;
  if (_kit && _kit->Kit()) _skinSlotView->Fill(_kit->Kit()->View[isSwat ? CCWearType::Shirts : CCWearType::Pants]);
  _chageViewToCTPanel->SetActive(isSwat);
  _changeViewToTPanel->SetActive(!isSwat);
}

// --- starting a battle

void EquipmentWindow::OnOpenBattleModesWindow() {
  WindowsManagerV2::Instance()->Show(WindowType::BattleModes);
}

void EquipmentWindow::OnBattleBtnClicked() {
  RoomConnectorsFactory::FastJoinRoom(ChosenMode::Get());
}

// --- opening the window of a slot

void EquipmentWindow::OnWeaponSlotClicked(int slot) {
  // The number comes from the clicked control and is cast unchecked, so it must be a valid
  // `SlotType` value.
  WeaponsWindowV2::Open(static_cast<WeaponSlot::SlotType>(slot));
}

void EquipmentWindow::OnWearSlotClicked(CCWearType type) {
  WearsWindowV2::Open(type);
}

void EquipmentWindow::OnGrenadeSlotClicked(GrenadeSlotType slot) {
  using Tab = GrenadesAndBoostersWindowV2::TabType;
  // A slot other than `Tactical` opens the tab of explosive grenades.
  GrenadesAndBoostersWindowV2::Open(slot == GrenadeSlotType::Tactical ? Tab::TacticalGrenade : Tab::ExplosiveGrenade);
}

void EquipmentWindow::OnChangeBoosterBtnClicked() {
  GrenadesAndBoostersWindowV2::Open(GrenadesAndBoostersWindowV2::TabType::Boosters);
}

void EquipmentWindow::OnKillStreakSlotClicked(int slot) {
  KillStreaksWindowV2::Open(static_cast<KillStreakSlot::Slot>(slot));
}

void EquipmentWindow::OnSpecializationBtnClicked() {
  WindowsManagerV2::Instance()->Show(WindowType::Specialization);
}
