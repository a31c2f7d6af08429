#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Enum.h"
#include "engine/ui/List.h"

class BaseUpgrade;
class ChestTimerPanelV2;
class IUpgradableCCItem;
class WeaponLevelItemV2;
namespace engine {
class LocalisedText;
}

// Shows the rank of an item as a row of stars. Ranks start at 1.
class UpgradeRankPanelV2 : public engine::Component {
 public:
  void Fill(const IUpgradableCCItem& item);  // hidden if the item cannot be upgraded
  void Fill(int rank, int maxRank);
  static void Describe(engine::ClassBuilder<UpgradeRankPanelV2>& is);

 private:
  engine::ListOf<WeaponLevelItemV2> _stars;
};

// Base class of the upgrade button on an item's panel.
class UpgradePanelBase : public engine::Component {
 public:
  ENGINE_NESTED_ENUM(UpgradeState, int32_t, None, Unlocked, Locked, Max, InProgress);

  void InitCallbacks(engine::Callback<> onUpgradeBtnClicked) { _onUpgradeBtnClicked = std::move(onUpgradeBtnClicked); }
  // Hides the button if the player does not own the item, or if it cannot be upgraded.
  void Fill(const IUpgradableCCItem& item);
  void OnUpgradeBtnClicked() { _onUpgradeBtnClicked(); }
  static void Describe(engine::ClassBuilder<UpgradePanelBase>& is);

 protected:
  // `upgrade` is the next level. Null at the highest rank.
  virtual void UpdatePanelView(UpgradeState state, const IUpgradableCCItem& item, BaseUpgrade* upgrade) = 0;

 private:
  engine::Callback<> _onUpgradeBtnClicked;
};

// The upgrade panel from the template "Menu/UpgradePanel".
class UpgradePanelView : public UpgradePanelBase {
 public:
  static void Describe(engine::ClassBuilder<UpgradePanelView>& is);

 protected:
  void UpdatePanelView(UpgradeState state, const IUpgradableCCItem& item, BaseUpgrade* upgrade) override;

 private:
  engine::Ref<UpgradeRankPanelV2> _ranks;
  // One of these is shown.
  engine::Ref<engine::SceneObject> _upgradeBtnObj, _upgradeLockBtnObj, _maxRankBtnObj, _inProgressState;
  engine::Ref<engine::LocalisedText> _upgNeedLvlLocParams;
  engine::Ref<ChestTimerPanelV2> _upgradeProgressTimer;
};
