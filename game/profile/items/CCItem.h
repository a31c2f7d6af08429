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

// This folder has a class for each type of item, and for upgrades, chests, and the countdowns of rented items.

class BankSetPack;
class Blueprint;
struct JSON_BaseItem;

// Base class of everything in the catalogue that a player can own. The catalogue owns the only instances; inventory,
// kits and windows refer to them and change their state directly.
class CCItem : public engine::Object {
 public:
  CCItem() = default;
  // Throws a JsonError if the impact values cannot be parsed.
  explicit CCItem(const JSON_BaseItem& json);

  // --- Identity
  virtual CCItemType ItemType() const { return CCItemType::NONE; }
  virtual std::string ResourceMenuModelPath() const { return {}; }  // empty: there is no model for the menu
  virtual std::string ToString() const;

  int ItemID = 0;          // unique within the item type
  std::string SystemName;  // key of the item's texts, images and model
  int Order = 9999;        // sort position
  ItemRarityType RarityType = ItemRarityType::Common;
  ::AdditionalValues AdditionalValues;
  std::string Name, Desc, SubTypeDesc;  // localisation terms

  // --- Images, loaded on first use. IcoBig returns the small image if the item has no big one.
  ::Ico& Ico();
  ::Ico& IcoBig();
  void UnloadAsset();
  std::string IcoFileName, IcoBigFileName;

  // --- The offer in the shop
  bool IsLocked() const;  // whether the player's level is too low
  bool IsContainedInAnyBankSet() const { return static_cast<bool>(BankSetRel); }
  void SetEnabled() { IsEnabled = true; }

  std::optional<::ShopCost> ShopCost;
  std::optional<::ShopCost> PrevShopCost;  // the old price, shown crossed out
  int16_t Discount = 0;
  bool IsHit = false;
  uint32_t NeedLvl = 0;
  ItemStateType State = ItemStateType::Disable;
  bool IsEnabled = false;               // whether the player can see the item
  engine::Ref<Blueprint> BlueprintRel;  // the blueprint of this item
  engine::Ref<BankSetPack> BankSetRel;  // the bank set that contains the item

  // --- Equipping the item. These functions throw std::logic_error for item types that cannot be equipped in this way.
  virtual bool IsUsedByLocalUser() const;
  // With `delayedRequest`, the server is notified a moment later, together with further changes.
  virtual void EquipToLocalUser(bool delayedRequest);
  virtual void ChangeNewAddedStatus(bool status) { IsNewlyAdded = status; }

  bool IsBuyed = false;  // whether the player owns the item; for consumables, whether at least one is left
  bool IsNewlyAdded = false;
  // Raised for an item to which the menu should draw the player's attention.
  static inline engine::Event<CCItem&> OnNewItemAdded;

 protected:
  // Sets Name, Desc and SubTypeDesc to `stem` plus "_name", "_desc" and "_subType".
  void SetLocalization(const std::string& stem);
  // Sets IcoFileName to `name`, and IcoBigFileName to `name` plus "_big".
  void SetIcons(const std::string& name);

 private:
  std::unique_ptr<::Ico> _ico, _icoBig;
};

// The catalogue's items of one type. The list owns them.
template <class T>
using ItemList = std::vector<std::unique_ptr<T>>;

// Returns the first item with this id from a list of owning pointers or references, or null.
template <class List>
auto FindItem(const List& items, int id) -> decltype(&*items.front()) {
  for (const auto& item : items) {
    if (item && item->ItemID == id) return &*item;
  }
  return nullptr;
}
