#pragma once

#include <string_view>

#include "game/animation/flow/data/AnimationData.h"
#include "game/animation/flow/data/FlowAnimation.h"
#include "game/core/singletons/Singleton.h"
#include "game/core/types/ItemTypes.h"

// Finds the settings of a fighter's animation. Call it when the fighter changes the item in hand, not in each frame.
class AnimationDataManager : public Singleton<AnimationDataManager> {
 public:
  // Returns the settings for this item. If there are none, returns those for `style`, the way in which the item is
  // held. If those are missing, too, returns the settings "Default", or null.
  AnimationData* GetAnimationData(std::string_view systemName, CCItemType itemType, std::string_view style = {}) const;
  // The blend trees and turns that all fighters share. If they are missing, returns null and logs an error.
  CharacterAnimationFlowData* characterData();

 private:
  bool _hasLoggedError = false;
};

// The assets that belong to the animation event with the id `eventID`.
struct DefaultAnimationDataItem {
  int eventID = 0;
  std::vector<engine::Ref<engine::Asset>> actualAssets;
  static void Describe(engine::ClassBuilder<DefaultAnimationDataItem>& is);
};
class DefaultAnimationEventData : public engine::Asset {
 public:
  std::vector<DefaultAnimationDataItem> events;
  static void Describe(engine::ClassBuilder<DefaultAnimationEventData>& is);
};
