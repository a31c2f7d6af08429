#include "game/ui/battle/popups/respawn/KitSlotsInGameViewPanelV2.h"

#include "engine/base/Log.h"
#include "engine/input/Devices.h"
#include "engine/ui/Button.h"
#include "engine/ui/FocusNavigation.h"
#include "engine/ui/Text.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/items/ItemFamilies.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/battle/popups/respawn/InGameConsumableItemsManager.h"

using namespace engine;
using BattleKits = KitSlotsInGameViewPanelV2;

ENGINE_DESCRIBE(KitSlotsInGameViewPanelV2) {
  is.Base<KitSlotsViewPanelV2>();
  is.Fields<&BattleKits::_selectedKitSlotParams, &BattleKits::_buyExplosiveGrenadeBtn,
            &BattleKits::_buyTacticalGrenadeBtn, &BattleKits::_buyBoosterBtn>();
  is.Methods<&BattleKits::OnBuyExplosiveGrenadeBtnClicked, &BattleKits::OnBuyTacticalGrenadeBtnClicked,
             &BattleKits::OnBuyBoosterBtnClicked>();
}

void BattleKits::Init(InGameConsumableItemsManager& consumableItemsManager, IFirstLookBattlePlayer& localPlayer) {
  _consumableItemsManager = &consumableItemsManager;
  _localPlayer = &localPlayer;
  const auto refill = [this] {
    if (_kitModel) FillConsumableSlots(*_kitModel);
  };
  consumableItemsManager.OnRequestStartedEvent.Add(this, refill);
  consumableItemsManager.OnRequestDoneEvent.Add(this, refill);
  // A kit that the player has bought in the menu may only arrive during the battle. Its slot then has a new UserKit, so
  // fill the panel again.
  LocalUser::KitsCtrl().OnSelectedUserKitChangedEvent.Add(this, [this] { Fill(LocalUser::KitsCtrl().SelectedKit()); });
  // What the player can afford may change while the popup is open.
  LocalUser::OnInfoRefreshChangedEvent.Add(this, refill);
  LocalUser::OnBaseInfoRefreshChangedEvent.Add(this, refill);
}

void BattleKits::Fill(UserKit* kit) {
  KitSlotsViewPanelV2::Fill(kit);
  if (!kit) return Log::Error("[KitSlotsInGameViewPanel.Fill(...)] Error! kit is null");
  SetSelectedKitSlot(*kit);
}

// --- Choosing a kit

void BattleKits::FillKitsScrollView() {
  KitSlotsViewPanelV2::FillKitsScrollView();
  for (const auto& [slot, button] : _kitViews) {
    const UserKit& kit = *button->KitModel();
    if (kit.IsEmpty || !kit.WeaponSlot.AreAllWeaponEquipped()) button->LockInGameKit();
  }
}

void BattleKits::KitSelect(int index) {
  const auto found = _kitViews.find(index);
  const UserKit* const kit = found != _kitViews.end() ? found->second->KitModel() : nullptr;
  if (kit && !kit->IsEmpty) OnKitItemClicked(*found->second);
}

void BattleKits::OnFrame() {
  const int step = Devices::WasGamepadPressed("rightshoulder") - Devices::WasGamepadPressed("leftshoulder");
  if (step == 0 || !_kitModel) return;
  for (auto next = _kitViews.find(_kitModel->Slot + step); next != _kitViews.end();
       next = _kitViews.find(next->first + step)) {
    Button* const button = next->second->GetComponent<Button>();
    if (!button || !FocusNavigation::IsReachable(*button)) continue;
    Pointer::SetFocus(button);
    return button->Click();
  }
}

void BattleKits::SetSelectedKitSlot(UserKit& kit) {
  _kitModel = &kit;
  if (_localPlayer) _localPlayer->SelectedKitSlot = static_cast<uint8_t>(kit.Slot);
  if (_selectedKitSlotParams) _selectedKitSlotParams->SetParameter("number", ToText(kit.Slot));
}

// --- Grenades and boosters

void BattleKits::FillConsumableSlots(const UserKit& kit) {
  KitSlotsViewPanelV2::FillConsumableSlots(kit);
  const Consumables items = ConsumablesOf(kit);
  const Ref<Button> buttons[] = {_buyExplosiveGrenadeBtn, _buyTacticalGrenadeBtn, _buyBoosterBtn};
  for (size_t i = 0; i < items.size(); ++i) {
    if (buttons[i]) buttons[i]->SetInteractable(CanBuy(items[i]));
  }
}

int BattleKits::CountOf(const IConsumableCCItem& item) const {
  return item.Count - (_consumableItemsManager ? _consumableItemsManager->GetUsedCount(item) : 0);
}

bool BattleKits::CanBuy(const IConsumableCCItem* item) const {
  if (!item || !item->ShopCost || item->IsLocked() || item->State == ItemStateType::Disable) return false;
  if (_consumableItemsManager && _consumableItemsManager->IsRequestActive()) return false;
  return ShopCostHelper::CanBuyCheck(ShopCostHelper::GetConsumablePrice(*item->ShopCost),
                                     ShopCostHelper::NotEnoughMoneyBehaviourType::None);
}

void BattleKits::Offer(size_t consumable) {
  IConsumableCCItem* const item = _kitModel ? ConsumablesOf(*_kitModel)[consumable] : nullptr;
  if (item && _consumableItemsManager) _consumableItemsManager->Offer(*item);
}

ENGINE_DESCRIBE(KitSlotsInGameViewPanel_DEATHMATCH_KNIVESV2) {
  using P = KitSlotsInGameViewPanel_DEATHMATCH_KNIVESV2;
  is.Base<KitSlotsInGameViewPanelV2>();
  is.Fields<&P::_explosiveGrenadeSlot, &P::_tacticalGrenadeSlot>();
}

void KitSlotsInGameViewPanel_DEATHMATCH_KNIVESV2::Fill(UserKit* kit) {
  KitSlotsInGameViewPanelV2::Fill(kit);
  using Rules = GameModeConfigs::KnivesDMModeConfig;
  const Rules* const received =
      BattleServerConfigsController::GameModeConfigs().GetConfig<Rules>(GameModeType::DEATHMATCH_KNIVES);
  const Rules rules = received ? *received : Rules();
  _explosiveGrenadeSlot->SetActive(rules.AllowedToUseFirstSlotGrenades);
  _tacticalGrenadeSlot->SetActive(rules.AllowedToUseSecondSlotGrenades);
}

int KitSlotsInGameViewPanel_DEATHMATCH_KNIVESV2::WeaponSlotOnButtons() const {
  return WeaponSlot::Third;
}
