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

// The streak of a bullet from the muzzle to what it hits.
class BulletTracerEffect : public engine::Component {
 public:
  static constexpr int FRAME_DELAY_COUNT = 0;  // frames at the muzzle after the first

  void Enable() { Owner().SetActive(true); }
  void Disable() { Owner().SetActive(false); }
  // A flight that is not over is forgotten, with its callbacks. onComplete comes when the particles have run out.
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

// What a bullet knocks out of a wall. It looks along the wall's normal; its sound begins when it wakes.
class SparkEffect : public engine::Component {
 public:
  void Enable() { Owner().SetActive(true); }
  void Disable() { Owner().SetActive(false); }
  // onComplete comes when it is neither seen nor heard any more.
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

// The tracers and sparks of a battle, all made at its start. A kind without its own takes the default's.
class TracerManager {
 public:
  static constexpr WeaponType DEFAULT_TRACER_WPN_TYPE = WeaponType::MACHINE_GUN;
  static constexpr WallHitZone DEFAULT_WALL_HIT_ZONE_TYPE = WallHitZone::NONE;

  // So many of each kind.
  TracerManager(int maxTracerCount, int maxSparkCount);

  // The next in turn, even if it is still in use. Null where there is none.
  BulletTracerEffect* TryGetTracerEffect(WeaponType wt);
  SparkEffect* TryGetSparkEffect(WallHitZone whz);
  void ClearPool();

 private:
  std::map<WeaponType, EffectRing<BulletTracerEffect>> _effectsPools;
  std::map<WallHitZone, EffectRing<SparkEffect>> _sparksPools;
};
