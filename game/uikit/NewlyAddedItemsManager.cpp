/*
 * Keeps one list of uninspected items per item type, filled by the CCItem::OnNewItemAdded event
 * and reduced by OnNewItemInspected. The lists hold Refs that become null when an item is
 * destroyed, so adding and inspecting remove such entries, and counting skips them.
 */
#include "game/uikit/NewlyAddedItemsManager.h"

namespace NewlyAddedItemsManager {

namespace {

std::map<CCItemType, Items> newlyAddedCountForType;

// Subscribes during static initialisation. It must stay below the map, which has to be constructed
// before a handler can use it.
[[maybe_unused]] const bool isHooked = (CCItem::OnNewItemAdded.Add(&OnNewItemAdded), true);

}  // namespace

void OnNewItemAdded(CCItem& addedItem) {
  Items& items = newlyAddedCountForType[addedItem.ItemType()];
  // Items are destroyed when the catalogue is reloaded.
  std::erase_if(items, [](const engine::Ref<CCItem>& item) { return !item; });
  if (std::ranges::find(items, &addedItem) == items.end()) items.emplace_back(&addedItem);
  addedItem.ChangeNewAddedStatus(true);
}

void OnNewItemInspected(CCItem& inspectedItem) {
  std::erase_if(newlyAddedCountForType[inspectedItem.ItemType()],
                [&](const engine::Ref<CCItem>& item) { return !item || item == &inspectedItem; });
  if (inspectedItem.IsNewlyAdded) inspectedItem.ChangeNewAddedStatus(false);
}

void Clean() {
  newlyAddedCountForType.clear();
}

const Items& ItemsOf(CCItemType type) {
  // The first request for a type inserts an empty list, so there is always something to refer to.
  // The reference is valid until Clean.
  return newlyAddedCountForType[type];
}

int GetNewItemsCount(std::initializer_list<CCItemType> types) {
  int count = 0;
  for (const CCItemType type : types) count += GetCount(ItemsOf(type), [](const CCItem&) { return true; });
  return count;
}

int GetCount(const Items& list, const std::function<bool(const CCItem&)>& isSuitableFunc) {
  return static_cast<int>(std::ranges::count_if(list, [&](const auto& item) { return item && isSuitableFunc(*item); }));
}

}  // namespace NewlyAddedItemsManager
