/*
 * Keeps a scrollable list of item cards with at most one selected card. FillItemsList filters the
 * items, creates the cards and stores them in _viewItems, which the refresh methods search later.
 * Changes to a card go through Refill, which also connects its click to OnItemClicked. A click
 * first moves the selection and then informs the handler passed to FillItemsList. After upgrades,
 * cards get their new item in place, without a new list. The scrolling methods wait for the layout
 * before they centre a card.
 */
#include "game/ui/menu/items/ItemsListWindowBaseV2.h"

#include <stdexcept>

#include "engine/ui/List.h"
#include "engine/ui/ScrollView.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/ui/menu/items/ItemSources.h"

using namespace engine;
using ListWindow = ItemsListWindowBaseV2;

namespace {

// Scrolls a horizontal or vertical list so that the item is in the middle.
void Centre(ScrollView& list, const UiRect& item) {
  const UiRect& content = *list.Content();
  const Rect all = content.LocalRect();
  const Vec2 seen = list.Viewport()->LocalRect().Size(), hidden = all.Size() - seen;
  // The position is the share of the hidden length that lies before the visible part. With a
  // content of 1000, a viewport of 400 and an item centred at 500, 600 are hidden and 500 - 200 =
  // 300 lie before it, so the position is 0.5. An item centred at 100 gives -100 and is clamped to
  // 0. The item must be a direct child of the content, because its rectangle is measured in its
  // parent.
  const Vec2 wanted = item.RectInParent().Center() - Vec2{all.x, all.y} - seen / 2;
  // If the content fits into the viewport, there is nothing to scroll, and the check also avoids a
  // division by zero.
  if (hidden.x > 0) list.SetHorizontalPosition(Clamp01(wanted.x / hidden.x));
  if (hidden.y > 0) list.SetVerticalPosition(Clamp01(wanted.y / hidden.y));
}

// Whether the player owns another level of the item's upgrade chain. The list then shows only that level.
bool IsOtherLevelOwned(const CCItem& item) {
  return !item.IsBuyed && ShopManager::Instance().UpgradesManager.HasItemOrUpgrade(item);
}

// The other item may be null as well; its fields are then reported as empty strings.
void ReportMissingItem(const char* missing, const char* other, const CCItem* item) {
  const std::string id = item ? ToText(item->ItemID) : "", type = item ? EnumText(item->ItemType()) : "";
  ExceptionAnalytic::Instance().AddException(
      "[ItemsListWindowBase.FindUpgViewAndRefillIt] {0} is null! {1}.ItemID={2}, {1}.ItemType={3}, {1}.SystemName={4}",
      missing, other, id, type, item ? item->SystemName : "");
}

}  // namespace

ENGINE_DESCRIBE(ItemsListWindowBaseV2) {
  is.Base<WindowBaseV2>();
  is.Fields<&ListWindow::_scrollViewGrid, &ListWindow::_scrollView>();
}

ListWindow::Card* ListWindow::FillItemsList(const std::vector<CCItem*>& items, Callback<Card&> onItemClickedHandler) {
  _onItemClickedHandler = std::move(onItemClickedHandler);
  // Has to happen before the cards are filled again, or the selection would still refer to a card
  // of the old list.
  DeselectItem();
  _viewItems.clear();
  std::vector<CCItem*> shown = ShopManager::SortAndRemoveDisabledItems(items);
  std::erase_if(shown,
                [](const CCItem* item) { return IsOtherLevelOwned(*item) || !ItemSources::IsObtainable(*item); });
  Card* equipped = nullptr;
  FillList<Card>(_scrollViewGrid->Owner(), static_cast<int>(shown.size()), [&](int index, Card& card) {
    // The card asks the window through a checked reference, so a card that outlives the window
    // gets false instead of using a destroyed object.
    card.Init([window = Ref(this)](const CCItem& item) { return window && window->IsItemEquipped(item); });
    Refill(card, shown[index], false);
    // If several items are equipped, the last card in the list is returned; if none is, the result
    // is null.
    if (IsItemEquipped(*shown[index])) equipped = &card;
    _viewItems.emplace_back(&card);
  });
  return equipped;
}

bool ListWindow::IsItemEquipped(const CCItem& item) const {
  return item.IsUsedByLocalUser();
}

// With a null item the card keeps what it shows.
void ListWindow::Refill(Card& card, CCItem* item, bool isSelected) {
  if (item) card.Fill(*item, isSelected, {this, &ListWindow::OnItemClicked});
}

void ListWindow::SelectItem(Card& itemToSelect, bool) {
  // The old card is drawn unselected first. This order also works if the same card is selected
  // again: it ends up selected and freshly filled.
  if (_selectedItemBase) Refill(*_selectedItemBase, _selectedItemBase->ItemModel(), false);
  _selectedItemBase = &itemToSelect;
  Refill(itemToSelect, itemToSelect.ItemModel(), true);
}

void ListWindow::DeselectItem() {
  if (_selectedItemBase) Refill(*_selectedItemBase, _selectedItemBase->ItemModel(), false);
  _selectedItemBase = nullptr;
}

void ListWindow::OnItemClicked(Card& clickedItem) {
  SelectItem(clickedItem, false);
  // Runs after SelectItem, so the handler already finds the clicked card as the selected one.
  _onItemClickedHandler(clickedItem);
}

// --- refreshing

void ListWindow::UpdateItems() {
  for (const Ref<Card>& card : _viewItems) {
    if (card) Refill(*card, card->ItemModel(), card == _selectedItemBase);
  }
}

void ListWindow::FindItemAndRefill(const CCItem* itemModel, bool select) {
  const auto found =
      std::ranges::find_if(_viewItems, [&](const Ref<Card>& card) { return card && card->ItemModel() == itemModel; });
  // The null check matters even after a successful search, since a null itemModel would match a
  // card that has no item.
  if (!itemModel || found == _viewItems.end()) return;
  select ? SelectItem(**found, false) : Refill(**found, (*found)->ItemModel(), false);
}

// Finds the card by the ItemID of the source item, whereas FindItemAndRefill compares addresses,
// and gives it the reward item. Returns null if an argument is null, which is also reported, or if
// the list has no such card.
ListWindow::Card* ListWindow::FindUpgViewAndRefillIt(const CCItem* sourceItem, CCItem* rewardItem) {
  if (!sourceItem || !rewardItem) {
    sourceItem ? ReportMissingItem("rewardItem", "sourceItem", sourceItem)
               : ReportMissingItem("sourceItem", "rewardItem", rewardItem);
    return nullptr;
  }
  for (const Ref<Card>& card : _viewItems) {
    if (!card || !card->ItemModel() || card->ItemModel()->ItemID != sourceItem->ItemID) continue;
    Refill(*card, rewardItem, false);
    return card.Get();
  }
  return nullptr;
}

void ListWindow::ReplaceUpgradedItem(Card& upgradedItem, CCItem& newItem, bool select) {
  // The new item must be filled in first, because SelectItem takes the item from the card.
  Refill(upgradedItem, &newItem, false);
  if (select) SelectItem(upgradedItem, false);
}

// Replaces items that have become disabled by the owned item with the same UpgradeID. For example,
// a card with a disabled item of UpgradeID 110 gets the first inventory item with 110, and is
// selected if the player uses that one.
void ListWindow::ReplaceUpgradedItems(const std::vector<IUpgradableCCItem*>& inventoryItems) {
  for (const Ref<Card>& card : _viewItems) {
    const auto* const old = card ? dynamic_cast<IUpgradableCCItem*>(card->ItemModel()) : nullptr;
    // An UpgradeID of 0 is skipped, as it would otherwise match any inventory item that also has
    // 0.
    if (!old || old->IsEnabled || old->UpgradeID == 0) continue;
    const auto owned = std::ranges::find(inventoryItems, old->UpgradeID, &IUpgradableCCItem::UpgradeID);
    if (owned != inventoryItems.end()) ReplaceUpgradedItem(*card, **owned, (*owned)->IsUsedByLocalUser());
  }
}

// --- scrolling

void ListWindow::ScrollToViewItem(const Card* target) {
  if (target && _scrollView) Centre(*_scrollView, UiRect::Of(target->Owner()));
}

void ListWindow::ScrollToSelectedItem() {
  // A new request replaces a pending one, so two routines do not compete for the position.
  _scrolling.Stop();
  _scrolling = StartRoutine([this]() -> Routine {
    co_await NextFrame();
    // The selection is read after the wait, so a change made in the meantime counts.
    ScrollToViewItem(SelectedItem());
  });
}

// Takes the references by value, because the routine continues after the caller's arguments may be
// gone.
Routine ListWindow::MoveToItemHL(Ref<UiRect> itemsContainer, Ref<UiRect> itemRect, Ref<ScrollView> scrollRect) {
  if (!itemsContainer) throw std::invalid_argument("itemsContainer");
  if (!itemRect) throw std::invalid_argument("itemRect");
  if (!scrollRect) throw std::invalid_argument("scrollRect");
  co_await EndOfFrame();
  if (itemsContainer) itemsContainer->RebuildLayout();
  co_await EndOfFrame();
  // The objects can be destroyed during the waits, so they are checked again. The second wait lets
  // the rebuilt layout settle before Centre measures it.
  if (itemRect && scrollRect) Centre(*scrollRect, *itemRect);
}
