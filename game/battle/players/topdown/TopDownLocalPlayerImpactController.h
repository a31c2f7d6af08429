#pragma once

#include "game/battle/players/impacts/ThirdlLookImpactController.h"

class IBattlePlayer;

// The impacts on the local player seen over the shoulder: effects on the body and in the ears.
class TopDownLocalPlayerImpactController : public ThirdlLookImpactController {
 public:
  TopDownLocalPlayerImpactController(IBattlePlayer& owner, float serverResponseCheckoutTime);

 private:
  std::unique_ptr<BaseImpactEffect> CreateEffect(ImpactType type) override;

  engine::Ref<IBattlePlayer> _player;
};
