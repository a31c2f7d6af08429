/*
 * Manages the positioning object that carries the model. InitContainer stores its angles and
 * ResetRotation restores them, so InitContainer has to run first. The static helpers use no state
 * of the viewer and change only the objects passed to them.
 */
#include "game/ui/menu/viewer/ModelWithCollider3DContainer.h"

#include "engine/base/Time.h"
#include "engine/physics/Collider.h"
#include "game/core/utils/UtilsGeometry.h"

using namespace engine;
using ModelContainer = ModelWithCollider3DContainer;

ENGINE_DESCRIBE(ModelWithCollider3DContainer) {
  is.Base<View3DContainer>();
  is.Fields<&ModelContainer::_positioningContainer>();
}

void ModelContainer::InitContainer(Camera* camera) {
  View3DContainer::InitContainer(camera);
  _startPositioningRotation = _positioningContainer->LocalEulerAngles();
}

void ModelContainer::ResetRotation() {
  View3DContainer::ResetRotation();
  _positioningContainer->SetLocalEulerAngles(_startPositioningRotation);
}

void ModelContainer::Clean() {
  _currentGOTransform = nullptr;
  for (SceneObject& model : _positioningContainer->Children()) SceneObject::Destroy(&model);
}

Routine ModelContainer::MoveTo(Ref<SceneObject> object, Vec3 target, float speed, Curve curve,
                               Callback<SceneObject*> onDone) {
  const Vec3 start = object ? object->Position() : target;
  // The object is tested again after each frame, because it can be destroyed while the routine
  // waits. With speed 2 and frames of 0.1 s, progress grows by 0.2 per frame and may pass 1, hence
  // the clamp and the exact target after the loop.
  for (float progress = 0; object && progress <= 1;) {
    progress += Time::Delta() * speed;
    object->SetPosition(Lerp(start, target, Clamp01(curve.Evaluate(progress))));
    co_await NextFrame();
  }
  if (object) object->SetPosition(target);
  onDone(object.Get());
}

void ModelContainer::RotateContainerConsiderBounds(const BoxCollider& box, SceneObject& positioning) {
  const Vec3 longest = Utils::GetWorldDirectionsForBoxColliderSides(box.Size(), true)[0];
  positioning.SetLocalEulerAngles({0, -SignedAngle(longest, positioning.Right(), positioning.Up()), 0});
}

void ModelContainer::CenterContainerModelConsiderBounds(const Bounds& bounds, const SceneObject& container,
                                                        SceneObject& positioning) {
  // A centre at (0, 0.5, 0) in the container gives the position (0, -0.5, 0). This replaces the
  // old position, so the bounds must be measured while `positioning` is at the container's origin.
  positioning.SetLocalPosition(-Utils::ConvertFromWorldToLocalBounds(bounds, container).center);
}
