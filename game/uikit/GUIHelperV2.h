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

// A row that shows its position in the list.
class IGUIListItemWithPlaceLabel {
 public:
  virtual ~IGUIListItemWithPlaceLabel() = default;
  virtual void FillPlaceLabel(int place) = 0;
};

// Helper functions for popups, windows and lists.
namespace GUIHelperV2 {

// --- Sprites. If one is missing, this is logged, and the error icon is returned.

engine::Sprite* LoadSprite(std::string_view spriteName);  // path relative to assets/
// These take paths relative to the folder of item icons.
engine::Sprite* GetSpriteFromLoader(std::string_view path);
engine::Texture* GetTextureFromLoader(std::string_view path);
// Returns the animation frames of a player card, or its only image.
std::vector<engine::Ref<engine::Sprite>> GetFrames(CCItem& card);
// Shows the medal's image in the colours of its rarity. Does nothing if `m` is null.
void FillMedal(Medal* m, engine::Image& medal);

// --- The alpha of all graphics in a container, including inactive ones

void SetAlpha(const engine::SceneObject* container, float alpha);
float GetAlpha(const engine::SceneObject* container);  // alpha of the first graphic; 0 if there is none

// --- texts

// Converts "[FF0000]red[-]" to the markup of engine::Text. Parameters such as "{[VALUE]}" are kept.
std::string ModifyToRichText(std::string str);
std::string GetRomeRank(int rank);                        // I to X; empty for other ranks
engine::Color GetRarityColor(ItemRarityType rarityType);  // white for rarities without a colour

// --- lists of cards, each with a component T

// Shows `count` cards below `content`, and calls the handler for each with its index. Existing cards are reused in
// order, hidden ones included. Missing cards are copies of the first one, and surplus cards are hidden. Does nothing if
// there is no card to copy.
//
// If `forceReuseActiveItems` is false, visible cards stay as they are, and `count` cards are added to them. However, a
// `count` of 0 always hides all cards.
//
// Each copy is inserted right after the last old card, so the copies of one call are in reverse order. If the order
// matters, the handler moves its card to the end. engine::FillList keeps the order.
template <class T>
void FillComplicatedGUIList(engine::SceneObject& content, int count, bool forceReuseActiveItems,
                            const std::function<void(int, T&)>& newObjCreatedHandler) {
  const auto fill = [&](int index, T& card) {
    if (newObjCreatedHandler) newObjCreatedHandler(index, card);
  };
  engine::FillList<T>(content, count, fill, {.reusesShown = forceReuseActiveItems, .keepsOrder = false});
}

// Shows one card for each key of `dict`.
template <class T, class Map>
void FillComplicatedGUIList(engine::SceneObject& content, const Map& dict, bool forceReuseActiveItems,
                            const std::function<void(const typename Map::key_type&, T&)>& newObjCreatedHandler) {
  auto entry = dict.begin();
  FillComplicatedGUIList<T>(content, static_cast<int>(dict.size()), forceReuseActiveItems, [&](int, T& card) {
    if (newObjCreatedHandler) newObjCreatedHandler((entry++)->first, card);
  });
}

// Shows the first `count` children and hides the others. Creates no new ones.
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

// Removes the visible cards from the list.
template <class T>
void GetInactiveItems(std::vector<T*>& items) {
  std::erase_if(items, [](const T* card) { return card->Owner().IsActiveSelf(); });
}

// Numbers the visible cards, starting at 1.
template <std::derived_from<IGUIListItemWithPlaceLabel> T>
void UpdatePlacesLabels(engine::SceneObject& scrollContent) {
  int place = 0;
  for (T* card : scrollContent.GetComponentsInChildren<T>()) card->FillPlaceLabel(++place);
}

}  // namespace GUIHelperV2
