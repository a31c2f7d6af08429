#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/ui/List.h"

// A row that shows which place it has in its list.
class IGUIListItemWithPlaceLabel {
 public:
  virtual ~IGUIListItemWithPlaceLabel() = default;
  virtual void FillPlaceLabel(int place) = 0;
};

// Small helpers of popups, windows and their lists.
namespace GUIHelperV2 {

// --- lists of cards, each with a component T

// Shows `count` cards below `content` and hands each to the handler, index 0 first. Those that are there are used in
// their order; without `forceReuseActiveItems` only the hidden ones, and the others stay as they are. The first card
// is copied for those that are missing, and the rest are hidden, never destroyed. Without any card nothing happens.
//
// Each copy goes right behind the last old card, so the copies of one call stand in reverse: a handler that cares
// moves its card to the end. engine::FillList keeps the order by itself.
template <class T>
void FillComplicatedGUIList(engine::SceneObject& content, int count, bool forceReuseActiveItems,
                            const std::function<void(int, T&)>& newObjCreatedHandler) {
  const auto fill = [&](int index, T& card) {
    if (newObjCreatedHandler) newObjCreatedHandler(index, card);
  };
  engine::FillList<T>(content, count, fill, {.reusesShown = forceReuseActiveItems, .keepsOrder = false});
}

// The same with a card for each key.
template <class T, class Map>
void FillComplicatedGUIList(engine::SceneObject& content, const Map& dict, bool forceReuseActiveItems,
                            const std::function<void(const typename Map::key_type&, T&)>& newObjCreatedHandler) {
  auto entry = dict.begin();
  FillComplicatedGUIList<T>(content, static_cast<int>(dict.size()), forceReuseActiveItems, [&](int, T& card) {
    if (newObjCreatedHandler) newObjCreatedHandler((entry++)->first, card);
  });
}

// Shows the first `count` children and hides the rest; it makes none.
template <class T>
void FillExistingGUIList(engine::SceneObject& parent, int count, const std::function<void(int, T&)>& onFill) {
  for (int i = 0; i < parent.ChildCount(); ++i) {
    parent.Child(i).SetActive(i < count);
    if (T* const card = i < count ? parent.Child(i).GetComponent<T>() : nullptr) onFill(i, *card);
  }
}

template <class T>
void HideItems(engine::SceneObject& content) {
  for (T* card : content.GetComponentsInChildren<T>(true)) card->Owner().SetActive(false);
}

// Keeps those that are hidden.
template <class T>
void GetInactiveItems(std::vector<T*>& items) {
  std::erase_if(items, [](const T* card) { return card->Owner().IsActiveSelf(); });
}

// Numbers the cards that are shown, from 1.
template <std::derived_from<IGUIListItemWithPlaceLabel> T>
void UpdatePlacesLabels(engine::SceneObject& scrollContent) {
  int place = 0;
  for (T* card : scrollContent.GetComponentsInChildren<T>()) card->FillPlaceLabel(++place);
}

}  // namespace GUIHelperV2
