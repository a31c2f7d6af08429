#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/ui/List.h"
#include "game/core/types/ItemTypes.h"

class CCItem;
class Medal;

namespace engine {
class Image;
class Sprite;
class Texture;
}  // namespace engine

// A row that shows which place it has in its list.
class IGUIListItemWithPlaceLabel {
 public:
  virtual ~IGUIListItemWithPlaceLabel() = default;
  virtual void FillPlaceLabel(int place) = 0;
};

// Small helpers of popups, windows and their lists.
namespace GUIHelperV2 {

// --- pictures. One that is missing is logged, and the error icon takes its place.

engine::Sprite* LoadSprite(std::string_view spriteName);  // by its path below assets/
// By their paths among the items' icons.
engine::Sprite* GetSpriteFromLoader(std::string_view path);
engine::Texture* GetTextureFromLoader(std::string_view path);
// The frames of a player's card that moves, or its one picture.
std::vector<engine::Ref<engine::Sprite>> GetFrames(CCItem& card);
// The medal's picture, in the colours of its rarity. Nothing for none.
void FillMedal(Medal* m, engine::Image& medal);

// --- of every graphic from the container down, hidden ones too

void SetAlpha(const engine::SceneObject* container, float alpha);
float GetAlpha(const engine::SceneObject* container);  // the first one's; 0 without any

// --- texts

// "[FF0000]red[-]" with the marks of engine::Text. Parameters such as "{[VALUE]}" stay.
std::string ModifyToRichText(std::string str);
std::string GetRomeRank(int rank);                        // I to X; empty for others
engine::Color GetRarityColor(ItemRarityType rarityType);  // white for those without one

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
