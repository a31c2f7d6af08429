#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

// Interface between a viewer and the area of a window in which the player drags.
class IViewerHandler : public engine::Component {
 public:
  // `setUIObjectsState` receives true if widgets may cover the model, and false if they must be hidden.
  virtual void InitCallbacks(engine::Callback<bool> setUIObjectsState) = 0;
  virtual void OnDragStartHandler() = 0;
  virtual void OnDragHandler(engine::Vec2 delta) = 0;  // pixels
  virtual void OnDragEndHandler() = 0;
  virtual void OnDisabled() = 0;  // called when the drag area is disabled
  virtual bool IsZoomed() const = 0;
};
