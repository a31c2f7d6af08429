/*
 * Implements small scene components for volume, a projected shadow, delayed deletion and a
 * progress bar. The volume is polled in each late frame, whereas the shadow reacts to option
 * changes and to being enabled, and is moved in each frame.
 */
#include "game/toolbox/maps/SceneHelpers.h"

#include "engine/audio/AudioSource.h"
#include "game/core/config/OptionsManager.h"

using namespace engine;

ENGINE_DESCRIBE(AudioSourceVC) {
  is.Fields<&AudioSourceVC::_volumePercent, &AudioSourceVC::SoundType>();
}

void AudioSourceVC::OnLateFrame() {
  AudioSource* const source = GetComponent<AudioSource>();
  if (!source) return;
  // The effect volume decides about silence for music sources too.
  const bool isSilent = OptionsManager::SoundIsMute() || OptionsManager::SoundVolumeEffect() <= 0;
  // The exchange yields the previous state, so Pause and Resume are called on a change and not in
  // each frame.
  if (std::exchange(_isPaused, isSilent) != isSilent) isSilent ? source->Pause() : source->Resume();
  if (isSilent) {
    source->volume = 0;
  } else if (SoundType == "effect") {
    // A setting of 0.5 and a _volumePercent of 0.8 give 0.4. A SoundType other than the two names
    // leaves the volume as it is.
    source->volume = OptionsManager::SoundVolumeEffect() * _volumePercent;
  } else if (SoundType == "music") {
    source->volume = OptionsManager::SoundVolumeMusic() * _volumePercent;
  }
}

ENGINE_DESCRIBE(ShadowMover) {
  is.Fields<&ShadowMover::_shadowProjectorPrefab>();
}

void ShadowMover::OnStart() {
  OptionsManager::OnOptionChanged.Add(this, &ShadowMover::OnOptionChanged);
}

void ShadowMover::OnOptionChanged(OptionFieldType field, const OptionValue&) {
  if (field == OptionFieldType::QualityChanged || field == OptionFieldType::EnableEffectChanged) FitToQuality();
}

void ShadowMover::FitToQuality() {
  constexpr int kMinShadowQuality = 2;
  if (OptionsManager::QualityLevelIndex() >= kMinShadowQuality) {
    // The reference is cleared along with the object, so a later switch to quality 0 or 1 finds it
    // empty and clones the prefab again.
    SceneObject::Destroy(std::exchange(_shadowProjector, nullptr).Get());
  } else if (!_shadowProjector && _shadowProjectorPrefab) {
    _shadowProjector = &SceneObject::Clone(*_shadowProjectorPrefab);
  }
}

void ShadowMover::OnFrame() {
  if (_shadowProjector) _shadowProjector->SetPosition(Owner().Position());
}

ENGINE_DESCRIBE(DeleteAfterSeconds) {
  is.Fields<&DeleteAfterSeconds::seconds>();
}

ENGINE_DESCRIBE(TriggerDeleteAfterSeconds) {
  is.Fields<&TriggerDeleteAfterSeconds::seconds>();
  is.Methods<&TriggerDeleteAfterSeconds::Trigger>();
}

ENGINE_DESCRIBE(ProgressBar) {
  is.Fields<&ProgressBar::lifeMeterFill, &ProgressBar::leftTransform, &ProgressBar::rightTransform,
            &ProgressBar::axis>();
}

void ProgressBar::SetValue(float share) {
  if (!Owner().IsActiveSelf()) return;
  // The member pointer lets the same formulas serve whichever axis is chosen. Values other than 0
  // and 1 mean z.
  float Vec3::*const along = axis == 0 ? &Vec3::x : axis == 1 ? &Vec3::y : &Vec3::z;
  Vec3 position = lifeMeterFill->LocalPosition(), scale = lifeMeterFill->LocalScale();
  scale.*along = Clamp01(share);
  // The added half of the missing length keeps one end in place. With a fill one unit long, left
  // at -1 and right at 0, a share of 0.25 gives -0.75 + 0.375 = -0.375, so the fill spans -0.5 to
  // -0.25; a full bar spans -0.5 to 0.5.
  position.*along = Lerp(leftTransform->LocalPosition().*along, rightTransform->LocalPosition().*along, share) +
                    (1 - scale.*along) / 2;
  lifeMeterFill->SetLocalPosition(position);
  lifeMeterFill->SetLocalScale(scale);
}
