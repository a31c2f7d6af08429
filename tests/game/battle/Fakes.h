#pragma once

#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/BaseCombatUnit.h"
#include "game/battle/contracts/IBattlePlayer.h"

// Fighters without behaviour, for tests of code that only looks at fighters. ClientBattleTest.h has real ones.

// `Contract` is IBattlePlayer, or an interface that derives from it.
template <class Contract>
struct IdlePlayer : Contract {
  using Contract::_isDead;
  using Contract::_profile;

  void Spawn(const battle::SpawnDC&, uint8_t, int) override { _isDead = false; }
  void Kill(bool, const engine::Vec3&, PlayerHitZone, battle::KillerType) override { _isDead = true; }
  void InstantKill(battle::KillerType) override { _isDead = true; }
  void Hide() override { _isDead = true; }
  void CustomUpdate() override {}
  void ImpactUpdate(ImpactType, int16_t, int16_t, uint8_t) override {}
  bool IsInvulnerable() const override { return false; }
  void FinishPlayerInvulnerability() override {}
  IWeaponController* WeaponController() const override { return nullptr; }
  IColdWeaponController* ColdWeaponController() const override { return nullptr; }
  ::BoosterController* BoosterController() const override { return nullptr; }
  BattleKillstreaksController* BattleKillstreakCtrl() const override { return nullptr; }
  void ShowLaunchKillstreakTabletAnimation(BaseItemViewController*, KillStreakType, engine::Callback<>) override {}
  void PickKillstreakWeapon(BattleWeapon&) override {}
  bool ShowWeapon(engine::Callback<BattleWeapon&>) override { return false; }
  bool HideWeapon(engine::Callback<BattleWeapon&>) override { return false; }
  bool SwitchWeaponTo(uint8_t, std::optional<int>) override { return false; }
  void HardSwitchWeapon(uint8_t) override {}
  bool InterruptReloading(const battle::WeaponAmmoData*) override { return false; }
  bool OnShot(BattleWeapon&) override { return false; }
  void LaunchBooster() override {}
  engine::AudioSource* Audio() const override { return nullptr; }
  engine::AudioSource* SpeakerAudioSource() const override { return nullptr; }
  void PlayVoiceEvent(VoiceEventType) override {}
};

// A living fighter on the object that it is added to.
struct FakeFighter : BaseThirdLookCombatUnit, IdlePlayer<IBattlePlayer> {
  FakeFighter() { IdlePlayer::_isDead = false; }
  bool isLocal = false, isShielded = false, mayBeAimedAt = true;

  bool IsLocalPlayer() const override { return isLocal; }
  bool IsInvulnerable() const override { return isShielded; }
  ::CombatUnitType CombatUnitType() const override { return ::CombatUnitType::ThirdLookPlayer; }
  bool MustTakePartInAutoAiming() const override { return mayBeAimedAt; }
  bool MustShowCombatUnitInfoPanel() const override { return true; }
  bool MustBeVisibleOnRadar() const override { return true; }
};
