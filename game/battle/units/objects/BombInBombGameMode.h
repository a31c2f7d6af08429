#pragma once

#include "engine/physics/CollisionHandlers.h"
#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/units/core/UnitAbilities.h"
#include "game/net/battle/modes/ModeProtocol.h"

class BombBeepSoundPlayer;
namespace engine {
class AudioSource;
class Collider;
class ParticleSystem;
class Rigidbody;
}  // namespace engine

// The bomb glows while it is on the ground: yellow when dropped, red when planted.
class BombInBombGameModeBattleUnitView : public BattleUnitViewBase, public engine::CollisionHandler {
 public:
  ENGINE_NESTED_ENUM(ThirdLookPlayerBoneToAttachBomb, uint8_t, None, Hands, Spine);

  // Throws it forwards and upwards. With a `strength` of 1 it falls beside its bearer.
  void Drop(const engine::Vec3& origin, const engine::Vec3& direction, float strength = 1);
  void Plant(const engine::Vec3& bombPos, const engine::Quat& bombRot, float willExplodeInSec);
  void Defuse();
  void Explode();
  // Attaches the bomb to the local player and hides it, because he carries it on his back.
  void AttachBombToFirstLookPlayer(engine::SceneObject& parent);
  void AttachBombToThirdLookPlayer(engine::SceneObject& bone, ThirdLookPlayerBoneToAttachBomb which);

  // Offsets from the planter's position and rotation. The client sends the resulting pose to the server.
  const engine::Vec3& PlantingPosOffset() const { return _plantingPosOffset; }
  const engine::Vec3& PlantingRotOffset() const { return _plantingRotOffset; }

  // Call it when the model is loaded. Lets aim assistance target the bomb on the ground. The bomb does not block shots.
  void MakeTargetable();

  bool MustBeVisibleOnRadar() const override { return true; }
  void OnCreate() override;
  void OnCollisionEnter(const engine::Collision& collision) override;
  static void Describe(engine::ClassBuilder<BombInBombGameModeBattleUnitView>& is);

 private:
  void PlayFlair(const engine::Color& color);
  void StopFlair();  // the glow fades out
  void SetPhysicsState(bool active, bool colliderActiveState);
  void AttachTo(engine::SceneObject& parent, const engine::Vec3& position, const engine::Vec3& angles);

  engine::Ref<BombBeepSoundPlayer> _bombBeepPlayer;
  engine::Ref<engine::Rigidbody> _rigidBody;
  engine::Ref<engine::Collider> _collider, _sight;
  engine::Ref<engine::AudioSource> _dropBombAudioSource;
  engine::Vec3 _thirdLookHandsLocalPos{-0.13833f, -0.058918f, -0.033153f};
  engine::Vec3 _thirdLookHandsLocalRot{349.599f, 301.2301f, 258.8645f};
  engine::Vec3 _thirdLookChestLocalPos{-0.015f, -0.167f, -0.02f};
  engine::Vec3 _thirdLookChestLocalRot{12.5f, 89.88f, 178.82f};
  engine::Vec3 _plantingPosOffset, _plantingRotOffset;
  engine::Ref<engine::ParticleSystem> _flair;  // null if it does not glow
  engine::Color _flairDroppedColor = engine::Color::FromBytes(255, 235, 4), _flairPlantedColor{1, 0, 0, 1};
};

// The bomb, with the state that the server reports. It does not check whether a change is valid; the game mode that
// calls it does.
class BombInBombGameModeBattleUnitUncontrollable : public BattleUnitBase, public IBlowableBattleUnit {
 public:
  BombInBombGameModeBattleUnitUncontrollable(const battle::BattleUnitDataContract& record, IBattle* battle);

  battle::BombState CurrentState() const { return _state; }
  IBattlePlayer* Bearer() const { return _bearer.Get(); }  // null while it is not carried
  IBattlePlayer* Planter() const { return _planter.Get(); }
  IBattlePlayer* Defuser() const { return _defuser.Get(); }
  // The last player who began to defuse, even if he was interrupted.
  IBattlePlayer* LastDefuser() const { return _lastDefuser.Get(); }
  // Battle time; set only during these actions.
  std::optional<int> WhenPlantingWillFinish, WhenDefusingWillFinish;

  void Pick(IBattlePlayer& bearer);
  void Drop(const engine::Vec3& origin, const engine::Vec3& direction, float strength);
  void StartPlanting(IBattlePlayer& planter, int whenPlantingWillFinish);
  void InterruptPlanting();
  // `bombRot` in degrees
  void PlantBomb(const engine::Vec3& bombPos, const engine::Vec3& bombRot, float willExplodeInSec);
  void StartDefusing(IBattlePlayer& defuser, int whenDefusingWillFinish);
  void InterruptDefusing();
  void DefuseBomb();
  void Explode(const engine::Vec3& blowPos);

  // Null if it has no view at the moment.
  BombInBombGameModeBattleUnitView* View() const;

  engine::Vec3 CurrentPosition() const override;  // the bearer's position while it is carried
  bool CanVictimTrackThisUnitPosition() const override { return false; }
  void ProcessBlowingData(const engine::Vec3& blowPos, std::optional<int>) override { Explode(blowPos); }
  void PlayAdditionalAffectsEffectsOnLocalPlayer() override;
  void PlayAdditionalInjuryEffectsOnLocalPlayer(IFirstLookBattlePlayer& localPlayer, const engine::Vec3& hitPoint,
                                                int totalDamage) override;
  void PlayAdditionalInjuryEffectsOnThirdLookPlayers(IThirdLookBattlePlayer&, IBattlePlayer*, const engine::Vec3&,
                                                     PlayerHitZone, int) override {}

 protected:
  LoadedBattleUnitInfo LoadView() const override;
  void ReturnModel(engine::SceneObject& model, BattleUnitViewBase& view) override;
  void PrepareView(BattleUnitViewBase& view) override;

 private:
  void SetState(battle::BombState state);

  battle::BombState _state = battle::BombState::None;
  engine::Ref<IBattlePlayer> _bearer, _planter, _defuser, _lastDefuser;
};
