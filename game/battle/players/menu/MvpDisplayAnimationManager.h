#pragma once

#include <string_view>

#include "engine/base/Enum.h"
#include "engine/base/Object.h"
#include "game/core/types/WeaponType.h"

class AnimationCollectionAsset;
class AnimationPlayer;

ENGINE_ENUM(MvpDisplayPosition, int32_t, FirstPlace = 1, SecondPlace, ThirdPlace);

// Sets the animation of a fighter on the podium, depending on the fighter's rank and weapon type: the first clip of
// Animations/Mvp/PLACE/TYPE, or else of that place's Default. `positionIndex` is the rank, from 0.
class MvpDisplayAnimationManager : public engine::Object {
 public:
  explicit MvpDisplayAnimationManager(AnimationPlayer& animationPlayer);

  void ApplyImmidiate(std::string_view weaponSystemName, WeaponType weaponType, int positionIndex);
  void ApplyImmidiate(std::string_view weaponSystemName, WeaponType weaponType, MvpDisplayPosition position);
  // Sets the animation in a later frame, unless this object has been destroyed by then.
  void ApplyAsync(std::string_view weaponSystemName, WeaponType weaponType, int positionIndex);
  void ApplyAsync(std::string_view weaponSystemName, WeaponType weaponType, MvpDisplayPosition position);

 private:
  void Apply(const AnimationCollectionAsset* own, MvpDisplayPosition position) const;

  engine::Ref<AnimationPlayer> _animationPlayer;
};
