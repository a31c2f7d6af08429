/*
 * Drives a laser sight in one of two ways, chosen in each update by the view context. In third
 * person a beam is shortened at obstacles; in first person a dot is placed by a ray from the
 * camera. Init must come first, as UpdateEffect does nothing without a context.
 */
#include "game/battle/views/items/parts/LaserSightEffectController.h"

#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/LineRenderer.h"
#include "game/core/config/Configuration.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

void LaserSightEffectController::Init(WeaponViewStateContext& context) {
  _context = &context;
  if (effect) {
    effect->Owner().SetActive(!context.IsfirstLook);
    effect->points = {{}, {0, 0, RayLength}};
  }
  if (!dot_effect) return;
  dot_effect->SetLayer(LayersHelper::DEFAULT);
  // The dot stays hidden until UpdateDot finds a surface.
  dot_effect->SetActive(false);
}

void LaserSightEffectController::UpdateEffect() {
  if (_context) _context->IsfirstLook ? UpdateDot() : UpdateBeam();
}

void LaserSightEffectController::UpdateBeam() {
  // Without obstacle tracing, the beam keeps the full length set by Init.
  if (!effect || !Configuration::LaserTraceObstacles) return;
  const RaycastHit hit = Physics::Linecast(Owner().Position(), Owner().TransformPoint({0, 0, RayLength}));
  // The beam's points are local, so the hit is converted back. At a scale of one, a wall 0.8 m
  // ahead gives 0.8 instead of 1.7.
  effect->points.back().z = hit ? Owner().InverseTransformPoint(hit.point).z : RayLength;
}

// Moves the dot to where a shot would hit. Its ray starts at the camera and sways with the hands. It does not follow
// the barrel, because the weapon is held at an angle when fired from the hip.
void LaserSightEffectController::UpdateDot() {
  constexpr int kLayers = ~LayersHelper::Mask(LayersHelper::IGNORE_RAYCAST, LayersHelper::IGNORE_MY_PHYSICS,
                                              LayersHelper::FOR_LOCAL_BOTS_HIT_COLLIDER);
  const Camera* const camera = Camera::Main();
  if (!camera || !dot_effect) return;
  const Vec3 eye = camera->Owner().Position();
  const SceneObject& hands = _context->containerTransform ? *_context->containerTransform : Owner();
  const Vec3 direction =
      hands.Rotation() * Quat::Euler(_context->IsAim ? Vec3() : _context->correctionRotation) * Vec3::Forward();
  const RaycastHit hit = Physics::Raycast({eye, direction}, 10000, kLayers, Triggers::Ignore);
  // While aiming, the dot is shown only with the default optic.
  const bool isSeen = hit && (!_context->IsAim || _context->IsDefaultOptic);
  dot_effect->SetActive(isSeen);
  if (!isSeen) return;
  // Lifted 5 mm off the surface, so that the two do not flicker through each other.
  dot_effect->SetPositionAndRotation(hit.point + hit.normal * 0.005f, Quat::Look(hit.normal));
  // The square root makes the dot grow more slowly than the distance: 0.06 at 1 m, 0.12 at 4 m.
  dot_effect->SetLocalScale(Vec3::One() * DotEffectSizeMultiplier * std::sqrt(hit.distance));
}

ENGINE_DESCRIBE(LaserSightEffectController) {
  is.Fields<&LaserSightEffectController::effect, &LaserSightEffectController::dot_effect,
            &LaserSightEffectController::RayLength, &LaserSightEffectController::DotEffectSizeMultiplier>();
}
