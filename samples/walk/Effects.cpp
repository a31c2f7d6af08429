/*
 * Draws the visible side of shots, hits and blasts from a few reused objects. OnCreate loads the
 * impact pool and the mark looks and makes one flash, one tracer and one case emitter, on which
 * the three Show methods rely. ShowHit and ShowBlast ask the pool for a burst and then leave a
 * decal, whose look is found by name.
 */
#include "samples/walk/Effects.h"

#include "engine/effects/Decal.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
#include "game/animation/fighter/FighterFigure.h"
#include "samples/walk/Sounds.h"

using namespace engine;

namespace samples {

struct Marks : Asset {
  std::map<std::string, Decal::Look> looks;
  static void Describe(ClassBuilder<Marks>& is);
};

ENGINE_DESCRIBE(Marks) {
  is.Fields<&Marks::looks>();
}

namespace {

ParticleSystem* Make(std::string_view effect) {
  return Templates::Instantiate(effect)->GetComponent<ParticleSystem>();
}

}  // namespace

void Effects::OnCreate() {
  _impacts.CreatePool(*Resources::Load<WeaponImpactAssetData>("EffectsAssets/WeaponsImpactEffectAsset"));
  _marks = Resources::Load<Marks>("EffectsAssets/WalkMarks");
  _flash = Make("Effects/MuzzleFlash");
  _tracer = Make("Effects/Tracer");
  _cases = Make("Effects/Cases");
  for (Visual* part : _flash->Owner().GetComponentsInChildren<Visual>()) part->liesInFront = true;  // as the arms do
}

void Effects::ShowShot(const FighterFigure& shooter, const Vec3& end) {
  SceneObject* const muzzle = shooter.Muzzle();
  if (!muzzle || !_flash) return;
  if (_flash->Owner().Parent() != muzzle) _flash->Owner().SetParent(muzzle, false);
  _flash->Play();

  const Vec3 way = end - muzzle->Position();
  _tracer->Owner().SetPositionAndRotation(muzzle->Position(), Quat::Look(way));
  // A particle at top speed lives just long enough to reach `end`: 50 units at speed 100 take 0.5
  // seconds.
  _tracer->lifetime = {way.Length() / _tracer->speed.high};
  _tracer->Play();

  if (const SceneObject* const port = Templates::FindPart(*shooter.Weapon(), "Dummy_bullet")) {
    const Vec3 out = port->Forward() + port->Up() * 0.6f + muzzle->Forward() * 0.5f;
    _cases->Owner().SetPositionAndRotation(port->Position(), Quat::Look(out));
    _cases->Play();
  }
}

void Effects::ShowHit(const RaycastHit& hit) {
  const std::string surface(SurfaceOf(hit.Object()->Tag()));
  // Bodies have an effect name of their own; the others are built, so "Metal" gives "MetalHit".
  ShowImpact(surface == "Body" ? "HealthHit" : surface + "Hit", hit.point, Quat::Look(hit.normal));
  LeaveMark(surface, hit.point, hit.normal, hit.Object());
}

void Effects::ShowBlast(const Vec3& ground) {
  ShowImpact("RocketExplo", ground, {});
  // The ray starts 0.5 above the point and is 1 long, so it finds ground up to 0.5 below. Without
  // any, the blast leaves no mark.
  if (const RaycastHit hit = Physics::Raycast({ground + Vec3::Up() * 0.5f, -Vec3::Up()}, 1)) {
    LeaveMark("Blast", hit.point, hit.normal, hit.Object());
  }
}

void Effects::ShowImpact(std::string_view name, const Vec3& point, const Quat& rotation) {
  if (Component* const effect = _impacts.GetImpact(name)) effect->Owner().SetPositionAndRotation(point, rotation);
}

void Effects::LeaveMark(std::string_view name, const Vec3& point, const Vec3& normal, SceneObject* carrier) {
  const auto look = _marks->looks.find(std::string(name));
  if (look == _marks->looks.end()) return;
  // The counter wraps round the 48 slots: the 49th mark, at count 48, takes slot 0 again. A name
  // without a look has returned before this and uses up no slot.
  Ref<Decal>& decal = _decals[_nextDecal++ % _decals.size()];
  if (!decal) decal = &SceneObject::Create("Mark").AddComponent<Decal>();
  decal->Put(look->second, point, normal, carrier);
}

}  // namespace samples
