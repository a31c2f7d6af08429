#pragma once

#include "game/battle/hands/grenades/FirstLookHands.h"
#include "game/battle/players/remote/ThirdLookBattlePlayerHandsContainer.h"

// The attachment points and throw origins of the local player seen over the shoulder.
class TopDownLocalPlayerHandsContainer : public ThirdLookBattlePlayerHandsContainer,
                                         public IBattlePlayerHandsContainer {
 public:
  engine::SceneObject& GetGrenadeOrigin(GrenadeType gt) const override;
  static void Describe(engine::ClassBuilder<TopDownLocalPlayerHandsContainer>& is);
};
