#include "game/profile/items/DurationManager.h"

#include <algorithm>
#include <typeinfo>

#include "engine/base/Errors.h"

using namespace engine;

void DurationManager::Init() {
  StopAllRoutines();
  StartRoutine(TickEverySecond());
}

bool DurationManager::Add(IItemWithDuration* item) {
  if (!item || !item->Duration()) return false;
  item->Duration()->Calc();
  if (item->Duration()->IsFinished()) return false;

  const bool isListed = std::ranges::any_of(_durationList, [&](const Ref<IItemWithDuration>& listed) {
    const IItemWithDuration* other = listed.Get();
    return other && typeid(*other) == typeid(*item) &&
           other->HashForDurationManager() == item->HashForDurationManager();
  });
  if (!isListed) _durationList.emplace_back(item);
  return !isListed;
}

bool DurationManager::Remove(const IItemWithDuration* item) {
  return item && std::erase_if(_durationList, [&](const auto& listed) { return listed.Get() == item; }) > 0;
}

Routine DurationManager::TickEverySecond() {
  while (true) {
    co_await WaitSeconds(1);
    Calc();
  }
}

void DurationManager::Calc() {
  // Removes items whose countdown has been cleared meanwhile.
  std::erase_if(_durationList, [](const Ref<IItemWithDuration>& item) { return !item || !item->Duration(); });
  std::vector<Ref<IItemWithDuration>> ended;
  // Iterates by index, because a handler may add items.
  for (size_t i = 0; i < _durationList.size(); ++i) {
    const Ref<IItemWithDuration> item = _durationList[i];
    if (!item || !item->Duration()) continue;
    item->Duration()->Calc();
    OnTick(*item);
    if (item && item->Duration() && item->Duration()->IsFinished()) ended.push_back(item);
  }
  for (const Ref<IItemWithDuration>& item : ended) {
    Remove(item.Get());  // before the event, because its handler may add the item again
    if (item) OnEnd(*item);
  }
}
