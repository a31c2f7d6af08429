#pragma once

#include <string>

#include "engine/base/Event.h"
#include "game/battle/units/placing/BattleUnitPlacers.h"

// Lets the local player choose where on the map something shall stand.
class MapWeaponController : public engine::Object {
 public:
  // Called once for each placement: with the chosen pose, or with null if he gave up.
  using OnEndPlace = engine::Callback<const GroundPose*>;

  // Shows the preview of this name. One that runs is given up.
  void PlaceBattleUnit(const std::string& placerPrefabName, const engine::SceneObject& initiator,
                       const NavMeshSurfacesController& navMeshSurfacesCtrl, OnEndPlace onEndPlaceBattleUnitHandler);
  bool IsPlaceInProgress() const { return static_cast<bool>(_currentFirstLookPlacer); }
  bool CanPlaceBattleUnit() const;
  // False: nothing is being placed, or it may not stand there, and he goes on looking for a place.
  bool TryPlaceBattleUnit();
  void CancelPlacement();

 private:
  void EndPlaceBattleUnit(const GroundPose* pose);

  engine::Ref<BaseBattleUnitPlacer> _currentFirstLookPlacer;
  OnEndPlace _onEndPlaceBattleUnitHandler;
};
