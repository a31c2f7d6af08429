#pragma once

#include <memory>

#include "game/battle/players/remote/ThirdLookBattlePlayer.h"

namespace engine {
class AudioSource;
class Sound;
}  // namespace engine

// An object on the tutorial's map that the battle treats as a fighter: it has health, and can be targeted and hit, but
// has no items. It must be a root object of the scene, because the visibility checks require that.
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

  // Sets whether shots and aim assistance can hit this enemy.
  void SetHitAndAimActive(bool active);

  BattleKillstreaksController* BattleKillstreakCtrl() const override;  // returns a controller without killstreaks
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

// A target that folds down when it is killed, and stands up when it spawns.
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
  bool Rotate(float toAngle, float speed);  // returns whether it is still moving
  void RotateForcely(float angle);
  void UpdateTremor();

  engine::Ref<engine::SceneObject> _trToRotate;  // rotates around its x axis
  float _killedAngle = 0, _aliveAngle = 0;       // degrees
  float _revivingSpeed = 1, _killingSpeed = 1;
  float _angleDiffToDone = 5;  // degrees; a movement ends at this distance from its final angle
  engine::Ref<engine::Sound> _riseSound, _fallSound;

  TargetState _state = TargetState::Dead;
  float _angle = 0;
  float _tremor = 0, _tremorSpeed = 0;  // degrees of deflection after a hit, and degrees per second
};

// A tank. It has no animation, and only stores whether it is alive.
class TutorialEnemyTank : public TutorialEnemy {
 public:
  static void Describe(engine::ClassBuilder<TutorialEnemyTank>& is);
};
