#pragma once

#include <string>

#include "game/battle/views/ItemViews.h"

class BattleUnitViewBase;

// A model that is ready for use. The caller owns it, and either destroys it or adds it to its pool under its system
// name. If there is no template, the loader logs an error, and both references are null.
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

// Creates the models of battle units and of items that fighters hold, from their pool or else from their template.
// Functions without a suffix are for fighters whose whole body is visible. "FirstLook" is for the local player's
// first-person arms, "TopDown" for the local player's weapons in the over-the-shoulder view, with more detailed parts.
// A battle uses only one of these two, so they share a pool. "Menu" models are not pooled.
namespace PersonModelLoader {

using Name = const std::string&;
using Container = engine::SceneObject*;

LoadedWeaponInfo LoadWeapon(Name systemName, WeaponType type, Container container, int layer);
LoadedWeaponInfo LoadWeaponTopDown(Name systemName, WeaponType type, Container container, int layer);
// LoadWeaponFirstLook and LoadGrenadeFirstLook throw if there is no template, because the player cannot fight without
// these models.
LoadedWeaponInfo LoadWeaponFirstLook(Name systemName, WeaponType type, Container container, int layer);
LoadedWeaponInfo LoadWeaponMenu(Name systemName, WeaponType type, Container container);
// The template of a weapon for the local player. `isWhole`: the player's whole body is visible.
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

// `wantsFineMaterial`: also loads the item's detailed menu material asynchronously, if it has one.
engine::SceneObject* LoadGrenadeMenu(Name systemName, Container container, bool wantsFineMaterial);
engine::SceneObject* LoadBoosterMenu(Name systemName, Container container, bool wantsFineMaterial);

// With layer -1, the model keeps the layers of its template.
LoadedBattleUnitInfo LoadBattleUnit(Name systemName, int layer, Name pathPrefix = {});
LoadedBattleUnitInfo LoadShieldBattleUnit(Name systemName, int layer);
LoadedBattleUnitInfo LoadBombBattleUnit(Name systemName, int layer);
LoadedBattleUnitInfo LoadCSDefuseKitBattleUnit(int layer);
engine::SceneObject* LoadBombFirstLook(Name bombName, Container container, int layer);

}  // namespace PersonModelLoader
