/*
 * Finds clips by index for AnimationCollectionAsset, and lists for the engine the fields that make
 * up each of the settings types. A field that is missing from its list is unknown to the engine's
 * class description.
 */
#include "game/animation/weapon/WeaponAnimationSettings.h"

#include "engine/animation/ClipSet.h"
#include "engine/base/Log.h"

using namespace engine;

// The index selects a name, and the name selects the clip in the file, so the order of clips
// within the file does not matter.
AnimationClip* AnimationCollectionAsset::operator[](int index) const {
  // The check must come first, because indexing a vector beyond its end is undefined.
  if (index < 0 || index >= Count()) {
    Log::Error("AnimationCollectionOutOfRange: index {0} less zero or more than collection length{1}", index, Count());
    return nullptr;
  }
  const ClipSet* const file = ClipSet::Load(_clips);
  AnimationClip* const clip = file ? file->Find(_clipCollection[index]) : nullptr;
  // Logged only if the file was loaded but lacks the clip.
  if (file && !clip) Log::Error("[AnimationCollectionAsset] {0} has no clip {1}", _clips, _clipCollection[index]);
  return clip;
}

ENGINE_DESCRIBE(AnimationCollectionAsset) {
  is.Fields<&AnimationCollectionAsset::_clips, &AnimationCollectionAsset::_clipCollection>();
}
ENGINE_DESCRIBE(AnimationPoseSettings) {
  using Self = AnimationPoseSettings;
  is.Fields<&Self::MasterStateName, &Self::poseData, &Self::IsAdditive>();
}
ENGINE_DESCRIBE(SpineRotationSettings) {
  using Self = SpineRotationSettings;
  is.Fields<&Self::headRotation, &Self::neckRotation, &Self::ribcageRotation, &Self::spine2Rotation,
            &Self::spine1Rotation>();
}
ENGINE_DESCRIBE(SpineRotationMotionSettings) {
  is.Fields<&SpineRotationMotionSettings::position, &SpineRotationMotionSettings::motionOffset>();
}
ENGINE_DESCRIBE(MoveSettings) {
  is.Fields<&MoveSettings::crouchSpineOffset, &MoveSettings::jumpSpineOffset, &MoveSettings::directedMotions>();
}
ENGINE_DESCRIBE(WeaponAnimationSettings) {
  is.Fields<&WeaponAnimationSettings::posesData, &WeaponAnimationSettings::moveSettings>();
}
