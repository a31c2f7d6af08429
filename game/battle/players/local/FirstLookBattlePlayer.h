#pragma once

#include "game/battle/players/local/BaseLocalBattlePlayer.h"
#include "game/battle/players/local/DeathBody.h"

class FirstLookBattlePlayerHandsContainer;
class FirstLookBombController;
class FirstLookFighterAIColliders;
class FirstLookPlayerAppearance;
class PlayerTrajectoryRenderersCtrl;

// The local fighter in first person: two arms and what they hold. A component on the root of the template
// "FirstLookFighter".
class FirstLookBattlePlayer : public BaseLocalBattlePlayer {
 public:
  void Init(ActorId actorNr, const battle::PlayerDataDataContract& playerData,
            const battle::ShotAssistConfigDataContract& sadc, IBattle& battle) override;
  void Kill(bool endGame, const engine::Vec3& shotImpulse, PlayerHitZone hz, battle::KillerType kt) override;
  void KillSpawnDummyNextFrame(bool endGame, const engine::Vec3& shotImpulse, PlayerHitZone hz,
                               battle::KillerType kt) override;
  engine::SceneObject* DeathView() const override { return _deathDummy.Object(); }
  void AddToPool() override;

  void PickBomb(BombInBombGameModeBattleUnitUncontrollable& bomb) override;
  void DropBomb() override {}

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
  std::unique_ptr<FirstLookColdWeaponController> CreateColdWeaponController(IBattle& battle) override;
  std::unique_ptr<BaseImpactController> CreateImpactController() override;
  IControllerProcessor& BombProcessor(bool isPlanting) override;
  void InitPlayerAppearance(const battle::KitDC& kit) override;
  std::string RefreshView() override;
  void RefreshViewManagers() override;

  void ShowSpawn() override;
  void ShowDeath() override;
  void HideBody() override { _deathDummy.Hide(); }
  void ShowMotion(MotionStateType state, bool value) override;

  void LoadBombHands(bool isPlanting);

  engine::Ref<engine::SceneObject> _handsContainer;  // parent of the items in the hands
  engine::Ref<FirstLookBattlePlayerHandsContainer> _grenadesHands;
  engine::Ref<PlayerTrajectoryRenderersCtrl> _trajectoryRenderersCtrl;
  engine::Ref<::FirstLookPlayerAppearance> _appearance;
  engine::Ref<FirstLookBombController> _bombCtrl;
  engine::Ref<FirstLookFighterAIColliders> _aiColliders;
  DeathBody _deathDummy;
};
