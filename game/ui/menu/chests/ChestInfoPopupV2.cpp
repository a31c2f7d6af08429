/*
 * Shows what a chest can contain, the chance of each rarity, its price and the player's balances.
 * The popup is opened by Show, which finds the chest by its type, or by the ItemSources event,
 * which brings the chest itself. Both paths end in Fill, which also remembers the chest for the
 * buy button. The balances do not depend on the chest: OnEnable fills them, and the currency
 * events animate them.
 */
#include "game/ui/menu/chests/ChestInfoPopupV2.h"

#include <algorithm>

#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/ChestInfoParser.h"
#include "game/profile/items/Chests.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/chests/ShopChestsManager.h"
#include "game/ui/menu/frame/MenuLinks.h"
#include "game/ui/menu/items/ItemSources.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/BigPriceViewV2.h"
#include "game/uikit/views/ItemCardView.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;
using ChestInfoPopup = ChestInfoPopupV2;

// The variable exists only so that its initialiser runs at program start. It adds the handler, so
// code that raises OnChestWanted does not need to know this popup.
[[maybe_unused]] static const bool isChestInfoHooked = [] {
  ItemSources::OnChestWanted.Add(
      [](ShopChest& chest) { PopupManagerV2::Instance().Show<ChestInfoPopupV2>()->Fill(chest); });
  return true;
}();

ENGINE_DESCRIBE(ChestInfoPopupV2) {
  is.Base<PopupInfoV2>();
  is.Fields<&ChestInfoPopup::_nameLocLabel, &ChestInfoPopup::_chestSprite,
            &ChestInfoPopup::_canFindTextBackgroundSprite, &ChestInfoPopup::_grid, &ChestInfoPopup::_gridView,
            &ChestInfoPopup::_commonRate, &ChestInfoPopup::_rareRate, &ChestInfoPopup::_legendaryRate,
            &ChestInfoPopup::_supremeRate, &ChestInfoPopup::_balances, &ChestInfoPopup::_priceView>();
  is.Methods<&ChestInfoPopup::OnBuyBtnClicked, &ChestInfoPopup::OnPlusButtonClicked>();
}

void ChestInfoPopup::OnCreate() {
  using User = LocalUser;
  // All five events share one handler, which animates every balance, whichever currency has
  // changed.
  for (Event<>* event :
       {&User::OnVCurAmountChangedEvent, &User::OnRCurAmountChangedEvent, &User::OnPVPCurAmountChangedEvent,
        &User::OnInfoRefreshChangedEvent, &User::OnBaseInfoRefreshChangedEvent}) {
    event->Add(this, [this] {
      for (const auto& balance : _balances) balance.Animate();
    });
  }
}

void ChestInfoPopup::OnEnable() {
  PopupInfoV2::OnEnable();
  for (const auto& balance : _balances) balance.Fill();
}

void ChestInfoPopup::Show(ChestType type) {
  const auto& chests = ShopManager::Instance().Chests;
  const auto chest = std::ranges::find_if(chests, [type](const auto& each) { return each->Type == type; });
  if (chest == chests.end()) return;
  if (auto* const popup = PopupManagerV2::Instance().Show<ChestInfoPopupV2>()) popup->Fill(**chest);
}

void ChestInfoPopup::Fill(ShopChest& chest) {
  _chest = &chest;
  const RewardLook look = LookOf(chest.Type);
  UIUtils::SetTermWithId(*_nameLocLabel, look.name, ToText(chest.Type));
  _chestSprite->SetSprite(look.picture);
  _canFindTextBackgroundSprite->SetColor(UIUtils::GetChestTypeColor(chest.Type).WithAlpha(0.35f));
  _priceView->FillWithInGameCurrency(chest.IsShop ? std::optional(chest.Cost) : std::nullopt, false, true);
  FillRates(chest.Type);
  // The callback of FillList refers to this local list, so it is valid only during the call.
  const auto items = ChestInfoParser::Instance().GetChestItems(chest.Type);
  constexpr size_t kColumns = 5;
  constexpr float kOneRow = 208, kTwoRows = 420;
  // Up to 5 items fit in one row and get a height of 208; 6 items get 420. With 11 items the
  // height is still 420, because it limits the visible area and not the grid.
  _gridView->SetPreferredSize({-1, items.size() > kColumns ? kTwoRows : kOneRow});
  FillList(_grid, static_cast<int>(items.size()), [&](int index, ItemCardView& tile) {
    const ChestInfoParser::ParsedItem& item = items[index];
    tile.Fill(item.Name, item.Sprite.Get(), item.Rarity, item.CountInfo);
    tile.SetBlueprint(item.IsBlueprint());
  });
}

// Shows the probability of each rarity. The probabilities are localisation texts, which were calculated from the
// servers' drop tables.
void ChestInfoPopup::FillRates(ChestType type) {
  using enum ItemRarityType;
  // The label names are one step off the enum: _legendaryRate belongs to EPIC and _supremeRate to
  // LEGENDARY. The pairs hold references to the labels, not copies.
  const std::pair<const Ref<Text>&, ItemRarityType> rates[] = {
      {_commonRate, COMMON}, {_rareRate, RARE}, {_legendaryRate, EPIC}, {_supremeRate, LEGENDARY}};
  for (const auto& [label, rarity] : rates) {
    const std::string term = Format("ChestsDrop/dropRate_{0}_{1}", type, rarity);
    // A credit subscription chest counts as unknown even if the term exists. For other types, a
    // missing term hides the row instead of showing the raw key.
    const bool isKnown = type != ChestType::SUBSCRIBE_CREDIT && Localisation::HasTerm(term);
    label->Owner().Parent()->SetActive(isKnown);  // hides the whole row if the probability is unknown
    if (isKnown) label->SetText(Format("{0}%", Localisation::Translate(term)));
    label->SetColor(UIUtils::GetColorByRarityType(rarity));
  }
}

void ChestInfoPopup::OnPlusButtonClicked(ShopCost::Currency currency) {
  // Without offers, a second popup tells how to earn the currency, and this one returns after it.
  if (MenuLinks::HasOffersOf(currency)) Destroy();
  // The popup may already be destroyed here, so this call uses the parameter and no field.
  MenuLinks::ShowSourceOf(currency);
}

// Closes the popup without waiting for the server. The reply arrives through OnChestBoughtEvent,
// whose handler in ChestOpeningWindowV2.cpp shows the contents. Before Fill there is no chest, and
// the button only closes the popup.
void ChestInfoPopup::OnBuyBtnClicked() {
  if (_chest) ShopChestsManager::Instance().BuyChest(*_chest);
  Destroy();
}
