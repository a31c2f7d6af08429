#pragma once

#include "game/battle/hands/grenades/FirstLookHands.h"
#include "game/battle/players/remote/ThirdLookBattlePlayerHandsContainer.h"

// Where a local player who is seen over his shoulder holds things, and from where he throws them.
class TopDownLocalPlayerHandsContainer : public ThirdLookBattlePlayerHandsContainer,
                                         public IBattlePlayerHandsContainer {
 public:
  engine::SceneObject& GetGrenadeOrigin(GrenadeType gt) const override;
  static void Describe(engine::ClassBuilder<TopDownLocalPlayerHandsContainer>& is);
};
