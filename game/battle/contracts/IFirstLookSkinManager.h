#pragma once

#include <vector>

class WearSlotsControler;

// Holds items that the local player sees in first person. Each item has its own model of the arms, which must show the
// player's skin.
class IFirstLookSkinManager {
 public:
  // Appends the arms of every item that it currently holds.
  virtual void AddWearSlots(std::vector<WearSlotsControler*>& arms) const = 0;

 protected:
  ~IFirstLookSkinManager() = default;
};
