/*
 * Collects the NavSurface components found among its owner's children into a list of engine
 * references, which is empty until FindNavMeshSurfaces runs and is replaced by each later run.
 */
#pragma once

#include <vector>

#include "engine/navigation/NavSurface.h"
#include "engine/scene/SceneObject.h"

// The parent of a map's navigation surfaces.
class NavMeshSurfacesContainer : public engine::Component {
 public:
  void FindNavMeshSurfaces() {
    const std::vector<engine::NavSurface*> found = Owner().GetComponentsInChildren<engine::NavSurface>(true);
    _surfaces.assign(found.begin(), found.end());
  }
  const std::vector<engine::Ref<engine::NavSurface>>& Surfaces() const { return _surfaces; }

 private:
  std::vector<engine::Ref<engine::NavSurface>> _surfaces;
};
