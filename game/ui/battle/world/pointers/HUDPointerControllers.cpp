/*
 * Keeps a pool of screen pointers keyed by target id, and uses it to mark grenades and, for a
 * player in a plane, enemies. AddPointer takes a free entry or clones the template, then aims and
 * shows the pointer. Freed entries stay in the pool for the next target, while disabled ones keep
 * their id and stay reserved. The airplane controller drives the pool from battle events between
 * Activate and Deactivate, and its handlers need `_battle` to be set.
 */
#include "game/ui/battle/world/pointers/HUDPointerControllers.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"
#include "game/core/types/ItemTypes.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"

using namespace engine;

ENGINE_DESCRIBE(HUDPointerControllerBase) {
  is.Fields<&HUDPointerControllerBase::_template>();
}
ENGINE_DESCRIBE(HUDGrenadeUIPointerWrapperV2::GrenadeViewData) {
  is.Fields<&GrenadeViewData::_systemName, &GrenadeViewData::_spriteColor>();
}
ENGINE_DESCRIBE(HUDGrenadeUIPointerWrapperV2) {
  is.Base<HUDUIPointerToWorldV2>();
  is.Fields<&HUDGrenadeUIPointerWrapperV2::_grenadeSprite, &HUDGrenadeUIPointerWrapperV2::_grenadeSpriteViewData>();
}
ENGINE_DESCRIBE(HUDGrenadePointerControllerV2) {
  is.Base<HUDPointerControllerBase>();
}
ENGINE_DESCRIBE(HUDAirplaneEnemyPointerControllerV2) {
  is.Base<HUDPointerControllerBase>();
}

// --- Reuse of free pointers

HUDUIPointerToWorldV2* HUDPointerControllerBase::FindPointer(int64_t id) const {
  // A free entry has an empty id, which never equals a number, so free pointers are not found
  // here.
  const auto found = std::ranges::find(_pointers, id, &Entry::id);
  return found != _pointers.end() ? found->pointer.Get() : nullptr;
}

// Freeing the id first keeps at most one entry per id, so adding a target again restarts its
// pointer instead of showing two. The returned reference stays valid when `_pointers` grows,
// because it refers to the pointer and not to the entry.
HUDUIPointerToWorldV2& HUDPointerControllerBase::AddPointer(int64_t id, const SceneObject& target, float delayInSec) {
  FreePointer(id);
  auto entry = std::ranges::find_if(_pointers, [](const Entry& some) { return !some.id; });
  if (entry == _pointers.end()) entry = _pointers.insert(entry, {.pointer = &SceneObject::Clone(*_template, &Owner())});
  entry->id = id;
  // Init must come before Enable, which does nothing while the pointer has no target.
  entry->pointer->Init(target, delayInSec);
  entry->pointer->Enable();
  return *entry->pointer;
}

// Keeps the id, so a hidden pointer is not given to another target and can be shown again.
void HUDPointerControllerBase::UpdatePointerVisibility(int64_t id, bool isVisible) {
  if (HUDUIPointerToWorldV2* const pointer = FindPointer(id)) isVisible ? pointer->Enable() : pointer->Disable();
}

// Hides the pointer and clears its id, so that late calls for the old target do not affect the pointer's next target.
void HUDPointerControllerBase::FreePointer(int64_t id) {
  const auto found = std::ranges::find(_pointers, id, &Entry::id);
  if (found == _pointers.end()) return;
  found->pointer->Disable();
  found->id.reset();
}

// FreePointer takes the id by value and only changes the entry, so clearing it during the loop is
// fine. The clones remain for later targets.
void HUDPointerControllerBase::ResetView() {
  for (const Entry& entry : _pointers) {
    if (entry.id) FreePointer(*entry.id);
  }
}

// --- Grenades

void HUDGrenadeUIPointerWrapperV2::Fill(const std::string& grenadeSystemName) {
  // The colour is looked up by the unchanged system name, whereas the sprite's name is built from
  // the UI form of that name.
  const auto look = std::ranges::find(_grenadeSpriteViewData, grenadeSystemName, &GrenadeViewData::_systemName);
  _grenadeSprite->SetSprite(SpriteAtlasCache::Sign("Btn_" + UIUtils::GetGrenadeSystemNameForUI(grenadeSystemName)));
  _grenadeSprite->SetColor(look != _grenadeSpriteViewData.end() ? look->_spriteColor : Color{});
}

void HUDGrenadePointerControllerV2::AddPointer(int64_t grenadeID, const SceneObject& grenade,
                                               const std::string& grenadeSystemName, float delayInSec) {
  // A grenade that is reported while the HUD is inactive gets no pointer later either, because
  // nothing is remembered here.
  if (!Owner().IsActive()) return;
  HUDUIPointerToWorldV2& pointer = HUDPointerControllerBase::AddPointer(grenadeID, grenade, delayInSec);
  // The template must be a grenade pointer, otherwise the cast throws. Fill runs on every call
  // because a reused pointer still has the icon of its previous grenade.
  dynamic_cast<HUDGrenadeUIPointerWrapperV2&>(pointer).Fill(grenadeSystemName);
}

// --- Enemies, from above

void HUDAirplaneEnemyPointerControllerV2::Activate(IBattle& battle) {
  // Ends earlier subscriptions, so that activating twice does not handle each event twice.
  // `_battle` must be set before the first unit or fighter is examined below.
  Deactivate();
  _battle = &battle;
  battle.OnSpawnPlayer.Add(_subscriptions, [this](IBattlePlayer* player, bool success) {
    if (player && success) OnPlayerSpawned(*player);
  });
  // A killed fighter's pointer is only hidden and keeps his id. When he spawns again,
  // OnPlayerSpawned replaces or frees it.
  battle.OnPlayerKilled.Add(
      _subscriptions, [this](IBattlePlayer&, IBattlePlayer& victim, auto&&...) { DisablePointer(victim.ActorID()); });
  battle.OnPlayerRemoved.Add(_subscriptions, [this](IBattlePlayer& player) { FreePointer(player.ActorID()); });
  battle.OnBattleUnitHasBeenAdded.Add(_subscriptions, [this](BattleUnitBase& unit) { OnBattleUnitHasBeenAdded(unit); });
  // A unit may be reported by both events, because freeing an id that is already free does
  // nothing.
  for (auto* const event : {&battle.OnBattleUnitHasBeenDestroyed, &battle.OnBattleUnitHasBeenRemoved})
    event->Add(_subscriptions, [this](BattleUnitBase& unit) { OnBattleUnitHasBeenRemoved(unit); });
  for (auto* const event : {&battle.KillstreakMngr().OnKillstreakHasBeenActivatedEvent,
                            &battle.KillstreakMngr().OnKillstreakHasBeenFinishedEvent}) {
    event->Add(_subscriptions, [this](IBattlePlayer& owner, BattleKillstreakBase& killstreak) {
      // Starting or finishing a spy killstreak can change whether the owner is marked, so he is
      // examined again. Dead owners are skipped because OnPlayerSpawned does not test for death
      // and could mark them.
      if (killstreak.Type == KillStreakType::Spy && !owner.IsDead()) OnPlayerSpawned(owner);
    });
  }
  // Events only report changes from now on, so those who are already in the battle are added here.
  for (const Ref<IBattlePlayer>& player : battle.BattlePlayers()) {
    if (player && !player->IsDead()) OnPlayerSpawned(*player);
  }
  for (const Ref<BattleUnitBase>& unit : battle.BattleUnits()) OnBattleUnitHasBeenAdded(*unit);
}

void HUDAirplaneEnemyPointerControllerV2::Deactivate() {
  _battle = nullptr;
  _subscriptions.End();
  ResetView();
}

// Marks the fighter if he is an enemy without a spy killstreak. Otherwise removes his mark.
void HUDAirplaneEnemyPointerControllerV2::OnPlayerSpawned(const IBattlePlayer& player) {
  const auto* const unit = dynamic_cast<const BaseThirdLookCombatUnit*>(&player);
  const bool isMarked =
      unit && unit->MustShowCombatUnitInfoPanel() && _battle->GameMode().IsPlayerEnemyForLocalPlayer(player);
  // The cast to void gives both branches the same type, since AddPointer returns a reference and
  // FreePointer returns nothing.
  isMarked ? void(AddPointer(player.ActorID(), player.Body(), 0)) : FreePointer(player.ActorID());
}

// Ignores units that a fighter wears, such as shields, because the fighter is already marked.
void HUDAirplaneEnemyPointerControllerV2::OnBattleUnitHasBeenAdded(const BattleUnitBase& unit) {
  const BattleUnitViewBase* const view = unit.BattleUnitView();
  if (view && view->IsDamageable() && view->MustBeVisibleOnRadar() && !view->IsDead() &&
      _battle->GameMode().IsEnemyForLocalPlayer(*view))
    AddPointer(unit.UnitID() + BATTLE_UNITS_UI_POINTERS_IDS_OFFSET, view->Owner(), 0);
}

// Needs no test whether the unit was marked. The offset must be the same as when it was added:
// unit 3 has the pointer id 259, apart from fighter 3.
void HUDAirplaneEnemyPointerControllerV2::OnBattleUnitHasBeenRemoved(const BattleUnitBase& unit) {
  FreePointer(unit.UnitID() + BATTLE_UNITS_UI_POINTERS_IDS_OFFSET);
}
