#include "game/battle/views/body/LocalPlayerAnimators.h"

#include <stdexcept>

const PlayerBone* FirstLookPlayerAnimator::GetBodyPart(engine::HumanBone) const {
  throw std::logic_error("FirstLookPlayerAnimator.GetBodyPart is not implemented");
}

ENGINE_DESCRIBE(FirstLookPlayerAnimator) {
  is.Base<BasePlayerAnimator>();
}
ENGINE_DESCRIBE(TopDownPlayerColdWeaponAnimationsController) {
  is.Base<BotColdWeaponAnimationsController>();
}
