#pragma once

#include "game/battle/units/grenades/BaseThrowableBU.h"

class FireGrenadeExplosionEffectView;

// The kinds of grenades, as they exist on every client. GrenadeControls.h has the decisions that the owner's client
// makes.

class ExplosiveGBU_Uncontrollable : public BaseThrowableBU {
 public:
  using BaseThrowableBU::BaseThrowableBU;

 protected:
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;
};

// A grenade that scatters bomblets when it explodes.
class ClusterExploGBU_Uncontrollable : public BaseThrowableBU {
 public:
  ClusterExploGBU_Uncontrollable(const battle::BattleUnitDataContract& record, IBattle& battle, Parameters parameters);

 protected:
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;

 private:
  const int _blowCount;
};

// A bomblet of a cluster grenade. The server creates it, and sets the time of its explosion.
class ClusterExploGBUChild_Uncontrollable : public BaseThrowableBU {
 public:
  static constexpr const char* PREFAB_SYSTEM_NAME = "ClusterExplosive_Child";
  ClusterExploGBUChild_Uncontrollable(const battle::BattleUnitDataContract& record, IBattle& battle);

 protected:
  LoadedBattleUnitInfo LoadView() const override;
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;

 private:
  const std::optional<int> _timeToBlow;
};

class FlashbangGBU_Uncontrollable : public BaseThrowableBU {
 public:
  using BaseThrowableBU::BaseThrowableBU;

  void PlayAdditionalInjuryEffectsOnLocalPlayer(IFirstLookBattlePlayer&, const engine::Vec3&, int) override;
  void PlayAdditionalInjuryEffectsOnThirdLookPlayers(IThirdLookBattlePlayer&, IBattlePlayer*, const engine::Vec3&,
                                                     PlayerHitZone, int) override {}

 protected:
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;
};

// A grenade that leaves a cloud or a fire, which lasts until the server ends the unit.
class LingeringGBU : public BaseThrowableBU {
 public:
  using BaseThrowableBU::BaseThrowableBU;

  void PlayAdditionalInjuryEffectsOnLocalPlayer(IFirstLookBattlePlayer&, const engine::Vec3&, int) override;
  void PlayAdditionalInjuryEffectsOnThirdLookPlayers(IThirdLookBattlePlayer& victim, IBattlePlayer* unitOwner,
                                                     const engine::Vec3& hitPoint, PlayerHitZone hz,
                                                     int totalDamage) override;

 protected:
  void OnEffectLaunched(BaseBattleUnitParticleEffect& effect) override;
  void ShowEnd(battle::DestroyReason reason) override;  // the effect fades out
  void ReleaseView(BattleUnitViewBase& view) override;  // if ShowEnd was not called, the effect disappears at once
  engine::Ref<BaseBattleUnitParticleEffect> _effect;
};

class SmokeGBU_Uncontrollable : public LingeringGBU {
 public:
  using LingeringGBU::LingeringGBU;

 protected:
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;
};

class ToxicGBU_Uncontrollable : public LingeringGBU {
 public:
  using LingeringGBU::LingeringGBU;

 protected:
  void ShowEnd(battle::DestroyReason reason) override;
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;
};

class FireGBU_Uncontrollable : public LingeringGBU {
 public:
  using LingeringGBU::LingeringGBU;

 protected:
  // Returns no direction, because each flame aligns itself with the ground.
  engine::Vec3 EffectDirection() const override { return {}; }
  void OnEffectLaunched(BaseBattleUnitParticleEffect& effect) override;
  void ShowEnd(battle::DestroyReason reason) override;
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;
};

// A mine, which jumps up and explodes when the server allows it.
class MineGBU_Uncontrollable : public BaseThrowableBU, public IActivableBattleUnit {
 public:
  static constexpr float JUMP_HEIGHT = 1.7f;
  using BaseThrowableBU::BaseThrowableBU;

  void CustomUpdateView() override;
  void Activate(bool success) override;
  bool HasJumped() const { return _hasJumped; }

 protected:
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;

 private:
  bool _isJumpAnimationActive = false, _hasJumped = false;
  engine::Vec3 _jumpStartPos, _jumpTargetPos;
  // Above 1 if a low ceiling shortens the jump, so that its speed stays the same.
  float _additionalJumpSpeedMultiplier = 1;
  float _jumpLerpProgress = 0;
};

class RemoteExploGBU_Uncontrollable : public BaseThrowableBU {
 public:
  using BaseThrowableBU::BaseThrowableBU;
  void OnMovementHasBeenFinished() override;

 protected:
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;
};
