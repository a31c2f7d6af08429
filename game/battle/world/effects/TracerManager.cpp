/*
 * Plays bullet tracers and wall sparks, and hands out ready-made copies of both. TracerManager
 * fills one ring of copies for each weapon type or wall zone whose asset loads, and a caller takes
 * the next copy and starts it with Play. From then on OnFrame drives the effect: a tracer flies to
 * its end point and then waits for its particles, while sparks only wait for particles and sound.
 * Each reports its end through the callback given to Play.
 */
#include "game/battle/world/effects/TracerManager.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/effects/ParticleSystem.h"
#include "game/assets/AssetManager.h"
#include "game/assets/effects/EffectDataAsset.h"

using namespace engine;

// --- Tracers

void BulletTracerEffect::Play(const Vec3& startPos, const Vec3& endPos, Callback<> onRouteComplete,
                              Callback<> onComplete) {
  ResetState();
  _onRouteComplete = std::move(onRouteComplete);
  _onComplete = std::move(onComplete);
  _startPos = startPos;
  _endPos = endPos;
  Owner().SetPositionAndRotation(startPos, Quat::Look(endPos - startPos));
  // At a speed of 100, a path of 50 metres takes 0.5 seconds. A path of zero length gives 0, which
  // Fly treats as already arrived.
  _travelTime = Distance(startPos, endPos) / _movementSpeed;
  _elapsedTime = 0;
  if (_pSystem) _pSystem->Play();
  _curFrameDelayCount = FRAME_DELAY_COUNT;
  _isPlaying = _isEnRoute = true;
  OnPlay();
}

void BulletTracerEffect::ResetState() {
  _isPlaying = false;
  _endPos = {};
  if (_pSystem) _pSystem->StopAndClear();
}

void BulletTracerEffect::OnFrame() {
  if (!_isPlaying) return;
  if (_isEnRoute) return Fly();
  // With a duration of 2 seconds, a play time of 1.95 leaves 0.05, so the tracer ends. Without a
  // particle system it ends in the frame after its arrival.
  if (_pSystem && _pSystem->duration - _pSystem->PlayTime() >= 0.1f) return;
  ResetState();
  OnComplete();
  _onComplete();
}

void BulletTracerEffect::Fly() {
  // The count starts at 0, so the first call only lowers it to -1 and the second call moves the
  // tracer.
  if (_curFrameDelayCount >= 0) {
    --_curFrameDelayCount;
    return;
  }
  _elapsedTime += Time::Delta();
  _isEnRoute = _elapsedTime < _travelTime;
  // A long frame can pass the travel time, so arrival uses the exact end point. This also avoids
  // dividing by a travel time of 0.
  Owner().SetPosition(_isEnRoute ? Lerp(_startPos, _endPos, _elapsedTime / _travelTime) : _endPos);
  if (_isEnRoute) return;
  OnRouteEnd();
  _onRouteComplete();
}

ENGINE_DESCRIBE(BulletTracerEffect) {
  is.Fields<&BulletTracerEffect::_pSystem, &BulletTracerEffect::_movementSpeed>();
}

// --- Sparks

void SparkEffect::Play(Callback<> onComplete) {
  _onComplete = std::move(onComplete);
  PlayAll(_particleSystems);
  _isPlaying = true;
}

void SparkEffect::OnFrame() {
  // A missing audio source counts as silent, so the particles alone decide the end.
  if (!_isPlaying || IsAnyAlive(_particleSystems) || (_audioSource && _audioSource->IsPlaying())) return;
  _onComplete();
  Stop();
  _isPlaying = false;
}

ENGINE_DESCRIBE(SparkEffect) {
  is.Fields<&SparkEffect::_particleSystems, &SparkEffect::_audioSource>();
}

// --- Pools

namespace {

// Uses only the first effect of the asset. If the asset, that effect or its T component is
// missing, the kind gets no ring, and NextOfRing falls back to the default kind.
template <class Kind, class T>
void AddRing(std::map<Kind, EffectRing<T>>& rings, const char* folder, Kind kind, int count) {
  const IAssetLoader& effects = *AssetManager::Instance().GetLoader(AssetGroupType::EffectAssets);
  const auto* const asset = effects.Load<EffectDataAsset>(Format("{0}{1}", folder, kind));
  if (!asset || asset->effects.empty() || !asset->effects.front()) return;
  if (const T* const source = asset->effects.front()->template GetComponent<T>())
    rings[kind].CreatePool(*source, count);
}

template <class Kind, class T>
T* NextOfRing(std::map<Kind, EffectRing<T>>& rings, Kind kind, Kind otherwise) {
  auto found = rings.find(kind);
  if (found == rings.end()) found = rings.find(otherwise);
  return found != rings.end() ? found->second.GetItemFromPool() : nullptr;
}

}  // namespace

TracerManager::TracerManager(int maxTracerCount, int maxSparkCount) {
  // Other weapon types get no ring of their own, so they share the machine gun's tracers.
  for (const WeaponType type : {WeaponType::MACHINE_GUN, WeaponType::SHOT_GUN}) {
    AddRing(_effectsPools, "Tracer/firstlook/", type, maxTracerCount);
  }
  // Relies on the zones being numbered from 0 to PLAST. A zone numbered after PLAST would get no
  // ring and use the default's.
  for (int zone = 0; zone <= static_cast<int>(WallHitZone::PLAST); ++zone) {
    AddRing(_sparksPools, "Sparks/firstlook/", static_cast<WallHitZone>(zone), maxSparkCount);
  }
}

BulletTracerEffect* TracerManager::TryGetTracerEffect(WeaponType wt) {
  return NextOfRing(_effectsPools, wt, DEFAULT_TRACER_WPN_TYPE);
}

SparkEffect* TracerManager::TryGetSparkEffect(WallHitZone whz) {
  return NextOfRing(_sparksPools, whz, DEFAULT_WALL_HIT_ZONE_TYPE);
}

void TracerManager::ClearPool() {
  // The emptied rings stay in the maps, so later lookups still find them instead of turning to the
  // default.
  for (auto& [type, ring] : _effectsPools) ring.ClearPool();
  for (auto& [zone, ring] : _sparksPools) ring.ClearPool();
}
