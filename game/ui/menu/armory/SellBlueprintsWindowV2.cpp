/*
 * Sells spare or all copies of a blueprint. The window lists the sellable blueprints, a click on a
 * row opens the side menu for it, and the menu sends the sale to the shop. After a successful sale
 * the menu calls the window's `Fill`, which builds the list again and reselects the blueprint if
 * copies remain. `_selectBp` remembers the blueprint across such fillings, while `_selectedItem`
 * is just the highlighted row. A separate button opens the window with the blueprint of one item
 * selected.
 */
#include "game/ui/menu/armory/SellBlueprintsWindowV2.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/views/ItemCardView.h"

using namespace engine;

// --- SellBlueprintItemViewV2

ENGINE_DESCRIBE(SellBlueprintItemViewV2) {
  is.Fields<&SellBlueprintItemViewV2::_card>();
  is.Methods<&SellBlueprintItemViewV2::OnItemClicked>();
}

// The blueprint must have a contained item, which `IsSellable` has checked for the rows of the
// window.
void SellBlueprintItemViewV2::Fill(::Blueprint& blueprint) {
  _blueprint = &blueprint;
  CCItem& item = *blueprint.ContainedItem;
  _card->Fill(item.Name, ItemPicture(item), item.RarityType, Format("x{0}", blueprint.CurrentCount()));
}

Blueprint* SellBlueprintItemViewV2::BlueprintModel() const {
  return _blueprint.Get();
}

void SellBlueprintItemViewV2::SetSelected(bool isSelected) {
  _card->SetSelected(isSelected);
}

// --- SellBlueprintsActionMenuV2

ENGINE_DESCRIBE(SellBlueprintsActionMenuV2) {
  using Self = SellBlueprintsActionMenuV2;
  is.Base<BaseSideActionMenuV2>();
  is.Fields<&Self::_blueprintTex, &Self::_blueprintName, &Self::_blueprintCount, &Self::_rateReceiveLabel,
            &Self::_fragmentBpCount, &Self::_ownFragments, &Self::_nextUpgrade, &Self::_spareBtn, &Self::_allBtn,
            &Self::_spareLabel, &Self::_spareFragments>();
  is.Methods<&Self::OnSellBpBtnClicked, &Self::OnSellSpareBtnClicked>();
}

namespace {

// The number of copies that all remaining upgrades of the item need.
int CopiesToKeep(const Blueprint& blueprint) {
  const BaseUpgrade* const any = blueprint.ContainedItem->Upgrade.Get();
  const BaseUpgrade* level = any ? any->GetLastBuyedLevel() : nullptr;
  int copies = 0;
  // Moves on before the first test, so counting starts at the level after the last bought one. If
  // the next two levels need 10 and 20 copies, the result is 30. If the first of them is in
  // progress, its copies are already paid and the result is 20. Without an upgrade, or without a
  // last bought level, it is 0.
  while (level && (level = level->NextLevel())) {
    const bool isPaid = level->IsInProgress();
    if (level->BlueprintID == blueprint.ID && !isPaid) copies += level->BlueprintCountToUpgrade;
  }
  return copies;
}

int SpareCopies(const Blueprint& blueprint) {
  // With 50 copies and 30 to keep, 20 are spare. With 12 copies the difference is -18, which
  // becomes 0.
  return std::max(blueprint.CurrentCount() - CopiesToKeep(blueprint), 0);
}

}  // namespace

void SellBlueprintsActionMenuV2::InitCallback(Callback<> onCloseHandler, Callback<> onSoldHandler) {
  _onCloseHandler = std::move(onCloseHandler);
  _onSoldHandler = std::move(onSoldHandler);
}

void SellBlueprintsActionMenuV2::Show(::Blueprint& blueprint) {
  _blueprint = &blueprint;
  // Both are 64 bits wide, so the products below are not computed in `int`.
  const int64_t count = blueprint.CurrentCount(), price = blueprint.SellCost.BCost;
  _blueprintTex->SetSprite(ItemPicture(*blueprint.ContainedItem));
  _blueprintName->SetTerm(blueprint.ContainedItem->Name);
  _blueprintCount->SetText(ToText(count));
  _rateReceiveLabel->SetText(ToText(price));
  _ownFragments->SetText(ToText(LocalUser::Balance(ShopCost::Currency::BCur)));
  _fragmentBpCount->SetText(ToText(price * count));
  const int needed = CopiesToKeep(blueprint), spare = SpareCopies(blueprint);
  _nextUpgrade->Owner().SetActive(needed > 0);
  _nextUpgrade->SetParameter("VALUE", ToText(needed));
  // With 50 copies, 30 of them needed, both buttons appear. With 12 copies nothing is spare, so
  // only the button for all appears. If no copies are needed, spare and all are the same number,
  // and the button for spare copies is enough.
  _spareBtn->SetActive(spare > 0);
  _allBtn->SetActive(spare < count);
  _spareLabel->SetParameter("VALUE", ToText(spare));
  _spareFragments->SetText(ToText(price * spare));
  BaseSideActionMenuV2::Show();
}

void SellBlueprintsActionMenuV2::OnCloseBtnClicked() {
  // The close handler removes the highlight from the row, which the menu itself does not know.
  Hide();
  _onCloseHandler();
}

void SellBlueprintsActionMenuV2::OnSellBpBtnClicked() {
  if (_blueprint) Sell(_blueprint->CurrentCount());
}

void SellBlueprintsActionMenuV2::OnSellSpareBtnClicked() {
  // Counted again at the click, because the upgrades or the number of copies may have changed
  // since `Show`.
  if (_blueprint) Sell(SpareCopies(*_blueprint));
}

void SellBlueprintsActionMenuV2::Sell(int count) {
  // Ignores clicks until the reply to the last sale, because the count is out of date until then.
  if (count <= 0 || Purchase::IsAnyPending()) return;
  ShopManager::Instance().SellBlueprints(*_blueprint, count, {this, [this](::Blueprint&, int, bool isSold) {
                                                                // After a failed sale the menu stays open, so the
                                                                // player can try again.
                                                                if (!isSold) return;
                                                                // Must come before the handler, which may show this
                                                                // menu again for the copies that remain. Hiding it
                                                                // afterwards would close it.
                                                                Hide();
                                                                _onSoldHandler();
                                                              }});
}

// --- SellBlueprintsWindowV2

ENGINE_DESCRIBE(SellBlueprintsWindowV2) {
  using Self = SellBlueprintsWindowV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_sellBpActionMenu, &Self::_content>();
}

void SellBlueprintsWindowV2::Open(::Blueprint* selectBp) {
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  WindowBaseV2* const shown = windows ? windows->Show(WindowType::SellBlueprints) : nullptr;
  // Null is allowed and means that no row is selected in advance.
  if (auto* const window = dynamic_cast<SellBlueprintsWindowV2*>(shown)) window->_selectBp = selectBp;
}

bool SellBlueprintsWindowV2::IsSellable(const ::Blueprint& blueprint) {
  // The contained item is tested first, because the rows and the menu use it without a test. A
  // sale price of 0 means that the blueprint cannot be sold.
  return blueprint.ContainedItem && blueprint.IsCrafted() && blueprint.CurrentCount() > 0 &&
         blueprint.SellCost.BCost != 0;
}

void SellBlueprintsWindowV2::OnEnable() {
  _sellBpActionMenu->InitCallback({this, &SellBlueprintsWindowV2::Deselect}, {this, &SellBlueprintsWindowV2::Fill});
  Fill();
}

void SellBlueprintsWindowV2::OnDisable() {
  // Nothing is carried over to the next visit: the menu, the highlight and the remembered
  // blueprint are all dropped.
  _sellBpActionMenu->Hide();
  Deselect();
  _selectBp = nullptr;
}

void SellBlueprintsWindowV2::Fill() {
  // Removes the old highlight before the rows are filled with other blueprints.
  Deselect();
  std::vector<::Blueprint*> listed = Inventory::Instance().Blueprint();
  std::erase_if(listed, [](const ::Blueprint* blueprint) { return !IsSellable(*blueprint); });
  FillList(_content, static_cast<int>(listed.size()), [&](int index, SellBlueprintItemViewV2& row) {
    row.InitCallbacks({this, &SellBlueprintsWindowV2::OnItemClicked});
    row.Fill(*listed[index]);
    row.SetSelected(false);
    // Acts like a click, so the menu opens too. A blueprint that is sold out is no longer listed,
    // and the menu then stays hidden.
    if (_selectBp == listed[index]) OnItemClicked(row);
  });
}

void SellBlueprintsWindowV2::OnItemClicked(SellBlueprintItemViewV2& row) {
  Deselect();
  _selectedItem = &row;
  // Remembered so that the next `Fill` finds this blueprint again after a sale.
  _selectBp = row.BlueprintModel();
  row.SetSelected(true);
  _sellBpActionMenu->Show(*_selectBp);
}

void SellBlueprintsWindowV2::Deselect() {
  if (_selectedItem) _selectedItem->SetSelected(false);
  _selectedItem = nullptr;
}

// --- SellBlueprintsBtnV2

namespace {

// Finds the blueprint for the item and its upgrades. Only one level of an upgrade chain refers to it: the first one if
// the player crafts the item, or the second one if he buys the item.
Blueprint* BlueprintOf(const CCItem& item) {
  const auto* const upgradable = dynamic_cast<const IUpgradableCCItem*>(&item);
  const BaseUpgrade* level =
      upgradable ? ShopManager::Instance().UpgradesManager.GetUpgrade(item.ItemType(), upgradable->UpgradeID, 0)
                 : nullptr;
  // Starts at level 0 and stops at the first level whose item has a blueprint.
  for (; level; level = level->NextLevel()) {
    if (level->RewardShopItem && level->RewardShopItem->BlueprintRel) return level->RewardShopItem->BlueprintRel.Get();
  }
  // Used for an item without upgrades, or if no level has a blueprint. May be null.
  return item.BlueprintRel.Get();
}

}  // namespace

ENGINE_DESCRIBE(SellBlueprintsBtnV2) {
  is.Fields<&SellBlueprintsBtnV2::_bpCount>();
  is.Methods<&SellBlueprintsBtnV2::OnSellBpBtnClicked>();
}

void SellBlueprintsBtnV2::Fill(const CCItem& item) {
  _bp = BlueprintOf(item);
  // The button hides itself unless there is something to sell, so a click always comes with a
  // blueprint.
  Owner().SetActive(_bp && SellBlueprintsWindowV2::IsSellable(*_bp));
  if (_bp) _bpCount->SetText(ToText(_bp->CurrentCount()));
}

void SellBlueprintsBtnV2::OnSellBpBtnClicked() {
  SellBlueprintsWindowV2::Open(_bp.Get());
}
