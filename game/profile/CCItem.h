#pragma once

#include <memory>
#include <string>

#include "engine/base/Object.h"
#include "game/assets/Ico.h"
#include "game/core/types/ItemTypes.h"

// Base of everything in the catalogue that a player can own. The shop catalogue holds the only objects; inventory,
// kits and windows refer to them and change their marks in place.
class CCItem : public engine::Object {
 public:
  virtual CCItemType ItemType() const { return CCItemType::NONE; }
  virtual std::string ToString() const;

  // The pictures, loaded when they are looked at. Without a big one, the small one serves.
  ::Ico& Ico();
  ::Ico& IcoBig();

  int ItemID = 0;  // unique within the kind
  std::string SystemName;
  bool IsBuyed = false;  // the player owns it; of what is used up, at least one
  ItemRarityType RarityType = ItemRarityType::Common;
  std::string IcoFileName, IcoBigFileName;

 private:
  std::unique_ptr<::Ico> _ico, _icoBig;
};
