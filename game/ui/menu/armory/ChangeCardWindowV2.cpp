/*
 * Lets the player pick one card, or none, from a grid that is filtered by rarity tabs. When the
 * window is enabled it chooses the tab, builds the grid, hides the cards of other rarities and
 * then reports the new cards as inspected. The selection lives in `_selectedCardItem`, and null
 * means the "no card" entry. The window changes no profile data with it: `SelectedCardID` gives
 * the choice to the caller.
 */
#include "game/ui/menu/armory/ChangeCardWindowV2.h"

#include "game/profile/items/Card.h"
#include "game/profile/user/LocalUser.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "game/uikit/views/CardItemV2.h"

using namespace engine;
using ChangeCardWindow = ChangeCardWindowV2;

ENGINE_DESCRIBE(ChangeCardTabV2) {
  is.Base<BaseFilterButtonV2>();
  is.Fields<&ChangeCardTabV2::_rarity>();
}

ENGINE_DESCRIBE(ChangeCardWindowV2) {
  is.Base<WindowBaseV2>();
  is.Fields<&ChangeCardWindow::_cardsGrid, &ChangeCardWindow::_tabs, &ChangeCardWindow::_emptyItemMark>();
  is.Methods<&ChangeCardWindow::OnSelectEmptyCard>();
}

int ChangeCardWindow::SelectedCardID() const {
  return _selectedCardItem ? _selectedCardItem->ItemModel()->ItemID : 0;
}

void ChangeCardWindow::OnCreate() {
  _tabs->OnFilterHasBeenChanged.Add(this, [this](BaseFilterButtonV2& tab) {
    _currentRarity = dynamic_cast<ChangeCardTabV2&>(tab).Rarity();
    ProcessFilter();
  });
}

// Opens the tab of the card in use.
void ChangeCardWindow::OnEnable() {
  // If the card in use is not found, the rarity of the last visit stays, which is `COMMON` at
  // first.
  if (const Card* const shown = CardList::Instance().GetCard(LocalUser::CardID())) _currentRarity = shown->RarityType;
  for (ChangeCardTabV2* tab : _tabs->AllTabs<ChangeCardTabV2>()) {
    if (tab->Rarity() == _currentRarity) _tabs->SelectTypeTab(tab);
    tab->SetNewItemNotificationsCount(
        NewlyAddedItemsManager::GetCount(NewlyAddedItemsManager::ItemsOf(CCItemType::CARD),
                                         [&](const CCItem& card) { return card.RarityType == tab->Rarity(); }));
  }
  Fill();
  ProcessFilter();
  // Comes last, because the counts on the tabs above are taken from the items that are still new.
  MarkAsInspected();
}

void ChangeCardWindow::MarkAsInspected() {
  const NewlyAddedItemsManager::Items news = NewlyAddedItemsManager::ItemsOf(CCItemType::CARD);
  for (const Ref<CCItem>& card : news) NewlyAddedItemsManager::OnNewItemInspected(*card);
}

void ChangeCardWindow::Fill() {
  // Cleared first, so that the click handler does not deselect an item from the previous filling.
  _selectedCardItem = nullptr;
  const auto& cards = CardList::Instance().Cards;
  FillList(_cardsGrid, static_cast<int>(cards.size()), [&](int index, CardItemV2& item) {
    Card& card = *cards[index];
    item.InitCallbacks({this, &ChangeCardWindow::OnItemClickedHandler});
    item.Fill(card, card.IsBuyed);
    item.Deselect();
    if (card.ItemID == LocalUser::CardID()) OnItemClickedHandler(item);
  });
  _emptyItemMark->SetActive(!_selectedCardItem);
}

void ChangeCardWindow::ProcessFilter() {
  // Must also reach hidden items, or a card hidden by one tab could not reappear on another.
  for (CardItemV2* item : _cardsGrid->Owner().GetComponentsInChildren<CardItemV2>(true)) {
    item->Owner().SetActive(item->ItemModel() && item->ItemModel()->RarityType == _currentRarity);
  }
}

void ChangeCardWindow::OnItemClickedHandler(CardItemV2& item) {
  // A refused card leaves the earlier selection as it is.
  if (!item.CanBeSelected() || !item.ItemModel() || item.ItemModel()->IsLocked()) return;
  if (_selectedCardItem) _selectedCardItem->Deselect();
  _emptyItemMark->SetActive(false);
  _selectedCardItem = &item;
  item.Select();
}

void ChangeCardWindow::OnSelectEmptyCard() {
  if (_selectedCardItem) _selectedCardItem->Deselect();
  _selectedCardItem = nullptr;
  _emptyItemMark->SetActive(true);
}
