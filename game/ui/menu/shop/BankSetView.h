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

// A set pack wherever it is shown: on its card in the shop, in the popups that offer it, and on the lobby's banner. A
// template leaves out what it has no room for.
class BankSetView : public engine::Component {
 public:
  // The pack must stay for as long as it is shown; the bank keeps all of them.
  void Fill(BankSetPack& pack);
  BankSetPack* Pack() const { return _pack.Get(); }

  // In the player's language, or else its term: packs bring their names along.
  static void ShowName(const BankSetPack& pack, engine::LocalisedText& label);
  static void ShowContents(const BankSetPack& pack, const engine::ListOf<ItemCardView>& tiles);

  // On a card of the shop.
  void OnItemClicked() { _onItemClicked(*this); }
  void OnBuyBtnClicked();  // in the store, or for the game's money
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
