/*
 * Gives fighters and units of a battle a panel that hangs over them in the world, and works out
 * which unit the local player looks at. Start creates the root object, subscribes to the battle's
 * events and then adds panels for the players and units that already exist. AddCombatUnit and
 * RemoveCombatUnit keep _thirdLookCombatUnits in step with the panel objects, and event handlers
 * find a panel through its unit in that list. Visibility is recalculated when an event may change
 * it, while CustomLateUpdate places the panels in each frame and calls UpdateViews at intervals.
 */
#include "game/ui/battle/world/info/CombatUnitsInfoPanelsManager.h"

#include <cmath>

#include "engine/base/Math.h"
#include "engine/base/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "game/battle/contracts/BaseCombatUnit.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/control/aim/PlayerVisibilityManager.h"
#include "game/battle/hands/boosters/BoosterController.h"
#include "game/battle/modes/bomb/BombGameMode.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"
#include "game/core/config/OptionsManager.h"
#include "game/profile/items/AdditionalValues.h"
#include "game/ui/battle/world/info/ThirdLookCombatUnitInfoPanel.h"

using namespace engine;

CombatUnitsInfoPanelsManager::CombatUnitsInfoPanelsManager(BattleManager& battle) : _battle(&battle) {}

CombatUnitsInfoPanelsManager::~CombatUnitsInfoPanelsManager() {
  // The panels are children of the root and go with it, which also ends the handlers that are
  // bound to a panel.
  SceneObject::DestroyNow(_root.Get());
}

void CombatUnitsInfoPanelsManager::Start() {
  // The root comes first because AddCombatUnit uses it as the parent of new panels. The loops
  // below catch up with players and units that joined before the subscription.
  _root = &SceneObject::Create("InfoPanels");
  FollowBattle();
  for (const Ref<IBattlePlayer>& player : _battle->BattlePlayers()) {
    if (player && !player->IsLocalPlayer()) OnSpawnPlayer(*player);
  }
  for (const Ref<BattleUnitBase>& unit : _battle->BattleUnits()) AddBattleUnit(*unit);
}

void CombatUnitsInfoPanelsManager::FollowBattle() {
  BattleManager& battle = *_battle;
  battle.OnLateUpdateEvent.Add(this, &CombatUnitsInfoPanelsManager::CustomLateUpdate);
  battle.OnSpawnPlayer.Add(this, [this](IBattlePlayer* player, bool success) {
    if (player && success) OnSpawnPlayer(*player);
  });
  battle.OnPlayerKilled.Add(this, [this](IBattlePlayer&, IBattlePlayer& victim, auto&&...) { OnKillPlayer(victim); });
  battle.OnPlayerRemoved.Add(this, [this](IBattlePlayer& player) {
    if (const auto* const unit = dynamic_cast<BaseThirdLookCombatUnit*>(&player)) RemoveCombatUnit(*unit);
  });
  battle.OnBattleUnitHasBeenAdded.Add(this, [this](BattleUnitBase& unit) { AddBattleUnit(unit); });
  battle.OnBattleUnitHasBeenDestroyed.Add(this, [this](BattleUnitBase& unit) { RemoveBattleUnit(unit); });
  battle.OnBattleUnitHasBeenRemoved.Add(this, [this](BattleUnitBase& unit) { RemoveBattleUnit(unit); });
  // Switches the root instead of the single panels, so their own visibility is not touched when
  // the battle finishes.
  battle.OnWorldStateChangedEvent.Add(
      this, [this](WorldStateType state) { _root->SetActive(state != WorldStateType::Finish); });
  battle.GameMode().PlayerVisibilityManager().OnPlayerVisibilityStateChangeEvent.Add(
      this, [this](BaseThirdLookCombatUnit& unit) {
        if (ThirdLookCombatUnitInfoPanel* const panel = PanelOf(unit))
          panel->SetTotalVisibility(IsCombatUnitVisible(unit));
      });
  // A change of the local player's team can turn teammates into enemies and the reverse, so both
  // the markers and the visibility of the whole list are worked out again.
  battle.LocalPlayer()->OnTeamChangedEvent.Add(this, [this](auto&&...) {
    for (const Entry& entry : _thirdLookCombatUnits) {
      if (entry.unit) entry.panel->UpdateIsEnemyFlag(IsEnemyForLocalPlayer(*entry.unit));
    }
    UpdateVisibilities();
  });
  // A fighter's spy killstreak hides his panel.
  for (auto* const event : {&battle.KillstreakMngr().OnKillstreakHasBeenActivatedEvent,
                            &battle.KillstreakMngr().OnKillstreakHasBeenFinishedEvent}) {
    event->Add(this, [this](auto&&...) { UpdateVisibilities(); });
  }
  if (auto* const mode = dynamic_cast<BombRoundsGameMode*>(&battle.GameMode())) FollowBomb(mode->Bomb());
}

// Shows the progress of planting and defusing over the fighter, for all players.
void CombatUnitsInfoPanelsManager::FollowBomb(BombPlay& bomb) {
  bomb.OnPlantHasBeenStartedEvent.Add(this, [this](IBattlePlayer& planter, int end, int duration) {
    if (auto* const panel = FighterPanelOf(&planter)) panel->ShowBombPlantingIndicator(end, duration);
  });
  bomb.OnDefuseHasBeenStartedEvent.Add(this, [this](IBattlePlayer& defuser, int end, int duration) {
    if (auto* const panel = FighterPanelOf(&defuser)) panel->ShowBombDefusingIndicator(end, duration);
  });
  // One handler serves interruption and success of both actions, because hiding an icon that is
  // not shown does no harm. The planter may be null, in which case FighterPanelOf gives null and
  // nothing happens.
  const auto hide = [this](const IBattlePlayer* fighter) {
    ThirdLookBattlePlayerInfoPanel* const panel = FighterPanelOf(fighter);
    if (!panel) return;
    panel->HideBombPlantingIndicator();
    panel->HideBombDefusingIndicator();
  };
  bomb.OnBombPlantingHasBeenInterruptedEvent.Add(this, [hide](IBattlePlayer& planter) { hide(&planter); });
  bomb.OnBombDefusingHasBeenInterruptedEvent.Add(this, [hide](IBattlePlayer& defuser) { hide(&defuser); });
  bomb.OnBombHasBeenPlantedEvent.Add(this, [hide](IBattlePlayer* planter, int) { hide(planter); });
  bomb.OnBombHasBeenDefusedEvent.Add(this, hide);
}

ThirdLookBattlePlayerInfoPanel* CombatUnitsInfoPanelsManager::FighterPanelOf(const IBattlePlayer* fighter) const {
  // A dynamic_cast of a null pointer gives null, so a null fighter needs no test of its own. The
  // second cast also gives null if the panel is not a fighter's.
  const auto* const unit = dynamic_cast<const BaseThirdLookCombatUnit*>(fighter);
  return unit ? dynamic_cast<ThirdLookBattlePlayerInfoPanel*>(PanelOf(*unit)) : nullptr;
}

// --- Adding and removing panels

ThirdLookCombatUnitInfoPanel* CombatUnitsInfoPanelsManager::PanelOf(const BaseThirdLookCombatUnit& unit) const {
  for (const Entry& entry : _thirdLookCombatUnits) {
    if (entry.unit == &unit) return entry.panel.Get();
  }
  return nullptr;
}

// Handlers are attached only when the panel is created. A respawn or a change of team comes here
// again for the same unit and just repeats Init and the visibility test, so no event is handled
// twice.
void CombatUnitsInfoPanelsManager::AddCombatUnit(BaseThirdLookCombatUnit& unit, std::string_view panelTemplate) {
  ThirdLookCombatUnitInfoPanel* panel = PanelOf(unit);
  if (!panel) {
    panel = Ref(Templates::Instantiate(panelTemplate, _root.Get()))->GetComponent<ThirdLookCombatUnitInfoPanel>();
    // The reference from emplace_back is good only until the vector grows again. FollowHealth
    // therefore keeps the panel's pointer in its handlers and not the entry.
    FollowHealth(_thirdLookCombatUnits.emplace_back(Entry{&unit, panel}));
    auto* const fighter = dynamic_cast<IBattlePlayer*>(&unit);
    // The cast to a reference throws std::bad_cast if the template's panel is not a fighter's
    // panel, so fighters must be added with a suitable template such as kFighterPanel.
    if (fighter) FollowFighter(*fighter, dynamic_cast<ThirdLookBattlePlayerInfoPanel&>(*panel));
  }
  panel->Init(unit, IsEnemyForLocalPlayer(unit));
  panel->SetTotalVisibility(IsCombatUnitVisible(unit));
}

void CombatUnitsInfoPanelsManager::RemoveCombatUnit(const BaseThirdLookCombatUnit& unit) {
  ThirdLookCombatUnitInfoPanel* const panel = PanelOf(unit);
  if (!panel) return;
  // The panel's pointer was taken before this, because the entry that holds it disappears here.
  // The entry goes before the object, so the list does not contain a destroyed panel.
  std::erase_if(_thirdLookCombatUnits, [&](const Entry& entry) { return entry.unit == &unit; });
  SceneObject::DestroyNow(&panel->Owner());
}

// Skips units that have no view, cannot be damaged, are already dead or do not want a panel. The
// local player's own shield gets none either, while his other units do.
void CombatUnitsInfoPanelsManager::AddBattleUnit(const BattleUnitBase& unit) {
  BattleUnitViewBase* const view = unit.BattleUnitView();
  if (!view || !view->IsDamageable() || view->IsDead() || !view->MustShowCombatUnitInfoPanel()) return;
  const bool isShield = unit.Type() == BattleUnitType::Shield || unit.Type() == BattleUnitType::EnergyShield;
  const bool isOwnShield = isShield && unit.UnitOwner() && unit.UnitOwner()->IsLocalPlayer();
  if (!isOwnShield) AddCombatUnit(*view, isShield ? "Battle/World/ShieldInfo" : "Battle/World/TurretInfo");
}

// Both the destroyed and the removed event lead here. If a unit raises both, the second call finds
// no panel and does nothing.
void CombatUnitsInfoPanelsManager::RemoveBattleUnit(const BattleUnitBase& unit) {
  if (unit.BattleUnitView()) RemoveCombatUnit(*unit.BattleUnitView());
}

void CombatUnitsInfoPanelsManager::FollowHealth(const Entry& entry) {
  ThirdLookCombatUnitInfoPanel* const panel = entry.panel.Get();
  entry.unit->OnHealthChangedEvent.Add(panel, [panel](Combatant& unit, bool isByDamage) {
    // A unit without maximum health or armour would cause a division by zero, so its bar is left
    // as it is.
    if (unit.MaxHealth() > 0) panel->SetHP(unit.Health() / unit.MaxHealth(), isByDamage);
  });
  entry.unit->OnEnergyChangedEvent.Add(panel, [panel](Combatant& unit, bool isByDamage) {
    if (unit.MaxArmor() > 0) panel->SetArmor(unit.Armor() / unit.MaxArmor(), isByDamage);
  });
}

// The handlers are bound to the panel and not to the manager, so they stop when RemoveCombatUnit
// destroys it.
void CombatUnitsInfoPanelsManager::FollowFighter(IBattlePlayer& fighter, ThirdLookBattlePlayerInfoPanel& panel) {
  fighter.OnTeamChangedEvent.Add(&panel, [this](Combatant& unit, auto&&...) {
    // The panel already exists at this point, so AddCombatUnit ignores the template and only
    // updates the side and the visibility.
    AddCombatUnit(dynamic_cast<BaseThirdLookCombatUnit&>(unit), kFighterPanel);
  });
  fighter.OnEffectStart.Add(&panel, [&panel](Combatant& unit, ImpactType impact, uint8_t strength) {
    if (impact == ImpactType::Blindness)
      !unit.IsDead() && strength != 0 ? panel.ShowBlindIndicator(strength) : panel.HideBlindIndicator();
  });
  fighter.OnEffectEnd.Add(&panel, [&panel](Combatant&, ImpactType impact) {
    if (impact == ImpactType::Blindness) panel.HideBlindIndicator();
  });
  if (BoosterController* const boosters = fighter.BoosterController()) {
    boosters->OnBoosterHasBeenActivatedEvent.Add(&panel, [&panel](auto&&...) { panel.SetHealBoosterVisibility(true); });
    boosters->OnBoosterHasBeenFinishedEvent.Add(&panel, [&panel](auto&&...) { panel.SetHealBoosterVisibility(false); });
  }
}

// --- Visibility

bool CombatUnitsInfoPanelsManager::IsEnemyForLocalPlayer(const BaseThirdLookCombatUnit& unit) const {
  return _battle->GameMode().IsEnemyForLocalPlayer(unit);
}

// Whether the unit's panel is visible. While the local player is dead, he sees the panels of all living units.
bool CombatUnitsInfoPanelsManager::IsCombatUnitVisible(const BaseThirdLookCombatUnit& unit) const {
  if (unit.IsDead() || !unit.MustShowCombatUnitInfoPanel()) return false;
  return _battle->LocalPlayer()->IsDead() || unit.VisibilityInfo.IsVisible || !IsEnemyForLocalPlayer(unit);
}

void CombatUnitsInfoPanelsManager::UpdateVisibilities() {
  // An entry whose unit is gone is hidden, because the test of the unit comes before the call that
  // uses it.
  for (const Entry& entry : _thirdLookCombatUnits)
    entry.panel->SetTotalVisibility(entry.unit && IsCombatUnitVisible(*entry.unit));
}

void CombatUnitsInfoPanelsManager::SetAllUnitsPanelVisible(bool isVisible) {
  // Showing does not force panels open but applies the usual rules again. Hiding is not stored, so
  // it lasts until the next recalculation.
  if (isVisible) return UpdateVisibilities();
  for (const Entry& entry : _thirdLookCombatUnits) entry.panel->SetTotalVisibility(false);
}

void CombatUnitsInfoPanelsManager::OnSpawnPlayer(IBattlePlayer& player) {
  auto* const unit = dynamic_cast<BaseThirdLookCombatUnit*>(&player);
  // A player who is no BaseThirdLookCombatUnit gets no panel. His spawn still matters, because the
  // visibility of the other panels depends on whether the local player is dead.
  unit ? AddCombatUnit(*unit, kFighterPanel) : UpdateVisibilities();
}

void CombatUnitsInfoPanelsManager::OnKillPlayer(IBattlePlayer& victim) {
  const auto* const unit = dynamic_cast<BaseThirdLookCombatUnit*>(&victim);
  if (ThirdLookCombatUnitInfoPanel* const panel = unit ? PanelOf(*unit) : nullptr) panel->OnPlayerDeath();
  // Runs for victims without a panel too. If the victim is the local player, his death opens the
  // panels of living enemies that were out of sight.
  UpdateVisibilities();
}

// --- Updates in each frame

// Scales the panels so that they keep their size on the screen with any field of view. While the player aims through a
// sight they become smaller, so that they do not cover the enemies.
float CombatUnitsInfoPanelsManager::PanelScale(const Camera& eye) const {
  constexpr float kMinScaleInSight = 0.6f;
  const auto width = [](float fieldOfView) { return std::tan(fieldOfView * kDegToRad / 2); };
  // The width of the view grows with the tangent of half the angle, not with the angle. With 60
  // degrees in the options and 30 in the camera this is 0.268 / 0.577, about 0.46.
  const float viewWidth = width(eye.fieldOfView) / width(OptionsManager::Fov());
  const bool isSight = !_battle->LocalPlayer()->IsDead() && &eye == _battle->LocalPlayer()->Camera();
  // The extra factor is the square of the ratio, but at least 0.6. For 0.46 the square is 0.22, so
  // 0.6 applies and the result is about 0.28. At the normal field of view the ratio is 1 and
  // nothing shrinks.
  return isSight ? viewWidth * Clamp(viewWidth * viewWidth, kMinScaleInSight, 1.0f) : viewWidth;
}

void CombatUnitsInfoPanelsManager::CustomLateUpdate() {
  const Camera* const eye = Camera::Main();
  if (!eye) return;
  const float size = PanelScale(*eye);
  // Panels are moved in each frame, since the camera and the units move; only the search for the
  // unit in view waits for the timer.
  for (const Entry& entry : _thirdLookCombatUnits) {
    // A unit may be removed from the field without a death event.
    if (!entry.unit || entry.unit->IsDead()) entry.panel->SetTotalVisibility(false);
    entry.panel->CustomLateUpdate(eye->Owner(), size);
  }
  _secondsToUpdate -= Time::Delta();
  if (_secondsToUpdate > 0) return;
  _secondsToUpdate = UPDATE_INTERVAL_SEC;
  UpdateViews();
}

// The point between feet and head that is nearest to the line of sight, because the player may aim at any height.
static Vec3 NearestPointToAim(const BaseThirdLookCombatUnit& unit, const SceneObject& eye) {
  constexpr float kUnitHeight = 1.7f;  // metres
  const Vec3 feet = unit.WorldPosition(), way = feet - eye.Position(), forward = eye.Forward();
  // The slope is the rise of the view per metre of ground. The lower bound of 0.01 prevents a
  // division by zero when the camera points straight up or down.
  const float slope = forward.y / std::max(Vec2{forward.x, forward.z}.Length(), 0.01f);
  // Takes the height of the line of sight at the unit's distance, measured from the feet. With
  // feet 10 m away and 1.6 m below the eye, a level view gives 1.6 m, and a slope of -0.1 gives -1
  // + 1.6 = 0.6 m.
  return feet + Vec3::Up() * Clamp(slope * Vec2{way.x, way.z}.Length() - way.y, 0.0f, kUnitHeight);
}

// Finds the unit that the player looks at. It must be near the line of sight in two updates in a row. A later unit of
// the list replaces an earlier one only if it is nearer both to that line and to the player.
void CombatUnitsInfoPanelsManager::UpdateViews() {
  const Camera* const eye = Camera::Main();
  if (!eye || _battle->LocalPlayer()->IsDead()) return;
  const SceneObject& from = eye->Owner();
  const Entry* best = nullptr;
  float bestDot = 0, bestDistance = 0;
  for (const Entry& entry : _thirdLookCombatUnits) {
    if (!entry.unit || entry.unit->IsDead()) continue;
    const Vec3 way = NearestPointToAim(*entry.unit, from) - from.Position();
    const float dot = Dot(way.Normalized(), from.Forward());
    // An enemy whose panel is hidden does not count as looked at, otherwise the event would reveal
    // him.
    const bool isHidden = IsEnemyForLocalPlayer(*entry.unit) && !IsCombatUnitVisible(*entry.unit);
    float& followed = entry.panel->FollowedByLocalPlayerSec;
    // The first update near the line gives 0.25, which the next test still rejects; the second
    // gives 0.5 and passes. One update away from the line sets the time back to 0.
    followed = isHidden || dot <= DOT_TO_LOOKING_AT_COMBAT_UNIT ? 0 : followed + UPDATE_INTERVAL_SEC;
    if (followed <= UPDATE_INTERVAL_SEC) continue;
    if (best && (dot <= bestDot || way.Length() >= bestDistance)) {
      followed = 0;
      continue;
    }
    // The replaced unit starts again from 0, as does a unit that loses the comparison. After the
    // loop only the chosen unit has more than one interval.
    if (best) best->panel->FollowedByLocalPlayerSec = 0;
    best = &entry;
    bestDot = dot;
    bestDistance = way.Length();
  }
  best ? OnLocalPlayerIsLookingAtCombatUnitEvent(*best->unit) : OnLocalPlayerIsNotLookingAtAnyCombatUnitEvent();
}

// --- For spectators

bool CombatUnitsInfoPanelsManagerForSpectator::IsEnemyForLocalPlayer(const BaseThirdLookCombatUnit& unit) const {
  // Uses a fixed side instead of the game mode's answer, which is relative to the local player.
  return unit.Team() == BattleTeam::Terror;
}

bool CombatUnitsInfoPanelsManagerForSpectator::IsCombatUnitVisible(const BaseThirdLookCombatUnit& unit) const {
  // Neither sight nor MustShowCombatUnitInfoPanel is asked here, so panels that the base class
  // would hide stay visible to a spectator.
  return !unit.IsDead();
}
