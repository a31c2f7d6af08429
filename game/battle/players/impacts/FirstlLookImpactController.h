#pragma once

#include "game/battle/players/impacts/BaseImpactController.h"

class IBattlePlayer;

// The local player's impacts. His display shows them; here is only the ringing in his ears after a flash.
class FirstlLookImpactController : public BaseImpactController {
 public:
  FirstlLookImpactController(IBattlePlayer& owner, float serverResponseCheckoutTime);

  // What the local player has of each kind, however he is seen.
  static std::unique_ptr<BaseImpactEffect> EffectOf(ImpactType type, const IBattlePlayer& player);

 private:
  std::unique_ptr<BaseImpactEffect> CreateEffect(ImpactType type) override;

  engine::Ref<IBattlePlayer> _player;
};
