/*
 * Loads animation settings from the resources by paths built from the item's type and name,
 * falling back to more general settings where an item has none of its own.
 */
#include "game/animation/flow/data/AnimationDataManager.h"

#include "engine/base/Log.h"
#include "engine/storage/Resources.h"

using namespace engine;

AnimationData* AnimationDataManager::GetAnimationData(std::string_view systemName, CCItemType itemType,
                                                      std::string_view style) const {
  const char* const folder = itemType == CCItemType::WEAPON       ? "Weapons/"
                             : itemType == CCItemType::GRENADE    ? "Grenades/"
                             : itemType == CCItemType::KILLSTREAK ? "Killstreaks/"
                                                                  : "";
  // The order sets the priority. For a weapon "A" held in style "B", the paths are
  // AnimationData/Weapons/A, then AnimationData/Weapons/B. Types without a folder are looked up
  // directly below AnimationData.
  for (const std::string_view name : {systemName, style}) {
    if (name.empty()) continue;
    if (auto* const data = Resources::Load<AnimationData>(Format("AnimationData/{0}{1}", folder, name))) return data;
  }
  return Resources::Load<AnimationData>("AnimationData/Default");
}

CharacterAnimationFlowData* AnimationDataManager::characterData() {
  constexpr std::string_view kPath = "AnimationFlowData/Character";
  auto* const data = Resources::Load<CharacterAnimationFlowData>(kPath);
  // The flag is set only when loading fails, so the error is logged once per manager, while each
  // call tries to load again.
  if (!data && !std::exchange(_hasLoggedError, true)) Log::Error("[AnimationDataManager] {0} cannot be read", kPath);
  return data;
}

ENGINE_DESCRIBE(DefaultAnimationDataItem) {
  is.Fields<&DefaultAnimationDataItem::eventID, &DefaultAnimationDataItem::actualAssets>();
}
ENGINE_DESCRIBE(DefaultAnimationEventData) {
  is.Fields<&DefaultAnimationEventData::events>();
}
