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

// How far an item has been upgraded, as a row of stars. Ranks count from 1.
class UpgradeRankPanelV2 : public engine::Component {
 public:
  void Fill(const IUpgradableCCItem& item);  // hidden for one that cannot be upgraded
  void Fill(int rank, int maxRank);
  static void Describe(engine::ClassBuilder<UpgradeRankPanelV2>& is);

 private:
  engine::ListOf<WeaponLevelItemV2> _stars;
};

// Whether an item of the player's can be made better, for his panel.
class UpgradePanelBase : public engine::Component {
 public:
  ENGINE_NESTED_ENUM(UpgradeState, int32_t, None, Unlocked, Locked, Max, InProgress);

  void InitCallbacks(engine::Callback<> onUpgradeBtnClicked) { _onUpgradeBtnClicked = std::move(onUpgradeBtnClicked); }
  // Hidden for what he does not own, and for what cannot be upgraded.
  void Fill(const IUpgradableCCItem& item);
  void OnUpgradeBtnClicked() { _onUpgradeBtnClicked(); }
  static void Describe(engine::ClassBuilder<UpgradePanelBase>& is);

 protected:
  // `upgrade` is the level that follows; null at the highest rank.
  virtual void UpdatePanelView(UpgradeState state, const IUpgradableCCItem& item, BaseUpgrade* upgrade) = 0;

 private:
  engine::Callback<> _onUpgradeBtnClicked;
};

// "Menu/UpgradePanel"
class UpgradePanelView : public UpgradePanelBase {
 public:
  static void Describe(engine::ClassBuilder<UpgradePanelView>& is);

 protected:
  void UpdatePanelView(UpgradeState state, const IUpgradableCCItem& item, BaseUpgrade* upgrade) override;

 private:
  engine::Ref<UpgradeRankPanelV2> _ranks;
  engine::Ref<engine::SceneObject> _upgradeBtnObj, _upgradeLockBtnObj, _maxRankBtnObj, _inProgressState;  // one is seen
  engine::Ref<engine::LocalisedText> _upgNeedLvlLocParams;
  engine::Ref<ChestTimerPanelV2> _upgradeProgressTimer;
};
