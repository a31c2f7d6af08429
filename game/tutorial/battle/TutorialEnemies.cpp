#include "game/tutorial/battle/TutorialEnemies.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/units/killstreaks/KillstreakKits.h"
#include "game/net/battle/state/PlayerRecords.h"

using namespace engine;

ENGINE_DESCRIBE(TutorialEnemy) {
  is.Base<ThirdLookBattlePlayer>();
  is.Fields<&TutorialEnemy::_hitAndAim, &TutorialEnemy::_audio, &TutorialEnemy::_hitSound>();
}

ENGINE_DESCRIBE(TutorialEnemyTarget) {
  using Self = TutorialEnemyTarget;
  is.Base<TutorialEnemy>();
  is.Fields<&Self::_trToRotate, &Self::_killedAngle, &Self::_aliveAngle, &Self::_revivingSpeed, &Self::_killingSpeed,
            &Self::_angleDiffToDone, &Self::_riseSound, &Self::_fallSound>();
}

ENGINE_DESCRIBE(TutorialEnemyTank) {
  is.Base<TutorialEnemy>();
}

// --- Common to both types

TutorialEnemy::TutorialEnemy() = default;
TutorialEnemy::~TutorialEnemy() = default;

BattleKillstreaksController* TutorialEnemy::BattleKillstreakCtrl() const {
  return _noKillstreaks.get();
}

void TutorialEnemy::Init(ActorId actorNr, const battle::PlayerDataDataContract& playerData, IBattle& battle) {
  const battle::PlayerInfoDataContract& info = playerData.ActorInfo.value();
  _profile = PlayerProfile::Of(actorNr, playerData);
  ChangeHealth(static_cast<float>(info.Health), true, false);
  ChangeEnergy(static_cast<float>(info.Energy), true, false);
  SetTeam(info.Team);
  _noKillstreaks = std::make_unique<ThirdLookBattleKillstreaksController>(*this, battle, nullptr, nullptr);
  // Use another hit effect, because these objects do not bleed.
  ImpactEffectModification = {"HealthHitJager"};
  const bool wasActive = _hitAndAim->IsActiveSelf();
  SetHitAndAimActive(true);
  CollectAssistTargets();
  SetHitAndAimActive(wasActive);
  _isDead = true;
}

void TutorialEnemy::Spawn(const battle::SpawnDC& spawnData, uint8_t, int) {
  SpawnBody(spawnData.Transform.value().Position(), spawnData.Transform->Rotation(), spawnData.Team.value());
  ChangeHealth(spawnData.Health.value(), true, false);
  ChangeEnergy(spawnData.Energy.value(), true, false);
  IsGetHitBefore = false;
}

void TutorialEnemy::SpawnBody(const Vec3& position, const Vec3& rotation, BattleTeam team) {
  Owner().SetPosition(position);
  Owner().SetLocalEulerAngles(rotation);
  SetTeam(team);
  _isDead = false;
  VisibilityInfo = {};
}

void TutorialEnemy::Kill(bool, const Vec3&, PlayerHitZone, battle::KillerType) {
  _isDead = true;
}

void TutorialEnemy::SetHitAndAimActive(bool active) {
  _hitAndAim->SetActive(active);
}

void TutorialEnemy::PlayVoiceEvent(VoiceEventType eventType) {
  if (eventType != VoiceEventType::Death) Play(_hitSound);
}

void TutorialEnemy::Play(const Ref<Sound>& sound) {
  if (_audio && sound) _audio->PlayOnce(sound.Get());
}

// --- The folding target

void TutorialEnemyTarget::SpawnBody(const Vec3& position, const Vec3& rotation, BattleTeam team) {
  TutorialEnemy::SpawnBody(position, rotation, team);
  ReviveTarget();
}

void TutorialEnemyTarget::Kill(bool endGame, const Vec3& shotImpulse, PlayerHitZone hz, battle::KillerType kt) {
  TutorialEnemy::Kill(endGame, shotImpulse, hz, kt);
  KillTarget();
}

void TutorialEnemyTarget::KillTarget() {
  _state = TargetState::AboutToDead;
  SetHitAndAimActive(false);
  Play(_fallSound);
}

void TutorialEnemyTarget::ReviveTarget() {
  _state = TargetState::AboutToRevive;
  Play(_riseSound);
}

void TutorialEnemyTarget::KillTargetImmidiate() {
  _state = TargetState::Dead;
  SetHitAndAimActive(false);
  RotateForcely(_killedAngle);
}

void TutorialEnemyTarget::ReviveTargetImmidiate() {
  _state = TargetState::Alive;
  SetHitAndAimActive(true);
  RotateForcely(_aliveAngle);
}

void TutorialEnemyTarget::CustomUpdate() {
  switch (_state) {
    case TargetState::AboutToDead:
      if (!Rotate(_killedAngle, _killingSpeed)) _state = TargetState::Dead;
      return;
    case TargetState::AboutToRevive:
      if (Rotate(_aliveAngle, _revivingSpeed)) return;
      _state = TargetState::Alive;
      SetHitAndAimActive(true);
      return;
    case TargetState::Alive:
      return UpdateTremor();
    case TargetState::Dead:
      return;
  }
}

bool TutorialEnemyTarget::Rotate(float toAngle, float speed) {
  float turn = std::remainder(toAngle - _angle, 360.f);
  if (std::abs(turn) <= _angleDiffToDone) return false;
  RotateForcely(_angle + turn * Clamp01(Time::Delta() * speed));
  return true;
}

void TutorialEnemyTarget::RotateForcely(float angle) {
  _angle = angle;
  _tremor = _tremorSpeed = 0;
  _trToRotate->SetLocalEulerAngles({angle, 0, 0});
}

void TutorialEnemyTarget::Flinch(PlayerHitZone, const Vec3&) {
  constexpr float kTremorSpeedPerHit = 190;  // degrees per second
  _tremorSpeed += kTremorSpeedPerHit;
}

// A damped spring: the target swings past its upright position and comes to rest.
void TutorialEnemyTarget::UpdateTremor() {
  constexpr float kStiffness = 900, kDamping = 14;
  if (_tremor == 0 && _tremorSpeed == 0) return;
  const float step = std::min(Time::Delta(), 0.03f);
  _tremorSpeed += (-kStiffness * _tremor - kDamping * _tremorSpeed) * step;
  _tremor += _tremorSpeed * step;
  if (std::abs(_tremor) < 0.05f && std::abs(_tremorSpeed) < 1) _tremor = _tremorSpeed = 0;
  _trToRotate->SetLocalEulerAngles({_angle - _tremor, 0, 0});
}
