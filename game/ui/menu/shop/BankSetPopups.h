#pragma once

#include "engine/ui/List.h"
#include "game/ui/menu/shop/SellingPopup.h"

class BankSetPack;
class BankSetView;
class ItemCardView;

namespace engine {
class LocalisedText;
}

// Offers one set pack. Each popup type has a template of its own: BankSetsPopup in the shop, LobbyBankSetPopup and
// OnlyTodayBankSetPopup in the lobby, SpecialOfferPopup before the lobby appears.
class BankSetPopupV2 : public SellingPopup {
 public:
  static BankSetPopupV2* Show(PopupType type, BankSetPack& pack);  // null if the template is missing

  void OnBuyBtnClicked();

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<BankSetPopupV2>& is);

 private:
  engine::Ref<BankSetView> _view;
};

// Lists what the player has received from a set pack.
class BankSetPurchasedPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::BankSetPurchasedPopup;

  static BankSetPurchasedPopup* Show(const BankSetPack& pack);  // null if the template is missing
  void Fill(const BankSetPack& pack);
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<BankSetPurchasedPopup>& is);

 private:
  engine::Ref<engine::LocalisedText> _setPackTitle;
  engine::ListOf<ItemCardView> _content;
};
