#pragma once

#include <functional>
#include <vector>

#include "game/profile/items/CCItem.h"

// The new items that the player has not looked at yet, for the badges of the menu. Updated by CCItem::OnNewItemAdded.
namespace NewlyAddedItemsManager {

using Items = std::vector<engine::Ref<CCItem>>;

// Marks the item as new and adds it to the list, unless it is there already.
void OnNewItemAdded(CCItem& addedItem);
void OnNewItemInspected(CCItem& inspectedItem);  // call it when the player has looked at the item
void Clean();                                    // called when the game restarts
const Items& ItemsOf(CCItemType type);
int GetNewItemsCount(std::initializer_list<CCItemType> types);
int GetCount(const Items& list, const std::function<bool(const CCItem&)>& isSuitableFunc);

}  // namespace NewlyAddedItemsManager
