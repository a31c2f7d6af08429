/*
 * Keeps the two upgrade panels of the lobby in step with the profile. While enabled,
 * LobbyUpgradePanels listens for bought upgrades, a changed kit and ended durations, and answers
 * them by running its Fill again, which passes the kit's worn item and the running upgrade to the
 * panels. A panel stores what it was given, because its click handler works on that object later,
 * and it deactivates its own object when there is nothing to show.
 */
#include "game/ui/menu/lobby/LobbyUpgradePanels.h"

#include "engine/text/Localisation.h"
#include "engine/ui/Text.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/armory/KillStreaksWindowV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/items/UpgradePopupV2.h"
#include "game/ui/menu/lobby/LobbyBadge.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/UpgradesNotificationsManager.h"
#include "game/uikit/popups/ItemRewardPopups.h"
#include "game/uikit/views/TimerPanelV2.h"

using namespace engine;

// --- UpgradeRecomendationPanelV2

ENGINE_DESCRIBE(UpgradeRecomendationPanelV2) {
  using Self = UpgradeRecomendationPanelV2;
  is.Fields<&Self::_upgDescLocLabel, &Self::_upgradeItemLoc>();
  is.Methods<&Self::OnPanelClicked>();
}

void UpgradeRecomendationPanelV2::FillAsUpgrade(Wear* itemToUpg) {
  const bool isWorthIt = itemToUpg && itemToUpg->CanBeUpgradedToNextLevel();
  // Cleared together with hiding the panel, so that a click cannot act on the item of an earlier
  // call.
  _ccUpgItem = isWorthIt ? itemToUpg : nullptr;
  Owner().SetActive(isWorthIt);
  if (!isWorthIt) return;
  _upgradeItemLoc->SetTerm(itemToUpg->Name);
  // The text names the level to be reached: an upgrade of rank 2 shows 3.
  _upgDescLocLabel->SetParameter("NEXT_LVL", ToText(itemToUpg->Upgrade->Rank + 1));
}

void UpgradeRecomendationPanelV2::OnPanelClicked() {
  // Tested again, because the item can have changed between the last fill and the click.
  if (!_ccUpgItem || !_ccUpgItem->CanBeUpgradedToNextLevel()) return;
  // The click counts as having seen the upgrade, so both marks go even if no popup can be shown.
  UpgradesNotificationsManager::RemoveInspectedUpgrade(*_ccUpgItem);
  _ccUpgItem->Upgrade->IsNewlyAvailable = false;
  if (auto* const popup = PopupManagerV2::Instance().Show<UpgradePopup_WearV2>()) {
    popup->Fill(_ccUpgItem->Upgrade.Get());
  }
}

// --- KillstreakUpgradePanelV2

ENGINE_DESCRIBE(KillstreakUpgradePanelV2) {
  using Self = KillstreakUpgradePanelV2;
  is.Fields<&Self::_nameLoc, &Self::_lvlLabel, &Self::_timer>();
  is.Methods<&Self::OnForceUpgradeBtnClicked>();
}

void KillstreakUpgradePanelV2::Fill(BaseUpgrade* upgrade) {
  _upgrade = upgrade;
  Owner().SetActive(upgrade);
  if (!upgrade) return;
  _nameLoc->SetTerm(upgrade->SourceShopItem->Name);
  _lvlLabel->SetText(ToText(upgrade->Rank + 1));
  _timer->Init(upgrade);
  // Needs the upgrade that Init has just set.
  _timer->UpdateTimer();
}

void KillstreakUpgradePanelV2::OnForceUpgradeBtnClicked() {
  // The stored upgrade has a general type. The cast gives null if its source is not a killstreak,
  // and the click then does nothing.
  auto* const source = _upgrade ? dynamic_cast<KillStreak*>(_upgrade->SourceShopItem.Get()) : nullptr;
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  if (!source || !kit) return;
  // The result of IsSet serves as the slot number. A value below First is raised to First, so the
  // window and the popup both get the same usable slot.
  const int slot = std::max<int>(kit->KillStreakSlot.IsSet(source), KillStreakSlot::First);
  KillStreaksWindowV2::Open(static_cast<KillStreakSlot::Slot>(slot), source);
  if (auto* const popup = PopupManagerV2::Instance().Show<UpgradePopup_KillstreakV2>()) {
    popup->Fill(_upgrade.Get(), slot);
  }
}

// --- LobbyUpgradePanels

ENGINE_DESCRIBE(LobbyUpgradePanels) {
  is.Fields<&LobbyUpgradePanels::_upgRecomPanel, &LobbyUpgradePanels::_killstrakUpgradePanel>();
}

void LobbyUpgradePanels::OnEnable() {
  ShopUpgradesManager& upgrades = ShopManager::Instance().UpgradesManager;
  // Takes any arguments, so one handler fits events with different signatures.
  const auto fill = [this](auto&&...) { Fill(); };
  upgrades.OnBuyWearUpgradeRequestDone.Add(this, &LobbyUpgradePanels::OnWearUpgraded);
  upgrades.OnBuyKillStreakUpgradeRequestDone.Add(this, fill);
  LocalUser::KitsCtrl().OnSelectedUserKitChangedEvent.Add(this, fill);
  DurationManager::Instance().OnEnd.Add(this, fill);
  // Catches up with whatever changed while the component was disabled and not subscribed.
  Fill();
}

void LobbyUpgradePanels::OnDisable() {
  ShopUpgradesManager& upgrades = ShopManager::Instance().UpgradesManager;
  upgrades.OnBuyWearUpgradeRequestDone.RemoveReceiver(*this);
  upgrades.OnBuyKillStreakUpgradeRequestDone.RemoveReceiver(*this);
  LocalUser::KitsCtrl().OnSelectedUserKitChangedEvent.RemoveReceiver(*this);
  DurationManager::Instance().OnEnd.RemoveReceiver(*this);
}

void LobbyUpgradePanels::OnWearUpgraded(const BoughtUpgrade& bought) {
  // Runs after a failed request too; the popup below needs a success.
  Fill();
  LobbyBadge::OnChanged();
  auto* const popup = bought.success ? PopupManagerV2::Instance().Show<CompleteUpgradePopup>() : nullptr;
  if (popup) popup->Fill(*bought.level->RewardShopItem);
}

void LobbyUpgradePanels::Fill() {
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  _upgRecomPanel->FillAsUpgrade(kit ? kit->View[CCWearType::Others] : nullptr);
  BaseUpgrade* const running = ShopManager::Instance().UpgradesManager.CurrentActiveDelayedUpgrade();
  // A delayed upgrade that is no longer in progress hides the panel just as a missing one does.
  _killstrakUpgradePanel->Fill(running && running->IsInProgress() ? running : nullptr);
}
