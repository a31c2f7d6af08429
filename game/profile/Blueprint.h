#pragma once

#include "engine/base/Event.h"

// The plan of an item. Enough copies of it make the item.
class Blueprint : public engine::Object {
 public:
  int CurrentCount() const { return _currentCount; }  // copies that the player holds
  void SetCurrentCount(int count) {
    _currentCount = count;
    OnCurrentCountUpdatedEvent();
  }
  engine::Event<> OnCurrentCountUpdatedEvent;

 private:
  int _currentCount = 0;
};
