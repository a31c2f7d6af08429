/*
 * Builds four armed fighters once, then moves the same four in front of each view to be pictured.
 * The constructor fills `_fighters`; StandBefore places them by their index there and runs the
 * frame loop for a while so that they take their poses; the destructor removes them from the
 * scene. `_turns` counts the calls, so consecutive views show opposite sides.
 */
#include "tools/survey/LineUp.h"

#include "engine/effects/BlobShadow.h"
#include "engine/effects/EffectTexture.h"
#include "engine/model/ModelInstance.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FindBelow.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
#include "game/animation/flow/layers/AnimatorLayer.h"
#include "game/animation/flow/layers/GripLayer.h"
#include "game/animation/weapon/ThirdLookControllers.h"
#include "game/battle/views/wear/RespawnShaderAnimator.h"
#include "game/core/types/LayersHelper.h"
#include "game/core/utils/Utils.h"
#include "game/maps/MapPlaces.h"

using namespace engine;

LineUp::LineUp() {
  for (const std::string skin : {"Ranger", "Raider", "Warden", "Nomad"}) {
    SceneObject& fighter = *Templates::Instantiate("Fighter/AnimatedBody");
    fighter.GetComponent<ModelInstance>()->SetModel("Models/Fighters/" + skin);
    for (Visual* visual : fighter.GetComponentsInChildren<Visual>()) {
      for (int slot = 0; slot < visual->MaterialCount(); ++slot) RimSettings::AddRim(visual->OwnMaterial(slot));
    }
    BlobShadow& shadow = FindBelow(fighter, "CATRigPelvis")->AddComponent<BlobShadow>();
    shadow.picture = Resources::Load<EffectTexture>("Effects/Blob");
    shadow.size = 1.5f;
    fighter.GetComponent<GripLayer>()->SetWeapon(
        Templates::Instantiate("Models/Weapons/MG_Badger", FindBelow(fighter, "CATRigRWeapons")));
    fighter.GetComponent<AnimatorLayer>()->SetAnimatorController(ThirdLookControllers::OfWeapon("MG_Badger"));
    // Keeps the fighters out of the way of StandBefore's rays, which look for the ground.
    Utils::SetLayerRecursively(fighter, LayersHelper::IGNORE_PHYSICS);
    _fighters.push_back(&fighter);
  }
}

LineUp::~LineUp() {
  for (const Ref<SceneObject>& fighter : _fighters) SceneObject::DestroyNow(fighter.Get());
}

void LineUp::StandBefore(const MapView& view) {
  for (int i = 0; i < std::ssize(_fighters); ++i) {
    // Fighter 0 stands 6.75 degrees to one side at 13 m, fighter 3 as far to the other side at 22
    // m. The view's pitch is left out, so each ray starts at eye height.
    const Vec3 above = view.Eye + Quat::Euler(0, view.Heading + (i - 1.5f) * 4.5f, 0) * Vec3{0, 0, 13.0f + 3 * i};
    const RaycastHit ground = Physics::Raycast({above, -Vec3::Up()}, Physics::kNoLimit, 1);
    // `i / 2` is an integer division: on the first call fighters 0 and 1 turn 15 degrees from the
    // view's heading and show their backs, 2 and 3 turn 195. Without ground below, a fighter stays
    // at eye height.
    _fighters[i]->SetPositionAndRotation(ground ? ground.point : above,
                                         Quat::Euler(0, view.Heading + 180 * (i / 2 + _turns) + 15, 0));
  }
  ++_turns;
  // Does not draw the frames in which the fighters take their poses.
  FrameLoop::OnDraw.Remove(&Renderer::DrawFrame);
  FrameLoop::Run(1.5f);
}
