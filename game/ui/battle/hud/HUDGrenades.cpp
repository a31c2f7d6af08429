#include "game/ui/battle/hud/HUDGrenades.h"

#include "engine/base/Time.h"
#include "engine/render/Camera.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/units/grenades/BaseThrowableBU.h"
#include "game/profile/items/Grenade.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/panels/radar/HUDRadarPanelV2.h"
#include "game/ui/battle/widgets/controls/HUDGearButtons.h"
#include "game/ui/battle/world/pointers/HUDPointerControllers.h"

using namespace engine;

HUDGrenades::HUDGrenades(BattleManager& battle, HUDViewV2& view, HUDRadarPanelV2& radar)
    : _battle(&battle), _view(&view), _radar(&radar) {
  battle.OnSpawnPlayer.Add(this, [this](IBattlePlayer* player, bool success) {
    if (player && success && player->IsLocalPlayer()) FillButtons();
  });
  battle.OnThrowGrenadeResponse.Add(this, [this](auto&&...) { FillButtons(); });
  battle.OnLocalPlayerPickedGrenadeEvent.Add(this, &HUDGrenades::FillButtons);
  battle.OnLateUpdateEvent.Add(this, &HUDGrenades::Update);
  battle.OnBattleUnitHasBeenAdded.Add(this, [this](BattleUnitBase& unit) {
    if (_hasAddedOlderGrenades) Add(unit);
  });
  battle.OnBattleUnitBlownEvent.Add(this, [this](BattleUnitBase& unit) { FreePointer(unit); });
  battle.OnBattleUnitHasBeenDestroyed.Add(this, [this](BattleUnitBase& unit) { Remove(unit); });
  battle.OnBattleUnitHasBeenRemoved.Add(this, [this](BattleUnitBase& unit) { Remove(unit); });
  if (!battle.LocalPlayer()->IsDead()) FillButtons();
}

// --- The player's own grenades

const BattleGrenade* HUDGrenades::GrenadeOn(const HUDGrenadeBtnV2& button) const {
  const auto* const grenades = _battle->LocalPlayer()->GrenadesCtrl();
  return grenades ? grenades->GrenadeIn(button.Slot()) : nullptr;
}

static HUDGrenadeBtnV2::Carried AsCarried(const BattleGrenade& grenade) {
  return {grenade.SystemName, grenade.GType, grenade.LoadedGrenadesCount, grenade.GetCooldownProgress()};
}

void HUDGrenades::FillButtons() {
  for (HUDGrenadeBtnV2* const button : {&_view->ExplosiveGrenadeBtn(), &_view->TacticalGrenadeBtn()}) {
    const BattleGrenade* const grenade = GrenadeOn(*button);
    if (!grenade) {
      button->Fill(nullptr);
      continue;
    }
    const HUDGrenadeBtnV2::Carried carried = AsCarried(*grenade);
    button->Fill(&carried);
  }
}

void HUDGrenades::UpdateButton(HUDGrenadeBtnV2& button) const {
  const BattleGrenade* const grenade = GrenadeOn(button);
  if (!grenade) return;
  button.UpdateCooldown(AsCarried(*grenade));
  const bool isCharge = grenade->GType == GrenadeType::RemoteExplosive;
  button.UpdateRemoteExplosiveBlowState(
      isCharge && _battle->LocalPlayer()->GrenadesCtrl()->HasReadyToBlowRemoteExplosiveGrenades());
}

void HUDGrenades::Update() {
  constexpr float kDistanceCheckSeconds = 0.1f;
  // Adds the grenades that are older than the HUD. The constructor cannot do so, because the HUD was not complete yet.
  if (!std::exchange(_hasAddedOlderGrenades, true)) {
    for (const Ref<BattleUnitBase>& unit : _battle->BattleUnits()) Add(*unit);
  }
  if (!_battle->LocalPlayer()->IsDead()) {
    UpdateButton(_view->ExplosiveGrenadeBtn());
    UpdateButton(_view->TacticalGrenadeBtn());
  }
  if (Time::Now() < _nextDistanceCheck) return;
  _nextDistanceCheck = Time::Now() + kDistanceCheckSeconds;
  for (const Warning& warning : _warnings) {
    if (warning.grenade) UpdatePointer(warning);
  }
}

// --- Warnings of thrown grenades

static bool NeedsWarning(const BaseThrowableBU& grenade) {
  using enum GrenadeType;
  const GrenadeType type = grenade.GrenadeType();
  return type == Explosive || type == Flashbang || type == ClusterExplosive || type == None;
}

// Shows the pointer to a grenade while the player is within its blast radius. The pointer is created the first time
// that it is needed.
void HUDGrenades::UpdatePointer(const Warning& warning) {
  const BaseThrowableBU& grenade = *warning.grenade;
  const IFirstLookBattlePlayer& player = *_battle->LocalPlayer();
  HUDGrenadePointerControllerV2& pointers = _view->GrenadePointerCtrl();
  const bool isNear = Distance(player.WorldPosition(), grenade.CurrentPosition()) < grenade.BlowRadius();
  const bool isSeen = isNear && !player.IsDead() && Time::Now() >= warning.from;
  if (!isSeen || pointers.FindPointer(grenade.UnitID()))
    return pointers.UpdatePointerVisibility(grenade.UnitID(), isSeen);
  const std::string sign = grenade.GrenadeType() == GrenadeType::None ? "Cluster" : grenade.SystemName();
  if (grenade.BattleUnitView()) pointers.AddPointer(grenade.UnitID(), grenade.BattleUnitView()->Owner(), sign, 0);
}

void HUDGrenades::Add(BattleUnitBase& unit) {
  constexpr float kOwnDelaySeconds = 0.3f, kEnemyDelaySeconds = 0.2f;
  auto* const grenade = dynamic_cast<BaseThrowableBU*>(&unit);
  BattleUnitViewBase* const view = unit.BattleUnitView();
  if (!grenade || !view) return;
  const bool isOwn = unit.UnitOwner() && unit.UnitOwner()->IsLocalPlayer();
  const bool isEnemys = _battle->GameMode().IsEnemyForLocalPlayer(*view);
  if (!isEnemys && grenade->GrenadeType() != GrenadeType::None) _radar->AddPoint(*view);
  if (!NeedsWarning(*grenade) || (!isOwn && !isEnemys)) return;
  _warnings.push_back({grenade, Time::Now() + (isOwn ? kOwnDelaySeconds : kEnemyDelaySeconds)});
}

void HUDGrenades::FreePointer(const BattleUnitBase& unit) {
  std::erase_if(_warnings,
                [&](const Warning& warning) { return !warning.grenade || warning.grenade->UnitID() == unit.UnitID(); });
  _view->GrenadePointerCtrl().FreePointer(unit.UnitID());
}

void HUDGrenades::Remove(const BattleUnitBase& unit) {
  const bool isGrenade = dynamic_cast<const BaseThrowableBU*>(&unit) != nullptr;
  if (!isGrenade || !unit.BattleUnitView()) return;
  FreePointer(unit);
  _radar->CleanPoint(*unit.BattleUnitView());
}
