#pragma once

#include <memory>

#include "game/battle/players/remote/ThirdLookBattlePlayer.h"

namespace engine {
class AudioSource;
class Sound;
}  // namespace engine

// A thing on the training's map that the battle takes for a fighter: it has health, can be aimed at and hit, and holds
// nothing. It is an object of the scene's top row, as sight asks for.
class TutorialEnemy : public ThirdLookBattlePlayer {
 public:
  TutorialEnemy();
  ~TutorialEnemy() override;

  void Init(ActorId actorNr, const battle::PlayerDataDataContract& playerData, IBattle& battle) override;
  void Spawn(const battle::SpawnDC& spawnData, uint8_t curWpnSlotIndex, int invulnerabilityDurMSec) override;
  void SpawnBody(const engine::Vec3& position, const engine::Vec3& rotation, BattleTeam team) override;
  void Kill(bool endGame, const engine::Vec3& shotImpulse, PlayerHitZone hz, battle::KillerType kt) override;
  void InstantKill(battle::KillerType) override { Hide(); }
  void Hide() override { _isDead = true; }
  void CustomUpdate() override {}

  // Whether shots and aids find it.
  void SetHitAndAimActive(bool active);

  BattleKillstreaksController* BattleKillstreakCtrl() const override;  // always empty
  void SetupCapsuleCollider() override {}
  void FinishPlayerInvulnerability() override {}
  void PlayVoiceEvent(VoiceEventType eventType) override;
  bool MustShowCombatUnitInfoPanel() const override { return false; }
  bool MustBeVisibleOnRadar() const override { return false; }

  static void Describe(engine::ClassBuilder<TutorialEnemy>& is);

 protected:
  void Flinch(PlayerHitZone, const engine::Vec3&) override {}
  void Play(const engine::Ref<engine::Sound>& sound);

 private:
  engine::Ref<engine::SceneObject> _hitAndAim;
  engine::Ref<engine::AudioSource> _audio;
  engine::Ref<engine::Sound> _hitSound;
  std::unique_ptr<BattleKillstreaksController> _noKillstreaks;
};

// Folds down when it is killed, and stands up when it spawns.
class TutorialEnemyTarget : public TutorialEnemy {
 public:
  ENGINE_NESTED_ENUM(TargetState, int32_t, Alive, Dead, AboutToDead, AboutToRevive);
  TargetState CurrentTargetState() const { return _state; }

  void SpawnBody(const engine::Vec3& position, const engine::Vec3& rotation, BattleTeam team) override;
  void Kill(bool endGame, const engine::Vec3& shotImpulse, PlayerHitZone hz, battle::KillerType kt) override;
  void CustomUpdate() override;

  void KillTarget();
  void ReviveTarget();
  void KillTargetImmidiate();
  void ReviveTargetImmidiate();

  void OnCreate() override { KillTargetImmidiate(); }
  static void Describe(engine::ClassBuilder<TutorialEnemyTarget>& is);

 protected:
  void Flinch(PlayerHitZone zone, const engine::Vec3& from) override;

 private:
  bool Rotate(float toAngle, float speed);  // whether it still moves
  void RotateForcely(float angle);
  void Tremble();

  engine::Ref<engine::SceneObject> _trToRotate;  // folds about its x
  float _killedAngle = 0, _aliveAngle = 0;       // degrees
  float _revivingSpeed = 1, _killingSpeed = 1;
  float _angleDiffToDone = 5;  // so near its end a movement is over
  engine::Ref<engine::Sound> _riseSound, _fallSound;

  TargetState _state = TargetState::Dead;
  float _angle = 0;
  float _tremor = 0, _tremorSpeed = 0;  // degrees that a hit has bent it, and degrees a second
};

// A tank only notes whether it lives.
class TutorialEnemyTank : public TutorialEnemy {
 public:
  static void Describe(engine::ClassBuilder<TutorialEnemyTank>& is);
};
