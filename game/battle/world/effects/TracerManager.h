#pragma once

#include <map>

#include "engine/base/Event.h"
#include "game/assets/effects/ParticleSystems.h"
#include "game/battle/world/effects/EffectRing.h"
#include "game/core/types/HitZones.h"
#include "game/core/types/WeaponType.h"

namespace engine {
class AudioSource;
}

// The tracer of a bullet, from the muzzle to the point that it hits.
class BulletTracerEffect : public engine::Component {
 public:
  // Additional frames for which the tracer waits at the muzzle; it always waits for one.
  static constexpr int FRAME_DELAY_COUNT = 0;

  void Enable() { Owner().SetActive(true); }
  void Disable() { Owner().SetActive(false); }
  // Cancels a flight in progress, without calling its callbacks. `onComplete` is called when all particles have
  // disappeared.
  void Play(const engine::Vec3& startPos, const engine::Vec3& endPos, engine::Callback<> onRouteComplete,
            engine::Callback<> onComplete);
  void ResetState();

  engine::Event<> OnPlay, OnRouteEnd, OnComplete;

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<BulletTracerEffect>& is);

 private:
  void Fly();

  engine::Ref<engine::ParticleSystem> _pSystem;
  float _movementSpeed = 1;  // metres a second
  engine::Vec3 _startPos, _endPos;
  bool _isPlaying = false, _isEnRoute = false;
  int _curFrameDelayCount = 0;
  float _travelTime = 0, _elapsedTime = 0;
  engine::Callback<> _onRouteComplete, _onComplete;
};

// Sparks and dust where a bullet hits a wall. The object's forward axis is the wall's normal. The sound starts when the
// object is activated.
class SparkEffect : public engine::Component {
 public:
  void Enable() { Owner().SetActive(true); }
  void Disable() { Owner().SetActive(false); }
  // `onComplete` is called when the particles and the sound have ended.
  void Play(engine::Callback<> onComplete);
  void Stop() { StopAndClearAll(_particleSystems); }

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<SparkEffect>& is);

 private:
  ParticleSystems _particleSystems;
  engine::Ref<engine::AudioSource> _audioSource;
  engine::Callback<> _onComplete;
  bool _isPlaying = false;
};

// The tracers and sparks of a battle, all created at its start. A weapon or surface type without its own effect uses
// the default type's.
class TracerManager {
 public:
  static constexpr WeaponType DEFAULT_TRACER_WPN_TYPE = WeaponType::MACHINE_GUN;
  static constexpr WallHitZone DEFAULT_WALL_HIT_ZONE_TYPE = WallHitZone::NONE;

  // `maxTracerCount` is the number for each type of weapon, `maxSparkCount` that for each type of surface.
  TracerManager(int maxTracerCount, int maxSparkCount);

  // Returns the next effect in turn, even if it is still in use. Null if there is none.
  BulletTracerEffect* TryGetTracerEffect(WeaponType wt);
  SparkEffect* TryGetSparkEffect(WallHitZone whz);
  void ClearPool();

 private:
  std::map<WeaponType, EffectRing<BulletTracerEffect>> _effectsPools;
  std::map<WallHitZone, EffectRing<SparkEffect>> _sparksPools;
};
