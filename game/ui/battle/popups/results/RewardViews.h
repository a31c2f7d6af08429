#pragma once

#include "engine/ui/List.h"
#include "game/ui/battle/popups/results/BattleRewards.h"

namespace engine {
class CanvasGroup;
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// One amount with its icon, hidden while it is 0 (template "Battle/Popups/Amount"). When it is first visible, the
// number counts up from 0 for `_countsSeconds`.
class PopupRewardItem : public engine::Component {
 public:
  void SetRewardValue(int value, bool isPremium = false);

  void OnEnable() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<PopupRewardItem>& is);

 private:
  void Show(int value);

  engine::Ref<engine::Text> _rewardValue;
  engine::Ref<engine::SceneObject> _premiumLabel;  // may be missing
  bool _hasPlus = false;
  float _countsSeconds = 0;
  float _countedSeconds = 0;
  int _value = 0;
};

// Experience and currencies in a row, rounded down (template "Battle/Popups/Amounts"). Any of them may be missing.
class RewardAmountsView : public engine::Component {
 public:
  void Fill(const TotalRewardsValues& amounts, bool isPremium = false);
  static void Describe(engine::ClassBuilder<RewardAmountsView>& is);

 private:
  engine::Ref<PopupRewardItem> _expLabel, _vcurLabel, _rcurLabel, _pcurLabel, _scurLabel, _acurLabel;
};

// A medal with its name and count. Hidden if the reward has no icon.
class BattleResultsMedalItemV2 : public engine::Component {
 public:
  void Fill(const MedalRewardData& mrd);
  // Sets the delay between the first time that the medal is shown and its animation.
  void ArriveAfter(float seconds) { _arrivesAfter = seconds; }

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<BattleResultsMedalItemV2>& is);

 private:
  engine::Routine Arrive();

  engine::Ref<engine::Image> _icon;
  engine::Ref<engine::LocalisedText> _rewardNameLocLabel;
  engine::Ref<engine::Text> _rewardCountLabel;
  engine::Ref<engine::CanvasGroup> _group;
  float _arrivesAfter = 0;
  bool _hasArrived = false;
};

// One line of the reward list: a reward, its count, and its amounts.
class BattleResultsMedalRewardItemViewV2 : public engine::Component {
 public:
  void Fill(const MedalRewardData& mrd);
  static void Describe(engine::ClassBuilder<BattleResultsMedalRewardItemViewV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _rewardNameLocLabel;
  engine::Ref<engine::Text> _countLabel;
  engine::Ref<RewardAmountsView> _amounts;
  engine::Ref<engine::SceneObject> _takenPlaceLook;
};

// The reward list, sorted with the operator < of MedalRewardData.
class BattleResultsMedalsRewardsPanelV2 : public engine::Component {
 public:
  void Fill(std::vector<MedalRewardData> medalRewards);
  static void Describe(engine::ClassBuilder<BattleResultsMedalsRewardsPanelV2>& is);

 private:
  engine::ListOf<BattleResultsMedalRewardItemViewV2> _grid;
};
