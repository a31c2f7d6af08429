/*
 * Declares the component that plays muzzle flashes, tracers, cases, impacts and decals; callers
 * pass in positions or a hit, and the effects are kept and reused between calls.
 */
#pragma once

#include <array>
#include <string_view>

#include "game/assets/effects/WeaponsImpactEffectManager.h"

class FighterFigure;
namespace engine {
class Decal;
class ParticleSystem;
struct RaycastHit;
}  // namespace engine

namespace samples {

struct Marks;

// What is seen of the walk's shots and blasts.
class Effects : public engine::Component {
 public:
  void ShowShot(const FighterFigure& shooter, const engine::Vec3& end);
  // Needs a hit with an object, because its tag chooses the effect.
  void ShowHit(const engine::RaycastHit& hit);
  void ShowBlast(const engine::Vec3& ground);

  void OnCreate() override;

 private:
  void ShowImpact(std::string_view name, const engine::Vec3& point, const engine::Quat& rotation);
  void LeaveMark(std::string_view name, const engine::Vec3& point, const engine::Vec3& normal,
                 engine::SceneObject* carrier);

  WeaponsImpactEffectManager _impacts;
  engine::Ref<engine::ParticleSystem> _flash, _tracer, _cases;
  engine::Ref<Marks> _marks;
  std::array<engine::Ref<engine::Decal>, 48> _decals;  // the oldest makes room
  // Counts on without a reset; its remainder by 48 is the slot.
  size_t _nextDecal = 0;
};

}  // namespace samples
