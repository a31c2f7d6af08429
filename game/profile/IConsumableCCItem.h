#pragma once

#include "game/profile/CCItem.h"

// An item that is used up, and that the player owns several of.
class IConsumableCCItem : public CCItem {
 public:
  int Count = 0;

  void ChangeCount(int newCount, bool isAdd) {
    Count = isAdd ? Count + newCount : newCount;
    IsBuyed = Count > 0;
  }
};
