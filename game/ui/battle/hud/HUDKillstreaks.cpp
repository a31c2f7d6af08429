#include "game/ui/battle/hud/HUDKillstreaks.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Camera.h"
#include "game/assets/audio/SoundManager.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/units/air/MGPlaneBattleUnit.h"
#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"
#include "game/battle/units/killstreaks/KillstreakLooks.h"
#include "game/core/config/Configuration.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/panels/HUDPlayerDamageableBattleUnitsHPProgressBar.h"
#include "game/ui/battle/panels/IHUDLeftTopPanel.h"
#include "game/ui/battle/panels/radar/HUDRadarPanelV2.h"
#include "game/ui/battle/widgets/aim/HUDCrossHairsV2.h"
#include "game/ui/battle/widgets/controls/HUDButtons.h"
#include "game/ui/battle/widgets/controls/HUDWeaponPanelV2.h"
#include "game/ui/battle/widgets/notices/HUDToastMessagePanelV2.h"
#include "game/ui/battle/widgets/overlays/HUDOverlays.h"
#include "game/ui/battle/world/HUDPointedUserNickname.h"
#include "game/ui/battle/world/pointers/HUDPointerControllers.h"

using namespace engine;

namespace {

bool IsRadarKillstreak(KillStreakType type) {
  return type == KillStreakType::Radar || type == KillStreakType::AntiRadar;
}

}  // namespace

HUDKillstreaks::HUDKillstreaks(BattleManager& battle, HUDViewV2& view, IHUDLeftTopPanel& leftTop)
    : _battle(&battle), _view(&view), _leftTop(&leftTop) {
  if (battle.GameMode().CanUseKillstreaks()) {
    Player().BattleKillstreakCtrl()->OnKillstreakScoreHasBeenChangedEvent.Add(this, [this](int16_t score, int16_t old) {
      _view->KillStreakActivationPanel().UpdateKillStreaksReadyStates(Slots(), score, old);
    });
  }
  battle.OnSpawnPlayer.Add(this, [this](IBattlePlayer* player, bool success) {
    if (player && success && player->IsLocalPlayer()) Fill();
  });
  battle.OnLateUpdateEvent.Add(this, &HUDKillstreaks::Update);

  const auto own = [this](Event<IBattlePlayer&, BattleKillstreakBase&>& event,
                          void (HUDKillstreaks::*handler)(KillStreakType)) {
    event.Add(this, [this, handler](IBattlePlayer& owner, BattleKillstreakBase& killstreak) {
      if (owner.IsLocalPlayer()) (this->*handler)(killstreak.Type);
    });
  };
  BattleKillstreaksManager& killstreaks = battle.KillstreakMngr();
  own(killstreaks.OnKillstreakHasBeenLaunchedEvent, &HUDKillstreaks::OnOwnLaunched);
  own(killstreaks.OnKillstreakHasBeenActivatedEvent, &HUDKillstreaks::OnOwnActivated);
  own(killstreaks.OnKillstreakHasBeenFinishedEvent, &HUDKillstreaks::OnOwnFinished);
  own(killstreaks.OnKillstreakLaunchingHasBeenInterruptedEvent, &HUDKillstreaks::OnOwnInterrupted);
  killstreaks.OnKillstreakHasBeenActivatedEvent.Add(this,
                                                    [this](IBattlePlayer& owner, BattleKillstreakBase& killstreak) {
                                                      if (IsRadarKillstreak(killstreak.Type))
                                                        OnSearch(owner, killstreak.Type);
                                                    });
  for (const Ref<IBattlePlayer>& player : battle.BattlePlayers()) {
    for (const auto& [id, killstreak] : player->BattleKillstreakCtrl()->GetActiveKillstreaks()) {
      if (IsRadarKillstreak(killstreak->Type)) OnSearch(*player, killstreak->Type);
    }
  }

  battle.OnPlayerKilled.Add(this, [this](IBattlePlayer&, IBattlePlayer& victim, auto&&...) {
    if (victim.IsLocalPlayer()) LeavePlane();
  });
  battle.OnBattleUnitHasBeenAdded.Add(this, &HUDKillstreaks::AddUnit);
  battle.OnBattleUnitHasBeenDestroyed.Add(this, [this](BattleUnitBase& unit) { RemoveUnit(unit); });
  battle.OnBattleUnitHasBeenRemoved.Add(this, [this](BattleUnitBase& unit) { RemoveUnit(unit); });
  for (const Ref<BattleUnitBase>& unit : battle.BattleUnits()) AddUnit(*unit);
}

// --- The player's own killstreaks

IFirstLookBattlePlayer& HUDKillstreaks::Player() const {
  return *_battle->LocalPlayer();
}

int16_t HUDKillstreaks::Score() const {
  return Player().BattleKillstreakCtrl()->KillstreakScores();
}

HUDKillStreakActivationPanelV2::Slots HUDKillstreaks::Slots() const {
  HUDKillStreakActivationPanelV2::Slots slots;
  if (!_battle->GameMode().CanUseKillstreaks()) return slots;
  for (uint8_t slot = 0; slot < slots.size(); ++slot) {
    const BattleKillstreakBase* const killstreak = Player().BattleKillstreakCtrl()->GetKillstreak(slot);
    if (!killstreak) continue;
    slots[slot] = {.Type = killstreak->Type,
                   .UnitType = killstreak->BattleUnitType,
                   .SpriteName = killstreak->BattleKillstreakSpriteName,
                   .Cost = killstreak->Cost,
                   .CooldownMSec = static_cast<float>(killstreak->CooldownMSec),
                   .CooldownProgress = killstreak->CooldownProgress(),
                   .IsInCooldown = killstreak->IsInCooldown(),
                   .IsInUsageLimit = _battle->KillstreakMngr().IsKillstreakCountLimitReached(Player(), *killstreak),
                   .IsBlockedByAnother = Player().BattleKillstreakCtrl()->IsBlockedByActive(killstreak->Type),
                   .IsInHand = killstreak->IsWeapon() && killstreak->CurrentState() == KillstreakState::Activated};
  }
  return slots;
}

void HUDKillstreaks::Fill() {
  _view->KillStreakActivationPanel().FillKillStreaks(Slots(), Score());
}

void HUDKillstreaks::Update() {
  if (!Player().IsDead()) _view->KillStreakActivationPanel().UpdateKillstreakViewStates(Slots(), Score());
  // Whether the radar killstreak has ended, or its owner has left the battle.
  const auto isOver = [](const Search& search) {
    const BattleKillstreaksController* const kit = search.owner ? search.owner->BattleKillstreakCtrl() : nullptr;
    return !kit || !kit->FindActive(search.type);
  };
  if (std::erase_if(_activeRadars, isOver) > 0) UpdateRadar();
  if (_plane) {
    _view->MGPlaneOverlay().ShowWhatIsLeft(static_cast<int>(std::ceil(_plane->SecondsLeft())),
                                           _plane->Weapon().LoadedAmmo);
  }
}

// Shows or hides the button that places a turret or a wall, for touch screens.
void HUDKillstreaks::SetPlacingPrompt(KillStreakType type, bool isShown) {
  if (type != KillStreakType::Turret && type != KillStreakType::Wall) return;
  const BattleKillstreakBase* const placed = Player().BattleKillstreakCtrl()->LastLaunchedKillstreak();
  if (isShown && placed) _view->PlaceKillStreakBtn().SetSign(placed->BattleKillstreakSpriteName);
  _view->PlaceKillStreakBtn().SetButtonGOState(isShown);
  _view->PlaceKillStreakBtn().SetButtonCompState(isShown);
}

void HUDKillstreaks::OnOwnLaunched(KillStreakType type) {
  _view->KillStreakActivationPanel().OnKillStreakHasBeenLaunched(Player(), type);
  SetPlacingPrompt(type, true);
  Fill();
}

void HUDKillstreaks::OnOwnActivated(KillStreakType type) {
  _view->KillStreakActivationPanel().OnKillStreakHasBeenActivated(Player(), type);
  SetPlacingPrompt(type, false);
  const bool isArmoured =
      type == KillStreakType::Flamer || (type == KillStreakType::Juggernaut && Configuration::UseJuggernautOverlay);
  // The overlays show the inside of a helmet or shield, so they only fit the first-person view.
  const bool isInside = !KillstreakLooks::IsWhole(Player());
  if (isArmoured && isInside) _view->SetJuggernautOverlayVisibility(true);
  if (type == KillStreakType::EnergyShield && isInside) _view->SetEnergyOverlayVisibility(true);
  Fill();
}

void HUDKillstreaks::OnOwnInterrupted(KillStreakType type) {
  _view->KillStreakActivationPanel().OnKillStreakLaunchingHasBeenInterrupted(type);
  SetPlacingPrompt(type, false);
  Fill();
}

void HUDKillstreaks::OnOwnFinished(KillStreakType type) {
  _view->KillStreakActivationPanel().OnKillStreakHasBeenFinished(Player(), type);
  if (type == KillStreakType::Flamer || type == KillStreakType::Juggernaut)
    _view->SetJuggernautOverlayVisibility(false);
  if (type == KillStreakType::EnergyShield) _view->SetEnergyOverlayVisibility(false);
  Fill();
}

// --- Radars

bool HUDKillstreaks::IsEnemy(const Search& search) const {
  return search.owner && _battle->GameMode().IsPlayerEnemyForLocalPlayer(*search.owner);
}

bool HUDKillstreaks::IsRadarActive(KillStreakType type, bool isEnemys) const {
  return std::ranges::any_of(
      _activeRadars, [=, this](const Search& search) { return search.type == type && IsEnemy(search) == isEnemys; });
}

void HUDKillstreaks::OnSearch(IBattlePlayer& owner, KillStreakType type) {
  const Search search{&owner, type};
  const bool isEnemys = IsEnemy(search);
  if (type == KillStreakType::AntiRadar) {
    std::erase_if(_activeRadars, [=, this](const Search& other) {
      return other.type == KillStreakType::Radar && IsEnemy(other) != isEnemys;
    });
  }
  _activeRadars.push_back(search);
  Announce(owner, type, isEnemys);
  UpdateRadar();
}

void HUDKillstreaks::Announce(IBattlePlayer& owner, KillStreakType type, bool isEnemys) const {
  if (owner.IsLocalPlayer()) return;
  _view->ToastMessagePanel().ShowKillStreakUsageMsg(type, !isEnemys);
  if (isEnemys) {
    SoundManager::Instance().PlayGameEvent(GameSoundEventType::KillstreakUsedByEnemy);
  } else if (type == KillStreakType::Radar) {
    owner.PlayVoiceEvent(VoiceEventType::Radar);
  } else {
    SoundManager::Instance().PlayGameEvent(GameSoundEventType::KillstreakUsedByTeammate);
  }
}

void HUDKillstreaks::UpdateRadar() {
  HUDRadarPanelV2& radar = _leftTop->Radar();
  const bool sees = IsRadarActive(KillStreakType::Radar, false),
             isJammed = IsRadarActive(KillStreakType::AntiRadar, true);
  const bool saw = radar.ShowAllPoints, wasBlind = radar.ShouldIgnoreAllEnemies, isBlind = isJammed && !sees;
  radar.SetEnemyUsedRadarIndicatorState(IsRadarActive(KillStreakType::Radar, true));
  radar.SetTeammateUsedAntiRadarIndicatorState(IsRadarActive(KillStreakType::AntiRadar, false));
  radar.SetNoiseEffectState(isJammed);
  radar.SetScaningActive(sees);
  radar.ShowAllPoints = sees;
  radar.ShouldIgnoreAllEnemies = isBlind;
  if (sees == saw && !isBlind && !wasBlind) return;

  const auto update = [&](const BaseThirdLookCombatUnit* unit) {
    if (!unit || !_battle->GameMode().IsEnemyForLocalPlayer(*unit)) return;
    if (isBlind) {
      radar.HidePoint(*unit, false);
    } else if (!unit->IsDead() && unit->MustBeVisibleOnRadar()) {
      const bool isSeen = sees || (wasBlind && unit->VisibilityInfo.IsVisible);
      isSeen ? radar.ShowEnemyPoint(*unit) : radar.HidePoint(*unit, true);
    }
  };
  for (const Ref<IBattlePlayer>& player : _battle->BattlePlayers())
    update(dynamic_cast<const BaseThirdLookCombatUnit*>(player.Get()));
  for (const Ref<BattleUnitBase>& unit : _battle->BattleUnits()) {
    const BattleUnitViewBase* const view = unit->BattleUnitView();
    if (view && view->IsDamageable()) update(view);
  }
}

// --- The plane

void HUDKillstreaks::EnterPlane(BattleUnitBase& unit) {
  auto& plane = dynamic_cast<MGPlaneBattleUnitUncontrollable&>(unit);
  if (!plane.PlaneCamera() || Player().IsDead()) return;
  // Hides the name of the fighter that the player looked at before he entered the plane.
  _view->PointedNickname().HideHard();
  _view->Crosshairs().SetTotalState(false);
  _plane = &plane;
  HUDMGPlaneOverlay& seat = _view->MGPlaneOverlay();
  seat.Show(plane.PlaneCamera()->Owner());
  plane.OnShotEvent.Add(&seat, [&seat](const auto&) { seat.OnShot(); });
  _view->AirplaneEnemyPointerCtrl().Activate(*_battle);
  _view->SetPlaneFireBtnState(true);
}

void HUDKillstreaks::LeavePlane() {
  if (_plane) _view->Crosshairs().SetTotalState(true);
  _plane = nullptr;
  _view->MGPlaneOverlay().Hide();
  _view->AirplaneEnemyPointerCtrl().Deactivate();
  _view->SetPlaneFireBtnState(false);
}

// --- Battle units

void HUDKillstreaks::AddUnit(BattleUnitBase& unit) {
  if (unit.UnitOwner() != &Player()) return;
  if (unit.Type() == BattleUnitType::MGPlane) EnterPlane(unit);
  BattleUnitViewBase* const view = unit.BattleUnitView();
  auto* const bar = _leftTop->PlayerDamageableBattleUnitsHPProgressBar();
  if (!bar || !view || !view->IsDamageable() || view->IsDead()) return;
  const auto update = [bar, view](auto&&...) { bar->UpdateView(*view); };
  view->OnHealthChangedEvent.Add(this, update);
  view->OnEnergyChangedEvent.Add(this, update);
  update();
}

void HUDKillstreaks::RemoveUnit(const BattleUnitBase& unit) {
  if (unit.Type() == BattleUnitType::MGPlane && unit.UnitOwner() == &Player()) LeavePlane();
  BattleUnitViewBase* const view = unit.BattleUnitView();
  if (!view || !view->IsDamageable()) return;
  if (unit.Type() == BattleUnitType::Dog) _view->WeaponPanel().UpdateCloseTarget(view);
  view->OnHealthChangedEvent.RemoveReceiver(*this);
  view->OnEnergyChangedEvent.RemoveReceiver(*this);
  if (auto* const bar = _leftTop->PlayerDamageableBattleUnitsHPProgressBar()) bar->Remove(*view);
}
