#include "game/ui/menu/viewer/CharacterView3DContainer.h"

#include "engine/base/Log.h"
#include "engine/storage/Preferences.h"
#include "game/animation/fighter/FighterFigure.h"
#include "game/battle/config/CharacterWearShopSettingAsset.h"
#include "game/battle/config/Settings.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/items/MenuWeaponViewController.h"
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
  for (const BattleTeam team : {BattleTeam::Swat, BattleTeam::Terror}) {
    if (stored == static_cast<int>(team)) return team;
  }
  return Configuration::IsSingleSkinSlot ? BattleTeam::Swat : BattleTeam::Terror;
}

const Wear* DefaultMask() {
  const std::vector<Wear*> masks = ShopManager::Instance().GetWearsListByType(CCWearType::Masks);
  const auto found = std::ranges::find(masks, Configuration::DefaultMaskSystemName, &Wear::SystemName);
  return found != masks.end() ? *found : nullptr;
}

}  // namespace

ENGINE_DESCRIBE(CharacterView3DContainer) {
  is.Base<View3DContainer>();
}

Self::CharacterView3DContainer() = default;
Self::~CharacterView3DContainer() = default;

SceneObject* Self::InstantiateCharacter3DModel() {
  _currentTeam = StoredTeam();
  if (_figure) return CurrentModel();
  _figure = FighterFigure::Create(Outfit::DefaultSkin(_currentTeam), _container.Get());
  if (!_figure) return nullptr;
  _figure->SetRelaxed(true);
  _worn = {.team = _currentTeam};
  SetCurrent(_figure->Owner());
  ResetRotation();
  PrepareCharacterView();
  return CurrentModel();
}

void Self::PrepareCharacterView() {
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
}

void Self::OnEnable() {
  const auto refit = [this](Weapon& weapon, auto&&...) {
    if (_currenWpn == &weapon) UpdateAttachedWeaponPartsOnCurrentWeapon();
  };
  Inventory::Instance().OnWeaponPartHasBeenSetEvent.Add(this, refit);
  Inventory::Instance().OnWeaponPartHasBeenUnsetEvent.Add(this, refit);
}

void Self::OnDisable() {
  Inventory::Instance().OnWeaponPartHasBeenSetEvent.RemoveReceiver(*this);
  Inventory::Instance().OnWeaponPartHasBeenUnsetEvent.RemoveReceiver(*this);
}

void Self::Dispose() {
  OnDisable();
  Follow(nullptr);
  _playerView = nullptr;
  _accessories.clear();
  SceneObject::DestroyNow(CurrentModel());
}

// --- what he wears

void Self::SetTeamSkin(BattleTeam team) {
  Preferences::SetInt(kTeamKey, static_cast<int>(team));
  _currentTeam = team;
  Dress();
}

void Self::SetPlayerView(const ::PlayerView& view) {
  _playerView = std::make_unique<::PlayerView>(view);
  const auto add = [this](const Wear* wear, auto&&...) {
    if (wear) AddAccessory(wear->SystemName, wear->WearType);
  };
  _playerView->OnWearDressed.Add(this, add);
  _playerView->OnWearsDressed.Add(this, [add](const auto& wears, const auto&) { std::ranges::for_each(wears, add); });
  _playerView->OnWearUndressed.Add(this, [this](const Wear* wear) {
    Log::Info("UndressHandler: sn={0}, type={1}", wear->SystemName, wear->WearType);
    CleanAccessories(wear->WearType);
  });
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
  for (const CCWearType type : ::PlayerView::kSlots) _playerView->SetWear(type, kit->View[type]);
  ApplyView(*_playerView, true, true);
}

void Self::ResetViewWearSlotToSelectedKit(CCWearType wearType, bool force) {
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  if (!kit || !_playerView) return;
  Wear* const wear = kit->View[wearType];
  if (force) {
    _playerView->SetWear(wearType, wear);
  } else if (wear) {
    _playerView->Dress(wear, false);
  } else {
    _playerView->Undress(wearType);
  }
}

void Self::ApplyView(const ::PlayerView& view, bool undressEmpty, bool forceDefaultWears) {
  for (const CCWearType type : ::PlayerView::kSlots) {
    const Wear* wear = view[type];
    if (!wear && type == CCWearType::Masks && forceDefaultWears) wear = DefaultMask();
    const std::string systemName = wear ? wear->SystemName : "";
    if (undressEmpty || !systemName.empty()) _accessories[type] = systemName;
  }
  Dress();
}

void Self::AddAccessory(const std::string& systemName, CCWearType wearType) {
  _accessories[wearType] = systemName;
  Dress();
}

void Self::Dress() {
  using enum CCWearType;
  const Outfit wanted{_currentTeam, _accessories[Utils::GetWearByTeam(_currentTeam)], _accessories[Masks],
                      _accessories[Gloves], _accessories[Backpacks]};
  if (!_figure || std::exchange(_worn, wanted) == wanted) return;
  wanted.PutOn(*_figure);
  SetCurrent(_figure->Owner());
}

// --- what he holds

void Self::Follow(LocalWeaponSlot* slot) {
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
    for (Weapon* weapon : weapons) {
      if (weapon) PrepareWeaponInHandsView(weapon);
    }
  });
}

void Self::OnChangeWeaponMainSlot(LocalWeaponSlot& slot) {
  Follow(&slot);
  Weapon* const weapon = slot.GetSlotItemModel(kMainSlot);
  weapon ? PrepareWeaponInHandsView(weapon) : Log::Error("Unhandled situation: main weapon in slot is NULL");
}

void Self::PrepareWeaponInHandsView(Weapon* weapon) {
  if (!weapon) return Log::Error("selected weapon is null, method ill'be braked");
  if (weapon->Slot != kMainSlot || !_figure) return;
  _currenWpn = weapon;
  Configuration::AllowedIdleAnimations = Configuration::GetAllowedMenuAnimationsByWeaponName(weapon->SystemName);
  const LoadedWeaponInfo loaded = PersonModelLoader::LoadWeaponMenu(weapon->ModelName, weapon->WeaponType, nullptr);
  if (!loaded.object) {
    _figure->HoldAtOnce(nullptr, {});
    return Log::Error("cant init weapon view! reason weapon model is NULL");
  }
  if (!loaded.view) Log::Error("Weapon {0} view is NULL", weapon->SystemName);
  Hold(*loaded.object);
}

void Self::UpdateAttachedWeaponPartsOnCurrentWeapon() {
  if (_currenWpn && _figure && _figure->Weapon()) Hold(*_figure->Weapon());
}

// A part may move the place of his left hand, so he takes the weapon anew.
void Self::Hold(SceneObject& model) {
  if (auto* const view = model.GetComponent<MenuWeaponViewController>()) view->Fit(_currenWpn->FittedParts());
  _figure->HoldAtOnce(&model, _currenWpn->ModelName);
  SetCurrent(_figure->Owner());
}

void Self::SetWeaponEnabledState(bool isEnabled) {
  if (_figure && _figure->Weapon()) _figure->Weapon()->SetActive(isEnabled);
}

// --- close-ups

void Self::SetViewMode(CCWearType wearType, int keptAxes) {
  const auto& all = Settings::Instance().WearShop;
  const auto found = all.find(wearType);
  if (found == all.end() || !found->second) return SetDefaultMode();
  const CharacterWearShopSettingAsset& view = *found->second;
  _currentWearView = wearType;

  const Vec3 now = _container->LocalPosition(), &wanted = view.transformInfo.position;
  _container->SetLocalPosition({keptAxes & kKeepX ? now.x : wanted.x, keptAxes & kKeepY ? now.y : wanted.y,
                                keptAxes & kKeepZ ? now.z : wanted.z});
  _container->SetLocalScale(view.transformInfo.scale);
  if (_rotator) {
    const Vec3& turn = view.transformInfo.rotation;
    _rotator->SetYAngleLimit(turn.y + view.rotationLimit.from, turn.y + view.rotationLimit.to);
    _rotator->SetYAngleLimitState(view.rotationStyle == ContainerRotationStyle::Limited);
    _rotator->SetXModifyState(false);
    _rotator->SetTarget(turn.y, turn.x, turn.z);
  }
  if (_scaler && view.IsEnableScale) {
    _scaler->CurrentScaleRange = view.scaleRange;
    _scaler->SetScaleToMinimum();
  }
  SetMenuIdleControllerState(false);
}

void Self::SetDefaultMode() {
  _currentWearView = CCWearType::None;
  ReturnToStartPose();
  SetMenuIdleControllerState(true);
}

void Self::SetMenuIdleControllerState(bool isMoving) {
  if (_figure) _figure->GetComponent<Animator>()->speed = isMoving ? 1 : 0;
}
