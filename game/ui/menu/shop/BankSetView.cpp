/*
 * Fills the widgets of a set pack's view and starts the purchase of that pack. Fill stores the
 * pack in `_pack`, which the language handler and the buy button read later, so it must run before
 * a click on the buy button. ShowName and ShowContents are static and get their label or tiles
 * from the caller, so they work without a view.
 */
#include "game/ui/menu/shop/BankSetView.h"

#include <set>

#include "engine/text/Localisation.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/profile/items/CCItem.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/BankManager.h"
#include "game/shop/LangBankPackManager.h"
#include "game/ui/menu/items/StoreCheckout.h"
#include "game/ui/menu/shop/OfferViews.h"
#include "game/uikit/views/ItemCardView.h"
#include "game/uikit/views/RewardLook.h"
#include "game/uikit/views/TimerPanelV2.h"

using namespace engine;

ENGINE_DESCRIBE(BankSetView) {
  using Self = BankSetView;
  is.Fields<&Self::_pictureKind, &Self::_name, &Self::_desc, &Self::_picture, &Self::_items, &Self::_price,
            &Self::_discount, &Self::_timerPanel, &Self::_storeNotice>();
  is.Methods<&Self::OnItemClicked, &Self::OnBuyBtnClicked>();
}

void BankSetView::OnCreate() {
  Localisation::OnChanged.Add(this, [this] {
    if (_pack) ShowName(*_pack, *_name);
  });
}

void BankSetView::ShowName(const BankSetPack& pack, LocalisedText& label) {
  const std::string own = ToUpper(LangBankPackManager::Instance().GetLocBankPack(pack.ItemID));
  label.SetTerm(own.empty() ? pack.BankPackNameTerm : "");
  if (!own.empty()) label.GetComponent<Text>()->SetText(own);
  // Comes last, because it appends the id to the text that the lines above have put into the
  // label.
  if (LocalUser::Permission().ExtraIdInfo) {
    Text& text = *label.GetComponent<Text>();
    text.SetText(Format("{0}<color=#4aa8ff>  [{1}]</color>", text.GetText(), pack.ItemID));
  }
}

void BankSetView::ShowContents(const BankSetPack& pack, const ListOf<ItemCardView>& tiles) {
  // Weapon parts with the same icon are shown once, such as one paint for several weapons.
  std::vector<const Reward*> shown;
  std::set<std::string> parts;
  for (const BankSetPack::BankSetItem& item : pack.Items) {
    const bool isPart = item.Item && item.ItemType == CCItemType::WEAPON_PART;
    // insert().second is true only for the first part with a given icon, so three paints that
    // share one give a single tile. Other items skip the insert and are kept even if their icons
    // match. Items without a reward get no tile.
    if (item.Reward && (!isPart || parts.insert(item.Item->IcoFileName).second)) shown.push_back(&*item.Reward);
  }
  FillList(tiles, static_cast<int>(shown.size()),
           [&](int index, ItemCardView& tile) { ShowReward(tile, *shown[index]); });
}

void BankSetView::Fill(BankSetPack& pack) {
  _pack = &pack;
  ShowName(pack, *_name);
  if (_desc) _desc->SetTerm(pack.BankPackDescTerm);
  Ico& picture = _pictureKind == Picture::Shop    ? pack.ShopIco()
                 : _pictureKind == Picture::Popup ? pack.PopupIco()
                                                  : pack.BannerIco();
  _picture->SetSprite(picture.Sprite());
  if (_items) ShowContents(pack, _items);
  if (_price) {
    pack.IAP ? void(_price->FillFromStore(pack.IAP->SystemName, pack.Discount))
             : _price->Fill(pack.ShopCost, pack.PrevShopCost);
  }
  if (_storeNotice) _storeNotice->SetActive(static_cast<bool>(pack.IAP));
  if (_discount) _discount->Fill(pack.Discount, pack.Popularity);
  if (_timerPanel) {
    // Permanent packs and packs whose time is up show no timer. If the time runs out while the
    // view is open, the end handler hides the panel.
    _timerPanel->Owner().SetActive(pack.IsTemp() && pack.IsAvailableByDuration());
    _timerPanel->SetEndHandler({this, [this] { _timerPanel->Owner().SetActive(false); }});
    _timerPanel->Init(&pack);
  }
}

void BankSetView::OnBuyBtnClicked() {
  // The view can still show a pack whose offer has ended, so this is checked at the click, before
  // either kind of payment starts.
  if (!BankManager::Instance().IsOnOffer(*_pack)) return Log::Info("[BankSetView] No longer on offer: {0}", *_pack);
  if (_pack->IAP) {
    StoreCheckout::Buy(_pack->IAP->SystemName);
  } else {
    BankManager::Instance().BuyPack(*_pack);
  }
}
