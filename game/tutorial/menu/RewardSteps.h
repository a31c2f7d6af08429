#pragma once

#include "game/shop/chests/ShopChestsManager.h"
#include "game/tutorial/menu/BaseMenuTutorialStepV2.h"

class UpgradePopup_WeaponV2;
class Weapon;
struct ActiveQuest;

// Takes what the training pays, a chest. The player sees what it holds, and the kits have it on when the step ends.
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

// What the two steps share that make the main weapon better.
class WeaponUpgradeStep : public BaseMenuTutorialStepV2 {
 public:
  using BaseMenuTutorialStepV2::BaseMenuTutorialStepV2;
  std::string DescTerm() const override { return {}; }

 protected:
  // Of the selected kit. Without one, or when it cannot be upgraded now, the step is skipped and this is null.
  Weapon* FindWeaponToUpgrade();
};

// Leads from the list of weapons into the popup that upgrades one, and through it.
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

// Buys the upgrade by itself, and tells of it afterwards.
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
  const bool _sendUpgradeRequest;  // else the player does it
};
