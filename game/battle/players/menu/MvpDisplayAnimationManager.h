#pragma once

#include <string_view>

#include "engine/base/Enum.h"
#include "engine/base/Object.h"
#include "game/core/types/WeaponType.h"

class AnimationCollectionAsset;
class AnimationPlayer;

ENGINE_ENUM(MvpDisplayPosition, int32_t, FirstPlace = 1, SecondPlace, ThirdPlace);

// Gives a fighter on the podium the clip of his place and of his weapon's type: the first of Animations/Mvp/PLACE/TYPE,
// else of that place's Default. A place's index counts from 0.
class MvpDisplayAnimationManager : public engine::Object {
 public:
  explicit MvpDisplayAnimationManager(AnimationPlayer& animationPlayer);

  void ApplyImmidiate(std::string_view weaponSystemName, WeaponType weaponType, int positionIndex);
  void ApplyImmidiate(std::string_view weaponSystemName, WeaponType weaponType, MvpDisplayPosition position);
  // In a later frame, unless this manager is gone by then.
  void ApplyAsync(std::string_view weaponSystemName, WeaponType weaponType, int positionIndex);
  void ApplyAsync(std::string_view weaponSystemName, WeaponType weaponType, MvpDisplayPosition position);

 private:
  void Apply(const AnimationCollectionAsset* own, MvpDisplayPosition position) const;

  engine::Ref<AnimationPlayer> _animationPlayer;
};
