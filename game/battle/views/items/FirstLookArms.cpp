#include "game/battle/views/items/FirstLookArms.h"

#include "engine/render/Visual.h"
#include "game/animation/fighter/WeaponHold.h"
#include "game/battle/views/wear/WearSlotsControler.h"

using namespace engine;

FirstLookArms::FirstLookArms() = default;
FirstLookArms::~FirstLookArms() = default;

void FirstLookArms::OnCreate() {
  Animator& animator = *GetComponent<Animator>();
  _hold = std::make_unique<WeaponHold>(animator.GetPose(), true);
  animator.AddLayer(this);
  if (auto* const wear = GetComponent<FirstLookWearController>()) wear->OnModelChanged.Add(this, &FirstLookArms::Refit);
  Refit();
}

void FirstLookArms::Refit() {
  if (_hold) _hold->SetWeapon(weapon.Get());
  // They would cast the shadow of a weapon that floats.
  for (Visual* visual : Owner().GetComponentsInChildren<Visual>(true)) visual->castsShadow = false;
}

void FirstLookArms::Process(Pose& pose, float) {
  _hold->Apply(pose, 0, 1);
}

ENGINE_DESCRIBE(FirstLookArms) {
  is.Fields<&FirstLookArms::weapon>();
}
