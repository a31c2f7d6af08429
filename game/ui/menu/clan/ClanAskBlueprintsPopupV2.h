/*
 * Declares a popup for choosing a blueprint, and its row. A row keeps the blueprint and the
 * callback from its last Fill, and a click passes the one to the other. The popup forwards that
 * choice to its own handler, so whoever shows the popup decides what the choice does.
 */
#pragma once

#include "engine/ui/List.h"
#include "game/uikit/PopupInfoV2.h"

class Blueprint;
class ItemCardView;
namespace engine {
class Button;
class LocalisedText;
}  // namespace engine

// A blueprint that the player can request from the clan.
class ClanAskBlueprintsPopupScrollItemV2 : public engine::Component {
 public:
  using OnClicked = engine::Callback<Blueprint&>;
  void Fill(Blueprint& blueprint, OnClicked onClickHandler);
  // Dereferences the blueprint, so Fill must have run before a click arrives.
  void OnItemClicked() { _onClickHandler(*_blueprintModel); }
  static void Describe(engine::ClassBuilder<ClanAskBlueprintsPopupScrollItemV2>& is);

 private:
  engine::Ref<ItemCardView> _card;
  engine::Ref<engine::Button> _mainBtn;
  engine::Ref<Blueprint> _blueprintModel;
  OnClicked _onClickHandler;
};

// The choice of a blueprint to request from the clan.
class ClanAskBlueprintsPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::ClanAskBlueprintsPopup;

  // Replaces any earlier handler.
  void InitCallback(engine::Callback<Blueprint&> bpChoiceHandler) { _bpChoiceHandler = std::move(bpChoiceHandler); }

  void OnCloseBtnClicked() override { Destroy(); }
  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<ClanAskBlueprintsPopupV2>& is);

 private:
  engine::ListOf<ClanAskBlueprintsPopupScrollItemV2> _content;
  engine::Ref<engine::LocalisedText> _warningMsg;
  engine::Callback<Blueprint&> _bpChoiceHandler;
};
