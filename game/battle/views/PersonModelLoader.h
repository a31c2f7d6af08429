#pragma once

#include <string>

#include "game/battle/views/ItemViews.h"

class BattleUnitViewBase;

// A model that is ready for use. It belongs to the caller, who destroys it or files it in its pool under its system
// name. Without a template for it, the log says so and both references are null.
template <class View>
struct LoadedModel {
  engine::Ref<engine::SceneObject> object;
  engine::Ref<View> view;
  bool isFromPool = false;
};
using LoadedWeaponInfo = LoadedModel<BaseWeaponViewController>;
using LoadedWeaponPartInfo = LoadedModel<WeaponPartViewController>;
using LoadedGrenadeInfo = LoadedModel<BaseGrenadeViewController>;
using LoadedBoosterInfo = LoadedModel<BaseItemViewController>;
using LoadedKillstreakInfo = LoadedModel<BaseItemViewController>;
using LoadedBattleUnitInfo = LoadedModel<BattleUnitViewBase>;

// Makes the models of what fighters hold and of battle units: from their pool, or else from their template. The plain
// forms are for a whole figure, whose own weapons in the player's battle are "TopDown" with finer parts; "FirstLook" is
// for the player's own arms. He has either of the two in a battle, so they share their pool. "Menu" has none.
namespace PersonModelLoader {

using Name = const std::string&;
using Container = engine::SceneObject*;

LoadedWeaponInfo LoadWeapon(Name systemName, WeaponType type, Container container, int layer);
LoadedWeaponInfo LoadWeaponTopDown(Name systemName, WeaponType type, Container container, int layer);
// Throws without a template, as the grenade's does: the player cannot fight without them.
LoadedWeaponInfo LoadWeaponFirstLook(Name systemName, WeaponType type, Container container, int layer);
LoadedWeaponInfo LoadWeaponMenu(Name systemName, WeaponType type, Container container);
// The template of one in the player's own hands, whose whole figure may be seen.
std::string PathOfOwnWeapon(Name systemName, bool isWhole);

LoadedWeaponPartInfo LoadWeaponPart(Name systemName);
LoadedWeaponPartInfo LoadWeaponPartFirstLook(Name systemName);
LoadedWeaponPartInfo LoadWeaponPartMenu(Name systemName);

LoadedGrenadeInfo LoadGrenade(Name systemName, Container container, int layer);
LoadedGrenadeInfo LoadGrenadeFirstLook(Name systemName, Container container, int layer);

LoadedKillstreakInfo LoadKillstreak(Name systemName, Container container, int layer);
LoadedKillstreakInfo LoadKillstreakFirstLook(Name systemName, Container container, int layer);

LoadedBoosterInfo LoadBooster(Name systemName, Container container, int layer);
LoadedBoosterInfo LoadBoosterFirstLook(Name systemName, Container container, int layer);

// A finer material arrives later, where one is wanted and the item has one beside its model's paints.
engine::SceneObject* LoadGrenadeMenu(Name systemName, Container container, bool wantsFineMaterial);
engine::SceneObject* LoadBoosterMenu(Name systemName, Container container, bool wantsFineMaterial);

LoadedBattleUnitInfo LoadBattleUnit(Name systemName, int layer, Name pathPrefix = {});  // layer -1: as it is
LoadedBattleUnitInfo LoadShieldBattleUnit(Name systemName, int layer);
LoadedBattleUnitInfo LoadBombBattleUnit(Name systemName, int layer);
LoadedBattleUnitInfo LoadCSDefuseKitBattleUnit(int layer);
engine::SceneObject* LoadBombFirstLook(Name bombName, Container container, int layer);

}  // namespace PersonModelLoader
