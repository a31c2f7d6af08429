#pragma once

#include "game/shop/chests/ShopChestsManager.h"
#include "game/tutorial/menu/BaseMenuTutorialStepV2.h"

class UpgradePopup_WeaponV2;
class Weapon;
struct ActiveQuest;

// Collects the tutorial's reward, a chest, and shows its contents. When the step ends, the items are equipped.
class OpenChestTutorialStepV2 : public BaseMenuTutorialStepV2 {
 public:
  using BaseMenuTutorialStepV2::BaseMenuTutorialStepV2;

 protected:
  std::string StepLocKey() const override { return "OpenChest"; }
  void OnStartHandler() override;
  bool ConditionalUpdate() override;
  void OnCompleteHandler() override;
  void OnBeforeForceSkipWillBeActivated() override;

 private:
  void OnQuestCompleted(const ActiveQuest& quest, bool success);
  void OnChestOpenedEvent(InventoryChest& chest, const ChestResult* result);
  void StopListening();
  static void TryToSetUserKitReference();

  bool _isTaken = false;
};

// Base class of the two steps that upgrade the main weapon.
class WeaponUpgradeStep : public BaseMenuTutorialStepV2 {
 public:
  using BaseMenuTutorialStepV2::BaseMenuTutorialStepV2;
  std::string DescTerm() const override { return {}; }

 protected:
  // Returns the main weapon of the selected kit. If there is none, or it cannot be upgraded now, skips the step and
  // returns null.
  Weapon* FindWeaponToUpgrade();
};

// Leads from the list of weapons to the upgrade popup, where the player buys the upgrade.
class OpenWeaponUpgradePopupStepV2 : public WeaponUpgradeStep {
 public:
  using WeaponUpgradeStep::WeaponUpgradeStep;
  float DelayBeforeStepStarting() const override { return 1; }

 protected:
  std::string StepLocKey() const override { return "OpenWeaponsUpgradeWindow"; }
  void OnStartHandler() override;
  bool ConditionalUpdate() override;
  void OnCompleteHandler() override;
  void OnBeforeForceSkipWillBeActivated() override;

 private:
  void PopupManager_OnPopupOpen(PopupInfoV2* popupInfo);

  bool _isPopupProcessed = false, _isPriceShown = false;
  engine::Ref<UpgradePopup_WeaponV2> _upgradePopup;
};

// Buys the upgrade automatically, then shows it to the player.
class UpgradeWeaponStepV2 : public WeaponUpgradeStep {
 public:
  UpgradeWeaponStepV2(MenuTutorialUIV2& tutorUI, const TutorRefCollectorV2& refCollector, bool sendUpgradeRequest)
      : WeaponUpgradeStep(tutorUI, refCollector), _sendUpgradeRequest(sendUpgradeRequest) {}

 protected:
  std::string StepLocKey() const override { return "UpgradeWeapon"; }
  void OnStartHandler() override;
  bool ConditionalUpdate() override { return !_weaponHasBeenUpgraded; }
  void OnCompleteHandler() override;

 private:
  bool _weaponHasBeenUpgraded = false;
  const bool _sendUpgradeRequest;  // true: this step buys the upgrade; false: the player does
};
