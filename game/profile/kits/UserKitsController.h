#pragma once

#include <map>
#include <memory>

#include "engine/base/Event.h"
#include "game/profile/kits/UserKit.h"

// The player's loadout kits, numbered from 1. One of them is selected.
class UserKitsController {
 public:
  static constexpr int DEFAULT_KIT_SLOT_ID = 1;

  // Null when the player has no kit of this number.
  UserKit* operator[](int slot) const;
  UserKit* SelectedKit() const { return (*this)[_selectedKitSlot]; }
  void SetKit(int slot, std::unique_ptr<UserKit> kit);
  void SelectKit(int slot);
  void Dispose() { _kits.clear(); }
  engine::Event<> OnSelectedUserKitChangedEvent;

 private:
  std::map<int, std::unique_ptr<UserKit>> _kits;
  int _selectedKitSlot = DEFAULT_KIT_SLOT_ID;
};
