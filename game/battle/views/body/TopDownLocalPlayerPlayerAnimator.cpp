#include "game/battle/views/body/TopDownLocalPlayerPlayerAnimator.h"

#include "game/animation/flow/layers/IKLayer.h"
#include "game/animation/flow/layers/LCMLayer.h"
#include "game/animation/flow/layers/LegsBodyDampLayer.h"

using namespace engine;

ENGINE_DESCRIBE(TopDownLocalPlayerPlayerAnimator) {
  is.Base<ThirdLookPlayerAnimator>();
}

// Through optics his hands follow his eye, whatever his legs do.
void TopDownLocalPlayerPlayerAnimator::UpdateLegs(Vec2 move) {
  _move = {Clamp(move.x, -1.0f, 1.0f), Clamp(move.y, -1.0f, 1.0f)};
  ThirdLookPlayerAnimator::UpdateLegs();
  if (!_lcmLayer || !_lcmLayer->IsOptic) return;
  if (_legBodyDampLayer) _legBodyDampLayer->isProcessEqualizer = false;
}

float TopDownLocalPlayerPlayerAnimator::crouchStateProgress() const {
  return _crouchedValue < 0 ? 0 : Clamp01(_animator->GetPose().Value(_crouchedValue));
}
