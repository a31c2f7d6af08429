#include "engine/base/Log.h"
#include "engine/model/Model.h"
#include "engine/model/Script.h"
#include "game/animation/flow/layers/AnimatorLayer.h"
#include "game/assets/AssetManager.h"
#include "game/assets/audio/SoundBanks.h"
#include "game/assets/effects/EffectBanks.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/hands/boosters/ThirdLookBoosterController.h"
#include "game/battle/hands/carried/ThirdLookWeaponController.h"
#include "game/battle/hands/grenades/BattleGrenade.h"
#include "game/battle/hands/knife/ThirdlLookColdWeaponController.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/players/remote/ThirdLookBattlePlayerHandsContainer.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/units/objects/BombInBombGameMode.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/body/ThirdLookAnimatorHelper.h"
#include "game/battle/views/body/ThirdLookPlayerAnimator.h"
#include "game/battle/views/body/ThirdLookWeaponAnimatorV2.h"
#include "game/battle/views/body/WeaponProceduralAnimationController.h"
#include "game/battle/views/items/BaseItemViewController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/ColdWeapon.h"
#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/state/KitRecords.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"

using namespace engine;

namespace {

// Of a switch that should be over already.
constexpr float kFastHideSeconds = 0.025f, kFastShowSeconds = 0.001f;

float SecondsOf(int milliseconds) {
  return static_cast<float>(milliseconds) * 0.001f;
}

}  // namespace

IWeaponController* ThirdLookBattlePlayer::WeaponController() const {
  return _thirdLookWpnCtrl.get();
}

IColdWeaponController* ThirdLookBattlePlayer::ColdWeaponController() const {
  return _coldWeaponController.get();
}

BoosterController* ThirdLookBattlePlayer::BoosterController() const {
  return _boosterCtrl.Get();
}

bool ThirdLookBattlePlayer::IsSpy() const {
  return _killstreaks && _killstreaks->IsSpyKillstreakActive();
}

BattleKillstreaksController* ThirdLookBattlePlayer::BattleKillstreakCtrl() const {
  return _killstreaks.get();
}

BattleWeapon* ThirdLookBattlePlayer::CurrentWeapon() const {
  return _thirdLookWpnCtrl ? _thirdLookWpnCtrl->CurrentWeapon() : nullptr;
}

// Most players are known before the fight begins. What is read now need not be made in the frame of their first spawn.
void ThirdLookBattlePlayer::ReadAhead(const battle::KitDC& kit) {
  if (!kit.Weapons) return;
  const AssetManager& assets = AssetManager::Instance();
  for (const auto& [slot, record] : *kit.Weapons) {
    const Weapon* const item = FindItem(ShopManager::Instance().Weapons, record.WeaponID);
    if (!item) continue;
    const std::string model(Weapon::GetModelNameBySystemName(item->SystemName)), look = "thirdlook/" + model;
    assets.GetLoader(AssetGroupType::WeaponPrefab)->Load<SceneObject>(look);
    assets.GetLoader(AssetGroupType::SoundAssets)->Load<AudioAssetData>("Weapons/" + look);
    assets.GetLoader(AssetGroupType::EffectAssets)->Load<WeaponEffectAssetData>("Weapons/" + look);
    for (const battle::WeaponPartsDC& part : record.WeaponParts) {
      const std::string paints = "Models/Skins/" + part.SystemName;
      if (part.PartType == WeaponPartType::SKIN && Script::Load(paints))
        Model::LoadSoon("Models/Weapons/" + model, paints);
    }
  }
}

void ThirdLookBattlePlayer::SpawnHands(uint8_t slotIndex) {
  _thirdLookWpnCtrl->Spawn(Audio());
  if (!_thirdLookWpnCtrl->IsValid() || !_thirdLookWpnCtrl->HasWeapon()) {
    return Log::Error("[ThirdLookBattlePlayer.Spawn] Weapon restoration is invalid! UserID={0}", UserID());
  }
  _boosterCtrl->Spawn();
  _boosterCtrl->SetAudioSource(Audio());
  _boosterCtrl->RestartBoosters();
  _killstreaks->InitKillstreakViews();

  weaponAnimator->Initialize(*ProceduralAnimationController->animatorLayer(), _thirdLookWpnCtrl.get());
  weaponAnimator->OnWeaponRaiseUp = {{this, &ThirdLookBattlePlayer::ShowWeaponView}};
  weaponAnimator->OnWeaponHide = {{this, &ThirdLookBattlePlayer::HideWeaponViews}};
  _fittedWeapon = nullptr;
  HideWeaponViews();
  if (!_thirdLookWpnCtrl->HasSlot(slotIndex)) slotIndex = _thirdLookWpnCtrl->GetFirstWeaponSlot();
  if (_thirdLookWpnCtrl->SwitchWeapon(slotIndex)) ShowWeapon({});
}

// --- Changing weapons

bool ThirdLookBattlePlayer::SwitchWeaponTo(uint8_t wpnSlotIndex, std::optional<int> timeWhenSwitchingWillBeFinished) {
  const BattleWeapon* const previous = CurrentWeapon();
  if (!previous) {
    Log::Error(
        "[ThirdLookBattlePlayer.SwitchWeaponTo] Can't switch weapon to slot index {0}! {1} is null! UserID={2}, "
        "UserName={3}",
        wpnSlotIndex, _thirdLookWpnCtrl ? "WeaponController.CurrentWeapon" : "WeaponController", UserID(), UserName());
    return false;
  }
  if (!_thirdLookWpnCtrl->SwitchWeapon(wpnSlotIndex)) return false;
  OnPlayerWeaponSwitchTo();
  const BattleWeapon& next = *CurrentWeapon();
  _animatorHelper->CacheWeaponAnimator(next.ModelName);

  float hide = SecondsOf(next.HidingDurationMSec), show = SecondsOf(next.ShowingDurationMSec);
  bool isLate = false;
  if (timeWhenSwitchingWillBeFinished) {
    // What time is left is shared between the two halves as their lengths are.
    const float left = SecondsOf(static_cast<int>(int64_t{*timeWhenSwitchingWillBeFinished} - BattleNow()));
    const float wholeHide = SecondsOf(previous->HidingDurationMSec), whole = wholeHide + show;
    const float share = whole > 0 ? left / whole : 0;
    isLate = left < 0;
    hide = isLate ? kFastHideSeconds : wholeHide * share;
    show = isLate ? kFastShowSeconds : show * share;
  }
  const Callback<> takeUp{this, [this, show] { TakeUpWeapon(show); }};
  ProceduralAnimationController->HideWeapon(hide);
  isLate ? _animatorHelper->FastChangeWeapon(next.ModelName, takeUp, hide)
         : _animatorHelper->ChangeWeapon(next.ModelName, takeUp, hide);
  return true;
}

void ThirdLookBattlePlayer::HardSwitchWeapon(uint8_t wpnSlotIndexToSelect) {
  const BattleWeapon* const wanted = _thirdLookWpnCtrl ? _thirdLookWpnCtrl->Item(wpnSlotIndexToSelect) : nullptr;
  if (!wanted) return;
  if (!CurrentWeapon()) {
    return Log::Error("[ThirdLookBattlePlayer.HardSwitchWeapon] CurrentWeapon is null! UserID={0}, wpnSlotIndex={1}",
                      UserID(), wpnSlotIndexToSelect);
  }
  if (wanted->WeaponID == CurrentWeapon()->WeaponID || !_thirdLookWpnCtrl->SwitchWeapon(wpnSlotIndexToSelect)) return;
  _animatorHelper->Cancel();
  _animatorHelper->CacheWeaponAnimator(wanted->ModelName);
  _animatorHelper->ApplyCachedAnimator();
  TakeUpWeapon(0.01f);
  ShowWeaponView();
}

bool ThirdLookBattlePlayer::ShowWeapon(Callback<BattleWeapon&> onDoneHandler) {
  const BattleWeapon* const weapon = CurrentWeapon();
  if (!weapon) {
    Log::Error("[ThirdLookBattlePlayer.ShowWeapon] {0} is null! UserID={1}",
               _thirdLookWpnCtrl ? "_wpnCtrl.CurrentWeapon" : "_wpnCtrl", UserID());
    return false;
  }
  _animatorHelper->CacheWeaponAnimator(weapon->ModelName);
  _animatorHelper->SetWeapon(weapon->ModelName, {this, [this] { TakeUpWeapon({}); }});
  if (onDoneHandler) {
    Log::Error(
        "[ThirdLookBattlePlayer.ShowWeapon] onDoneHandler isn't null! But third look weapon animator doesn't support "
        "callbacks on showing weapon!");
  }
  return true;
}

bool ThirdLookBattlePlayer::HideWeapon(Callback<BattleWeapon&> onDoneHandler) {
  return weaponAnimator->HideWeapon({this, [this, onDoneHandler] {
                                       if (BattleWeapon* const weapon = CurrentWeapon()) onDoneHandler(*weapon);
                                     }});
}

// Its controller has just been put in. Without seconds, the clip keeps its own pace.
void ThirdLookBattlePlayer::TakeUpWeapon(std::optional<float> showSeconds) {
  const BattleWeapon* const weapon = CurrentWeapon();
  if (!weapon) return;
  HideWeaponViews();
  FitAnimationTo(*weapon);
  if (showSeconds) {
    ProceduralAnimationController->ShowWeapon(*showSeconds);
    weaponAnimator->ShowWeapon(*showSeconds);
  } else {
    weaponAnimator->ShowWeapon();
  }
  // No clip will say when.
  if (!weaponAnimator->currentAnimator()) ShowWeaponView();
}

void ThirdLookBattlePlayer::FitAnimationTo(const BattleWeapon& weapon) {
  if (std::exchange(_fittedWeapon, &weapon) == &weapon) return;
  BaseWeaponViewController* const view = weapon.WeaponView();
  ProceduralAnimationController->SetWeapon(weapon.ModelName, view ? &view->Owner() : nullptr);
  weaponAnimator->SetWeaponRecoilAnimation(weapon.ModelName, weapon.ShotDurMSec, weapon.Type);
}

// However his switches were cut short, only the one that he holds now is seen.
void ThirdLookBattlePlayer::ShowWeaponView() {
  const BattleWeapon* const weapon = CurrentWeapon();
  if (!weapon || (weapon->WeaponView() && weapon->WeaponView()->VisualState())) return;
  HideWeaponViews();
  FitAnimationTo(*weapon);
  if (weapon->WeaponView()) weapon->WeaponView()->SetVisualState(true);
}

void ThirdLookBattlePlayer::HideWeaponViews() {
  const auto hide = [](const BattleWeapon* weapon) {
    if (weapon && weapon->WeaponView()) weapon->WeaponView()->SetVisualState(false);
  };
  for (const auto& [slot, weapon] : _thirdLookWpnCtrl->Slots()) hide(weapon.Get());
  // These may have lost their slots.
  hide(_thirdLookWpnCtrl->PreviousWeapon());
  hide(_fittedWeapon.Get());
}

BattleWeapon* ThirdLookBattlePlayer::GetWeaponByType(WeaponType type) const {
  if (!_thirdLookWpnCtrl) return nullptr;
  if (type == WeaponType::ONE_HANDED_COLD_ARMS) return _thirdLookWpnCtrl->CurrentKnife();
  return _thirdLookWpnCtrl->GetWeaponByType(type);
}

void ThirdLookBattlePlayer::PickWeapon(BattleWeapon& wpn) {
  _thirdLookWpnCtrl->PickupWeapon(wpn, Audio());
}

void ThirdLookBattlePlayer::PickDroppedWeapon(BattleWeapon& weapon, bool drawsIt) {
  PickWeapon(weapon);
  if (drawsIt) SwitchWeaponTo(weapon.SlotIndex, std::nullopt);
}

// --- Reloading and shooting

void ThirdLookBattlePlayer::StartWeaponReloading() {
  BattleWeapon* const weapon = CurrentWeapon();
  if (!weapon) return;
  if (weapon->ReloadingType != BaseWeapon::ReloadingTypes::Partial) {
    return weaponAnimator->Reload(SecondsOf(weapon->ReloadDurMSec));
  }
  weapon->UpdateAmmo(weapon->LoadedAmmo + 1, weapon->AmmoReserve - 1);
  weaponAnimator->PlayPartialReload(weapon->ReloadDurMSec, weapon->LoadedAmmo, weapon->MaxLoadedAmmo,
                                    weapon->AmmoReserve);
}

// The server takes a reload back only from him who asked for it.
bool ThirdLookBattlePlayer::InterruptReloading(const battle::WeaponAmmoData* ammo) {
  Log::Error("[ThirdLookBattlePlayer.InterruptReloading] Method is not implemented! {0}", ammo);
  return false;
}

bool ThirdLookBattlePlayer::OnShot(BattleWeapon& shootWeapon) {
  shootWeapon.OnShot();
  return true;
}

// A blade's strike was shown when it began. Its hit must not fire the gun that he holds by now.
void ThirdLookBattlePlayer::PlayShotAnimation(WeaponType weaponType) {
  const BattleWeapon* const weapon = _isDead ? nullptr : _thirdLookWpnCtrl->GetWeaponByType(weaponType);
  if (!weapon || weapon->IsCloseCombatWeapon()) return;
  // The server has refused a throw, which only he has heard.
  if (!_animatorHelper->isSwitchingInProgress() &&
      _animatorHelper->CurrentAnimatorType == HelperAnimatorType::GrenadeAnimator) {
    GiveWeaponBack();
  }
  ProceduralAnimationController->Shot(SecondsOf(weapon->ShotDurMSec), weapon->IsNeededToBoltAfterShot);
  const BaseWeaponViewController* const view = weapon->WeaponView();
  view && view->needBoltAfterShot ? weaponAnimator->PlayShot(weapon->ShotDurMSec) : weaponAnimator->PlayShot();
}

// --- Boosters

void ThirdLookBattlePlayer::LaunchBooster() {
  const BattleBooster* const booster = _boosterCtrl->CurrentBooster();
  if (!booster || !booster->BoosterView) {
    return Log::Error("[ThirdLookBattlePlayer.LaunchBooster()] BoosterController current booster{0} is NULL",
                      booster ? " view" : "");
  }
  const BattleWeapon* const weapon = CurrentWeapon();
  if (!weapon) return;
  ProceduralAnimationController->HideWeapon(SecondsOf(weapon->HidingDurationMSec));
  _boosterCtrl->LaunchBooster();
  _animatorHelper->LaunchBooster(booster->ModelName, {this, &ThirdLookBattlePlayer::PlayBooster});
}

void ThirdLookBattlePlayer::PlayBooster() {
  HideWeaponViews();
  _boosterCtrl->ShowCurrentBooster();
  weaponAnimator->LaunchBooster({this, &ThirdLookBattlePlayer::GiveWeaponBack},
                                {this, [this] { _boosterCtrl->HideCurrentBooster(); }});
}

void ThirdLookBattlePlayer::GiveWeaponBack() {
  _boosterCtrl->HideCurrentBooster();
  DropGrenadeModel();
  _animatorHelper->ApplyCachedAnimator();
  TakeUpWeapon({});
}

// --- Grenades. Their times run from the server's word, which is a little late.

static constexpr int GRENADE_ANIMS_TIMING_PING_CORRECTION_MSEC = 50;

void ThirdLookBattlePlayer::LaunchGrenadeAnimation_Swing(const BattleGrenade& g) {
  const BattleWeapon* const weapon = CurrentWeapon();
  if (_isDead || !weapon) return;
  const int swing = g.BattleUnitGenerationDelay - GRENADE_ANIMS_TIMING_PING_CORRECTION_MSEC;
  _launchedGrenadesThrowAnimDurMsec[g.GType] = g.LaunchAnimationDuration - g.BattleUnitGenerationDelay;
  ProceduralAnimationController->HideWeapon(SecondsOf(weapon->HidingDurationMSec));
  _animatorHelper->LaunchGrenade(
      g.SystemName,
      {this, [this, swing, model = g.SystemName] {
         TakeGrenadeInHand(model);
         weaponAnimator->LaunchGrenadeAnimation_Swing(swing, {}, {}, {this, &ThirdLookBattlePlayer::DropGrenadeModel});
       }});
}

void ThirdLookBattlePlayer::FinishGrenadeAnimation_Swing(GrenadeType gt) {
  const auto launched = _launchedGrenadesThrowAnimDurMsec.find(gt);
  if (_isDead || launched == _launchedGrenadesThrowAnimDurMsec.end()) return;
  const Callback<> finish{
      this, [this, rest = launched->second - GRENADE_ANIMS_TIMING_PING_CORRECTION_MSEC] {
        weaponAnimator->FinishGrenadeAnimation_Swing(rest, {this, &ThirdLookBattlePlayer::GiveWeaponBack});
      }};
  _animatorHelper->isSwitchingInProgress() ? _animatorHelper->WaitForSwitching(finish) : finish();
}

void ThirdLookBattlePlayer::LaunchRemoteExplosiveBattleUnitBlow(const BattleGrenade& g) {
  const BattleWeapon* const weapon = CurrentWeapon();
  if (_isDead || !weapon) return;
  const int gesture = g.LaunchAnimationDuration - GRENADE_ANIMS_TIMING_PING_CORRECTION_MSEC;
  ProceduralAnimationController->HideWeapon(SecondsOf(weapon->HidingDurationMSec));
  _animatorHelper->LaunchGrenade(g.SystemName, {this, [this, gesture] {
                                                  HideWeaponViews();
                                                  weaponAnimator->LaunchGrenadeBlowAnimation(
                                                      {this, &ThirdLookBattlePlayer::GiveWeaponBack}, {},
                                                      static_cast<float>(gesture));
                                                }});
}

void ThirdLookBattlePlayer::TakeGrenadeInHand(const std::string& modelName) {
  HideWeaponViews();
  DropGrenadeModel();
  SceneObject* const hand = GetComponent<ThirdLookBattlePlayerHandsContainer>()->RightHandContainer();
  _grenadeModel = PersonModelLoader::LoadGrenade(modelName, hand, _thirdLookWpnCtrl->GetWeaponLayer()).object;
  _grenadeModelName = modelName;
  if (_grenadeModel) _grenadeModel->SetActive(true);
}

void ThirdLookBattlePlayer::DropGrenadeModel() {
  SceneObject* const model = std::exchange(_grenadeModel, nullptr).Get();
  if (!model) return;
  model->SetActive(false);
  if (PoolWrapper::HasInstance())
    PoolWrapper::Instance().AddObjectToPool(GroupKey::ThirdLookGrenade, model, _grenadeModelName, true);
}

// --- The bomb

void ThirdLookBattlePlayer::PickBomb(BombInBombGameModeBattleUnitUncontrollable& bomb) {
  _bomb = &bomb;
  CarryBomb(false);
}

void ThirdLookBattlePlayer::CarryBomb(bool inHands) {
  using Bone = BombInBombGameModeBattleUnitView::ThirdLookPlayerBoneToAttachBomb;
  BombInBombGameModeBattleUnitView* const bomb = _bomb ? _bomb->View() : nullptr;
  if (!bomb) return;
  if (inHands) {
    SceneObject* const hand = GetComponent<ThirdLookBattlePlayerHandsContainer>()->LeftHandContainer();
    return bomb->AttachBombToThirdLookPlayer(*hand, Bone::Hands);
  }
  const PlayerBone* const chest = _mainAnimator->GetBodyPart(HumanBone::UpperChest);
  if (chest && chest->boneTransform) bomb->AttachBombToThirdLookPlayer(*chest->boneTransform, Bone::Spine);
}

void ThirdLookBattlePlayer::LaunchPlant(int) {
  if (_isDead) return;
  _animatorHelper->LaunchPlant("Bomb", {this, [this] {
                                          HideWeaponViews();
                                          CarryBomb(true);
                                          weaponAnimator->LaunchPlant(true, {});
                                        }});
}

void ThirdLookBattlePlayer::AbortPlant() {
  if (_isDead) return;
  CarryBomb(false);
  TakeWeaponAfterBomb();
}

void ThirdLookBattlePlayer::FinishPlant() {
  _bomb = nullptr;
  if (!_isDead) TakeWeaponAfterBomb();
}

void ThirdLookBattlePlayer::DropBomb() {
  _bomb = nullptr;
}

void ThirdLookBattlePlayer::TakeWeaponAfterBomb() {
  const Callback<> takeWeapon{this, &ThirdLookBattlePlayer::GiveWeaponBack};
  if (_animatorHelper->CurrentAnimatorType == HelperAnimatorType::MiscAnimator) {
    return weaponAnimator->HideBomb(takeWeapon);
  }
  if (!_animatorHelper->isSwitchingInProgress()) return;  // he had not begun
  _animatorHelper->Cancel();
  takeWeapon();
}

// --- Killstreaks

void ThirdLookBattlePlayer::ShowLaunchKillstreakTabletAnimation(BaseItemViewController* device, KillStreakType ksType,
                                                                Callback<> onDoneHandler) {
  if (const BattleWeapon* const weapon = CurrentWeapon())
    ProceduralAnimationController->HideWeapon(SecondsOf(weapon->HidingDurationMSec));
  _animatorHelper->LaunchKillstreak(EnumText(ksType), {this, [=, this, device = Ref(device)] {
                                                         HideWeaponViews();
                                                         if (device) device->Show();
                                                         const Callback<> onUsed{this, [device, onDoneHandler] {
                                                                                   if (device) device->Hide();
                                                                                   onDoneHandler();
                                                                                 }};
                                                         weaponAnimator->LaunchKillStreak(
                                                             {this,
                                                              [this, onUsed] {
                                                                _animatorHelper->ApplyCachedAnimator();
                                                                TakeUpWeapon({});
                                                                onUsed();
                                                              }},
                                                             onUsed);
                                                       }});
}
