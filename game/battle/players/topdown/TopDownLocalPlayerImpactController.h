#pragma once

#include "game/battle/players/impacts/ThirdlLookImpactController.h"

class IBattlePlayer;

// The impacts of a local player who is seen over his shoulder: on his body, and in his ears.
class TopDownLocalPlayerImpactController : public ThirdlLookImpactController {
 public:
  TopDownLocalPlayerImpactController(IBattlePlayer& owner, float serverResponseCheckoutTime);

 private:
  std::unique_ptr<BaseImpactEffect> CreateEffect(ImpactType type) override;

  engine::Ref<IBattlePlayer> _player;
};
