#pragma once

#include "engine/base/Curve.h"
#include "game/ui/menu/viewer/View3DContainer.h"

namespace engine {
class BoxCollider;
}

// A viewer with one more object between the container and the model, which lays the model straight and centres it.
class ModelWithCollider3DContainer : public View3DContainer {
 public:
  engine::SceneObject& PositioningContainer() const { return *_positioningContainer; }

  void InitContainer(engine::Camera* camera) override;
  void ResetRotation() override;
  void Clean() override;

  // To a place in the world; `speed` is the curve's time a second. It also ends when the object is gone.
  static engine::Routine MoveTo(engine::Ref<engine::SceneObject> object, engine::Vec3 target, float speed,
                                engine::Curve curve, engine::Callback<engine::SceneObject*> onDone = {});
  // Turns the box's longest side across the picture.
  static void RotateContainerConsiderBounds(const engine::BoxCollider& box, engine::SceneObject& positioning);
  // Puts the middle of these bounds, which are in the world, on the container's origin.
  static void CenterContainerModelConsiderBounds(const engine::Bounds& bounds, const engine::SceneObject& container,
                                                 engine::SceneObject& positioning);

  static void Describe(engine::ClassBuilder<ModelWithCollider3DContainer>& is);

 protected:
  engine::Ref<engine::SceneObject> _positioningContainer;

 private:
  engine::Vec3 _startPositioningRotation;
};
