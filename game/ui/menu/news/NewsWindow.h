#pragma once

#include "engine/ui/List.h"
#include "engine/ui/Pointer.h"
#include "game/records/JsonNews.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

namespace engine {
class ScrollView;
class Text;
}  // namespace engine

// A news item in the list.
class NewsItemView : public engine::Component {
 public:
  void Fill(const JSON_NEWS_ITEM& newsItem, engine::Callback<NewsItemView&> onItemClicked);
  void SetNewsItemState(bool isSelected);
  const JSON_NEWS_ITEM& Item() const { return _item; }
  void OnItemClicked() { _onItemClicked(*this); }
  static void Describe(engine::ClassBuilder<NewsItemView>& is);

 private:
  engine::Ref<engine::Text> _title, _date, _shortText;
  engine::Ref<engine::SceneObject> _selected, _unread;
  JSON_NEWS_ITEM _item;
  engine::Callback<NewsItemView&> _onItemClicked;
};

// Opens links in the text of its object. Only web addresses are allowed.
class LinkClickHandler : public engine::Component, public engine::ClickHandler {
 public:
  void OnPointerClick(const engine::PointerEvent& event) override;
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<LinkClickHandler>& is);
};

// Lists the news, the latest first, and shows the whole text of the selected item.
class NewsWindow : public WindowBaseV2 {
 public:
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<NewsWindow>& is);

 private:
  void OnItemClicked(NewsItemView& itemToSelect);

  engine::ListOf<NewsItemView> _grid;
  engine::Ref<engine::SceneObject> _newsInfoPanel;
  engine::Ref<engine::Text> _title, _text;
  engine::Ref<engine::ScrollView> _scroll;  // around the text
  engine::Ref<NewsItemView> _selectedItem;
};
