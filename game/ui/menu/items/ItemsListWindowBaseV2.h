#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/ui/menu/items/ShopCCItemViewItemV2.h"

class IUpgradableCCItem;

namespace engine {
class ScrollView;
class UiRect;
}  // namespace engine

// A window with a list of item cards, one of which is selected. Each fill reuses the cards, so a pointer to a card may
// refer to another item afterwards.
class ItemsListWindowBaseV2 : public WindowBaseV2 {
 public:
  using Card = ShopCCItemViewItemV2;
  // ReturnFromRedirect: the player returns from a window in which he could get the selected item. It stays selected.
  enum class SelectionContext { Default, ReturnFromRedirect };
  SelectionContext Context = SelectionContext::Default;

  // Lists those items that are enabled and obtainable, in the order of the catalogue. Returns the card of the last
  // equipped one, or null.
  virtual Card* FillItemsList(const std::vector<CCItem*>& items, engine::Callback<Card&> onItemClickedHandler);
  virtual bool IsItemEquipped(const CCItem& item) const;
  const std::vector<engine::Ref<Card>>& ViewItems() const { return _viewItems; }

  virtual void SelectItem(Card& itemToSelect, bool firstSelection);
  void DeselectItem();
  Card* SelectedItem() const { return _selectedItemBase.Get(); }
  virtual void OnItemClicked(Card& clickedItem);

  // --- Updates after a purchase, an upgrade or a change of equipment
  void UpdateItems();
  void FindItemAndRefill(const CCItem* itemModel, bool select);  // compares pointers, not ids
  Card* FindUpgViewAndRefillIt(const CCItem* sourceItem, CCItem* rewardItem);
  void ReplaceUpgradedItem(Card& upgradedItem, CCItem& newItem, bool select);
  // Replaces each upgraded item in the list with the item of its new level.
  void ReplaceUpgradedItems(const std::vector<IUpgradableCCItem*>& inventoryItems);

  // --- Scrolls a card to the middle of the list, as far as possible
  void ScrollToViewItem(const Card* target);
  void ScrollToSelectedItem();  // in the next frame, after the layout
  // Scrolls an item of any list to the middle. Throws std::invalid_argument if an argument is null.
  static engine::Routine MoveToItemHL(engine::Ref<engine::UiRect> itemsContainer, engine::Ref<engine::UiRect> itemRect,
                                      engine::Ref<engine::ScrollView> scrollRect);

  static void Describe(engine::ClassBuilder<ItemsListWindowBaseV2>& is);

 private:
  void Refill(Card& card, CCItem* item, bool isSelected);

  engine::Ref<engine::UiRect> _scrollViewGrid;
  engine::Ref<engine::ScrollView> _scrollView;
  engine::Ref<Card> _selectedItemBase;
  std::vector<engine::Ref<Card>> _viewItems;
  engine::Callback<Card&> _onItemClickedHandler;
  engine::RoutineHandle _scrolling;
};
