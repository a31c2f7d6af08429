/*
 * Finds the clip for a sound request in banks that are stored as assets. The footstep bank goes
 * from a ground tag to a list of clips and lets PickClip draw one, while the banks of animation
 * sounds search their entries in order and take the first match through FirstClip. A lookup
 * without a match returns null, which callers must expect. The duplicate checks pass a key to
 * HasDuplicates, which reports through LogDuplicateEntry.
 */
#include "game/assets/audio/SoundBanks.h"

#include "engine/base/Log.h"
#include "engine/base/Math.h"

using namespace engine;

namespace {

Sound* FirstClip(const std::vector<AnimationSound>& entries, const auto& fits) {
  const auto found = std::ranges::find_if(entries, fits);
  return found != entries.end() ? found->audioClip.Get() : nullptr;
}

}  // namespace

void LogDuplicateEntry(const Asset& bank, int animationType) {
  constexpr int kFirstLookReload = 5, kThirdLookReload = 33;
  const std::string animation = animationType == kFirstLookReload ? "<color=#FF4500>FLS</color> Reload"
                                : animationType == kThirdLookReload
                                    ? "<color=green>TLS</color> Reload"
                                    : Format("<color=white>{0}</color> Type Error", animationType);
  Log::Error("Name: <color=white>{0}</color>; Animation: {1}", bank.Name(), animation);
}

Sound* PickClip(const Clips& clips) {
  // An empty list is handled first because it has no valid index. The upper bound has to be
  // exclusive: with three clips the call is Range(0, 3), and the index may be 0, 1 or 2.
  return clips.empty() ? nullptr : clips[Random::Range(0, static_cast<int>(clips.size()))].Get();
}

ENGINE_DESCRIBE(GameSoundsAssetData) {
  is.Fields<&GameSoundsAssetData::clips>();
}
ENGINE_DESCRIBE(VoiceAudioAssetData) {
  is.Fields<&VoiceAudioAssetData::clips>();
}
ENGINE_DESCRIBE(UISoundsAssetData) {
  is.Fields<&UISoundsAssetData::clips, &UISoundsAssetData::widgets>();
}

Sound* FootstepAudioAssetData::GetAudioClip(const std::string& tag, bool leftLeg) const {
  auto ground = grounds.find(tag);
  // The fallback depends on the tag alone. A ground that is listed but has no clips for this leg
  // gives null, not a clip of "Default".
  if (ground == grounds.end()) ground = grounds.find("Default");
  if (ground == grounds.end()) return nullptr;
  return PickClip(leftLeg ? ground->second.LeftClips : ground->second.RightClips);
}

ENGINE_DESCRIBE(FootstepAudioAssetData::SoundBank) {
  is.Fields<&SoundBank::LeftClips, &SoundBank::RightClips>();
}
ENGINE_DESCRIBE(FootstepAudioAssetData) {
  is.Fields<&FootstepAudioAssetData::grounds>();
}

ENGINE_DESCRIBE(AnimationSound) {
  is.Fields<&AnimationSound::AnimationType, &AnimationSound::AnimationBindType, &AnimationSound::EventIdentName,
            &AnimationSound::audioClip>();
}

Sound* AudioAssetData::GetAudioClip(std::string_view eventIdentName) const {
  return FirstClip(soundBanks, [&](const AnimationSound& entry) { return entry.EventIdentName == eventIdentName; });
}

bool AudioAssetData::IsDuplicatesPresent() const {
  // std::tie holds references, so the lambda must take the entry by reference; a by-value
  // parameter would be gone before the keys are compared. Entries with the same name but different
  // animation types are not duplicates here, and GetAudioClip returns the first of them.
  return HasDuplicates(*this, soundBanks,
                       [](const AnimationSound& entry) { return std::tie(entry.AnimationType, entry.EventIdentName); });
}

ENGINE_DESCRIBE(AudioAssetData) {
  is.Fields<&AudioAssetData::soundBanks>();
}

Sound* WeaponAudioAssetData::GetAudioClip(int animationType, int animationBindType,
                                          std::string_view eventIdentName) const {
  // All three values must match; there is no fallback to an entry with another bind type.
  return FirstClip(soundBanks, [&](const AnimationSound& entry) {
    return entry.AnimationType == animationType && entry.AnimationBindType == animationBindType &&
           entry.EventIdentName == eventIdentName;
  });
}

bool WeaponAudioAssetData::IsDuplicatesPresent() const {
  return HasDuplicates(*this, soundBanks, [](const AnimationSound& entry) {
    return std::tie(entry.AnimationType, entry.AnimationBindType, entry.EventIdentName);
  });
}

ENGINE_DESCRIBE(WeaponAudioAssetData) {
  is.Fields<&WeaponAudioAssetData::soundBanks>();
}
ENGINE_DESCRIBE(WeaponPartAudioAssetData) {
  is.Fields<&WeaponPartAudioAssetData::audioClip>();
}
ENGINE_DESCRIBE(GameModeItemAudioAssetData) {
  is.Fields<&GameModeItemAudioAssetData::sounds>();
}
