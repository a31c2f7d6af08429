#pragma once

#include <concepts>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Object.h"
#include "engine/describe/ClassInfo.h"

// The slots of a loadout kit for one type of item, numbered from 1. A slot may have an item's id before the inventory
// has loaded the item.
template <class T>
class BaseSlot : public engine::Object {
 public:
  int SlotsCount() const { return static_cast<int>(_slotsData.size()); }

  // Returns null if the slot is empty. Also logs an error if the slot does not exist.
  T* operator[](int slot) const {
    if (!_slotsData.contains(slot)) {
      engine::Log::Error("[BaseSlot<{0}>.this_get] Have no slot '{1}'!", ItemTypeName(), slot);
    }
    return GetSlotItemModel(slot);
  }
  // Like operator[], but does not log an error.
  T* GetSlotItemModel(int slot) const {
    const auto found = _slotsData.find(slot);
    return found == _slotsData.end() ? nullptr : found->second.ItemModel.Get();
  }

  // Puts the loaded items into the slots that already have their ids.
  virtual void SyncWithInventory(const std::vector<T*>& inventoryListOfItems) {
    for (T* item : inventoryListOfItems) {
      for (auto& [slot, data] : _slotsData) {
        if (data.ItemID != 0 && data.ItemID == item->ItemID) data.ItemModel = item;
      }
    }
  }

  // The id that is sent to the server. 0 if the slot is empty, or if the player does not own the item.
  virtual int GetSlotID(int slot) const {
    const T* item = GetSlotItemModel(slot);
    if (!item) return 0;
    if (item->IsBuyed) return item->ItemID;
    // Items with a Count are consumables. They stay in their slot when none is left, so this is not an error.
    if constexpr (requires { item->Count; }) return 0;
    engine::Log::Error(
        "[BaseSlot<{0}>.GetSlotID(slot={1})] Error! Item is not buyed, it must not be there! 0 will be returned "
        "instead of item ID! ItemID={2}, ItemType={3}",
        ItemTypeName(), slot, item->ItemID, item->ItemType());
    return 0;
  }

  virtual void Clean() { _slotsData.clear(); }

  std::string ToString() const {
    std::string text = engine::Format("[{0}]", TypeName());
    for (const auto& [slot, data] : _slotsData) {
      text += engine::Format("\nSlot={0}, ItemID={1}, ItemModel={2}", slot, GetSlotID(slot), data.ItemModel.Get());
    }
    return text;
  }

 protected:
  struct SlotData {
    int ItemID = 0;  // 0: empty
    engine::Ref<T> ItemModel;
  };

  void InitSlotsDict(int slotsCount) {
    for (int slot = 1; slot <= slotsCount; ++slot) _slotsData[slot] = {};
  }

  // Puts the item into the slot, or clears the slot if `itemModel` is null. Returns false without changing
  // `haveChanges` if the slot does not exist.
  bool Set(int slot, T* itemModel, bool& haveChanges) {
    const auto found = _slotsData.find(slot);
    if (found == _slotsData.end()) return false;
    const int itemID = itemModel ? itemModel->ItemID : 0;
    haveChanges = found->second.ItemID != itemID;
    found->second = {itemID, itemModel};
    return true;
  }

  std::map<int, SlotData> _slotsData;

 private:
  static const std::string& ItemTypeName() { return engine::ClassOf<T>().Name(); }
};
