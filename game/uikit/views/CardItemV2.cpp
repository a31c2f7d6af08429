/*
 * Shows a player card and whether it is locked, new or selected. Fill binds the view to a card and
 * stores `canSelect`, which Select checks later. A click does not select the card; it goes to the
 * handler from InitCallbacks, which can call Select and Deselect.
 */
#include "game/uikit/views/CardItemV2.h"

#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/core/utils/Utils.h"
#include "game/profile/items/Card.h"
#include "game/uikit/GUIHelperV2.h"
#include "game/uikit/motion/AnimationCard.h"

using namespace engine;

ENGINE_DESCRIBE(CardItemV2) {
  is.Fields<&CardItemV2::_tex, &CardItemV2::_selectedState, &CardItemV2::_lockedState, &CardItemV2::_newItemMarkerPanel,
            &CardItemV2::_mainBtn>();
  is.Methods<&CardItemV2::OnItemClicked>();
}

void CardItemV2::Fill(Card& item, bool canSelect) {
  _canSelect = canSelect;
  _itemData = &item;
  Owner().SetName(Format("Card{0}", item.Order));
  AnimationCard::Show(*_tex, GUIHelperV2::GetFrames(item));
  Utils::ChangeSceneObjectActiveState(_lockedState, !canSelect);
  if (_mainBtn) _mainBtn->SetInteractable(canSelect);
  SetNewItemState(item.IsNewlyAdded);
}

void CardItemV2::SetNewItemState(bool isActive) {
  Utils::ChangeSceneObjectActiveState(_newItemMarkerPanel, isActive);
}

Card* CardItemV2::ItemModel() const {
  return _itemData.Get();
}

void CardItemV2::Select() {
  // Before the first Fill the flag is false and there is no card, so the id is logged as 0.
  if (!_canSelect) return Log::Info("Card is locked id={0}", _itemData ? _itemData->ItemID : 0);
  Utils::ChangeSceneObjectActiveState(_selectedState, true);
}

void CardItemV2::Deselect() {
  Utils::ChangeSceneObjectActiveState(_selectedState, false);
}

void CardItemV2::OnItemClicked() {
  // The handler runs first, so the marker ends up hidden even if the handler fills this view
  // again. The view must outlive the call.
  _onItemClickedHandler(*this);
  SetNewItemState(false);
}
