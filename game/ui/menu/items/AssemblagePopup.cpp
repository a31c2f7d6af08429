/*
 * Shows an equipment set piece by piece, and lets the player buy the missing ones or equip them
 * all. A click on AssemblageBtn opens the popup and passes its set to Fill, which stores it.
 * Refill then rebuilds the whole view from what ShopManager reports. It also runs after a purchase
 * request, an inventory load and equipping.
 */
#include "game/ui/menu/items/AssemblagePopup.h"

#include <algorithm>

#include "engine/ui/Text.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Assemblage.h"
#include "game/profile/items/ItemFamilies.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/views/BigPriceViewV2.h"
#include "game/uikit/views/ItemCardView.h"

using namespace engine;

// --- AssemblagePieceView

ENGINE_DESCRIBE(AssemblagePieceView) {
  is.Fields<&AssemblagePieceView::_tile, &AssemblagePieceView::_owned>();
}

void AssemblagePieceView::Fill(CCItem& piece, bool isOwned) {
  _tile->Fill(piece.Name, ItemPicture(piece), piece.RarityType);
  _owned->SetActive(isOwned);
}

// --- AssemblagePopup

ENGINE_DESCRIBE(AssemblagePopup) {
  using Self = AssemblagePopup;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_title, &Self::_descLoc, &Self::_needLvlLocParams, &Self::_pieces, &Self::_price, &Self::_equipBtn,
            &Self::_equipped>();
  is.Methods<&Self::OnBuyBtnClicked, &Self::OnEquipBtnClicked>();
}

void AssemblagePopup::OnCreate() {
  ShopManager::Instance().OnBuyAssemblageRequestDone.Add(this, [this](Assemblage&, bool) { Refill(); });
  Inventory::OnLoad.Add(this, &AssemblagePopup::Refill);
}

void AssemblagePopup::Fill(Assemblage& set) {
  _set = &set;
  Refill();
}

void AssemblagePopup::Refill() {
  // The callbacks from OnCreate can arrive before Fill has supplied a set.
  if (!_set) return;
  const ShopManager& shop = ShopManager::Instance();
  _title->SetTerm(_set->Name);
  _descLoc->SetTerm(_set->Desc);
  const std::vector<IUpgradableCCItem*> pieces = _set->Pieces();
  FillList(_pieces, static_cast<int>(pieces.size()), [&](int index, AssemblagePieceView& view) {
    // The owned item, if there is one, replaces the set's own piece on the tile. The pointer also
    // serves as the `isOwned` flag.
    IUpgradableCCItem* const own = shop.FindOwnedPiece(*pieces[index]);
    view.Fill(own ? *own : *pieces[index], own);
  });

  const std::optional<ShopCost> price = shop.MissingPiecesCost(*_set);
  // An empty price means that no piece is missing. A complete set therefore never counts as
  // locked, and can be equipped at any level.
  const bool isLocked = price && _set->IsLocked();
  // The pieces are checked only when none is missing, because FindOwnedPiece gives null for a
  // piece that the player lacks.
  const bool isEquipped = !price && std::ranges::all_of(pieces, [&](IUpgradableCCItem* piece) {
    return shop.FindOwnedPiece(*piece)->IsUsedByLocalUser();
  });
  _price->FillWithInGameCurrency(isLocked ? std::nullopt : price, false, false);
  _needLvlLocParams->Owner().SetActive(isLocked);
  _needLvlLocParams->SetParameter("LEVEL", ToText(_set->NeedLvl));
  _equipBtn->SetActive(!price && !isEquipped);
  _equipped->SetActive(isEquipped);
}

void AssemblagePopup::OnBuyBtnClicked() {
  // The popup stays open after a successful call, and OnBuyAssemblageRequestDone refills it later.
  // It also stays open while any purchase is pending.
  if (!_set || ShopManager::Instance().BuyAssemblage(*_set) || Purchase::IsAnyPending()) return;
  Destroy(INTERRUPTION_CLOSING_RESULT);  // the player has too little money, and was told where to get more
}

void AssemblagePopup::OnEquipBtnClicked() {
  if (!_set) return;
  ShopManager::Instance().EquipOwnedPieces(*_set);
  // OnCreate subscribes only to purchases and inventory loads, so the change of equipment is shown
  // from here.
  Refill();
}

// --- AssemblageBtn

ENGINE_DESCRIBE(AssemblageBtn) {
  is.Fields<&AssemblageBtn::_name>();
  is.Methods<&AssemblageBtn::OnClicked>();
}

void AssemblageBtn::Fill(const CCItem& item) {
  const auto* const piece = dynamic_cast<const IPartOfAssemblage*>(&item);
  // Also null for an item that could be part of a set but has none. This clears the set of the
  // previous item, and the button hides.
  _set = piece ? dynamic_cast<Assemblage*>(piece->AssemblageRel.Get()) : nullptr;
  Owner().SetActive(static_cast<bool>(_set));
  if (_set) _name->SetTerm(_set->Name);
}

void AssemblageBtn::OnClicked() {
  if (_set) PopupManagerV2::Instance().Show<AssemblagePopup>()->Fill(*_set);
}
