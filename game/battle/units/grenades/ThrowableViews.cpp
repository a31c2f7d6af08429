/*
 * Handles what the player sees and hears of thrown objects: trail, wall hits, grenade model, and
 * the beeps of mines and charges. Throw() arms a countdown, CustomUpdate() runs it down and then
 * starts the trail, and OnDisable() cancels both, so that a reused view does not show the trail of
 * its last throw. The mine and the remote charge share this base and add their own sounds.
 */
#include "game/battle/units/grenades/ThrowableViews.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Time.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/scene/Routine.h"
#include "game/battle/views/PersonModelLoader.h"
#include "game/battle/world/motion/NetworkThrowTrajectoryInterpolator.h"
#include "game/core/types/LayersHelper.h"

using namespace engine;

void ThrowableBU_BaseView::Throw() {
  // An empty countdown means that no trail is pending. A second call before the end starts the
  // full delay again.
  if (_trailParticleSystems) _timeLeftToPlayTrailParticles = _delaySecBeforePlayTrailParticles;
}

void ThrowableBU_BaseView::CustomUpdate() {
  // The subtraction runs only while a countdown is pending. With a delay of 0.125 s and frames of
  // 0.05 s it goes 0.075, 0.025, -0.025, so the trail starts on the third call.
  if (!_timeLeftToPlayTrailParticles || (*_timeLeftToPlayTrailParticles -= Time::Delta()) >= 0) return;
  _timeLeftToPlayTrailParticles.reset();
  if (_trailParticleSystems) _trailParticleSystems->Play();
}

void ThrowableBU_BaseView::OnDisable() {
  _timeLeftToPlayTrailParticles.reset();
  if (_trailParticleSystems) _trailParticleSystems->StopAndClear();
}

void ThrowableBU_BaseView::ShowGrenade(const std::string& modelName) {
  // A view that already has a grenade keeps it, whatever `modelName` is now.
  if (_grenadeView || !_grenadeModelContainer) return;
  const LoadedGrenadeInfo loaded =
      PersonModelLoader::LoadGrenade(modelName, _grenadeModelContainer.Get(), LayersHelper::DEFAULT);
  if (loaded.object) loaded.object->SetActive(true);  // models from the pool are inactive
  _grenadeView = loaded.view;
  if (_grenadeView) return _grenadeView->Owner().SetActive(true);
  Log::Error("[ThrowableGBU_BaseView.OnGrenadeModelLoaded] Error! Loaded object is NULL. SystemName {0}", modelName);
}

float ThrowableBU_BaseView::PitchOn(WallHitZone hzt) const {
  switch (hzt) {
    case WallHitZone::WOOD:
      return _hitWoodPitch;
    case WallHitZone::GRASS:
      return _hitGrassPitch;
    case WallHitZone::STONE:
      return _hitStonePitch;
    // Metal and each zone without a case of its own share this pitch.
    default:
      return _hitMetalPitch;
  }
}

void ThrowableBU_BaseView::PlayHitObstacleSound(WallHitZone hzt) {
  if (!_hitObstacleAudioSource || _hitObstacleAudioClips.empty()) return;
  _hitObstacleAudioSource->pitch = PitchOn(hzt);
  _hitObstacleAudioSource->clip = PickClip(_hitObstacleAudioClips);
  _hitObstacleAudioSource->Play();
}

ENGINE_DESCRIBE(ThrowableBU_BaseView) {
  using Self = ThrowableBU_BaseView;
  is.Base<BattleUnitViewBase>();
  is.Fields<&Self::_trailParticleSystems, &Self::_delaySecBeforePlayTrailParticles, &Self::_hitObstacleAudioSource,
            &Self::_hitObstacleAudioClips, &Self::_hitMetalPitch, &Self::_hitStonePitch, &Self::_hitWoodPitch,
            &Self::_hitGrassPitch, &Self::_grenadeModelContainer, &Self::_interpolator>();
}

// --- Mines

void MineGBU_View::PlayJumpSound() {
  if (_beepAudioSource) _beepAudioSource->Play();
  if (_jumpAudioSource) _jumpAudioSource->Play();
}

ENGINE_DESCRIBE(MineGBU_View) {
  using Self = MineGBU_View;
  is.Base<ThrowableBU_BaseView>();
  is.Fields<&Self::JumpCurve, &Self::JumpLerpPower, &Self::_beepAudioSource, &Self::_jumpAudioSource>();
}

// --- Remote charges

void RemoteExploGBU_View::OnEnable() {
  StartRoutine(Beep());
}

void RemoteExploGBU_View::OnDisable() {
  // This override replaces the base method, so the trail is cleared only through this call.
  ThrowableBU_BaseView::OnDisable();
  StopAllRoutines();
}

Routine RemoteExploGBU_View::Beep() {
  while (true) {
    // The wait comes first, so with 3 seconds the beeps come at 3, 6 and 9 seconds after enabling.
    // The loop has no exit of its own: StopAllRoutines() in OnDisable() ends it.
    co_await WaitSeconds(_secRangeToPlayBeep);
    if (_beepAudioSource) _beepAudioSource->Play();
    if (_flairParticleSystem) _flairParticleSystem->Play();
  }
}

ENGINE_DESCRIBE(RemoteExploGBU_View) {
  using Self = RemoteExploGBU_View;
  is.Base<ThrowableBU_BaseView>();
  is.Fields<&Self::_flairParticleSystem, &Self::_beepAudioSource, &Self::_secRangeToPlayBeep>();
}
