#pragma once

#include "game/battle/views/body/BasePlayerAnimator.h"
#include "game/battle/views/body/BotColdWeaponAnimationsController.h"

// Drives the animator of the local player's body in the first-person view. GetBodyPart throws, because this body has no
// parts.
class FirstLookPlayerAnimator : public BasePlayerAnimator {
 public:
  using BasePlayerAnimator::GetBodyPart;
  const PlayerBone* GetBodyPart(engine::HumanBone type) const override;
  static void Describe(engine::ClassBuilder<FirstLookPlayerAnimator>& is);
};

// Notifies the local player in the over-the-shoulder view when a melee strike hits.
class TopDownPlayerColdWeaponAnimationsController : public BotColdWeaponAnimationsController {
 public:
  static void Describe(engine::ClassBuilder<TopDownPlayerColdWeaponAnimationsController>& is);
};
