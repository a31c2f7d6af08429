#pragma once

#include <string_view>

#include "game/animation/flow/data/AnimationData.h"
#include "game/animation/flow/data/FlowAnimation.h"
#include "game/core/singletons/Singleton.h"
#include "game/core/types/ItemTypes.h"

// Finds what tunes a fighter's animation. Ask when an item is taken, not in each frame.
class AnimationDataManager : public Singleton<AnimationDataManager> {
 public:
  // The item's own, else "Default"; null when that is missing too.
  AnimationData* GetAnimationData(std::string_view systemName, CCItemType itemType) const;
  // The blend trees and turns that all fighters share. Null, with a line in the log, when they are missing.
  CharacterAnimationFlowData* characterData();

 private:
  bool _hasComplained = false;
};

// Events by their numbers, and the assets that go with them.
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
