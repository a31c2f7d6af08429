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

// A window with a list of item cards, one of which is selected. The cards are used again by every
// fill, so a card that is remembered may show another item by then.
class ItemsListWindowBaseV2 : public WindowBaseV2 {
 public:
  using Card = ShopCCItemViewItemV2;
  // ReturnFromRedirect: the player was sent elsewhere to get the selected item, and wants to find it selected.
  enum class SelectionContext { Default, ReturnFromRedirect };
  SelectionContext Context = SelectionContext::Default;

  // The enabled ones, in the catalogue's order. Returns the card of the last one that is equipped, or null.
  virtual Card* FillItemsList(const std::vector<CCItem*>& items, engine::Callback<Card&> onItemClickedHandler);
  virtual bool IsItemEquipped(const CCItem& item) const;
  const std::vector<engine::Ref<Card>>& ViewItems() const { return _viewItems; }

  virtual void SelectItem(Card& itemToSelect, bool firstSelection);
  void DeselectItem();
  Card* SelectedItem() const { return _selectedItemBase.Get(); }
  virtual void OnItemClicked(Card& clickedItem);

  // --- After a purchase, an upgrade or a change of equipment
  void UpdateItems();
  void FindItemAndRefill(const CCItem* itemModel, bool select);  // the card of this very object
  Card* FindUpgViewAndRefillIt(const CCItem* sourceItem, CCItem* rewardItem);
  void ReplaceUpgradedItem(Card& upgradedItem, CCItem& newItem, bool select);
  // The cards of items that were upgraded away show what they have become.
  void ReplaceUpgradedItems(const std::vector<IUpgradableCCItem*>& inventoryItems);

  // --- Scrolling a card to the middle, as far as the list's ends allow
  void ScrollToViewItem(const Card* target);
  void ScrollToSelectedItem();  // in the next frame, when the list is laid out
  // For any such list. std::invalid_argument for what is missing.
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
