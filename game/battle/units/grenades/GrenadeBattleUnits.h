#pragma once

#include "game/battle/units/grenades/BaseThrowableBU.h"

class FireGrenadeExplosionEffectView;

// The kinds of grenade, as every client sees them. What their owner's client decides is in GrenadeControls.h.

class ExplosiveGBU_Uncontrollable : public BaseThrowableBU {
 public:
  using BaseThrowableBU::BaseThrowableBU;

 protected:
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;
};

// A grenade whose blow throws bomblets.
class ClusterExploGBU_Uncontrollable : public BaseThrowableBU {
 public:
  ClusterExploGBU_Uncontrollable(const battle::BattleUnitDataContract& record, IBattle& battle, Parameters parameters);

 protected:
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;

 private:
  const int _blowCount;
};

// One of them. The server makes it, and names its time.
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

// What leaves something behind, which lasts until the server ends the unit: a cloud or a fire.
class LingeringGBU : public BaseThrowableBU {
 public:
  using BaseThrowableBU::BaseThrowableBU;

  void PlayAdditionalInjuryEffectsOnLocalPlayer(IFirstLookBattlePlayer&, const engine::Vec3&, int) override;
  void PlayAdditionalInjuryEffectsOnThirdLookPlayers(IThirdLookBattlePlayer& victim, IBattlePlayer* unitOwner,
                                                     const engine::Vec3& hitPoint, PlayerHitZone hz,
                                                     int totalDamage) override;

 protected:
  void OnEffectLaunched(BaseBattleUnitParticleEffect& effect) override;
  void ShowEnd(battle::DestroyReason reason) override;  // thins out
  void ReleaseView(BattleUnitViewBase& view) override;  // without an end it vanishes at once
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
  engine::Vec3 EffectDirection() const override { return {}; }  // every patch finds its own ground
  void OnEffectLaunched(BaseBattleUnitParticleEffect& effect) override;
  void ShowEnd(battle::DestroyReason reason) override;
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;
};

// Once the server has let it, it jumps up and blows.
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
  float _additionalJumpSpeedMultiplier = 1;  // a low ceiling shortens the way, and not the pace
  float _jumpLerpProgress = 0;
};

class RemoteExploGBU_Uncontrollable : public BaseThrowableBU {
 public:
  using BaseThrowableBU::BaseThrowableBU;
  void OnMovementHasBeenFinished() override;

 protected:
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;
};
