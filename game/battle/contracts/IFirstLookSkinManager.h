#pragma once

#include <vector>

class WearSlotsControler;

// Who holds things that the local player sees in his own hands: each has arms of its own, which wear his skin.
class IFirstLookSkinManager {
 public:
  // Adds the arms of every item that it holds now.
  virtual void AddWearSlots(std::vector<WearSlotsControler*>& arms) const = 0;

 protected:
  ~IFirstLookSkinManager() = default;
};
