#pragma once

#include <string>

#include "engine/base/Event.h"
#include "game/battle/units/placing/BattleUnitPlacers.h"

// Lets the local player choose a position on the map for a unit.
class MapWeaponController : public engine::Object {
 public:
  // Called once for each placement: with the chosen pose, or with null if the player has cancelled it.
  using OnEndPlace = engine::Callback<const GroundPose*>;

  // Shows the preview with this name. Cancels a placement in progress.
  void PlaceBattleUnit(const std::string& placerPrefabName, const engine::SceneObject& initiator,
                       const NavMeshSurfacesController& navMeshSurfacesCtrl, OnEndPlace onEndPlaceBattleUnitHandler);
  bool IsPlaceInProgress() const { return static_cast<bool>(_currentFirstLookPlacer); }
  bool CanPlaceBattleUnit() const;
  // Returns false if there is no placement in progress. Also returns false if the unit may not be placed here; then the
  // placement continues.
  bool TryPlaceBattleUnit();
  void CancelPlacement();

 private:
  void EndPlaceBattleUnit(const GroundPose* pose);

  engine::Ref<BaseBattleUnitPlacer> _currentFirstLookPlacer;
  OnEndPlace _onEndPlaceBattleUnitHandler;
};
