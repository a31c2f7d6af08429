#pragma once

#include "game/battle/players/local/BaseLocalBattlePlayer.h"

class FirstLookBattlePlayerHandsContainer;
class FirstLookPlayerAppearance;
class PlayerTrajectoryRenderersCtrl;

// The local fighter as he sees himself: two arms, and what they hold. It is on the root of the template
// "FirstLookFighter".
class FirstLookBattlePlayer : public BaseLocalBattlePlayer {
 public:
  const engine::SceneObject& ShotOrigin() const override;
  ::FirstLookPlayerAppearance& FirstLookPlayerAppearance() const { return *_appearance; }

  static void Describe(engine::ClassBuilder<FirstLookBattlePlayer>& is);

 private:
  std::unique_ptr<IShotController> CreateShotController(IBattle& battle) override;
  std::unique_ptr<IWeaponController> CreateWeaponController(IBattle& battle) override;
  std::unique_ptr<BattleKillstreaksController> CreateKillstreaksController(IBattle& battle) override;
  std::unique_ptr<ISoldierController> CreateSoldierController(const battle::MotorSettingDataContract& msdc,
                                                              const battle::ShotAssistConfigDataContract& sadc,
                                                              IBattle& battle) override;
  std::unique_ptr<FirstLookGrenadesBattleUnitController> CreateGrenadesController(IBattle& battle) override;
  void InitPlayerAppearance(const battle::KitDC& kit) override;
  std::string RefreshView() override;
  void RefreshViewManagers() override;

  engine::Ref<engine::SceneObject> _handsContainer;  // what he holds hangs below it
  engine::Ref<FirstLookBattlePlayerHandsContainer> _grenadesHands;
  engine::Ref<PlayerTrajectoryRenderersCtrl> _trajectoryRenderersCtrl;
  engine::Ref<::FirstLookPlayerAppearance> _appearance;
};
