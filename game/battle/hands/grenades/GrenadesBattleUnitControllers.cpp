#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"

#include "engine/render/Camera.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/contracts/IHands.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/hands/figure/FigureHands.h"
#include "game/battle/hands/grenades/FirstLookHands.h"
#include "game/battle/units/grenades/GrenadeControls.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/views/wear/WearSlotsControler.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/battle/weapons/TrajectoryUtils.h"
#include "game/core/types/LayersHelper.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "game/profile/items/Grenade.h"

using namespace engine;
using GrenadeState = BattleGrenade::State;
using FirstLookGrenades = FirstLookGrenadesBattleUnitController;

// --- Common to all fighters

uint8_t BaseGrenadesBattleUnitController::ConvertClientGrenadeSlotToServerIndex(GrenadeSlotType slot) {
  return static_cast<uint8_t>(static_cast<int>(slot) - 1);
}

GrenadeSlotType BaseGrenadesBattleUnitController::ConvertGrenadeIndexFromServerToClientSlot(uint8_t index) {
  return static_cast<GrenadeSlotType>(index + 1);
}

void BaseGrenadesBattleUnitController::InitGrenadesData(const battle::KitGrenadesDC* kitGrndDC) {
  CleanGrenades();
  if (!kitGrndDC) return;
  for (const auto& [index, record] : *kitGrndDC) {
    _grenadesSlots[ConvertGrenadeIndexFromServerToClientSlot(index)] = std::make_unique<BattleGrenade>(index, record);
  }
}

BattleGrenade* BaseGrenadesBattleUnitController::GrenadeIn(GrenadeSlotType slot) const {
  const auto found = _grenadesSlots.find(slot);
  return found != _grenadesSlots.end() ? found->second.get() : nullptr;
}

BattleGrenade& BaseGrenadesBattleUnitController::PickGrenade(uint8_t slotIndex, const battle::GrenadeDC& record) {
  const GrenadeSlotType type = ConvertGrenadeIndexFromServerToClientSlot(slotIndex);
  std::unique_ptr<BattleGrenade>& slot = _grenadesSlots[type];
  if (!slot || slot->GrenadeID != record.GrenadeID) {
    _kitGrenades.try_emplace(type, std::move(slot));
    slot = std::make_unique<BattleGrenade>(slotIndex, record);
  }
  slot->LoadedGrenadesCount = record.TotalGrenadesCount;
  Log::Info("[{0}.PickGrenade] Pick grenade! newGr={1}", TypeName(), *slot);
  return *slot;
}

void BaseGrenadesBattleUnitController::CleanGrenades() {
  _grenadesSlots.clear();
  _kitGrenades.clear();
}

void BaseGrenadesBattleUnitController::Refill() {
  for (auto& [slot, grenade] : std::exchange(_kitGrenades, {})) {
    Forget(*_grenadesSlots.at(slot));
    if (grenade) {
      _grenadesSlots[slot] = std::move(grenade);
    } else {
      _grenadesSlots.erase(slot);
    }
  }
  for (const auto& [slot, grenade] : _grenadesSlots) grenade->Refill();
}

// --- The models of the local player's grenades

FirstLookGrenades::FirstLookGrenadesBattleUnitController(IBattle& battle, IHands& hands,
                                                         PlayerTrajectoryRenderersCtrl* trajectory,
                                                         const IBattlePlayerHandsContainer& container)
    : _battle(&battle), _hands(&hands), _trajectoryRenderersCtrl(trajectory), _container(&container) {}

FirstLookGrenades::~FirstLookGrenadesBattleUnitController() = default;

void FirstLookGrenades::InitGrenadesViews(AudioSource* audio) {
  _audio = audio;
  Refill();
  for (const auto& [slot, grenade] : _grenadesSlots) InitGrenadeView(*grenade);
}

void FirstLookGrenades::InitGrenadeView(BattleGrenade& grenade) {
  if (!grenade.GrenadeView) {
    SceneObject* const hands = _hands->Fighter().WeaponController()->WeaponContainer();
    BaseGrenadeViewController* const view =
        PersonModelLoader::LoadGrenadeFirstLook(grenade.SystemName, hands, LayersHelper::WEAPON_CAMERA).view.Get();
    grenade.GrenadeView = dynamic_cast<GrenadeViewController*>(view);
  }
  if (!grenade.GrenadeView) return;
  grenade.GrenadeView->SetAudioSource(_audio.Get());
  grenade.GrenadeView->ResetState();
}

void FirstLookGrenades::ReleaseGrenadeView(BattleGrenade& grenade) {
  GrenadeViewController* const view = std::exchange(grenade.GrenadeView, nullptr).Get();
  if (!view) return;
  view->ResetState();
  if (PoolWrapper::HasInstance())
    PoolWrapper::Instance().AddObjectToPool(GroupKey::FirstLookGrenade, &view->Owner(), grenade.SystemName, true);
}

void FirstLookGrenades::CleanGrenades() {
  _inputState.clear();
  for (const auto& [slot, grenade] : _grenadesSlots) ReleaseGrenadeView(*grenade);
  BaseGrenadesBattleUnitController::CleanGrenades();
}

BattleGrenade& FirstLookGrenades::PickGrenade(uint8_t slotIndex, const battle::GrenadeDC& record) {
  BattleGrenade* const held = GrenadeIn(slotIndex);
  if (held && held->GrenadeID != record.GrenadeID) {
    if (held->IsInAction() || _handsGrenade == held) Drop(*held);
    ReleaseGrenadeView(*held);
  }
  BattleGrenade& grenade = BaseGrenadesBattleUnitController::PickGrenade(slotIndex, record);
  if (!grenade.GrenadeView) InitGrenadeView(grenade);
  return grenade;
}

void FirstLookGrenades::AddWearSlots(std::vector<WearSlotsControler*>& arms) const {
  for (const auto& [slot, grenade] : _grenadesSlots) {
    auto* const wear = grenade->GrenadeView ? grenade->GrenadeView->GetComponent<WearSlotsControler>() : nullptr;
    if (wear) arms.push_back(wear);
  }
}

// --- The player's hands

bool FirstLookGrenades::IsBusy() const {
  const IFirstLookBattlePlayer& player = _hands->Fighter();
  const BattleWeapon* const weapon = player.WeaponController()->CurrentWeapon();
  return player.IsDead() || IsAnyGrenadeInAction() || player.ShotController()->IsBusyWithAnything() ||
         _hands->IsInProcessorChanging() || (weapon && weapon->IsKillstreakWeapon());
}

void FirstLookGrenades::ShowWeaponAgain() {
  BattleGrenade* const grenade = std::exchange(_handsGrenade, nullptr).Get();
  _handsFreeAt.reset();
  _isDetonating = false;
  if (grenade) PutAway(*grenade);
}

void FirstLookGrenades::ShowSwing(BattleGrenade& grenade) {
  if (grenade.GrenadeView) grenade.GrenadeView->LaunchGrenadeStartSwingAnimation(grenade.BattleUnitGenerationDelay);
}

void FirstLookGrenades::ShowThrow(BattleGrenade& grenade, int remainingMSec) {
  if (grenade.GrenadeView) grenade.GrenadeView->LaunchGrenadeFinishSwingAnimation(remainingMSec);
}

void FirstLookGrenades::ShowBlow(BattleGrenade& grenade, int durationMSec) {
  if (grenade.GrenadeView) grenade.GrenadeView->LaunchGrenadeBlowAnimation(durationMSec);
}

void FirstLookGrenades::PutAway(BattleGrenade& grenade) {
  if (grenade.GrenadeView) grenade.GrenadeView->ResetState();
  if (!_hands->Fighter().IsDead()) _hands->ShowCurrentWeaponAfterTemporaryHiding();
}

void FirstLookGrenades::Drop(BattleGrenade& grenade) {
  grenade.SetState(GrenadeState::Ready);
  if (_requestedGrenade == &grenade) _requestedGrenade = nullptr;
  if (_handsGrenade == &grenade) ShowWeaponAgain();
}

// --- The throw

bool FirstLookGrenades::TryDoLaunchGrenadeRequestSwing(GrenadeSlotType slotToLaunch) {
  _inputState[slotToLaunch] = true;
  BattleGrenade* const grenade = GrenadeIn(slotToLaunch);
  if (!grenade) {
    Log::Info("[FirstLookGrenadesBattleUnitController.TryDoLaunchGrenadeRequestSwing] Grenade in slot '{0}' is null!",
              slotToLaunch);
    return false;
  }
  if (IsBusy() || !_battle->GameMode().CanUseGrenades(*grenade) || !grenade->CanLaunch()) return false;
  if (!_battle->Requests().Send(battle::LaunchGrenadeBattleUnitRequest{.GrenadeSlotIndex = grenade->SlotIndex})) {
    return false;
  }
  // End the zoom first, because it cannot be changed while the hands count as busy.
  _hands->Fighter().ShotController()->SetZoom(false);
  grenade->SetState(GrenadeState::WaitingForLaunchSwingResponse);
  _requestedGrenade = grenade;
  return true;
}

void FirstLookGrenades::OnLaunchResponse(BattleGrenade& grenade, bool success) {
  if (_requestedGrenade == &grenade) _requestedGrenade = nullptr;
  if (grenade.CurrentState() != GrenadeState::WaitingForLaunchSwingResponse) {
    // The response is too late: the player has died, or the request has timed out. The player has not drawn the
    // grenade, so the server will refuse a throw.
    return Log::Info("[FirstLookBattlePlayer.LaunchGrenade] Unknown grenade calculator state '{0}'! GrndID={1}, SN={2}",
                     grenade.CurrentState(), grenade.GrenadeID, grenade.SystemName);
  }
  if (!success) return Drop(grenade);
  _handsGrenade = &grenade;
  grenade.SetState(GrenadeState::WaitingForStartSwingAnimationFinish);
  _hands->PutWeaponAside();
  ShowSwing(grenade);
}

bool FirstLookGrenades::TryFinishLaunchGrenadeSwing(GrenadeSlotType slotToLaunch) {
  _inputState[slotToLaunch] = false;
  return GrenadeIn(slotToLaunch) != nullptr;
}

void FirstLookGrenades::PutGrenadeAway(GrenadeSlotType slot) {
  _inputState[slot] = false;
  BattleGrenade* const grenade = GrenadeIn(slot);
  if (grenade && grenade->IsInAction() && grenade->CurrentState() != GrenadeState::ThrowingSwing) Drop(*grenade);
}

// Called once a frame while the grenade is in action. The times come from the server's clock, not from the animation.
void FirstLookGrenades::UpdateThrow(BattleGrenade& grenade) {
  // A pending request blocks the hands, so its timeout is short. After a throw the hands are free, but only the reply
  // tells how many grenades are left.
  constexpr int kRequestTimeoutMSec = 3000, kThrowTimeoutMSec = 10'000;
  using enum GrenadeState;
  switch (grenade.CurrentState()) {
    case WaitingForLaunchSwingResponse:
      if (grenade.TimeInState() > kRequestTimeoutMSec) Drop(grenade);
      break;
    case ThrowingSwing:
      if (grenade.TimeInState() > kThrowTimeoutMSec) Drop(grenade);
      break;
    case WaitingForStartSwingAnimationFinish:
      if (grenade.TimeInState() < grenade.BattleUnitGenerationDelay) break;
      grenade.SetState(_inputState[grenade.Slot()] ? WaitingForThrowingSwingInputReleased : WaitingForThrowingSwing);
      break;
    case WaitingForThrowingSwingInputReleased:
      if (!_inputState[grenade.Slot()]) grenade.SetState(WaitingForThrowingSwing);
      break;
    case WaitingForThrowingSwing:
      if (!Throw(grenade)) Drop(grenade);
      break;
    default:
      break;
  }
}

Vec3 FirstLookGrenades::ThrowOrigin(const BattleGrenade& grenade) const {
  return TrajectoryUtils::OriginBeforeWall(_hands->ShotOrigin().Position(),
                                           _container->GetGrenadeOrigin(grenade.GType).Position());
}

bool FirstLookGrenades::Throw(BattleGrenade& grenade) {
  const int now = BattleTimeMSec();
  const battle::ThrowGrenadeBattleUnitThrowTrajectoryRequest request{
      .GrenadeID = grenade.GrenadeID,
      .GrenadeSlotIndex = grenade.SlotIndex,
      .ThrowingOriginData = TrajectoryUtils::CalculateBattleUnitThrowOriginData(
          *_hands->Fighter().Camera(), ThrowOrigin(grenade), now, grenade.ThrowTrajectoryConfig)};
  if (!_battle->Requests().Send(request)) return false;
  grenade.StartCooldown(now);
  grenade.SetState(GrenadeState::ThrowingSwing);
  const int rest = grenade.LaunchAnimationDuration - grenade.BattleUnitGenerationDelay;
  _handsFreeAt = now + rest;
  ShowThrow(grenade, rest);
  return true;
}

void FirstLookGrenades::OnThrowResponse(BattleGrenade& grenade, bool success) {
  success ? grenade.OnThrown() : Drop(grenade);
}

void FirstLookGrenades::CustomUpdate() {
  const BattleGrenade* shown = nullptr;
  for (const auto& [slot, grenade] : _grenadesSlots) {
    UpdateThrow(*grenade);
    if (grenade->CurrentState() == GrenadeState::WaitingForThrowingSwingInputReleased) shown = grenade.get();
  }
  ShowTrajectory(shown);
  if (!_handsFreeAt || BattleTimeMSec() < *_handsFreeAt) return;
  const bool isDetonating = _isDetonating;
  ShowWeaponAgain();
  if (isDetonating) ExplodeCharges();
}

void FirstLookGrenades::ShowTrajectory(const BattleGrenade* grenade) {
  if (!_trajectoryRenderersCtrl) return;
  if (!grenade) return _trajectoryRenderersCtrl->Disable();
  const ThrowTrajectoryConfig& flight = grenade->ThrowTrajectoryConfig;
  const battle::BattleUnitThrowOriginData origin = TrajectoryUtils::CalculateBattleUnitThrowOriginData(
      *_hands->Fighter().Camera(), ThrowOrigin(*grenade), 0, flight);
  _trajectoryRenderersCtrl->Enable();
  _trajectoryRenderersCtrl->SetTrajectoryLineRendererData(
      TrajectoryUtils::CalculateLikeOldGrenadesSimplified(origin, flight));
}

void FirstLookGrenades::OnPlayerHasBeenKilled(bool byGameMode) {
  for (const auto& [slot, grenade] : _grenadesSlots) {
    if (!byGameMode && grenade->CanThrowGrenadeOnItsInterruption()) Throw(*grenade);
    if (grenade->IsInAction()) grenade->SetState(GrenadeState::Ready);
    if (grenade->GrenadeView) grenade->GrenadeView->ResetState();
  }
  _inputState.clear();
  _requestedGrenade = _handsGrenade = nullptr;
  _handsFreeAt.reset();
  _isDetonating = false;
  ShowTrajectory(nullptr);
  // Explode the placed charges. Otherwise they would remain for the player's next lives, because only the player can
  // detonate them.
  if (!byGameMode) ExplodeCharges();
}

// --- Charges on the map

std::vector<RemoteExploGBU_Controllable*> FirstLookGrenades::ReadyCharges() const {
  std::vector<RemoteExploGBU_Controllable*> charges;
  const ActorId self = _hands->Fighter().ActorID();
  for (const Ref<BattleUnitBase>& unit : _battle->BattleUnits()) {
    if (!unit || unit->OwnerActorID() != self) continue;
    auto* const charge = dynamic_cast<RemoteExploGBU_Controllable*>(unit->Control());
    if (charge && charge->IsReadyToBlow()) charges.push_back(charge);
  }
  return charges;
}

void FirstLookGrenades::ExplodeCharges() {
  for (RemoteExploGBU_Controllable* const charge : ReadyCharges()) charge->Explode();
}

// Returns whether the grenade button explodes the placed charges instead of throwing a grenade. If the player's kit now
// has other grenades, the button throws those, and the charges explode after their time.
bool FirstLookGrenades::HasReadyToBlowRemoteExplosiveGrenades() const {
  const BattleGrenade* const grenade = GrenadeIn(GrenadeSlotType::Explosive);
  return grenade && grenade->GType == GrenadeType::RemoteExplosive && !ReadyCharges().empty();
}

bool FirstLookGrenades::LaunchRemoteExplosiveGrenadeBlow(GrenadeSlotType slotToLaunch) {
  BattleGrenade* const grenade = GrenadeIn(slotToLaunch);
  if (!grenade || grenade->GType != GrenadeType::RemoteExplosive || IsBusy()) return false;
  const battle::LaunchRemoteExplosiveGrenadeBlowRequest request{.GrenadeSlotIndex = grenade->SlotIndex};
  if (!_battle->Requests().Send(request)) return false;
  _hands->Fighter().ShotController()->SetZoom(false);
  return true;
}

void FirstLookGrenades::OnBlowResponse(BattleGrenade& grenade, bool success) {
  constexpr int kGestureMSec = 600;
  if (!success) return;
  // The player has started another action since the request, so skip the gesture.
  if (IsBusy()) return ExplodeCharges();
  _handsGrenade = &grenade;
  _isDetonating = true;
  _handsFreeAt = BattleTimeMSec() + kGestureMSec;
  _hands->PutWeaponAside();
  ShowBlow(grenade, kGestureMSec);
}

// --- The local player seen over the shoulder

TopDownLocalPlayerGrenadesBattleUnitController::TopDownLocalPlayerGrenadesBattleUnitController(
    IBattle& battle, IHands& hands, PlayerTrajectoryRenderersCtrl* trajectory,
    const IBattlePlayerHandsContainer& container, FigureHands& figure)
    : FirstLookGrenadesBattleUnitController(battle, hands, trajectory, container), _figure(&figure) {}

bool TopDownLocalPlayerGrenadesBattleUnitController::IsAnyGrenadeInAction() const {
  return FirstLookGrenadesBattleUnitController::IsAnyGrenadeInAction() ||
         BattleTimeMSec() < _afterActionDelayWillBeDoneMSec;
}

void TopDownLocalPlayerGrenadesBattleUnitController::ShowSwing(BattleGrenade& grenade) {
  _figure->DrawGrenade(grenade.SystemName, grenade.BattleUnitGenerationDelay);
}

void TopDownLocalPlayerGrenadesBattleUnitController::ShowThrow(BattleGrenade&, int remainingMSec) {
  constexpr int kPauseMSec = 500;
  _afterActionDelayWillBeDoneMSec = BattleTimeMSec() + kPauseMSec;
  _figure->ThrowGrenade(remainingMSec);
}

void TopDownLocalPlayerGrenadesBattleUnitController::ShowBlow(BattleGrenade& grenade, int durationMSec) {
  _figure->DetonateCharges(grenade.SystemName, durationMSec);
}
