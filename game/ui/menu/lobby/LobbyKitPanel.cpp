/*
 * Shows the selected kit in the lobby and lets the player switch or buy kits. While enabled, the
 * panel listens to the sources that can change the kit or its texts, and each of them leads to a
 * complete Fill: tabs, weapon cards, then gear cards. FillCard records which card shows which
 * item, and FrameCardOf relies on that record. Tabs act on the state they got in the last Fill.
 */
#include "game/ui/menu/lobby/LobbyKitPanel.h"

#include "engine/text/Localisation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/uikit/ItemPicture.h"
#include "game/uikit/controls/HoverHint.h"
#include "game/uikit/views/ItemCardView.h"

using namespace engine;

namespace {

// Slots are numbered from 1. Empty ones are skipped, so the gear cards have no gaps.
template <class Slots>
void AddItems(const Slots& slots, std::vector<CCItem*>& items) {
  for (int slot = 1; slot <= slots.SlotsCount(); ++slot) {
    if (CCItem* const item = slots.GetSlotItemModel(slot)) items.push_back(item);
  }
}

}  // namespace

// --- LobbyKitTab

ENGINE_DESCRIBE(LobbyKitTab) {
  using Self = LobbyKitTab;
  is.Fields<&Self::_button, &Self::_hint, &Self::_number, &Self::_selected, &Self::_forSale, &Self::_later>();
  is.Methods<&Self::OnTabClicked>();
}

void LobbyKitTab::Fill(int slot, State state) {
  _slot = slot;
  _state = state;
  Owner().SetName(Format("Kit{0}", slot));
  // Kits that the player doesn't own have no number, only the mark for their state.
  _number->SetText(state == State::Selected || state == State::Owned ? ToText(slot) : "");
  _number->SetColor(state == State::Selected ? Theme::Current().accentText : Theme::Current().text);
  _selected->SetActive(state == State::Selected);
  _forSale->SetActive(state == State::ForSale);
  _later->SetActive(state == State::Later);
  // The button of a locked tab has no sound. It stays enabled, because its hint explains why the tab is locked.
  _button->SetSound(state == State::Later ? "" : "BtnEquip");
  _hint->Words().SetTerm(state == State::ForSale ? "Menu/hintKitForSale"
                         : state == State::Later ? "Menu/hintKitLater"
                                                 : "");
  _hint->Words().SetParameter("KIT", ToText(slot));
}

// Clicks on the selected tab and on a locked one do nothing.
void LobbyKitTab::OnTabClicked() {
  if (_state == State::Owned) return LocalUser::KitsCtrl().SelectKit(_slot);
  if (_state == State::ForSale) LocalUser::KitsCtrl().BuyNewSlot(_slot, {});
}

// --- LobbyKitPanel

ENGINE_DESCRIBE(LobbyKitPanel) {
  is.Fields<&LobbyKitPanel::_tabs, &LobbyKitPanel::_weapons, &LobbyKitPanel::_gear>();
}

void LobbyKitPanel::OnEnable() {
  // The kit can change while the lobby is shown: when a rented item expires, when an upgrade is complete, or when the
  // server refuses a change.
  _kit.emplace(Callback<>{this, &LobbyKitPanel::Fill});
  // The notes on the weapon cards are translated when they are filled, so a new language needs a
  // new Fill.
  Localisation::OnChanged.Add(this, &LobbyKitPanel::Fill);
  // The cards show how many grenades and boosters are left. If the connection is slow, the items used in the last
  // battle are only subtracted after the lobby has opened. The panel must then be filled again.
  Inventory::Instance().OnAddedSomeItem.Add(this, [this](CCItem&) { Fill(); });
  GMNetworkManager::OnApplySave.Add(this, [this](const gamelogic::UserSaveData&) { Fill(); });
  Fill();
}

// Undoes all that OnEnable subscribed to, so that a hidden panel isn't filled and the next
// OnEnable doesn't subscribe twice.
void LobbyKitPanel::OnDisable() {
  Localisation::OnChanged.RemoveReceiver(*this);
  Inventory::Instance().OnAddedSomeItem.RemoveReceiver(*this);
  GMNetworkManager::OnApplySave.RemoveReceiver(*this);
  _kit.reset();
}

void LobbyKitPanel::Fill() {
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  // Without a selected kit the panel keeps its content, and OnFilled isn't raised.
  if (!kit) return;
  FillTabs(*kit);
  // FillCard appends to this list, so it must be empty before the first card is filled.
  _shownItems.clear();

  // The first card has index 0 but shows slot 1. The card of an empty slot is hidden, so the
  // others keep their places.
  for (int slot = 1; slot <= std::ssize(_weapons); ++slot) {
    ItemCardView& card = *_weapons[slot - 1];
    Weapon* const weapon = kit->WeaponSlot.GetSlotItemModel(slot);
    card.Owner().SetActive(weapon);
    if (weapon) FillCard(card, *weapon, Localisation::Translate(weapon->SubTypeDesc));
  }

  std::vector<CCItem*> gear;
  AddItems(kit->GrenadeSlot, gear);
  AddItems(kit->BoosterSlot, gear);
  AddItems(kit->KillStreakSlot, gear);
  FillList(_gear, static_cast<int>(gear.size()), [&](int index, ItemCardView& card) {
    CCItem& item = *gear[index];
    // Null for gear that isn't consumable, whose card then has no count.
    const auto* const consumable = dynamic_cast<IConsumableCCItem*>(&item);
    FillCard(card, item, consumable ? ToText(consumable->Count) : "");
  });
  // Raised last, when `_shownItems` is complete, so a receiver can call FrameCardOf for the new
  // items.
  OnFilled();
}

void LobbyKitPanel::FillCard(ItemCardView& card, CCItem& item, std::string_view note) {
  card.Fill(item.Name, ItemPicture(item), item.RarityType, note);
  _shownItems.emplace_back(&card, &item);
  Event<>& onClick = card.GetComponent<Button>()->OnClick;
  // Cards are used again by the next Fill. Without this, a click would also report the items that
  // the card showed before.
  onClick.RemoveAll();
  onClick.Add(this, [this, clicked = Ref(&item)] { OnItemClicked(*clicked); });
}

void LobbyKitPanel::FrameCardOf(const CCItem* item) {
  // Sets every card, so framing one removes the frame from the others. The check of `item` keeps
  // null from matching a card whose item no longer exists.
  for (const auto& [card, its] : _shownItems) card->SetSelected(item && its.Get() == item);
}

void LobbyKitPanel::FillTabs(const UserKit& selected) {
  using enum LobbyKitTab::State;
  const std::vector<UserKit*> kits = LocalUser::KitsCtrl().Kits();
  // The first empty kit is the one for sale. If kits 1 and 2 are owned, 1 is selected, and 3 and 4
  // are empty, the tabs are Selected, Owned, ForSale and Later. If none is empty, `next` is the
  // end, but it is only dereferenced for an empty kit.
  const auto next = std::ranges::find_if(kits, [](const UserKit* kit) { return kit->IsEmpty; });
  FillList(_tabs, static_cast<int>(kits.size()), [&](int index, LobbyKitTab& tab) {
    const UserKit& kit = *kits[index];
    tab.Fill(kit.Slot, &kit == &selected ? Selected : !kit.IsEmpty ? Owned : &kit == *next ? ForSale : Later);
  });
}
