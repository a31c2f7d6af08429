/*
 * Switches the middle of the lobby between the fighter and one item of the kit. Clicks on the kit
 * panel, changes of the kit and the back key all end in Show, which picks the viewer, hides the
 * previous one and then updates the drag area, the framed card and the caption. Two fields hold
 * the state: _item is null while the fighter is shown, and _viewer is the container that is
 * enabled now, or null after HideAtOnce.
 */
#include "game/ui/menu/lobby/LobbyViewer.h"

#include "engine/ui/Text.h"
#include "game/core/config/Configuration.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/armory/GrenadesAndBoostersWindowV2.h"
#include "game/ui/menu/armory/KillStreaksWindowV2.h"
#include "game/ui/menu/armory/WeaponsWindowV2.h"
#include "game/ui/menu/lobby/LobbyKitPanel.h"
#include "game/ui/menu/viewer/CharacterView3DContainer.h"
#include "game/ui/menu/viewer/Viewer3DController.h"
#include "game/ui/menu/viewer/Viewer3DDragController.h"

using namespace engine;

namespace {

// The fighter on the menu's stage. Null if the scene has no stage, as in the gallery.
CharacterView3DContainer* Fighter() {
  return Viewer3DController::Instance() ? Viewer3DController::Instance()->Character() : nullptr;
}

}  // namespace

ENGINE_DESCRIBE(LobbyViewer) {
  using Self = LobbyViewer;
  is.Fields<&Self::_kitPanel, &Self::_dragArea, &Self::_fighterWidgets, &Self::_itemWidgets, &Self::_swatMark,
            &Self::_terrorMark, &Self::_itemName, &Self::_itemDesc, &Self::_besideFighter>();
  is.Methods<&Self::OnTeamBtnClicked, &Self::OnFighterBtnClicked, &Self::OnChangeBtnClicked>();
}

void LobbyViewer::OnEnable() {
  if (!Fighter()) return;
  _kitPanel->OnFilled.Add(this, &LobbyViewer::FollowKit);
  _kitPanel->OnItemClicked.Add(this, [this](CCItem& item) { Show(_item == &item ? nullptr : &item); });
  // The model has to exist before FollowKit dresses and arms it.
  Fighter()->InstantiateCharacter3DModel();
  FollowKit();
}

void LobbyViewer::OnDisable() {
  if (_kitPanel) {
    _kitPanel->OnFilled.RemoveReceiver(*this);
    _kitPanel->OnItemClicked.RemoveReceiver(*this);
  }
  // Also resets _viewer, so the next OnEnable enables the fighter's viewer afresh.
  HideAtOnce();
  _item = nullptr;
}

void LobbyViewer::FollowKit() {
  if (UserKit* const kit = LocalUser::KitsCtrl().SelectedKit()) {
    Fighter()->SetPlayerView(kit->View);
    Fighter()->OnChangeWeaponMainSlot(kit->WeaponSlot);
  }
  // An item that is no longer in use after the change gives way to the fighter.
  Show(_item && _item->IsUsedByLocalUser() ? _item.Get() : nullptr);
}

void LobbyViewer::Show(CCItem* item) {
  // There may be no viewer for the item. The fighter is then shown and _item becomes null, as if
  // nothing had been clicked.
  View3DContainer* const itemViewer = item ? Viewer3DController::Instance()->PrepareViewer(*item) : nullptr;
  View3DContainer& viewer = itemViewer ? *itemViewer : *Fighter();
  _item = itemViewer ? item : nullptr;
  // If the fighter is already shown, keeps the direction in which the player has turned him.
  if (itemViewer || _viewer != &viewer) {
    // Two items can share a viewer. Changing between them enables it again without hiding it
    // first.
    if (_viewer != &viewer) HideAtOnce();
    _viewer = &viewer;
    viewer.EnableCurrent();
  }
  _dragArea->SetItemType(viewer.ItemType());
  _kitPanel->FrameCardOf(_item.Get());
  FillCaption();
}

// Removes an item immediately. Otherwise it would still be seen sliding out.
void LobbyViewer::HideAtOnce() {
  // The field is emptied first, so a second call finds nothing to hide.
  const Ref<View3DContainer> viewer = std::exchange(_viewer, nullptr);
  if (!viewer) return;
  // The fighter's model stays in its container for the next time; an item's model is removed.
  if (viewer->ItemType() != ContainedItemType::Character) viewer->Clean();
  viewer->DisableCurrent();
}

void LobbyViewer::FillCaption() {
  _fighterWidgets->SetActive(!_item && !Configuration::IsSingleSkinSlot);
  _swatMark->SetActive(Fighter()->CurrentTeam() == BattleTeam::Swat);
  _terrorMark->SetActive(Fighter()->CurrentTeam() == BattleTeam::Terror);
  _itemWidgets->SetActive(static_cast<bool>(_item));
  for (const Ref<SceneObject>& tiles : _besideFighter) tiles->SetActive(!_item);
  if (!_item) return;
  _itemName->SetTerm(_item->Name);
  _itemDesc->SetTerm(_item->Desc);
}

void LobbyViewer::OnChangeBtnClicked() {
  // The class of the item decides which window opens. With no item all three casts give null, and
  // nothing happens.
  if (auto* const weapon = dynamic_cast<Weapon*>(_item.Get())) {
    WeaponsWindowV2::Open(static_cast<WeaponSlot::SlotType>(weapon->Slot), weapon);
  } else if (auto* const consumable = dynamic_cast<IConsumableCCItem*>(_item.Get())) {
    GrenadesAndBoostersWindowV2::Open(GrenadesAndBoostersWindowV2::TabOf(*consumable), consumable);
  } else if (auto* const killStreak = dynamic_cast<KillStreak*>(_item.Get())) {
    const int slot = LocalUser::KitsCtrl().SelectedKit()->KillStreakSlot.IsSet(killStreak);
    KillStreaksWindowV2::Open(static_cast<KillStreakSlot::Slot>(slot), killStreak);
  }
}

void LobbyViewer::OnTeamBtnClicked(BattleTeam team) {
  if (!Fighter()) return;
  Fighter()->SetTeamSkin(team);
  // The team marks read the fighter's current team, so they are updated after the skin has
  // changed.
  FillCaption();
}

bool LobbyViewer::OnBack() {
  // False means that the key was not used here.
  if (!_item) return false;
  Show(nullptr);
  return true;
}
