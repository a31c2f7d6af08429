#pragma once

#include <string>

#include "engine/ui/List.h"
#include "game/shop/BankSetPack.h"

class DiscountOrHitViewV2;
class ItemCardView;
class OfferPriceView;
class TimerPanelV2;

namespace engine {
class Image;
class LocalisedText;
}  // namespace engine

// Shows a set pack: on a card in the shop, in a popup, or on the lobby's banner. Only `_name` and `_picture` are
// required.
class BankSetView : public engine::Component {
 public:
  // `pack` must outlive the view. BankManager keeps all packs.
  void Fill(BankSetPack& pack);
  BankSetPack* Pack() const { return _pack.Get(); }

  // Shows the translated name that the server sent with the pack, or else its localisation term.
  static void ShowName(const BankSetPack& pack, engine::LocalisedText& label);
  static void ShowContents(const BankSetPack& pack, const engine::ListOf<ItemCardView>& tiles);

  // Called by the buttons on the pack's card in the shop.
  void OnItemClicked() { _onItemClicked(*this); }
  void OnBuyBtnClicked();  // for real money or in-game currency
  void InitCallbacks(engine::Callback<BankSetView&> onItemClicked) { _onItemClicked = std::move(onItemClicked); }

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<BankSetView>& is);

 private:
  ENGINE_NESTED_ENUM(Picture, int32_t, Shop, Popup, Banner);

  Picture _pictureKind = Picture::Shop;
  engine::Ref<engine::LocalisedText> _name, _desc;
  engine::Ref<engine::Image> _picture;
  engine::ListOf<ItemCardView> _items;
  engine::Ref<OfferPriceView> _price;
  engine::Ref<DiscountOrHitViewV2> _discount;
  engine::Ref<TimerPanelV2> _timerPanel;
  engine::Ref<engine::SceneObject> _storeNotice;

  engine::Ref<BankSetPack> _pack;
  engine::Callback<BankSetView&> _onItemClicked;
};
