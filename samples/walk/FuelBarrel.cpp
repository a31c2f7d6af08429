/*
 * Burns a shot barrel for 1.5 seconds, has Effects show the blast, and puts the barrel back 6
 * seconds later.
 */
#include "samples/walk/FuelBarrel.h"

#include "engine/effects/ParticleSystem.h"
#include "engine/scene/Template.h"
#include "samples/walk/Effects.h"

using namespace engine;

namespace samples {

FuelBarrel& FuelBarrel::Create(const Vec3& foot, Effects& effects) {
  SceneObject& object = *Templates::Instantiate("FuelBarrel");
  object.SetPosition(foot);
  FuelBarrel& barrel = object.AddComponent<FuelBarrel>();
  barrel._effects = &effects;
  return barrel;
}

void FuelBarrel::OnShot(const Vec3&, const Vec3&) {
  // The flag stays set until the barrel is back, so shots in these 7.5 seconds start no second
  // fire.
  if (!std::exchange(_isLit, true)) StartRoutine(Burn());
}

Routine FuelBarrel::Burn() {
  ParticleSystem& flames = *Owner().GetComponentInChildren<ParticleSystem>();
  SceneObject& barrel = *Owner().Find("Barrel");
  flames.Play();
  co_await WaitSeconds(1.5f);
  flames.Stop();
  // Hides just the child; the owner, which runs this routine, stays active.
  barrel.SetActive(false);
  _effects->ShowBlast(Owner().Position());
  co_await WaitSeconds(6);
  barrel.SetActive(true);
  _isLit = false;
}

}  // namespace samples
