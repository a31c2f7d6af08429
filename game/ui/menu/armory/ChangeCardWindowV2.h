#pragma once

#include "engine/ui/List.h"
#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/ui/menu/items/FilterTabs.h"

class CardItemV2;

class ChangeCardTabV2 : public BaseFilterButtonV2 {
 public:
  ItemRarityType Rarity() const { return _rarity; }
  static void Describe(engine::ClassBuilder<ChangeCardTabV2>& is);

 private:
  ItemRarityType _rarity = ItemRarityType::COMMON;
};

// The cards, which are backgrounds of the player's name, with a tab for each rarity. The caller that opens the window
// listens for its closing, and then applies the selected card.
class ChangeCardWindowV2 : public WindowBaseV2 {
 public:
  int SelectedCardID() const;  // 0 if none is selected
  void OnSelectEmptyCard();

  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<ChangeCardWindowV2>& is);

 private:
  void Fill();
  void ProcessFilter();
  void OnItemClickedHandler(CardItemV2& item);
  static void MarkAsInspected();

  engine::ListOf<CardItemV2> _cardsGrid;
  engine::Ref<BaseFilterPanelV2> _tabs;
  engine::Ref<engine::SceneObject> _emptyItemMark;  // marks the list entry "no card" while it is selected
  engine::Ref<CardItemV2> _selectedCardItem;
  ItemRarityType _currentRarity = ItemRarityType::COMMON;
};
