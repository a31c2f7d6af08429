#pragma once

#include <vector>

#include "engine/ui/List.h"
#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/uikit/motion/BaseSideActionMenuV2.h"

class Blueprint;
class CCItem;
class ItemCardView;
namespace engine {
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// A list card of a blueprint, with the number of copies.
class SellBlueprintItemViewV2 : public engine::Component {
 public:
  void InitCallbacks(engine::Callback<SellBlueprintItemViewV2&> handler) { _onItemClickedHandler = std::move(handler); }
  void Fill(::Blueprint& blueprint);
  ::Blueprint* BlueprintModel() const;
  void SetSelected(bool isSelected);
  void OnItemClicked() { _onItemClickedHandler(*this); }
  static void Describe(engine::ClassBuilder<SellBlueprintItemViewV2>& is);

 private:
  engine::Ref<ItemCardView> _card;
  engine::Ref<::Blueprint> _blueprint;
  engine::Callback<SellBlueprintItemViewV2&> _onItemClickedHandler;
};

// The side menu that sells copies of one blueprint: either all of them, or only those that no upgrade needs.
class SellBlueprintsActionMenuV2 : public BaseSideActionMenuV2 {
 public:
  void InitCallback(engine::Callback<> onCloseHandler, engine::Callback<> onSoldHandler);
  using BaseSideActionMenuV2::Show;
  void Show(::Blueprint& blueprint);
  void OnSellBpBtnClicked();
  void OnSellSpareBtnClicked();

  void OnFullScreenCloseWidgetClicked() override { OnCloseBtnClicked(); }
  void OnCloseBtnClicked() override;
  static void Describe(engine::ClassBuilder<SellBlueprintsActionMenuV2>& is);

 private:
  void Sell(int count);

  engine::Ref<engine::Image> _blueprintTex;
  engine::Ref<engine::LocalisedText> _blueprintName, _nextUpgrade, _spareLabel;
  engine::Ref<engine::Text> _blueprintCount, _rateReceiveLabel, _fragmentBpCount, _spareFragments, _ownFragments;
  engine::Ref<engine::SceneObject> _spareBtn, _allBtn;
  engine::Ref<::Blueprint> _blueprint;
  engine::Callback<> _onCloseHandler, _onSoldHandler;
};

// Lists the blueprints of items that the player has crafted. Their copies can be sold for fragments.
class SellBlueprintsWindowV2 : public WindowBaseV2 {
 public:
  static void Open(::Blueprint* selectBp);
  static bool IsSellable(const ::Blueprint& blueprint);

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<SellBlueprintsWindowV2>& is);

 private:
  void Fill();
  void OnItemClicked(SellBlueprintItemViewV2& row);
  void Deselect();

  engine::Ref<SellBlueprintsActionMenuV2> _sellBpActionMenu;
  engine::ListOf<SellBlueprintItemViewV2> _content;
  engine::Ref<SellBlueprintItemViewV2> _selectedItem;
  engine::Ref<::Blueprint> _selectBp;
};

// The button on an item's panel that opens SellBlueprintsWindowV2. Hidden if there are no copies to sell.
class SellBlueprintsBtnV2 : public engine::Component {
 public:
  void Fill(const CCItem& item);
  void OnSellBpBtnClicked();
  static void Describe(engine::ClassBuilder<SellBlueprintsBtnV2>& is);

 private:
  engine::Ref<engine::Text> _bpCount;
  engine::Ref<::Blueprint> _bp;
};
