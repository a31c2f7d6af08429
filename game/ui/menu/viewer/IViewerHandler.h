#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

// What a window's drag area needs of a viewer.
class IViewerHandler : public engine::Component {
 public:
  // The viewer calls it with whether the window's widgets may lie over the model.
  virtual void InitCallbacks(engine::Callback<bool> setUIObjectsState) = 0;
  virtual void OnDragStartHandler() = 0;
  virtual void OnDragHandler(engine::Vec2 delta) = 0;  // pixels
  virtual void OnDragEndHandler() = 0;
  virtual void OnDisabled() = 0;  // the area has gone
  virtual bool IsZoomed() const = 0;
};
