#pragma once

#include "game/platform/ADSSource.h"
#include "game/ui/menu/items/ItemCharacteristics.h"
#include "game/uikit/PopupInfoV2.h"

class AnotherDelayedUpgradeIsActiveStateViewV2;
class BaseUpgrade;
class ItemCardView;
class NotBuyedOrInProgressStateViewV2;
class UpgradeRankPanelV2;
struct BoughtUpgrade;
namespace engine {
class Graphic;
}

// Base class of the upgrade popups. Shows the next level of an item with its improvements and its price, or the
// progress of an upgrade that takes some time.
class UpgradePopupV2 : public PopupInfoV2 {
 public:
  // The closing result if the player has bought or completed the upgrade.
  static constexpr const char* UPG_BTN_HAS_BEEN_CLICKED = "UPG_BTN_HAS_BEEN_CLICKED";

  void Fill(BaseUpgrade* upg);
  NotBuyedOrInProgressStateViewV2* NotBuyedOrInProgressState() const { return _notBuyedOrInProgressState.Get(); }
  void HideCloseButton() { _closeBtnGO->SetActive(false); }

  void OnBuyUpgradeProcessBtnClicked();
  void OnFinishUpgradingProcessBtnClicked();
  void OnFinishUpgradingProcessForFreeBtnClicked();
  void OnFinishCurrentDelayedUpgradeBtnClicked();
  void OnInBlackMarketBtnClicked();
  void OnCloseBtnClicked() override { Destroy(); }

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<UpgradePopupV2>& is);

 protected:
  virtual std::vector<ItemCharacteristic> Characteristics(const CCItem& /*source*/, const CCItem& /*reward*/) const {
    return {};
  }
  virtual void Buy(BaseUpgrade& /*upg*/) {}
  virtual int KitSlot() const { return 0; }  // the slot of a killstreak; 0 for other items
  virtual void FillLevel(const BaseUpgrade& upg);

 private:
  void OnBought(const BoughtUpgrade& bought);

  engine::Ref<NotBuyedOrInProgressStateViewV2> _notBuyedOrInProgressState;
  engine::Ref<AnotherDelayedUpgradeIsActiveStateViewV2> _anotherDelayedUpgradeIsActiveState;
  engine::Ref<engine::SceneObject> _levelPanel, _closeBtnGO;
  engine::Ref<ItemCardView> _card;
  engine::Ref<UpgradeRankPanelV2> _currentRank, _targetRank;
  engine::ListOf<CharacteristicValueV2> _characteristics;
  engine::ListOf<ItemAdditinalValue> _additionalValuesContainer;
  engine::Ref<BaseUpgrade> _upg;
};

class UpgradePopup_WeaponV2 : public UpgradePopupV2 {
 public:
  static constexpr PopupType kType = PopupType::UpgradePopup_Weapon;
  static void Describe(engine::ClassBuilder<UpgradePopup_WeaponV2>& is);

 protected:
  std::vector<ItemCharacteristic> Characteristics(const CCItem& source, const CCItem& reward) const override;
  void Buy(BaseUpgrade& upg) override;
};

// A level in the list of all levels.
class RewardUpgradeItemView : public engine::Component {
 public:
  void Fill(int lvl, bool done);
  static void Describe(engine::ClassBuilder<RewardUpgradeItemView>& is);

 private:
  engine::Ref<engine::Text> _level;
  engine::Ref<engine::SceneObject> _doneCheckmark;
  engine::Ref<engine::Graphic> _rankImage;
};

// The upgrade popup of a weapon, with a list of all levels.
class UpgradePopup_WeaponVosk : public UpgradePopup_WeaponV2 {
 public:
  static void Describe(engine::ClassBuilder<UpgradePopup_WeaponVosk>& is);

 protected:
  void FillLevel(const BaseUpgrade& upg) override;

 private:
  engine::Ref<engine::Image> _levelSlider;
  engine::ListOf<RewardUpgradeItemView> _content;
};

class UpgradePopup_WearV2 : public UpgradePopupV2 {
 public:
  static constexpr PopupType kType = PopupType::UpgradePopup_Wear;
  static void Describe(engine::ClassBuilder<UpgradePopup_WearV2>& is);

 protected:
  std::vector<ItemCharacteristic> Characteristics(const CCItem& source, const CCItem& reward) const override;
  void Buy(BaseUpgrade& upg) override;
};

class UpgradePopup_KillstreakV2 : public UpgradePopupV2 {
 public:
  static constexpr PopupType kType = PopupType::UpgradePopup_Killstreak;
  static constexpr const char* CLOSING_CLICKED = "CLOSING_CLICKED";

  using UpgradePopupV2::Fill;
  // `killStreakSlot` is the slot of the kit in which the upgraded killstreak is equipped. 0: none.
  void Fill(BaseUpgrade* upg, int killStreakSlot);
  void OnCloseBtnClicked() override { Destroy(CLOSING_CLICKED); }
  static void Describe(engine::ClassBuilder<UpgradePopup_KillstreakV2>& is);

 protected:
  std::vector<ItemCharacteristic> Characteristics(const CCItem& source, const CCItem& reward) const override;
  void Buy(BaseUpgrade& upg) override;
  int KitSlot() const override { return _killStreakSlot; }

 private:
  int _killStreakSlot = 0;
};
