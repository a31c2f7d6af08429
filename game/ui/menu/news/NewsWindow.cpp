/*
 * Shows the news as a list together with the full text of one item, and opens links clicked in a
 * text. Each time the window is enabled, it sorts the items, fills the rows and selects the first
 * through the same handler that a click uses. That handler marks the item as read before it
 * refreshes the lobby badge, which counts unread news.
 */
#include "game/ui/menu/news/NewsWindow.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/device/SystemActions.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "game/social/news/NewsManager.h"
#include "game/ui/menu/lobby/LobbyBadge.h"

using namespace engine;

namespace {

// Exists for its initialiser, which registers the badge. Nothing reads the value, hence the
// attribute.
[[maybe_unused]] const bool hasBadge =
    LobbyBadge::Add(LobbyBadge::Kind::News, [] { return NewsManager::Instance().GetUnreadNews(); });

}  // namespace

// --- NewsItemView

ENGINE_DESCRIBE(NewsItemView) {
  using Self = NewsItemView;
  is.Fields<&Self::_title, &Self::_date, &Self::_shortText, &Self::_selected, &Self::_unread>();
  is.Methods<&Self::OnItemClicked>();
}

void NewsItemView::Fill(const JSON_NEWS_ITEM& newsItem, Callback<NewsItemView&> onItemClicked) {
  // A copy, because the list built in OnEnable is gone by the time of a click.
  _item = newsItem;
  _onItemClicked = std::move(onItemClicked);
  const NewsManager::Words words = NewsManager::WordsOf(_item);
  // The time is in seconds and is widened before the multiplication: 1,700,000,000 * 1000 does not
  // fit into 32 bits.
  const DateTime day = DateTime::FromUnixMilliseconds(int64_t{_item.d} * 1000);
  _title->SetText(words.title);
  _shortText->SetText(NewsManager::GetShortDescription(words.text));
  _date->SetText(Format("{0:00}.{1:00}.{2}", day.day, day.month, day.year));
  SetNewsItemState(false);
}

void NewsItemView::SetNewsItemState(bool isSelected) {
  _selected->SetActive(isSelected);
  _unread->SetActive(!isSelected && !NewsManager::Instance().IsRead(_item));
}

// --- LinkClickHandler

ENGINE_DESCRIBE(LinkClickHandler) {}

// Makes the text react to clicks, because texts ignore the pointer by default.
void LinkClickHandler::OnCreate() {
  GetComponent<Text>()->SetPointerTarget(true);
}

void LinkClickHandler::OnPointerClick(const PointerEvent& event) {
  const std::string link = GetComponent<Text>()->LinkAt(event.position);
  if (!link.empty()) Links::Get().Open(link);
}

// --- NewsWindow

ENGINE_DESCRIBE(NewsWindow) {
  using Self = NewsWindow;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_grid, &Self::_newsInfoPanel, &Self::_title, &Self::_text, &Self::_scroll>();
}

void NewsWindow::OnEnable() {
  std::vector<JSON_NEWS_ITEM> news = NewsManager::Instance().Items();
  // News with equal times keep the manager's order.
  std::ranges::stable_sort(news, std::ranges::greater(), &JSON_NEWS_ITEM::d);
  // The rows are about to be refilled, so the previous selection no longer applies. Null makes
  // OnItemClicked skip the deselection.
  _selectedItem = nullptr;
  _newsInfoPanel->SetActive(!news.empty());
  FillList(_grid, static_cast<int>(news.size()), [&](int index, NewsItemView& row) {
    row.Fill(news[index], {this, &NewsWindow::OnItemClicked});
    // The latest item therefore counts as read as soon as the window opens.
    if (index == 0) OnItemClicked(row);
  });
}

void NewsWindow::OnItemClicked(NewsItemView& itemToSelect) {
  const NewsManager::Words words = NewsManager::WordsOf(itemToSelect.Item());
  NewsManager::Instance().MarkAsRead(itemToSelect.Item());
  LobbyBadge::OnChanged();
  // The old row is reset before the new one is set, so a click on the row that is already selected
  // leaves it selected.
  if (_selectedItem) _selectedItem->SetNewsItemState(false);
  _selectedItem = &itemToSelect;
  itemToSelect.SetNewsItemState(true);
  _title->SetText(words.title);
  _text->SetText(words.text);
  // Otherwise a scroll still in motion from the previous text could move the new one away from its
  // start position.
  _scroll->StopMovement();
  _scroll->SetVerticalPosition(1);
}
