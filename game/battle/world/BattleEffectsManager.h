#pragma once

#include <memory>
#include <optional>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "game/core/types/WeaponType.h"

// This folder has what surrounds the fighters in a battle: interpolation of remote movement, visual effects, and
// navigation.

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

// Shows the effects and plays the sounds of shots, hits and explosions. Each battle has one instance, which shows
// nothing before Init. All its objects come from pools.
class BattleEffectsManager : public engine::Object {
 public:
  static BattleEffectsManager& Instance();
  static bool HasInstance() { return _instance != nullptr; }
  ~BattleEffectsManager() override;

  void Init(IFirstLookBattlePlayer& localPlayer, engine::Object& gameMode);
  static void Clean();  // destroys the instance; the next battle gets a new one
  ::WeaponsImpactEffectManager& WeaponsImpactEffectManager() const { return *_impacts; }
  ::BattleUnitsEffectManager& BattleUnitsEffectManager() const { return *_unitsEffects; }  // valid after Init

  // --- Shots. The tracer starts at `shotPoint`, the muzzle (ShotTarget of the weapon's view), or at the shooter if it
  // is null.
  void FirstLookShotEffect(const Shot& shot, const IBattlePlayer& player, WeaponType weaponType,
                           const engine::SceneObject* shotPoint);
  // Shows another fighter's shot, and plays the shot animation of his body.
  void ThirdLookShotEffect(const Shot& shot, IThirdLookBattlePlayer& player, WeaponType weaponType,
                           const engine::SceneObject* shotPoint);
  // The path of a tracer. If it ends on a wall or a unit, a spark appears there. The local player's own shots also
  // leave a decal on walls.
  struct TracerRoute {
    engine::Vec3 from, to, normal;
    const battle::ShotTarget* target = nullptr;
  };
  void FirstLookTracerEffect(WeaponType weaponType, const TracerRoute& route);
  void ThirdLookTracerEffect(WeaponType weaponType, const TracerRoute& route);
  // Shows the tracer of a turret, copter or pursuer. Without `hitNormal` the shot hit nothing, and has no tracer.
  void BattleUnitGunTracerEffect(const engine::Vec3& shotOrigin, const engine::Vec3& hitPoint,
                                 const std::optional<engine::Vec3>& hitNormal, const battle::ShotTarget* target);
  void ShowMGPlaneShootingSparkEffect(engine::SceneObject& origin);

  // --- Hits, with the victim's voice. HitEffect is for the local player as the victim, HitThirdLookEffect for all
  // others.
  void HitEffect(const engine::Vec3& hitPosition, const DamageSoundInfo& soundInfo, IBattlePlayer& targetPlayer,
                 bool isKnife);
  // Shows a hit by the local player as soon as the shot is fired, without waiting for the server.
  void OwnHitEffect(const engine::Vec3& hitPosition, PlayerHitZone hitZone, IBattlePlayer& targetPlayer);
  void HitThirdLookEffect(const engine::Vec3& hitPosition, PlayerHitZone hitZone, const DamageSoundInfo& soundInfo,
                          const IBattlePlayer* shooter, IBattlePlayer& targetPlayer, bool playHitSound, bool isKnife);

  // --- Explosions
  void HelicopterExplosionEffect(const engine::Vec3& hitPoint, const engine::Vec3& hitNormal);
  // Returns whether the local player was near enough for the camera to shake.
  bool ExplosionCameraEffect(const engine::Vec3& position, float shakePower, int maxDistance);
  void PlayWarningSiren();
  void StopWarningSiren();

  // --- The local player's hits and kills. The battle's UI subscribes to the hits and draws the damage as numbers.
  void ShowGameplayDamageTextForLocalPlayerHit(const battle::ShotTarget& shotTarget, IThirdLookBattlePlayer& victim);
  void ShowGameplayDamageKill(IBattlePlayer& victim) { OnShowKill(victim); }
  static inline engine::Event<const battle::ShotTarget&, IThirdLookBattlePlayer&> OnShowDamageText;
  static inline engine::Event<IBattlePlayer&> OnShowKill;

 private:
  BattleEffectsManager();
  struct TracerEnd;
  void PlayTracer(WeaponType weaponType, const engine::Vec3& from, const TracerEnd& tracerEnd);
  void ShowSpark(const TracerEnd& tracerEnd);
  void HitHandle(const engine::Vec3& hitPosition, PlayerHitZone hitZone, IBattlePlayer& targetPlayer);

  static std::unique_ptr<BattleEffectsManager> _instance;
  std::unique_ptr<DecalManager> _decalManager;
  std::unique_ptr<TracerManager> _tracerManager;
  const std::unique_ptr<::WeaponsImpactEffectManager> _impacts;
  std::unique_ptr<::BattleUnitsEffectManager> _unitsEffects;
  engine::Ref<IFirstLookBattlePlayer> _localPlayer;
  engine::Ref<engine::AudioSource> _warningSirenAudioSource;
};
