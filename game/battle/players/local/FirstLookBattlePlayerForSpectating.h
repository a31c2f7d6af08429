#pragma once

#include <memory>

#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"

class IControlledSpectator;
class MoveControllerForSpectator;

// The local player of a spectator. It has the actor number 0 and the first team, and never spawns or dies. The
// spectator always sees a fighter's third-person body, even when the camera is at that fighter's head.
class FirstLookBattlePlayerForSpectating : public engine::Component, public IFirstLookBattlePlayer {
 public:
  FirstLookBattlePlayerForSpectating();
  ~FirstLookBattlePlayerForSpectating() override;

  // Ignores the actor number and the player data.
  void Init(ActorId, const battle::PlayerDataDataContract&, const battle::ShotAssistConfigDataContract& sadc,
            IBattle& battle) override;
  MoveControllerForSpectator& MoveController() const;  // the battle initialises it when the fighters exist
  IControlledSpectator& ControlledSpectator();
  IControlledFighter& Controlled() override;

  engine::SceneObject& Body() const override { return Owner(); }
  void SetTeam(BattleTeam) override {}
  ISoldierController* SoldierController() const override;
  IShotController* ShotController() const override;
  IWeaponController* WeaponController() const override;
  engine::Camera* Camera() const override { return _camera.Get(); }
  engine::AudioSource* Audio() const override { return _audio.Get(); }
  engine::AudioSource* SpeakerAudioSource() const override { return _speakerAudio.Get(); }
  const PlayerMotionState& MotionState() const override { return _motionState; }

  // --- Not used for spectators
  bool MustTakePartInAutoAiming() const override { return false; }
  void Spawn(const battle::SpawnDC&, uint8_t, int) override {}
  void Kill(bool, const engine::Vec3&, PlayerHitZone, battle::KillerType) override {}
  void KillSpawnDummyNextFrame(bool, const engine::Vec3&, PlayerHitZone, battle::KillerType) override {}
  void InstantKill(battle::KillerType) override {}
  engine::SceneObject* DeathView() const override { return nullptr; }
  void Hide() override {}
  void AddToPool() override {}
  void CustomUpdate() override {}
  void Hit(const battle::ShotTarget&) override {}
  void UpdateHealth(std::optional<float>, std::optional<float>, std::optional<float>, std::optional<float>) override {}
  void ImpactUpdate(ImpactType, int16_t, int16_t, uint8_t) override {}
  bool IsInvulnerable() const override { return false; }
  void FinishPlayerInvulnerability() override {}
  bool SetPlayerMotionState(MotionStateType, bool) override { return false; }
  bool SetInAirLocal(bool) override { return false; }
  IColdWeaponController* ColdWeaponController() const override { return nullptr; }
  ::BoosterController* BoosterController() const override { return nullptr; }
  BattleKillstreaksController* BattleKillstreakCtrl() const override { return nullptr; }
  bool ShowWeapon(engine::Callback<BattleWeapon&>) override { return false; }
  bool HideWeapon(engine::Callback<BattleWeapon&>) override { return false; }
  bool SwitchWeaponTo(uint8_t, std::optional<int>) override { return false; }
  void HardSwitchWeapon(uint8_t) override {}
  void ProcessReloadingData(int, int, int16_t, int16_t) override {}
  bool InterruptReloading(const battle::WeaponAmmoData*) override { return false; }
  bool OnShot(BattleWeapon&) override { return false; }
  void LaunchBooster() override {}
  void ShowLaunchKillstreakTabletAnimation(BaseItemViewController*, KillStreakType, engine::Callback<>) override {}
  void PickKillstreakWeapon(BattleWeapon&) override {}
  void PickWeapon(BattleWeapon&) override {}
  void PlayVoiceEvent(VoiceEventType) override {}

  static void Describe(engine::ClassBuilder<FirstLookBattlePlayerForSpectating>& is);

 private:
  struct Controllers;

  engine::Ref<engine::Camera> _camera;
  engine::Ref<engine::AudioSource> _audio, _speakerAudio;
  std::unique_ptr<Controllers> _controllers;  // created by Init
  const PlayerMotionState _motionState{};
};
