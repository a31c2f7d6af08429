#pragma once

#include "engine/base/Curve.h"
#include "game/ui/menu/viewer/View3DContainer.h"

namespace engine {
class BoxCollider;
}

// A viewer with an additional object between the container and the model, which aligns and centres the model.
class ModelWithCollider3DContainer : public View3DContainer {
 public:
  engine::SceneObject& PositioningContainer() const { return *_positioningContainer; }

  void InitContainer(engine::Camera* camera) override;
  void ResetRotation() override;
  void Clean() override;

  // Moves the object along `curve` to the world position `target`. `speed` is the curve time that passes per second.
  // Ends early if the object is destroyed.
  static engine::Routine MoveTo(engine::Ref<engine::SceneObject> object, engine::Vec3 target, float speed,
                                engine::Curve curve, engine::Callback<engine::SceneObject*> onDone = {});
  // Turns `positioning`, the model's parent, so that the longest side of the box is horizontal on the screen.
  static void RotateContainerConsiderBounds(const engine::BoxCollider& box, engine::SceneObject& positioning);
  // Moves `positioning`, the model's parent, so that the centre of `bounds`, in world space, is at the container's
  // origin.
  static void CenterContainerModelConsiderBounds(const engine::Bounds& bounds, const engine::SceneObject& container,
                                                 engine::SceneObject& positioning);

  static void Describe(engine::ClassBuilder<ModelWithCollider3DContainer>& is);

 protected:
  engine::Ref<engine::SceneObject> _positioningContainer;

 private:
  engine::Vec3 _startPositioningRotation;
};
