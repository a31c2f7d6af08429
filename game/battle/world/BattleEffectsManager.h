#pragma once

#include <memory>
#include <optional>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "game/core/types/WeaponType.h"

// This folder is the space in which a battle takes place: the smoothing of what the server tells of it, the effects
// that are seen in it, and the ways through it.

class BattleUnitsEffectManager;
class DecalManager;
class IBattlePlayer;
class IFirstLookBattlePlayer;
class IThirdLookBattlePlayer;
class TracerManager;
class WeaponsImpactEffectManager;
struct DamageSoundInfo;
struct Shot;
enum class PlayerHitZone : uint8_t;
namespace battle {
struct ShotTarget;
}
namespace engine {
class AudioSource;
class SceneObject;
}  // namespace engine

// What is seen and heard of shots, hits and blasts. There is one for each battle; it shows nothing before Init. All its
// objects come from pools.
class BattleEffectsManager : public engine::Object {
 public:
  static BattleEffectsManager& Instance();
  static bool HasInstance() { return _instance != nullptr; }
  ~BattleEffectsManager() override;

  void Init(IFirstLookBattlePlayer& localPlayer, engine::Object& gameMode);
  static void Clean();  // the next battle gets a new one
  ::WeaponsImpactEffectManager& WeaponsImpactEffectManager() const { return *_impacts; }
  ::BattleUnitsEffectManager& BattleUnitsEffectManager() const { return *_unitsEffects; }  // after Init

  // --- Shots. `shotPoint` is the ShotTarget of the weapon's view; without one a tracer begins at the shooter.
  void FirstLookShotEffect(const Shot& shot, const IBattlePlayer& player, WeaponType weaponType,
                           const engine::SceneObject* shotPoint);
  // The shooter's body shows the shot, too.
  void ThirdLookShotEffect(const Shot& shot, IThirdLookBattlePlayer& player, WeaponType weaponType,
                           const engine::SceneObject* shotPoint);
  // Where it ends on a wall or a unit it strikes a spark; the player's own leaves a hole in the wall.
  struct TracerRoute {
    engine::Vec3 from, to, normal;
    const battle::ShotTarget* target = nullptr;
  };
  void FirstLookTracerEffect(WeaponType weaponType, const TracerRoute& route);
  void ThirdLookTracerEffect(WeaponType weaponType, const TracerRoute& route);
  // The gun of a turret, a copter or a pursuer. A shot that met no surface shows none.
  void BattleUnitGunTracerEffect(const engine::Vec3& shotOrigin, const engine::Vec3& hitPoint,
                                 const std::optional<engine::Vec3>& hitNormal, const battle::ShotTarget* target);
  void ShowMGPlaneShootingSparkEffect(engine::SceneObject& origin);

  // --- Hits, with the victim's voice: on the local player, and on anybody else
  void HitEffect(const engine::Vec3& hitPosition, const DamageSoundInfo& soundInfo, IBattlePlayer& targetPlayer,
                 bool isKnife);
  // The local player's own hit is seen when he fires, a round trip before the server tells of it.
  void OwnHitEffect(const engine::Vec3& hitPosition, PlayerHitZone hitZone, IBattlePlayer& targetPlayer);
  void HitThirdLookEffect(const engine::Vec3& hitPosition, PlayerHitZone hitZone, const DamageSoundInfo& soundInfo,
                          const IBattlePlayer* shooter, IBattlePlayer& targetPlayer, bool playHitSound, bool isKnife);

  // --- Blasts
  void HelicopterExplosionEffect(const engine::Vec3& hitPoint, const engine::Vec3& hitNormal);
  // Whether the local player was near enough to be shaken.
  bool ExplosionCameraEffect(const engine::Vec3& position, float shakePower, int maxDistance);
  void PlayWarningSiren();
  void StopWarningSiren();

  // --- The signs over those whom the local player hurts. The battle's screen draws them.
  void ShowGameplayDamageTextForLocalPlayerHit(const battle::ShotTarget& shotTarget, IThirdLookBattlePlayer& victim);
  void ShowGameplayDamageKill(IBattlePlayer& victim) { OnShowKill(victim); }
  static inline engine::Event<const battle::ShotTarget&, IThirdLookBattlePlayer&> OnShowDamageText;
  static inline engine::Event<IBattlePlayer&> OnShowKill;

 private:
  BattleEffectsManager();
  struct Landing;
  void PlayTracer(WeaponType weaponType, const engine::Vec3& from, const Landing& landing);
  void ShowSpark(const Landing& landing);
  void HitHandle(const engine::Vec3& hitPosition, PlayerHitZone hitZone, IBattlePlayer& targetPlayer);

  static std::unique_ptr<BattleEffectsManager> _instance;
  std::unique_ptr<DecalManager> _decalManager;
  std::unique_ptr<TracerManager> _tracerManager;
  const std::unique_ptr<::WeaponsImpactEffectManager> _impacts;
  std::unique_ptr<::BattleUnitsEffectManager> _unitsEffects;
  engine::Ref<IFirstLookBattlePlayer> _localPlayer;
  engine::Ref<engine::AudioSource> _warningSirenAudioSource;
};
