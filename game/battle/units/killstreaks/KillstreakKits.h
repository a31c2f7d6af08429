#pragma once

#include "game/battle/contracts/IFirstLookSkinManager.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"

namespace engine {
class SceneObject;
}

// The killstreaks of the local player, whose devices are in the first-person hands.
class FirstLookBattleKillstreaksController : public BattleKillstreaksController, public IFirstLookSkinManager {
 public:
  FirstLookBattleKillstreaksController(IBattlePlayer& owner, IBattle& battle, engine::SceneObject* handsContainer);
  void AddWearSlots(std::vector<WearSlotsControler*>& arms) const override;

 private:
  BaseItemViewController* LoadView(const BattleKillstreakBase& killstreak) override;
  void PoolView(BaseItemViewController& view, const std::string& systemName) override;

  const engine::Ref<engine::SceneObject> _handsContainer;
};

// The killstreaks of a fighter whose whole body is visible.
class ThirdLookBattleKillstreaksController : public BattleKillstreaksController {
 public:
  ThirdLookBattleKillstreaksController(IBattlePlayer& owner, IBattle& battle, engine::SceneObject* rightHand,
                                       engine::SceneObject* leftHand);

 private:
  BaseItemViewController* LoadView(const BattleKillstreakBase& killstreak) override;
  void PoolView(BaseItemViewController& view, const std::string& systemName) override;

  const engine::Ref<engine::SceneObject> _rightHandContainer, _leftHandContainer;
};
using TopDownLocalPlayerBattleKillstreaksController = ThirdLookBattleKillstreaksController;
