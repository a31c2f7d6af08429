/*
 * Picks an animation collection by podium place and weapon type, and gives its first clip to the
 * animation player. The immediate and the asynchronous route differ only in how they load the
 * collection. Both end in Apply, which also chooses the fallback.
 */
#include "game/battle/players/menu/MvpDisplayAnimationManager.h"

#include "engine/base/Format.h"
#include "game/animation/flow/poses/AnimationPlayer.h"
#include "game/animation/weapon/WeaponAnimationSettings.h"
#include "game/assets/AssetManager.h"

using namespace engine;

namespace {

MvpDisplayPosition PositionAt(int index) {
  // The enum starts at 1, hence the shift. Rank 0 gives FirstPlace, and rank 5 is limited to 2 and
  // gives ThirdPlace.
  return static_cast<MvpDisplayPosition>(Clamp(index, 0, 2) + 1);
}

std::string CollectionPath(MvpDisplayPosition position, const auto& name) {
  return Format("Mvp/{0}/{1}", position, name);
}

const IAssetLoader& Collections() {
  return *AssetManager::Instance().GetLoader(AssetGroupType::AnimatorsAssets);
}

}  // namespace

MvpDisplayAnimationManager::MvpDisplayAnimationManager(AnimationPlayer& animationPlayer)
    : _animationPlayer(&animationPlayer) {}

void MvpDisplayAnimationManager::ApplyImmidiate(std::string_view name, WeaponType weaponType, int positionIndex) {
  ApplyImmidiate(name, weaponType, PositionAt(positionIndex));
}

void MvpDisplayAnimationManager::ApplyImmidiate(std::string_view, WeaponType weaponType, MvpDisplayPosition position) {
  Apply(Collections().Load<AnimationCollectionAsset>(CollectionPath(position, weaponType)), position);
}

void MvpDisplayAnimationManager::ApplyAsync(std::string_view name, WeaponType weaponType, int positionIndex) {
  ApplyAsync(name, weaponType, PositionAt(positionIndex));
}

void MvpDisplayAnimationManager::ApplyAsync(std::string_view, WeaponType weaponType, MvpDisplayPosition position) {
  // The first `this` ties the callback to the lifetime of this object, which the pointer captured
  // by the lambda cannot do.
  Collections().LoadAsync<AnimationCollectionAsset>(
      CollectionPath(position, weaponType),
      {this, [this, position](AnimationCollectionAsset* own) { Apply(own, position); }});
}

void MvpDisplayAnimationManager::Apply(const AnimationCollectionAsset* own, MvpDisplayPosition position) const {
  // The fallback is loaded synchronously, even at the end of an asynchronous request.
  const AnimationCollectionAsset* const collection =
      own && own->Count() > 0 ? own : Collections().Load<AnimationCollectionAsset>(CollectionPath(position, "Default"));
  // If the fallback has no clip either, the current animation continues.
  if (_animationPlayer && collection && collection->Count() > 0) _animationPlayer->SetAnimationClip((*collection)[0]);
}
