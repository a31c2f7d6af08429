/*
 * Hands out the rewards of the menu tutorial: first a chest, then an upgrade of the main weapon.
 * The chest step is a chain of replies, in which the completed quest names the chest, the shop
 * opens it, and hiding the chest window sets the flag that ConditionalUpdate reads. The weapon
 * steps both start with FindWeaponToUpgrade, then wait for the upgrade popup to be destroyed or
 * for the reply to a purchase. Each handler is added before the request or button that can trigger
 * it, and is removed when the step ends. A link of the chain that fails calls ForceSkip, so that
 * the tutorial does not wait for a reply that will not come.
 */
#include "game/tutorial/menu/RewardSteps.h"

#include <algorithm>

#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/quests/DailyQuestsManager.h"
#include "game/tutorial/TutorialConfiguration.h"
#include "game/ui/menu/chests/ChestOpeningWindowV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/items/UpgradePopupV2.h"
#include "game/ui/menu/items/UpgradeStateViews.h"
#include "game/ui/menu/viewer/CharacterView3DContainer.h"
#include "game/ui/menu/viewer/Viewer3DController.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/ItemRewardPopups.h"
#include "game/uikit/views/BigPriceViewV2.h"

using namespace engine;
using Chest = OpenChestTutorialStepV2;

// --- the chest

void Chest::OnStartHandler() {
  _tutorUI->SetFaderActiveState(true, 0.7f);
  _tutorUI->HideDescription();
  _tutorUI->HidePointer();
  DailyQuestsManager& quests = DailyQuestsManager::Instance();
  const auto quest = std::ranges::find(quests.TodayQuests(), TutorialConfiguration::TUTOR_QUEST_ID, &ActiveQuest::ID);
  // The test for the end must come first, because the end iterator cannot be dereferenced. A quest
  // whose reward has already been taken is treated like a missing one.
  if (quest == quests.TodayQuests().end() || quest->State == ActiveQuest::QuestState::Rewarded) {
    return ForceSkip(Format("[OnStartHandler()] Cant find quest in QuestsManager with id={0}",
                            TutorialConfiguration::TUTOR_QUEST_ID));
  }
  // Subscribes before the request, so that a reply raised during the call is not missed.
  quests.OnQuestCompleted.Add(this, &Chest::OnQuestCompleted);
  quests.CompleteAndTakeReward(*quest);
}

void Chest::OnQuestCompleted(const ActiveQuest& quest, bool success) {
  // One reply is enough. Without this, a quest completed later would run the chest chain again.
  DailyQuestsManager::Instance().OnQuestCompleted.RemoveReceiver(*this);
  if (!success) return ForceSkip(Format("[OnQuestCompleted()] success is false. q={0}", quest));
  const ChestType type = quest.RewardChest();
  if (type == ChestType::NONE) {
    return ForceSkip(
        Format("[OnQuestCompleted()] Quest RewardType is not equal to QUEST_REWARD_CHEST_TYPE. q={0}", quest));
  }
  const auto& chests = Inventory::Instance().Chests();
  // If the inventory holds several chests of this type, the first one is opened. The elements are
  // pointers, hence the projection to their Type.
  const auto chest = std::ranges::find(chests, type, [](const auto& each) { return each->Type; });
  if (chest == chests.end())
    return ForceSkip(Format("[OnQuestCompleted()] Cant find quest chest in inventory. q={0}", quest));

  ShopChestsManager& shop = ShopChestsManager::Instance();
  shop.OnChestOpenedEvent.Add(this, &Chest::OnChestOpenedEvent);
  // A false result means that the opening has not begun, so the step is skipped instead of waiting
  // for OnChestOpenedEvent.
  if (!shop.OpenChest(**chest)) ForceSkip(Format("[OnQuestCompleted()] Cant open chest={0}", (*chest)->ToString()));
}

void Chest::OnChestOpenedEvent(InventoryChest& chest, const ChestResult* result) {
  ShopChestsManager::Instance().OnChestOpenedEvent.RemoveReceiver(*this);
  if (!result) {
    return ForceSkip(Format("[OnChestOpenedEvent()] Chest opening error! UserID={0}, invChest={1}", LocalUser::UserID(),
                            chest.ToString()));
  }
  // The overlay stays hidden until the player has collected the contents of the chest.
  _tutorUI->SetOverlayHidden(true);
  ChestOpeningWindowV2::Open(chest.Type, *result, true);
  auto* const window =
      dynamic_cast<ChestOpeningWindowV2*>(WindowsManagerV2::Instance()->FindWindow(WindowType::ChestOpening));
  // The parameter pack lets the same lambda serve as the event handler, whatever arguments the
  // event passes, and be called directly without any.
  const auto onTaken = [this](auto&&...) {
    _isTaken = true;
    _tutorUI->SetOverlayHidden(false);
  };
  // Without a window there is nothing to hide, so the chest counts as collected at once. Otherwise
  // the step would wait forever behind a hidden overlay.
  if (!window) return onTaken();
  window->OnWindowHidden.Add(this, onTaken);
}

// Waits until the player has collected the contents of the chest, and the servers have saved them in the kit.
bool Chest::ConditionalUpdate() {
  const UserKit* const kit = LocalUser::KitsCtrl().DefaultKit();
  const bool isEquipping =
      kit && (kit->WeaponSlot.IsChanging() || kit->View.IsChanging() || kit->KillStreakSlot.IsChanging() ||
              kit->BoosterSlot.IsChanging() || kit->GrenadeSlot.IsChanging());
  // Both conditions must be over. For example, after the chest is collected while only GrenadeSlot
  // is still changing, this is false || true, so the step waits; when the slot settles, it is
  // false || false and the step ends. Without a kit, only _isTaken counts.
  return !_isTaken || isEquipping;
}

// The step can end at any link of the chain, so this removes the handlers of all three links,
// whichever has been reached. The window manager and the window may be absent by then.
void Chest::StopListening() {
  DailyQuestsManager::Instance().OnQuestCompleted.RemoveReceiver(*this);
  ShopChestsManager::Instance().OnChestOpenedEvent.RemoveReceiver(*this);
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  WindowBaseV2* const window = windows ? windows->FindWindow(WindowType::ChestOpening) : nullptr;
  if (window) window->OnWindowHidden.RemoveReceiver(*this);
}

void Chest::OnCompleteHandler() {
  StopListening();
  _tutorUI->SetOverlayHidden(false);
  // Comes after ConditionalUpdate has seen the slots settle, so the fighter is not given a view
  // that is still changing.
  TryToSetUserKitReference();
}

// Unsubscribes from all events, so that the menu handles a late reply as it does without the tutorial.
void Chest::OnBeforeForceSkipWillBeActivated() {
  StopListening();
}

// Shows the new items on the fighter in the lobby.
void Chest::TryToSetUserKitReference() {
  const Viewer3DController* const viewers = Viewer3DController::Instance();
  CharacterView3DContainer* const fighter = viewers ? viewers->Character() : nullptr;
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  // If the viewer, the fighter or the kit is missing, the fighter simply keeps its present look.
  if (fighter && kit) fighter->SetPlayerView(kit->View);
}

// --- the weapon

Weapon* WeaponUpgradeStep::FindWeaponToUpgrade() {
  // Each test relies on the one before it: the weapon must exist before it can be asked whether it
  // is owned, and then whether it can be upgraded. The first failure skips the step with its own
  // message.
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  Weapon* const weapon = kit ? kit->WeaponSlot.GetSlotItemModel(WeaponSlot::Main) : nullptr;
  if (!weapon) {
    ForceSkip("[OnStartHandler()] equippedWpn is null!");
  } else if (!weapon->IsBuyed) {
    ForceSkip("[OnStartHandler()] equippedWpn.IsBuyed is false!");
  } else if (!weapon->CanBeUpgradedToNextLevel()) {
    // May be null, which can itself be a reason for the failure, so the message falls back to an
    // empty text.
    const BaseUpgrade* const upgrade = weapon->Upgrade.Get();
    ForceSkip(
        Format("[OnStartHandler()] Can't update weapon!! UserID={0}, Lvl={1}, WeaponID={2}, UpgradeID={3}, "
               "Upgrade={4}",
               LocalUser::UserID(), LocalUser::Level(), weapon->ItemID, weapon->UpgradeID,
               upgrade ? upgrade->ToString() : ""));
  } else {
    return weapon;
  }
  return nullptr;
}

void OpenWeaponUpgradePopupStepV2::OnStartHandler() {
  // Only the check matters here. The weapon itself is not needed, because the purchase is made in
  // the popup.
  if (!FindWeaponToUpgrade()) return;
  MenuTutorialButtonToCloneV2* const reference = FindButton(TutorGOType::OpenUpgradeWeaponPopupButton);
  if (!reference) return;
  PopupManagerV2::Instance().OnPopupOpen.Add(this, &OpenWeaponUpgradePopupStepV2::PopupManager_OnPopupOpen);
  _tutorUI->ShowDescription("", TitleTerm());
  _tutorUI->CloneAndPrepareButton(reference->Button());
  _tutorUI->SetArrowPoint(reference->Button().Rectangle(), false, false, true, false, false);
}

void OpenWeaponUpgradePopupStepV2::PopupManager_OnPopupOpen(PopupInfoV2* popupInfo) {
  PopupManagerV2::Instance().OnPopupOpen.RemoveReceiver(*this);
  _tutorUI->SetFaderActiveState(true, 0);
  _tutorUI->HideDescription();
  _tutorUI->HidePointer();
  // The event reports any popup that opens. If it is another kind, the cast gives null and the
  // step ends instead of waiting for a price button that does not exist.
  _upgradePopup = dynamic_cast<UpgradePopup_WeaponV2*>(popupInfo);
  if (!_upgradePopup) {
    _isPopupProcessed = true;
    return;
  }
  _tutorUI->SetOwnPopup(popupInfo);
  // Keeps the player from leaving through the close button before using the price button.
  _upgradePopup->HideCloseButton();
  // The step ends when the popup is destroyed, for whatever reason. It does not check whether the
  // upgrade was bought.
  _upgradePopup->AddDestroyEventListener(this, [this](auto&&...) { _isPopupProcessed = true; });
}

bool OpenWeaponUpgradePopupStepV2::ConditionalUpdate() {
  // The popup is still empty when OnPopupOpen is raised, so its price is shown in the next frame.
  if (_upgradePopup && !_isPopupProcessed && !std::exchange(_isPriceShown, true)) {
    Button& price = *_upgradePopup->NotBuyedOrInProgressState()->Price()->GetComponent<Button>();
    _tutorUI->CloneAndPrepareButton(price);
    _tutorUI->SetArrowPoint(price.Rectangle(), false, false, true, true, false);
  }
  return !_isPopupProcessed;
}

void OpenWeaponUpgradePopupStepV2::OnCompleteHandler() {
  // Needed again here, because the step may end before a popup has opened.
  PopupManagerV2::Instance().OnPopupOpen.RemoveReceiver(*this);
  _tutorUI->SetOwnPopup(nullptr);
  _tutorUI->HideDescription();
  _tutorUI->HidePointer();
}

void OpenWeaponUpgradePopupStepV2::OnBeforeForceSkipWillBeActivated() {
  // The popup has lost its close button, so it is removed along with the step instead of being
  // left in front of the player.
  if (_upgradePopup) PopupManagerV2::Instance().DestroyPopup(_upgradePopup.Get());
}

void UpgradeWeaponStepV2::OnStartHandler() {
  Weapon* const weapon = FindWeaponToUpgrade();
  if (!weapon) return;
  _tutorUI->ShowDescription(TitleTerm(), "");
  ShopUpgradesManager& upgrades = ShopManager::Instance().UpgradesManager;
  // Added in both modes, since this reply is what ends the step, whether the step or the player
  // buys the upgrade. A failed purchase sets the flag too, so the tutorial goes on without showing
  // a new upgrade.
  upgrades.OnBuyWeaponUpgradeRequestDone.Add(this, [this](const BoughtUpgrade& bought) {
    _weaponHasBeenUpgraded = true;
    // Show the upgrade only if this step has bought it, not if the player has.
    auto* const popup =
        _sendUpgradeRequest && bought.success ? PopupManagerV2::Instance().Show<CompleteUpgradePopup>() : nullptr;
    if (popup) popup->Fill(*bought.level->RewardShopItem);
  });
  if (!_sendUpgradeRequest) return;
  if (!upgrades.BuyWeaponUpgrade(*weapon->Upgrade)) return ForceSkip("[OnStartHandler()] The upgrade cannot be bought");
  // Hides the tutorial's view while the request is under way. It is reached only if the request
  // was accepted.
  _tutorUI->SetViewState(false);
}

void UpgradeWeaponStepV2::OnCompleteHandler() {
  // Later purchases by the player must no longer reach this step, whose handler captures this.
  ShopManager::Instance().UpgradesManager.OnBuyWeaponUpgradeRequestDone.RemoveReceiver(*this);
  _tutorUI->HideDescription();
  _tutorUI->HidePointer();
}
