#pragma once

#include "game/battle/players/impacts/BaseImpactController.h"

class IBattlePlayer;

// The impacts on the local player. The HUD shows them; this class only plays the ringing in the ears after a flashbang.
class FirstlLookImpactController : public BaseImpactController {
 public:
  FirstlLookImpactController(IBattlePlayer& owner, float serverResponseCheckoutTime);

  // Creates the local player's effect of this type, in first person and over the shoulder.
  static std::unique_ptr<BaseImpactEffect> EffectOf(ImpactType type, const IBattlePlayer& player);

 private:
  std::unique_ptr<BaseImpactEffect> CreateEffect(ImpactType type) override;

  engine::Ref<IBattlePlayer> _player;
};
