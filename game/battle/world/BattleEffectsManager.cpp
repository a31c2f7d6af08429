/*
 * Shows and sounds the results of shots, hits and explosions through one shared instance. Init
 * creates the pools for decals, tracers and sparks, and before it PlayTracer does nothing. A shot
 * enters through a first-look or third-look method, becomes a TracerRoute and ends in PlayTracer,
 * where TracerEnd decides about spark, decal and volume. Hits on players go through HitHandle,
 * which attaches an impact effect to the victim, while its callers choose the voice. Clean
 * destroys the instance, so Init has to run again on the next one.
 */
#include "game/battle/world/BattleEffectsManager.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "game/assets/AssetManager.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/assets/effects/WeaponsImpactEffectManager.h"
#include "game/battle/contracts/DamageSoundInfo.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/contracts/IThirdLookBattlePlayer.h"
#include "game/battle/contracts/Shot.h"
#include "game/battle/world/effects/BattleUnitsEffectManager.h"
#include "game/battle/world/effects/DecalManager.h"
#include "game/battle/world/effects/TracerManager.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/config/SoundOptionListener.h"
#include "game/core/types/LayersHelper.h"
#include "game/core/utils/Utils.h"

using namespace engine;

namespace {

// The volume of the spark of one pellet. The sparks of eight pellets sound at the same time. At full volume, the sound
// would be distorted.
constexpr float kPelletLoudness = 0.15f;

// Whether a shot of this weapon type has exactly one tracer.
bool ShootsOneTracer(WeaponType type) {
  using enum WeaponType;
  // Close combat weapons belong here although they draw no tracer: FirstLookShotEffect then sends
  // them to PlayTracer, which shows their spark and decal and returns before the tracer.
  return WeaponTypeHelper::IsCloseCombatWeapon(type) || type == HAND_GUN || type == MACHINE_GUN ||
         type == GATLING_GUN || type == SNIPER_RIFLE || type == SUB_MACHINE_GUN || type == HAND_GUN_SHIELD;
}

// Whether this type of weapon sprays a stream, such as a flame. The stream is part of the shooter's animation, so there
// is no tracer.
bool ShootsStream(WeaponType type) {
  return type == WeaponType::FLAMER || type == WeaponType::SNOW_GUN || type == WeaponType::ACID_THROWER;
}

// Without a shot point, the tracer starts at the shooter's own position.
Vec3 TracerOrigin(const IBattlePlayer& shooter, const SceneObject* shotPoint) {
  return shotPoint ? shotPoint->Position() : shooter.WorldPosition();
}

}  // namespace

// The end point of a tracer, and which effects appear there.
struct BattleEffectsManager::TracerEnd {
  // Copies what it needs from the route, so the target has to live only during the call. A route
  // without a target gets the type NONE, for which PlayTracer shows no spark or decal.
  TracerEnd(const TracerRoute& route, WeaponType weapon, bool isFirstLook)
      : point(route.to),
        normal(route.normal),
        zone(route.target ? route.target->WallHitZone : WallHitZone::NONE),
        type(route.target ? route.target->TargetType : ShotTargetType::NONE),
        leavesDecal(isFirstLook && type == ShotTargetType::WALLS),
        loudness(weapon == WeaponType::SHOT_GUN ? kPelletLoudness : 1) {}

  Vec3 point, normal;
  WallHitZone zone;
  // Must stay declared before leavesDecal, whose initializer reads it. Members are initialized in
  // the order of their declaration.
  ShotTargetType type;
  bool leavesDecal;
  float loudness;  // volume of the spark
};

// --- Life cycle

std::unique_ptr<BattleEffectsManager> BattleEffectsManager::_instance;

// The impact manager exists from the start, so the hit methods can use it without a null check.
// The other managers are null until Init.
BattleEffectsManager::BattleEffectsManager() : _impacts(std::make_unique<::WeaponsImpactEffectManager>()) {}
BattleEffectsManager::~BattleEffectsManager() = default;

// Creates the instance on first use, also after Clean. Such a new instance has no tracers, decals
// or local player until Init is called.
BattleEffectsManager& BattleEffectsManager::Instance() {
  if (!_instance) _instance.reset(new BattleEffectsManager);
  return *_instance;
}

// Keeps the address of the local player for ExplosionCameraEffect, so the player must stay alive
// as long as explosions are reported to this instance.
void BattleEffectsManager::Init(IFirstLookBattlePlayer& localPlayer, Object& gameMode) {
  constexpr int kMaxDecals = 10, kMaxTracers = 32, kMaxSparks = 32;
  _decalManager = std::make_unique<DecalManager>(kMaxDecals);
  _tracerManager = std::make_unique<TracerManager>(kMaxTracers, kMaxSparks);
  const IAssetLoader& loader = *AssetManager::Instance().GetLoader(AssetGroupType::EffectAssets);
  if (const auto* impacts = loader.Load<WeaponImpactAssetData>("WeaponsImpactEffectAsset"))
    _impacts->CreatePool(*impacts);
  _unitsEffects = std::make_unique<::BattleUnitsEffectManager>(gameMode);
  _localPlayer = &localPlayer;

  const SceneObject* const siren = Scenes::FindByTag("WarningSirenAudioSource");
  // A map without a siren is accepted silently. Only a siren object that lacks its AudioSource is
  // logged as an error here.
  if (!siren) return;
  _warningSirenAudioSource = siren->GetComponent<AudioSource>();
  if (!_warningSirenAudioSource) Log::Error("[BattleEffectsManager.Init] Can't find warning siren audio source!");
}

void BattleEffectsManager::Clean() {
  // Taking the instance out first makes `_instance` null while the pools are cleared. The object
  // itself is destroyed on return. The null checks below cover an instance that never went through
  // Init.
  const std::unique_ptr<BattleEffectsManager> effects = std::move(_instance);
  if (!effects) return;
  if (effects->_decalManager) effects->_decalManager->ClearDecals();
  if (effects->_tracerManager) effects->_tracerManager->ClearPool();
  effects->_impacts->ClearPool();
  if (effects->_unitsEffects) effects->_unitsEffects->ClearPool();
}

// --- Shots

void BattleEffectsManager::FirstLookShotEffect(const Shot& shot, const IBattlePlayer& player, WeaponType weaponType,
                                               const SceneObject* shotPoint) {
  // The option also turns off the shooter's sparks and decals, because PlayTracer creates them.
  if (!OptionsManager::FirstLookShotEffect()) return;
  const Vec3 origin = TracerOrigin(player, shotPoint);
  if (ShootsOneTracer(weaponType)) {
    FirstLookTracerEffect(weaponType, {origin, shot.HitPoint, shot.Rotation, shot.GetFirstTarget()});
  } else if (weaponType == WeaponType::SHOT_GUN) {
    // Each pellet has its own normal, because in a corner the pellets hit walls that face in different directions.
    for (size_t i = 0; i < shot.Targets.size(); ++i) {
      const ShotTarget& pellet = shot.Targets[i];
      // If the shot has fewer normals than targets, the remaining pellets use the shot's common
      // normal, which is held in Rotation.
      const Vec3& normal = i < shot.Normals.size() ? shot.Normals[i] : shot.Rotation;
      FirstLookTracerEffect(weaponType, {origin, pellet.HitPoint, normal, &pellet});
    }
  }
}

void BattleEffectsManager::ThirdLookShotEffect(const Shot& shot, IThirdLookBattlePlayer& player, WeaponType weaponType,
                                               const SceneObject* shotPoint) {
  const bool isShotgun = weaponType == WeaponType::SHOT_GUN;
  // Other weapon types get neither a tracer nor an animation.
  if (!ShootsOneTracer(weaponType) && !isShotgun && !ShootsStream(weaponType)) return;
  // Close combat weapons and streams skip the tracer part and so also its sparks. They only play
  // the animation.
  const bool hasTracer = !WeaponTypeHelper::IsCloseCombatWeapon(weaponType) && !ShootsStream(weaponType);
  if (hasTracer && OptionsManager::ThirdLookShotEffect()) {
    // The server does not send the direction of each pellet, so their end points are random, within a box around the
    // hit.
    constexpr int kShownPellets = 8;
    const Vec3 origin = TracerOrigin(player, shotPoint);
    // The box grows with the distance. For a hit 20 metres away its edge is 2 metres, so a pellet
    // ends at most 1 metre from the hit along each axis. Other weapons have a box of 0 and end
    // exactly at the hit.
    const float box = isShotgun ? Distance(origin, shot.HitPoint) * 0.1f : 0;
    const auto scatter = [] { return Random::Range(-0.5f, 0.5f); };
    for (int i = 0; i < (isShotgun ? kShownPellets : 1); ++i) {
      const Vec3 end = shot.HitPoint + Vec3{scatter(), scatter(), scatter()} * box;
      // All pellets share the first target and one normal, so each has the same kind of spark even
      // where its random end point lies beside the target.
      ThirdLookTracerEffect(weaponType, {origin, end, shot.Rotation, shot.GetFirstTarget()});
    }
  }
  // Outside the option's condition, so the shooter still moves when tracers are switched off.
  player.PlayShotAnimation(weaponType);
}

void BattleEffectsManager::FirstLookTracerEffect(WeaponType weaponType, const TracerRoute& route) {
  PlayTracer(weaponType, route.from, TracerEnd(route, weaponType, true));
}

// Passing false means that shots shown this way leave no decals.
void BattleEffectsManager::ThirdLookTracerEffect(WeaponType weaponType, const TracerRoute& route) {
  PlayTracer(weaponType, route.from, TracerEnd(route, weaponType, false));
}

void BattleEffectsManager::BattleUnitGunTracerEffect(const Vec3& shotOrigin, const Vec3& hitPoint,
                                                     const std::optional<Vec3>& hitNormal, const ShotTarget* target) {
  // Without a normal there is no direction for the spark, and the whole effect is skipped. Unit
  // guns borrow the tracer of the GATLING_GUN type.
  if (hitNormal) ThirdLookTracerEffect(WeaponType::GATLING_GUN, {shotOrigin, hitPoint, *hitNormal, target});
}

void BattleEffectsManager::PlayTracer(WeaponType weaponType, const Vec3& from, const TracerEnd& tracerEnd) {
  // ShowSpark relies on this check. Init creates the decal manager before the tracer manager, so
  // if this one exists, both do.
  if (!_tracerManager) return;
  // The spark does not wait for the tracer, because the shooter must see at once where the shot went.
  if (tracerEnd.type == ShotTargetType::WALLS || tracerEnd.type == ShotTargetType::BATTLE_UNIT) ShowSpark(tracerEnd);
  if (WeaponTypeHelper::IsCloseCombatWeapon(weaponType)) return;  // leaves a mark, but has no tracer
  // At this distance the muzzle may be inside the target, and the tracer would fly back towards the shooter.
  constexpr float kPointBlank = 1.2f;  // metres
  if (Distance(from, tracerEnd.point) < kPointBlank) return;
  BulletTracerEffect* const tracer = _tracerManager->TryGetTracerEffect(weaponType);
  // Getting no tracer costs only the flying bullet, since the spark and decal have already been
  // made.
  if (!tracer) return;
  tracer->Enable();
  tracer->Play(from, tracerEnd.point, {}, {tracer, &BulletTracerEffect::Disable});
}

void BattleEffectsManager::ShowSpark(const TracerEnd& tracerEnd) {
  if (SparkEffect* const spark = _tracerManager->TryGetSparkEffect(tracerEnd.zone)) {
    // Set the position first, because the spark's sound starts when its object is activated.
    spark->Owner().SetPosition(tracerEnd.point);
    spark->Owner().SetRotation(Quat::Look(tracerEnd.normal));
    // The volume, too, must be set before Enable, or the sound would start with the volume of an
    // earlier use.
    if (auto* const sound = spark->GetComponent<SoundOptionListener>()) sound->SetVolumePercent(tracerEnd.loudness);
    spark->Enable();
    spark->Play({spark, &SparkEffect::Disable});
  }
  // Independent of the spark, so a wall still gets its mark when no spark was available.
  if (tracerEnd.leavesDecal) _decalManager->CreateDecal(tracerEnd.point, tracerEnd.zone, tracerEnd.normal, nullptr);
}

void BattleEffectsManager::ShowMGPlaneShootingSparkEffect(SceneObject& origin) {
  auto* const spark =
      dynamic_cast<WeaponsEffectsPool::FollowingWeaponEffect*>(_impacts->GetImpact("MGPlaneGunShaftSpark"));
  // Null if there is no such effect or if it is not of the following kind, because a dynamic_cast
  // of null also gives null.
  if (!spark) return;
  spark->Init(origin);
  Utils::SetLayerRecursively(spark->Owner(), LayersHelper::IGNORE_PHYSICS);
}

// --- Hits

void BattleEffectsManager::HitHandle(const Vec3& hitPosition, PlayerHitZone hitZone, IBattlePlayer& targetPlayer) {
  // Later assignments win: a head hit shows HealthHitHead even on a player whose
  // ImpactEffectModification names another effect.
  std::string_view name = "HealthHit";
  if (targetPlayer.ImpactEffectModification) name = targetPlayer.ImpactEffectModification->PooledEffectName;
  if (hitZone == PlayerHitZone::HEAD) name = "HealthHitHead";
  WeaponsEffectsPool::BasePoolObject* const effect = _impacts->GetImpact(name);
  if (!effect) return;
  // As a child of the body, the effect moves along with the player.
  effect->Owner().SetParent(&targetPlayer.Body());
  effect->Owner().SetPosition(hitPosition);
}

void BattleEffectsManager::HitEffect(const Vec3& hitPosition, const DamageSoundInfo& soundInfo,
                                     IBattlePlayer& targetPlayer, bool isKnife) {
  // Passes BASE whatever was hit, so the head effect does not appear here.
  if (!isKnife) HitHandle(hitPosition, PlayerHitZone::BASE, targetPlayer);
  using enum VoiceEventType;
  // The order sets the priority: a knife hit that is also the first hit plays FirstHit, not
  // KnifeHit.
  targetPlayer.PlayVoiceEvent(soundInfo.isfirstHit            ? FirstHit
                              : soundInfo.isHalfIndicatorMark ? HitHalfHealth
                              : isKnife                       ? KnifeHit
                                                              : Hit);
}

void BattleEffectsManager::OwnHitEffect(const Vec3& hitPosition, PlayerHitZone hitZone, IBattlePlayer& targetPlayer) {
  // Dead or invulnerable players show no impact.
  if (!targetPlayer.IsDead() && !targetPlayer.IsInvulnerable()) HitHandle(hitPosition, hitZone, targetPlayer);
}

void BattleEffectsManager::HitThirdLookEffect(const Vec3& hitPosition, PlayerHitZone hitZone,
                                              const DamageSoundInfo& soundInfo, const IBattlePlayer* shooter,
                                              IBattlePlayer& targetPlayer, bool playHitSound, bool isKnife) {
  // An unknown shooter counts as someone else. The local player's own hits are left out below, as
  // OwnHitEffect can show them.
  const bool isOwn = shooter && shooter->IsLocalPlayer();
  if (!isKnife && !isOwn) HitHandle(hitPosition, hitZone, targetPlayer);
  if (!playHitSound) return;
  const bool isRicochet = isOwn && targetPlayer.ImpactEffectModification;
  using enum VoiceEventType;
  // Here the knife comes before the first hit, unlike in HitEffect, and the half-health mark is
  // not used. A local player's hit on a modified target plays JuggernautHit even with a knife.
  targetPlayer.PlayVoiceEvent(isRicochet ? JuggernautHit : isKnife ? KnifeHit : soundInfo.isfirstHit ? FirstHit : Hit);
}

void BattleEffectsManager::ShowGameplayDamageTextForLocalPlayerHit(const ShotTarget& shotTarget,
                                                                   IThirdLookBattlePlayer& victim) {
  if (OptionsManager::ShowGameplayDamageText()) OnShowDamageText(shotTarget, victim);
}

// --- Explosions

void BattleEffectsManager::HelicopterExplosionEffect(const Vec3& hitPoint, const Vec3& hitNormal) {
  WeaponsEffectsPool::BasePoolObject* const effect = _impacts->GetImpact("RocketExplo");
  if (!effect) return Log::Info("Explo not found!");
  SceneObject& blast = effect->Owner();
  blast.SetPosition(hitPoint);
  // A zero normal gives no direction to look in, so the blast then keeps its rotation.
  if (hitNormal.SqrLength() >= 1e-10f) blast.SetRotation(Quat::Look(hitNormal));
  blast.SetLocalScale(Vec3::One() * 3);
}

// Returns whether the camera was shaken. The strength falls linearly to zero at maxDistance: with
// shakePower 2 and maxDistance 40, an explosion 10 metres away gives 30 * 2 / 40 = 1.5.
bool BattleEffectsManager::ExplosionCameraEffect(const Vec3& position, float shakePower, int maxDistance) {
  if (!_localPlayer) return false;
  const float distance = Distance(_localPlayer->WorldPosition(), position), reach = static_cast<float>(maxDistance);
  // Also protects the division below: with a maxDistance of 0, every distance returns here.
  if (distance >= reach) return false;
  _localPlayer->SoldierController()->ExplosionShake((reach - distance) * shakePower / reach);
  return true;
}

void BattleEffectsManager::PlayWarningSiren() {
  // The source stays null if Init found no siren, so on such a map this call logs an error instead
  // of playing.
  if (_warningSirenAudioSource) return _warningSirenAudioSource->Play();
  Log::Error("[BattleEffectsManager.PlayWarningSiren] Can't find warning siren audio source!");
}

void BattleEffectsManager::StopWarningSiren() {
  if (_warningSirenAudioSource) return _warningSirenAudioSource->Stop();
  Log::Error("[BattleEffectsManager.StopWarningSiren] Can't find warning siren audio source!");
}
