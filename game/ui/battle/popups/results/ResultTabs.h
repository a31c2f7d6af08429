#pragma once

#include "game/ui/battle/popups/results/RewardViews.h"

class BattleOutcomeView;
class BattleResultProgresItem;
class DMTabScorePanelViewV2;
class GGTabScorePanelViewV2;
class MoneyBoxGainView;
class TMTabScorePanelViewV2;
struct RoomSettingsResponse;

// The final table, in which nobody is dead, below the word for how it has gone.
class BattleResultsScoresTabV2 : public engine::Component {
 public:
  void Fill(GameScore& gameScore, const RoomSettingsResponse& roomSettings);
  static void Describe(engine::ClassBuilder<BattleResultsScoresTabV2>& is);

 private:
  engine::Ref<BattleOutcomeView> _outcome;
  engine::Ref<TMTabScorePanelViewV2> _tmPanel;
  engine::Ref<DMTabScorePanelViewV2> _dmPanel;
  engine::Ref<GGTabScorePanelViewV2> _ggPanel;
};

// What the battle has brought: medals, amounts, experience, trophies beside the league, and what went into the money
// box. The amounts with premium stand beside it; a player who has premium sees the plain ones faintly.
class BattleResultsResultsTabV2 : public engine::Component {
 public:
  // Without the factors, or without a result of the server for him, it shows that he gets nothing.
  void Fill(const GameScore& gameScore, const BattleRewards& rewards, const RewardData* premiumKoefs);
  void SetOffersDoubling(bool offers) { _btnTakeX2GO->SetActive(offers); }
  static void Describe(engine::ClassBuilder<BattleResultsResultsTabV2>& is);

 private:
  void FillMedals(const std::vector<MedalRewardData>& medals);
  void FillLeague();

  engine::Ref<BattleOutcomeView> _outcome;
  engine::ListOf<BattleResultsMedalItemV2> _grid;
  engine::Ref<RewardAmountsView> _middlePanel, _rightPanel;
  engine::Ref<engine::CanvasGroup> _contentCanvasGroup;
  engine::Ref<engine::SceneObject> _premiumPanel, _btnTakeX2GO;
  engine::Ref<MoneyBoxGainView> _moneyBox;
  engine::Ref<engine::Image> _leagueTex;
  engine::Ref<engine::LocalisedText> _leagueNameLoc;
  engine::Ref<PopupRewardItem> _cupsDeltaLabel;
  engine::Ref<BattleResultProgresItem> _progressItem;
};

// The amounts that an advert would double.
using BattleResultRewardX2TabV2 = RewardAmountsView;

// The doubled amounts, and what they were.
class BattleResultRewardX2Tab_TotalV2 : public engine::Component {
 public:
  void Fill(const TotalRewardsValues& amounts, float koef);
  static void Describe(engine::ClassBuilder<BattleResultRewardX2Tab_TotalV2>& is);

 private:
  engine::Ref<RewardAmountsView> _newValues, _oldValues;
};

// What the server's results give the player, with his premium; nothing without a result for him.
std::optional<int> GetTrophiesWon(const GameScore& gameScore);
