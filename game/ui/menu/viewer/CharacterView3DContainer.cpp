/*
 * Builds the fighter of the menu and keeps its skin, clothes, weapon and pose in step with the
 * player's choices. InstantiateCharacter3DModel creates it and dresses it from the selected kit.
 * After that, changes arrive as events: those of the copied PlayerView change clothes, those of
 * the followed weapon slot change the weapon, and those of the inventory refit weapon parts. Steps
 * that alter the model's objects end in SetCurrent, so that the base class works with the present
 * model. Many methods do nothing until the fighter exists.
 */
#include "game/ui/menu/viewer/CharacterView3DContainer.h"

#include "engine/base/Log.h"
#include "engine/storage/Preferences.h"
#include "game/battle/config/CharacterWearShopSettingAsset.h"
#include "game/battle/config/Settings.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/players/menu/MenuCharacter.h"
#include "game/battle/views/items/MenuWeaponViewController.h"
#include "game/battle/views/wear/BaseWearController.h"
#include "game/core/config/Configuration.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/types/TeamUtils.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/viewer/View3DRotator.h"
#include "game/ui/menu/viewer/View3DScaler.h"

using namespace engine;
using Self = CharacterView3DContainer;

namespace {

constexpr char kTeamKey[] = "SELECTED_TEAM";
constexpr int kMainSlot = 1;

BattleTeam StoredTeam() {
  const int stored = Preferences::GetInt(kTeamKey);
  // Compares with the two known teams instead of casting, so that an unexpected number in the
  // preferences cannot become an invalid team. Such a number gives the default below.
  for (const BattleTeam team : {BattleTeam::Swat, BattleTeam::Terror}) {
    if (stored == static_cast<int>(team)) return team;
  }
  return Configuration::IsSingleSkinSlot ? BattleTeam::Swat : BattleTeam::Terror;
}

const Wear* DefaultMask() {
  const std::vector<Wear*> masks = ShopManager::Instance().GetWearsListByType(CCWearType::Masks);
  const auto found = std::ranges::find(masks, Configuration::DefaultMaskSystemName, &Wear::SystemName);
  // Null if the shop's list lacks the configured mask. ApplyView then treats the slot as empty.
  return found != masks.end() ? *found : nullptr;
}

}  // namespace

ENGINE_DESCRIBE(CharacterView3DContainer) {
  is.Base<View3DContainer>();
}

Self::CharacterView3DContainer() = default;
Self::~CharacterView3DContainer() = default;

SceneObject* Self::InstantiateCharacter3DModel() {
  // Must precede PrepareCharacterView, which chooses the skin slot by this team.
  _currentTeam = StoredTeam();
  if (_character) return CurrentModel();
  SceneObject* const body = FighterManager::GetMenuCharacter();
  if (!body) return nullptr;
  body->SetParent(_container.Get(), false);
  _character = body->GetComponent<MenuCharacter>();
  SetCurrent(*body);
  ResetRotation();
  PrepareCharacterView();
  return CurrentModel();
}

void Self::PrepareCharacterView() {
  // The receivers are added before any clothes, so that the accessories put on below are also
  // reported to SetCurrent.
  MenuWearController& wears = _character->wearController();
  const auto adoptModel = [this](auto&&...) { SetCurrent(_character->Owner()); };
  wears.OnAddAccessory.Add(this, adoptModel);
  wears.Slots().OnModelChanged.Add(this, adoptModel);
  wears.IsVisible = true;
  // The defaults and the team's skin come before the kit, so a player without a selected kit still
  // sees a dressed fighter. In that case PlayerView() stays null and no weapon slot is followed.
  wears.SetDefaults();
  wears.SetSkinSlot(_currentTeam);
  ShowSkin();

  UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  if (!kit) {
    return ExceptionAnalytic::Instance().AddException(
        "[CharacterView3DContainer.PrepareCharacterView()] LocalUser.KitsCtrl.SelectedKit is null. UserID={0}",
        LocalUser::UserID());
  }
  SetPlayerView(kit->View);
  OnChangeWeaponMainSlot(kit->WeaponSlot);
}

void Self::EnableCurrent() {
  View3DContainer::EnableCurrent();
  SetViewMode(_currentWearView);
  // Tested after SetViewMode, because that call falls back to None if the wear has no close-up
  // settings. The default animation then plays in this case too.
  if (_currentWearView == CCWearType::None) PlayDefaultAnimation();
}

void Self::OnEnable() {
  const auto refit = [this](Weapon& weapon, auto&&...) {
    // The event may concern any weapon of the inventory; only the one in the fighter's hands needs
    // new parts.
    if (_currenWpn == &weapon) UpdateAttachedWeaponPartsOnCurrentWeapon();
  };
  Inventory::Instance().OnWeaponPartHasBeenSetEvent.Add(this, refit);
  Inventory::Instance().OnWeaponPartHasBeenUnsetEvent.Add(this, refit);
}

// Ends only the inventory events. The weapon slot is followed until Dispose, or until another slot
// replaces it.
void Self::OnDisable() {
  Inventory::Instance().OnWeaponPartHasBeenSetEvent.RemoveReceiver(*this);
  Inventory::Instance().OnWeaponPartHasBeenUnsetEvent.RemoveReceiver(*this);
}

void Self::Dispose() {
  // All sources of events are cut off before the model is destroyed, so that no handler runs on a
  // destroyed fighter. The handlers for clothes go together with the copy that owns them.
  OnDisable();
  Follow(nullptr);
  _playerView = nullptr;
  SceneObject::DestroyNow(CurrentModel());
}

// --- clothing of the fighter

void Self::SetTeamSkin(BattleTeam team) {
  // Stored even without a fighter: InstantiateCharacter3DModel reads the preference again and so
  // picks up the choice.
  Preferences::SetInt(kTeamKey, static_cast<int>(team));
  _currentTeam = team;
  if (_character) _character->wearController().SetSkinSlot(team);
  ShowSkin();
}

void Self::SetPlayerView(const ::PlayerView& view) {
  // Replaces the former copy together with its receivers, so a pointer taken from PlayerView()
  // earlier is no longer valid.
  _playerView = std::make_unique<::PlayerView>(view);
  const auto add = [this](const Wear* wear, auto&&...) {
    // Lists of wears may contain null entries, which are skipped here.
    if (wear) AddAccessory(wear->SystemName, wear->WearType);
  };
  _playerView->OnWearDressed.Add(this, add);
  _playerView->OnWearsDressed.Add(this, [add](const auto& wears, const auto&) { std::ranges::for_each(wears, add); });
  _playerView->OnWearUndressed.Add(this, [this](const Wear* wear) {
    // Unlike the handler for dressing, this one relies on the event to bring a wear that is not
    // null.
    Log::Info("UndressHandler: sn={0}, type={1}", wear->SystemName, wear->WearType);
    CleanAccessories(wear->WearType);
  });
  // The receivers were added after the copy was made, so the clothes already in it have to be put
  // on explicitly.
  ApplyView(*_playerView, true, true);
}

void Self::ResetViewToSelectedKit() {
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  if (!kit) {
    return Log::Error(
        "ERROR! [CharacterView3DContainer.ResetViewToSelectedKit] KitsCtrl or SelectedKit is null. UserID={0}",
        LocalUser::UserID());
  }
  if (!_playerView) return SetPlayerView(kit->View);
  // Keeps the existing copy and thus its receivers. SetWear does not touch the 3D model, so the
  // slots are first all written and the model is then updated once.
  for (const CCWearType type : ::PlayerView::kSlots) _playerView->SetWear(type, kit->View[type]);
  ApplyView(*_playerView, true, true);
}

void Self::ResetViewWearSlotToSelectedKit(CCWearType wearType, bool force) {
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  if (!kit || !_playerView) return;
  Wear* const wear = kit->View[wearType];
  // Without `force`, Dress and Undress raise the events that SetPlayerView subscribed to, and
  // these change the 3D model.
  if (force) {
    _playerView->SetWear(wearType, wear);
  } else if (wear) {
    _playerView->Dress(wear, false);
  } else {
    _playerView->Undress(wearType);
  }
}

void Self::ApplyView(const ::PlayerView& view, bool undressEmpty, bool forceDefaultWears) {
  // Each slot ends in one of three ways. For a view without mask and hat and with both flags set,
  // the model gets the default mask, if there is one, and its hat is removed. Without
  // `undressEmpty`, an empty slot leaves on the model what it wears now. The default mask is not
  // written into `view`.
  for (const CCWearType type : ::PlayerView::kSlots) {
    const Wear* wear = view[type];
    if (!wear && type == CCWearType::Masks && forceDefaultWears) wear = DefaultMask();
    if (wear && !wear->SystemName.empty()) {
      AddAccessory(wear->SystemName, type);
    } else if (undressEmpty) {
      CleanAccessories(type);
    }
  }
}

void Self::AddAccessory(const std::string& systemName, CCWearType wearType) {
  using enum CCWearType;
  if (!_character) return;
  MenuWearController& wears = _character->wearController();
  // Shirts and pants are parts of the skin, so they are set there and shown by ShowSkin. Other
  // wears are separate objects.
  if (wearType == Shirts || wearType == Pants) {
    wears.SetSkinWear(systemName, wearType);
    return ShowSkin();
  }
  const bool isSeen = wearType == Hats || wearType == Masks || wearType == Gloves || HangsOnBack(wearType);
  // Types that cannot be seen on the fighter are ignored, and an accessory already worn is left
  // alone rather than rebuilt.
  if (!isSeen || wears.IsAccessoryAdded(wearType, systemName)) return;
  // Takes off the old accessory of this type first, so that the new one replaces it instead of
  // joining it.
  wears.CleanAccessory(wearType);
  wears.AddAccessory(systemName, wearType);
}

void Self::CleanAccessories(CCWearType wearType) {
  if (!_character) return;
  MenuWearController& wears = _character->wearController();
  if (wearType == CCWearType::Shirts || wearType == CCWearType::Pants) {
    // A fighter is never left without shirt or pants: removing one puts the default in its place.
    wears.SetDefault(Utils::ToSkinWearType(wearType));
    return ShowSkin();
  }
  wears.CleanAccessory(wearType);
  wears.ApplyDefaultAccessories();
}

// Applies the skin of the selected team. The other team's skin is applied when that team is selected.
void Self::ShowSkin() {
  if (!_character) return;
  MenuWearController& wears = _character->wearController();
  // Lets callers call this after every change of clothes. The skin, the proportions and the
  // animator are touched only if another skin than the shown one is due.
  if (wears.currentSkinInfo == wears.GetInitedSkin(_currentTeam)) return;
  wears.ApplyWearByTeam(_currentTeam);
  _character->UpdateProportions();
  _character->SetSkinAnimator();
}

// --- weapon in the fighter's hands

void Self::Follow(LocalWeaponSlot* slot) {
  // Following the same slot again must not add the receivers twice, or each change would be
  // handled twice.
  if (_playerWeaponSlot == slot) return;
  if (_playerWeaponSlot) {
    _playerWeaponSlot->OnSet.RemoveReceiver(*this);
    _playerWeaponSlot->OnSlotFullySet.RemoveReceiver(*this);
  }
  _playerWeaponSlot = slot;
  if (!slot) return;
  slot->OnSet.Add(this, [this](Weapon* weapon, Weapon*, bool changeIds) {
    if (!changeIds) return Log::Info("[CharacterView3DContainer.HandleSetWeaponSlot] changeIds = false");
    PrepareWeaponInHandsView(weapon);
  });
  slot->OnSlotFullySet.Add(this, [this](const std::vector<Weapon*>& weapons, bool changeIds) {
    if (!changeIds) return Log::Info("[CharacterView3DContainer.OnSlotFullySet] changeIds = false");
    // Weapons of all slots may be passed on, because PrepareWeaponInHandsView ignores those that
    // are not for the main slot. Null is skipped here to keep it out of the error log.
    for (Weapon* weapon : weapons) {
      if (weapon) PrepareWeaponInHandsView(weapon);
    }
  });
}

void Self::OnChangeWeaponMainSlot(LocalWeaponSlot& slot) {
  // Follows the slot even if it has no main weapon yet. The fighter keeps what it holds, and a
  // weapon set later with `changeIds` appears through the event.
  Follow(&slot);
  Weapon* const weapon = slot.GetSlotItemModel(kMainSlot);
  weapon ? PrepareWeaponInHandsView(weapon) : Log::Error("Unhandled situation: main weapon in slot is NULL");
}

void Self::PrepareWeaponInHandsView(Weapon* weapon) {
  if (!weapon) return Log::Error("selected weapon is null, method ill'be braked");
  if (weapon->Slot != kMainSlot || !_character) return;
  // Set before the parts are fitted, because UpdateAttachedWeaponPartsOnCurrentWeapon takes them
  // from this weapon.
  _currenWpn = weapon;
  _character->Hold(weapon->ModelName, weapon->WeaponType);
  UpdateAttachedWeaponPartsOnCurrentWeapon();
}

void Self::UpdateAttachedWeaponPartsOnCurrentWeapon() {
  if (!_currenWpn || !_character || !_character->Weapon()) return;
  if (auto* const view = _character->Weapon()->GetComponent<MenuWeaponViewController>()) {
    view->Fit(_currenWpn->FittedParts());
  }
  // Needed even if the weapon has no view controller, since Hold may just have changed the model.
  SetCurrent(_character->Owner());
}

void Self::SetWeaponEnabledState(bool isEnabled) {
  // The state is not remembered here; it is applied to the weapon object held at this moment.
  if (_character && _character->Weapon()) _character->Weapon()->SetActive(isEnabled);
}

// --- close-ups

void Self::SetViewMode(CCWearType wearType, int keptAxes) {
  const auto& all = Settings::Instance().WearShop;
  const auto found = all.find(wearType);
  // A wear without settings, or with a null asset, leads to the default view instead of keeping
  // the previous close-up.
  if (found == all.end() || !found->second) return SetDefaultMode();
  const CharacterWearShopSettingAsset& view = *found->second;
  _currentWearView = wearType;

  const Vec3 now = _container->LocalPosition(), &wanted = view.transformInfo.position;
  // The axes are bits that can be combined. With kKeepX | kKeepZ, a container at (1, 2, 3) and a
  // wanted position of (4, 5, 6) give (1, 5, 3).
  _container->SetLocalPosition({keptAxes & kKeepX ? now.x : wanted.x, keptAxes & kKeepY ? now.y : wanted.y,
                                keptAxes & kKeepZ ? now.z : wanted.z});
  _container->SetLocalScale(view.transformInfo.scale);
  if (_rotator) {
    const Vec3& turn = view.transformInfo.rotation;
    // The limits are relative to the view's own turn: a turn of 180 with a range from -30 to 30
    // allows 150 to 210.
    _rotator->SetYAngleLimit(turn.y + view.rotationLimit.from, turn.y + view.rotationLimit.to);
    _rotator->SetYAngleLimitState(view.rotationStyle == ContainerRotationStyle::Limited);
    _rotator->SetXModifyState(false);
    _rotator->SetTarget(turn.y, turn.x, turn.z);
  }
  if (_scaler && view.IsEnableScale) {
    _scaler->CurrentScaleRange = view.scaleRange;
    _scaler->SetScaleToMinimum();
  }
  // The pose stops during a close-up. SetDefaultMode starts it again.
  if (_character) _character->SetPosePlayed(false);
}

void Self::SetDefaultMode() {
  // EnableCurrent reads this, so the next time the container is enabled it does not return to the
  // old close-up.
  _currentWearView = CCWearType::None;
  ReturnToStartPose();
  if (_character) _character->SetPosePlayed(true);
}

void Self::PlayInspectMode(CCWearType wearType) {
  // This request and the two below are dropped, not kept for later, if there is no fighter yet.
  if (_character) _character->PlayInspectMode(wearType);
}

void Self::PlayDefaultAnimation() {
  if (_character) _character->PlayDefaultAnimation();
}

void Self::SetMenuIdleControllerState(bool isEnabled) {
  if (_character) _character->SetMenuIdleControllerState(isEnabled);
}
