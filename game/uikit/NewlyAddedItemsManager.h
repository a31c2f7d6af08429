#pragma once

#include <functional>
#include <vector>

#include "game/profile/items/CCItem.h"

// The items that the player has not looked at yet, for the menu's badges. It hears of them through
// CCItem::OnNewItemAdded.
namespace NewlyAddedItemsManager {

using Items = std::vector<engine::Ref<CCItem>>;

// Lists it, once, and marks it as new.
void OnNewItemAdded(CCItem& addedItem);
void OnNewItemInspected(CCItem& inspectedItem);  // the player has seen it
void Clean();                                    // at a restart
const Items& ItemsOf(CCItemType type);
int GetNewItemsCount(std::initializer_list<CCItemType> types);
int GetCount(const Items& list, const std::function<bool(const CCItem&)>& isSuitableFunc);

}  // namespace NewlyAddedItemsManager
