#pragma once

#include "game/battle/views/body/BasePlayerAnimator.h"
#include "game/battle/views/body/BotColdWeaponAnimationsController.h"

// Of a body that is seen through its own eyes. It has no parts: to ask for one throws.
class FirstLookPlayerAnimator : public BasePlayerAnimator {
 public:
  using BasePlayerAnimator::GetBodyPart;
  const PlayerBone* GetBodyPart(engine::HumanBone type) const override;
  static void Describe(engine::ClassBuilder<FirstLookPlayerAnimator>& is);
};

// Tells the player who is seen over his shoulder the moment at which his blade lands.
class TopDownPlayerColdWeaponAnimationsController : public BotColdWeaponAnimationsController {
 public:
  static void Describe(engine::ClassBuilder<TopDownPlayerColdWeaponAnimationsController>& is);
};
