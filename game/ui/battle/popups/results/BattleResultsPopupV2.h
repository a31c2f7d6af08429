#pragma once

#include "game/ui/battle/popups/results/ResultTabs.h"
#include "game/uikit/PopupInfoV2.h"

// This folder has the results of a battle: a short popup over its map, and a detailed one in the scene that follows.

// The detailed results of a battle that was played to its end. The tabs are shown one after another, and closing the
// popup always loads the menu.
class BattleResultsPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::BattleResultsPopup;
  enum class BattleResultsState { Score = 1, Result, RewardX2, RewardX2_Total };

  void Fill(GameScore& gameScore, const RoomSettingsResponse& roomSettings,
            std::span<const RewardType> allReceivedRewards);
  BattleResultsState ViewState() const { return _battleResultsState; }
  void SetViewState(BattleResultsState state);

  void OnClickContinueScoreTab();
  void OnClickContinueResultTab();
  void OnClickOkRewardX2Tab();  // shows an advert, which doubles the reward
  void ShowMenuScene();
  void OnCloseBtnClicked() override;
  void OnUICancelActionPerformed() override;
  void OnCreate() override;

  static void Describe(engine::ClassBuilder<BattleResultsPopupV2>& is);

 private:
  static bool CanDoubleRewards();
  void RequestDoubling(const std::string& zone, const std::string& source);

  engine::Ref<engine::Image> _texture;  // the map's poster
  engine::Ref<BattleResultsScoresTabV2> _scoresTab;
  engine::Ref<BattleResultsResultsTabV2> _resultTab;
  engine::Ref<BattleResultRewardX2TabV2> _rewardX2Tab;
  engine::Ref<BattleResultRewardX2Tab_TotalV2> _rewardX2Tab_Total;

  TotalRewardsValues _totalRewardsValues;
  BattleResultsState _battleResultsState = BattleResultsState::Score;
  bool _isADSInProgress = false;
};
