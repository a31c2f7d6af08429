/*
 * Feeds the input to the third-person leg animation and switches the flow layers in and out of the
 * optic pose. LookThrough sets the optic flag that UpdateLegs tests each frame, so the two work
 * together through the LCM layer.
 */
#include "game/battle/players/topdown/TopDownLocalPlayerPlayerAnimator.h"

#include "engine/base/Time.h"
#include "game/animation/flow/layers/IKLayer.h"
#include "game/animation/flow/layers/LCMLayer.h"
#include "game/animation/flow/layers/LegsBodyDampLayer.h"
#include "game/animation/flow/layers/LookLayer.h"

using namespace engine;

ENGINE_DESCRIBE(TopDownLocalPlayerPlayerAnimator) {
  is.Base<ThirdLookPlayerAnimator>();
}

// Animates the legs. While the player looks through an optic, the legs do not move the hands, because the hands follow
// the view.
void TopDownLocalPlayerPlayerAnimator::UpdateLegs(Vec2 move) {
  // Stored before the base call, which can then get this frame's input through Gait(). Each axis
  // is limited separately, so (1, 1) stays as it is.
  _move = {Clamp(move.x, -1.0f, 1.0f), Clamp(move.y, -1.0f, 1.0f)};
  ThirdLookPlayerAnimator::UpdateLegs(Time::Delta());
  if (!_lcmLayer || !_lcmLayer->IsOptic) return;
  if (_legBodyDampLayer) _legBodyDampLayer->isProcessEqualizer = false;
}

void TopDownLocalPlayerPlayerAnimator::LookThrough(SceneObject* sight) {
  // The core and its three layers must exist, because none is tested for null.
  AnimationFlowCore& core = *GetComponent<AnimationFlowCore>();
  core.SetOpticsTransform(sight);
  core.GetFlowLayer<LookLayer>()->SetOpticState(sight != nullptr);
  core.GetFlowLayer<LCMLayer>()->IsOptic = sight != nullptr;
  core.GetFlowLayer<IKLayer>()->useOffsets = sight == nullptr;
}

void TopDownLocalPlayerPlayerAnimator::SetSightProgress(float progress) {
  GetComponent<AnimationFlowCore>()->GetFlowLayer<LookLayer>()->SetZoomProgress(progress);
}
