#pragma once

#include "game/ui/battle/popups/results/RewardViews.h"

class BattleOutcomeView;
class BattleResultProgresItem;
class DMTabScorePanelViewV2;
class GGTabScorePanelViewV2;
class MoneyBoxGainView;
class TMTabScorePanelViewV2;
struct RoomSettingsResponse;

// The battle's outcome and the final score table. The table marks no player as dead.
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

// The rewards of the battle: medals, amounts, experience, trophies with the league, and the money box. A panel beside
// them shows the amounts with premium; for players with premium, the plain amounts are dimmed.
class BattleResultsResultsTabV2 : public engine::Component {
 public:
  // Shows no rewards if `premiumKoefs` is null or the server's results lack the local player.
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

// The amounts that an advert can double.
using BattleResultRewardX2TabV2 = RewardAmountsView;

// The doubled amounts, and the original ones.
class BattleResultRewardX2Tab_TotalV2 : public engine::Component {
 public:
  void Fill(const TotalRewardsValues& amounts, float koef);
  static void Describe(engine::ClassBuilder<BattleResultRewardX2Tab_TotalV2>& is);

 private:
  engine::Ref<RewardAmountsView> _newValues, _oldValues;
};

// The local player's trophies, including premium. Empty if the server's results lack him.
std::optional<int> GetTrophiesWon(const GameScore& gameScore);
