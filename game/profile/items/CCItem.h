#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/assets/Ico.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/ShopCost.h"
#include "game/profile/items/AdditionalValues.h"

// This folder has a class for each kind of item, with upgrades, chests, and the countdowns of what is rented.

class BankSetPack;
class Blueprint;
struct JSON_BaseItem;

// Base of everything in the catalogue that a player can own. The catalogue holds the only objects; inventory, kits and
// windows refer to them and change their marks in place.
class CCItem : public engine::Object {
 public:
  CCItem() = default;
  // JsonError when its impact values cannot be read.
  explicit CCItem(const JSON_BaseItem& json);

  // --- What it is
  virtual CCItemType ItemType() const { return CCItemType::NONE; }
  virtual std::string ResourceMenuModelPath() const { return {}; }  // empty: the menu has no model of it
  virtual std::string ToString() const;

  int ItemID = 0;          // unique within the kind
  std::string SystemName;  // the key of its texts, pictures and model
  int Order = 9999;        // in lists
  ItemRarityType RarityType = ItemRarityType::Common;
  ::AdditionalValues AdditionalValues;
  std::string Name, Desc, SubTypeDesc;  // terms

  // --- Its pictures, loaded when they are looked at. Without a big one, the small one serves.
  ::Ico& Ico();
  ::Ico& IcoBig();
  void UnloadAsset();
  std::string IcoFileName, IcoBigFileName;

  // --- How it is offered
  bool IsLocked() const;  // by the player's level
  bool IsContainedInAnyBankSet() const { return static_cast<bool>(BankSetRel); }
  void SetEnabled() { IsEnabled = true; }

  std::optional<::ShopCost> ShopCost;
  std::optional<::ShopCost> PrevShopCost;  // shown struck through
  int16_t Discount = 0;
  bool IsHit = false;
  uint32_t NeedLvl = 0;
  ItemStateType State = ItemStateType::Disable;
  bool IsEnabled = false;               // the player may see it
  engine::Ref<Blueprint> BlueprintRel;  // that makes it
  engine::Ref<BankSetPack> BankSetRel;  // that holds it

  // --- What it is to the player. std::logic_error from a kind that is never used or put in use this way.
  virtual bool IsUsedByLocalUser() const;
  // With `delayedRequest` the server hears of it a moment later, together with further changes.
  virtual void EquipToLocalUser(bool delayedRequest);
  virtual void ChangeNewAddedStatus(bool status) { IsNewlyAdded = status; }

  bool IsBuyed = false;  // the player owns it; of what is used up, at least one
  bool IsNewlyAdded = false;
  // An item deserves the player's attention. The menu's register of new items listens, and marks it.
  static inline engine::Event<CCItem&> OnNewItemAdded;

 protected:
  // Name, Desc and SubTypeDesc are this with "_name", "_desc" and "_subType".
  void SetLocalization(const std::string& stem);
  // IcoFileName is this, and IcoBigFileName this with "_big".
  void SetIcons(const std::string& name);

 private:
  std::unique_ptr<::Ico> _ico, _icoBig;
};

// The items of one kind, with their owner.
template <class T>
using ItemList = std::vector<std::unique_ptr<T>>;

// The first of that id in a list of owners or references, or null.
template <class List>
auto FindItem(const List& items, int id) -> decltype(&*items.front()) {
  for (const auto& item : items) {
    if (item && item->ItemID == id) return &*item;
  }
  return nullptr;
}
