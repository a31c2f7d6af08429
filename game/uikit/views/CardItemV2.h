#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

class Card;

namespace engine {
class Button;
class Image;
}  // namespace engine

// A player card, the background image behind a player's name (template "Kit/PlayerCard").
class CardItemV2 : public engine::Component {
 public:
  virtual void Fill(Card& item, bool canSelect);
  virtual void SetNewItemState(bool isActive);
  void InitCallbacks(engine::Callback<CardItemV2&> handler) { _onItemClickedHandler = std::move(handler); }
  Card* ItemModel() const;
  bool CanBeSelected() const { return _canSelect; }
  void Select();  // ignored for a locked card
  void Deselect();

  void OnItemClicked();
  static void Describe(engine::ClassBuilder<CardItemV2>& is);

 private:
  engine::Ref<engine::Image> _tex;
  engine::Ref<engine::SceneObject> _selectedState, _lockedState, _newItemMarkerPanel;
  engine::Ref<engine::Button> _mainBtn;
  engine::Callback<CardItemV2&> _onItemClickedHandler;
  engine::Ref<Card> _itemData;
  bool _canSelect = false;
};
