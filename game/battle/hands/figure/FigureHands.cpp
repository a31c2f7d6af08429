#include "game/battle/hands/figure/FigureHands.h"

#include "engine/base/Time.h"
#include "game/animation/flow/layers/AnimatorLayer.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/ICharacterContainer.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/hands/boosters/BoosterController.h"
#include "game/battle/units/objects/BombInBombGameMode.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/body/ThirdLookAnimatorHelper.h"
#include "game/battle/views/body/ThirdLookPlayerAnimator.h"
#include "game/battle/views/body/ThirdLookWeaponAnimatorV2.h"
#include "game/battle/views/body/WeaponProceduralAnimationController.h"
#include "game/battle/views/items/BaseItemViewController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/BattleWeapon.h"

using namespace engine;

FigureHands::FigureHands(IBattlePlayer& fighter, BaseAnimatorHelper& helper)
    : _fighter(&fighter),
      _helper(&helper),
      _animator(fighter.Body().GetComponent<ThirdLookWeaponAnimatorV2>()),
      _pose(fighter.Body().GetComponent<WeaponProceduralAnimationController>()) {}

BattleWeapon* FigureHands::CurrentWeapon() const {
  const IWeaponController* const weapons = _fighter->WeaponController();
  return weapons ? weapons->CurrentWeapon() : nullptr;
}

// --- Life cycle

void FigureHands::Spawn() {
  _animator->Initialize(*_pose->animatorLayer(), _fighter->WeaponController());
  _animator->OnWeaponRaiseUp = {{this, &FigureHands::ShowWeaponView}};
  _animator->OnWeaponHide = {{this, &FigureHands::HideWeaponViews}};
  _fittedWeapon = nullptr;
  HideWeaponViews();
}

void FigureHands::EmptyHands() {
  _helper->Cancel();
  _animator->Kill();
  if (_boosters) _boosters->HideCurrentBooster();
  DropGrenadeModel();
}

// --- Weapons

void FigureHands::TakeWeapon() {
  const BattleWeapon* const weapon = CurrentWeapon();
  if (!weapon) return;
  _helper->CacheWeaponAnimator(weapon->ModelName);
  _helper->SetWeapon(weapon->ModelName, {this, [this] { RaiseWeapon({}); }});
}

void FigureHands::ChangeWeapon(float hide, float show, bool isLate) {
  const std::string& model = CurrentWeapon()->ModelName;
  const Done raise{this, [this, show] { RaiseWeapon(show); }};
  _helper->CacheWeaponAnimator(model);
  _pose->HideWeapon(hide);
  isLate ? _helper->FastChangeWeapon(model, raise, hide) : _helper->ChangeWeapon(model, raise, hide);
}

void FigureHands::ChangeWeaponAtOnce() {
  constexpr float kShowSeconds = 0.01f;
  _helper->Cancel();
  _helper->CacheWeaponAnimator(CurrentWeapon()->ModelName);
  _helper->ApplyCachedAnimator();
  RaiseWeapon(kShowSeconds);
  ShowWeaponView();
}

bool FigureHands::PutWeaponAway(Done onAway) {
  return _animator->HideWeapon(std::move(onAway));
}

void FigureHands::PrepareWeapon() {
  _helper->CacheWeaponAnimator(CurrentWeapon()->ModelName);
}

void FigureHands::ShowWeaponAgain() {
  if (_boosters) _boosters->HideCurrentBooster();
  DropGrenadeModel();
  _helper->ApplyCachedAnimator();
  RaiseWeapon({});
}

void FigureHands::CancelAction() {
  if (!_helper->isSwitchingInProgress() && _helper->CurrentAnimatorType == HelperAnimatorType::WeaponAnimator) return;
  _helper->Cancel();
  ShowWeaponAgain();
}

// Starts the pose in which the weapon is put away, because another item replaces it.
void FigureHands::LowerWeapon() {
  if (const BattleWeapon* const weapon = CurrentWeapon())
    _pose->HideWeapon(static_cast<float>(weapon->HidingDurationMSec) * 0.001f);
}

// Called after the weapon's animator controller has been applied. `show` is the duration of the animation in seconds;
// if it is empty, the animation plays at its own speed.
void FigureHands::RaiseWeapon(std::optional<float> show) {
  const BattleWeapon* const weapon = CurrentWeapon();
  if (!weapon) return;
  HideWeaponViews();
  FitAnimationTo(*weapon);
  if (show) {
    _pose->ShowWeapon(*show);
    _animator->ShowWeapon(*show);
  } else {
    _animator->ShowWeapon();
  }
  // Without an animator, no animation event will show the weapon.
  if (!_animator->currentAnimator()) ShowWeaponView();
}

void FigureHands::FitAnimationTo(const BattleWeapon& weapon) {
  if (std::exchange(_fittedWeapon, &weapon) == &weapon) return;
  BaseWeaponViewController* const view = weapon.WeaponView();
  _pose->SetWeapon(weapon.ModelName, view ? &view->Owner() : nullptr);
  _animator->SetWeaponRecoilAnimation(weapon.ModelName, weapon.ShotDurMSec, weapon.Type);
}

// Shows only the current weapon, even if earlier switches were interrupted.
void FigureHands::ShowWeaponView() {
  const BattleWeapon* const weapon = CurrentWeapon();
  if (!weapon || (weapon->WeaponView() && weapon->WeaponView()->VisualState())) return;
  HideWeaponViews();
  FitAnimationTo(*weapon);
  if (weapon->WeaponView()) weapon->WeaponView()->SetVisualState(true);
}

void FigureHands::HideWeaponViews() {
  const auto hide = [](const BattleWeapon* weapon) {
    if (weapon && weapon->WeaponView()) weapon->WeaponView()->SetVisualState(false);
  };
  for (const auto& [slot, weapon] : _fighter->WeaponController()->Slots()) hide(weapon.Get());
  // Hide two more weapons that may no longer be in a slot: the previous one, and the one that was shown last.
  hide(_fighter->WeaponController()->PreviousWeapon());
  hide(_fittedWeapon.Get());
}

void FigureHands::Shoot(const BattleWeapon& weapon) {
  // If the server has refused a throw, only the thrower's client is notified. On other clients the hand still holds the
  // grenade, so show the weapon again.
  if (!_helper->isSwitchingInProgress() && _helper->CurrentAnimatorType == HelperAnimatorType::GrenadeAnimator) {
    ShowWeaponAgain();
  }
  _pose->Shot(static_cast<float>(weapon.ShotDurMSec) * 0.001f, weapon.IsNeededToBoltAfterShot);
  const BaseWeaponViewController* const view = weapon.WeaponView();
  view && view->needBoltAfterShot ? _animator->PlayShot(weapon.ShotDurMSec) : _animator->PlayShot();
}

void FigureHands::WorkBolt(float seconds) {
  _animator->WorkBolt(seconds);
}

// --- Boosters and killstreaks

void FigureHands::UseBooster(BoosterController& boosters, Done onUsed, std::optional<float> milliseconds) {
  const float began = Time::Now();
  const auto play = [=, this] {
    constexpr float kMinMSec = 100;
    HideWeaponViews();
    _boosters->ShowCurrentBooster();
    const auto end = [this, onUsed] {
      ShowWeaponAgain();
      onUsed();
    };
    std::optional<float> left = milliseconds;
    if (left) left = std::max(*left - (Time::Now() - began) * 1000, kMinMSec);
    _animator->LaunchBooster({this, end}, {this, [this] { _boosters->HideCurrentBooster(); }}, left);
  };
  _boosters = &boosters;
  LowerWeapon();
  _helper->LaunchBooster(boosters.CurrentBooster()->ModelName, {this, play});
}

void FigureHands::UseDevice(BaseItemViewController* device, KillStreakType type, Done onUsed) {
  const auto play = [=, this, device = Ref(device)] {
    HideWeaponViews();
    if (device) device->Show();
    const auto end = [device, onUsed] {
      if (device) device->Hide();
      onUsed();
    };
    const auto endInTime = [this, end] {
      _helper->ApplyCachedAnimator();
      RaiseWeapon({});
      end();
    };
    _animator->LaunchKillStreak({this, endInTime}, {this, end});
  };
  LowerWeapon();
  _helper->LaunchKillstreak(EnumText(type), {this, play});
}

// --- Grenades

void FigureHands::DrawGrenade(const std::string& model, int swingMSec) {
  const auto play = [=, this] {
    TakeGrenadeInHand(model);
    _animator->LaunchGrenadeAnimation_Swing(swingMSec, {}, {}, {this, &FigureHands::DropGrenadeModel});
  };
  LowerWeapon();
  _helper->LaunchGrenade(model, {this, play});
}

void FigureHands::ThrowGrenade(int remainingMSec) {
  const Done finish{this, [this, remainingMSec] {
                      _animator->FinishGrenadeAnimation_Swing(remainingMSec, {this, &FigureHands::ShowWeaponAgain});
                    }};
  _helper->isSwitchingInProgress() ? _helper->WaitForSwitching(finish) : finish();
}

void FigureHands::DetonateCharges(const std::string& model, int gestureMSec) {
  const auto play = [=, this] {
    HideWeaponViews();
    _animator->LaunchGrenadeBlowAnimation({this, &FigureHands::ShowWeaponAgain}, {}, static_cast<float>(gestureMSec));
  };
  LowerWeapon();
  _helper->LaunchGrenade(model, {this, play});
}

void FigureHands::TakeGrenadeInHand(const std::string& model) {
  HideWeaponViews();
  DropGrenadeModel();
  SceneObject* const hand = _fighter->Body().GetComponent<ICharacterContainer>()->RightHandContainer();
  _grenadeModel = PersonModelLoader::LoadGrenade(model, hand, _fighter->WeaponController()->GetWeaponLayer()).object;
  _grenadeModelName = model;
  if (_grenadeModel) _grenadeModel->SetActive(true);
}

void FigureHands::DropGrenadeModel() {
  SceneObject* const model = std::exchange(_grenadeModel, nullptr).Get();
  if (!model) return;
  model->SetActive(false);
  if (PoolWrapper::HasInstance())
    PoolWrapper::Instance().AddObjectToPool(GroupKey::ThirdLookGrenade, model, _grenadeModelName, true);
}

// --- The bomb

void FigureHands::CarryBomb(BombInBombGameModeBattleUnitUncontrollable* bomb) {
  _bomb = bomb;
  AttachBomb(false);
}

void FigureHands::AttachBomb(bool inHands) {
  using Bone = BombInBombGameModeBattleUnitView::ThirdLookPlayerBoneToAttachBomb;
  BombInBombGameModeBattleUnitView* const bomb = _bomb ? _bomb->View() : nullptr;
  if (!bomb) return;
  const SceneObject& body = _fighter->Body();
  if (inHands) {
    SceneObject* const hand = body.GetComponent<ICharacterContainer>()->LeftHandContainer();
    return bomb->AttachBombToThirdLookPlayer(*hand, Bone::Hands);
  }
  const PlayerBone* const chest = body.GetComponent<ThirdLookPlayerAnimator>()->GetBodyPart(HumanBone::UpperChest);
  if (chest && chest->boneTransform) bomb->AttachBombToThirdLookPlayer(*chest->boneTransform, Bone::Spine);
}

void FigureHands::PlantBomb() {
  _helper->LaunchPlant("Bomb", {this, [this] {
                                  HideWeaponViews();
                                  AttachBomb(true);
                                  _animator->LaunchPlant(true, {});
                                }});
}

void FigureHands::StopPlanting(Done onWeaponBack) {
  const Done takeWeapon{this, [this, onWeaponBack] {
                          ShowWeaponAgain();
                          onWeaponBack();
                        }};
  AttachBomb(false);
  // Check this first, because CurrentAnimatorType is out of date if the fighter has stopped planting and started again
  // before the bomb was put away.
  if (_helper->isSwitchingInProgress()) {
    _helper->Cancel();
    return takeWeapon();
  }
  if (_helper->CurrentAnimatorType == HelperAnimatorType::MiscAnimator) return _animator->HideBomb(takeWeapon);
  onWeaponBack();  // planting had not started yet
}
