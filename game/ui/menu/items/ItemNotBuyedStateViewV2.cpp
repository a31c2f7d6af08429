/*
 * Shows how an item that is not owned can be obtained. Fill picks one of four panels: real money,
 * another source, crafting or the in-game price, and then fills the elements of that panel.
 * ItemSources supplies the offer and the source, while CraftItemPanelV2 shows the blueprint.
 * Clicks go back through the callbacks, with the item that the base class stored in Fill.
 */
#include "game/ui/menu/items/ItemNotBuyedStateViewV2.h"

#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/profile/items/Blueprint.h"
#include "game/profile/items/CCItem.h"
#include "game/shop/store/DevelopmentStore.h"
#include "game/ui/menu/items/ItemInChestPanel.h"
#include "game/ui/menu/items/ItemSources.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/controls/BlueprintProgressPanels.h"
#include "game/uikit/views/BigPriceViewV2.h"
#include "game/uikit/views/SmallPriceViewV2.h"

using namespace engine;

// --- CraftItemPanelV2

ENGINE_DESCRIBE(CraftItemPanelV2) {
  using Self = CraftItemPanelV2;
  is.Fields<&Self::_bpPanel, &Self::_craftBtnLocLabel, &Self::_craftPrice>();
}

// The item must have a blueprint, as it is dereferenced unchecked. ItemNotBuyedStateViewV2 ensures
// this with isCrafted.
void CraftItemPanelV2::Fill(const CCItem& item) {
  const Blueprint& blueprint = *item.BlueprintRel;
  _bpPanel->Fill(blueprint);
  _craftBtnLocLabel->SetTerm(CaptionFor(item));
  // No price is passed while copies are missing, since the button then leads to more copies
  // instead of crafting.
  _craftPrice->Fill(blueprint.CanBeCrafted() ? std::optional(blueprint.CraftCost) : std::nullopt, false, false);
}

// The cases come in the same order as in ItemSources::Craft. Keep both in step, or the caption
// will announce something other than what Craft does.
std::string_view CraftItemPanelV2::CaptionFor(const CCItem& item) {
  if (item.BlueprintRel->CanBeCrafted()) return "Gui/txtCraft";
  if (item.State == ItemStateType::OnlyInSeason) return "Gui/txtInSeasons";
  return ItemSources::OnBlueprintWanted.HasHandlers() ? "Gui/txtBuyBlueprints" : "Gui/txtInCases";
}

// --- ItemNotBuyedStateViewV2

ENGINE_DESCRIBE(ItemNotBuyedStateViewV2) {
  using Self = ItemNotBuyedStateViewV2;
  is.Base<ItemViewStateBaseV2>();
  is.Fields<&Self::_buyPanelGO, &Self::_craftPanelGO, &Self::_realMoneyPanelGO, &Self::_sourcePanelGO,
            &Self::_buyBtnPriceView, &Self::_buyByRealMoney, &Self::_saleView, &Self::_craftPanel, &Self::_sourceSign,
            &Self::_sourceHint, &Self::_sourceBtnLabel, &Self::_storeNotice, &Self::_itemInChestPanel>();
  is.Methods<&Self::OnBuyBtnClicked, &Self::OnCraftBtnClicked, &Self::OnSourceBtnClicked,
             &Self::OnBuyByRealMoneyClicked>();
}

void ItemNotBuyedStateViewV2::Fill(CCItem& item) {
  ItemViewStateBaseV2::Fill(item);
  // The order is the priority: an offer hides the source, and either of them hides crafting, even
  // if the item has a blueprint. An item with the state OnlyInBank therefore gets a price button
  // if the store has a pack for it, and otherwise the hint from the table of sources.
  const std::optional<ItemSources::StoreOffer> offer = ItemSources::StoreOfferOf(item);
  const ItemSources::Source* const source = offer ? nullptr : ItemSources::SourceOf(item);
  const bool isCrafted = !offer && !source && item.BlueprintRel;

  _realMoneyPanelGO->SetActive(offer.has_value());
  _sourcePanelGO->SetActive(source);
  _craftPanelGO->SetActive(isCrafted);
  _buyPanelGO->SetActive(!offer && !source && !isCrafted);

  // The chest panel is independent of the four panels above. It also helps with a crafted item
  // whose copies are not enough yet. Initialization may still hide it if no chest fits.
  const bool isInChest = item.State == ItemStateType::OnlyInChest || (isCrafted && !item.BlueprintRel->CanBeCrafted());
  isInChest ? void(_itemInChestPanel->Initialization(item)) : _itemInChestPanel->Owner().SetActive(false);

  // Stays empty without an offer or a known price, which also clears the product of an earlier
  // item and makes OnBuyByRealMoneyClicked do nothing.
  _productId = offer && !offer->price.empty() ? offer->productId : "";
  if (offer) {
    _buyByRealMoney->FillWithRealCurrency(offer->price.empty() ? Localisation::Translate("Gui/txtFindOutPrice")
                                                               : offer->price);
    _storeNotice->SetTerm(DevelopmentStore::NoticeTerm());
    _storeNotice->Owner().SetActive(!DevelopmentStore::NoticeTerm().empty());
  } else if (source) {
    _sourceSign->SetSprite(SpriteAtlasCache::Sign(source->sign));
    _sourceHint->SetTerm(source->hint);
    if (source->value) _sourceHint->SetParameter("VALUE", ToText(source->value(item)));
    _sourceBtnLabel->SetTerm(source->button);
    // Sources without an action have no button, so the parent of the label is hidden, not just the
    // text.
    _sourceBtnLabel->Owner().Parent()->SetActive(source->action);
  } else if (isCrafted) {
    _craftPanel->Fill(item);
  } else {
    _buyBtnPriceView->FillWithInGameCurrency(item.ShopCost, false, false);
    _saleView->Fill(item.PrevShopCost);
  }
}

void ItemNotBuyedStateViewV2::OnSourceBtnClicked() {
  const ItemSources::Source* const source = _itemModel ? ItemSources::SourceOf(*_itemModel) : nullptr;
  // Do applies the member pointer without a check, so a source with a null action has to stop
  // here.
  if (source && source->action) Do(source->action);
}

void ItemNotBuyedStateViewV2::OnBuyByRealMoneyClicked() {
  if (!_productId.empty()) _callbacks.onBuyByRealMoney(_productId);
}
