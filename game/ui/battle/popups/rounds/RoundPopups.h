#pragma once

#include "game/core/types/BattleTeam.h"
#include "game/ui/battle/popups/BattlePopup.h"

class BombRoundsGameMode;
class GameScore;
class IBattle;
class RoundsGameMode;
class TMTabScorePanelViewV2;
class TeamViewPanelV2;
class WinnerTeamMsgPanel;
namespace engine {
class Button;
class Image;
class LocalisedText;
}  // namespace engine

// This folder has the popups between the rounds of a battle.

// The result of the first half.
class TDMComplexGameModeHalfResultPopup : public TimedPopup {
 public:
  static constexpr PopupType kType = PopupType::TDMComplexGameModeHalfResultPopup;
  // `why` is a localisation term, or empty.
  void Fill(BattleTeam localPlayerTeam, BattleTeam winnerTeam, std::string_view why, GameScore& gs, float lifeTimeSec);
  static void Describe(engine::ClassBuilder<TDMComplexGameModeHalfResultPopup>& is);

 private:
  engine::Ref<WinnerTeamMsgPanel> _winnerTeamMsgPanel;
  engine::Ref<TeamViewPanelV2> _myView, _enemyView;
};

// Shown while the teams swap sides: the score table, and the time until the battle continues.
class TDMComplexChangingTeamPopup : public BattlePopup {
 public:
  static constexpr PopupType kType = PopupType::TDMComplexChangingTeamPopup;
  void Init(IBattle& battle);
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<TDMComplexChangingTeamPopup>& is);

 private:
  engine::Ref<TMTabScorePanelViewV2> _tabScorePanel;
  engine::Ref<engine::LocalisedText> _toTeamSwapTimerLoc;
  engine::Ref<IBattle> _battle;
  int _shownSeconds = -1;
};

// Shown to a dead player until the round ends. He watches a living player, and can switch to the next one.
class WaitingForEndOfRoundPopup : public DeadPlayerPopup {
 public:
  static constexpr PopupType kType = PopupType::WaitingForEndOfRoundPopup;
  void Init(IBattle& battle, const RoundsGameMode& mode);

  void OnLeftBtnClicked();
  void OnRightBtnClicked();

  static void Describe(engine::ClassBuilder<WaitingForEndOfRoundPopup>& is);

 private:
  void ShowTeam(const BombRoundsGameMode& mode);
  void ShowWinner(const RoundsGameMode& mode);
  void UpdateNextRoundLabel(const RoundsGameMode& mode);
  void UpdateSpectateArrowsButtons();

  engine::Ref<WinnerTeamMsgPanel> _winnerTeamPanel;
  engine::Ref<engine::Button> _leftBtn, _rightBtn;
  // The player's team, in modes whose teams have different tasks.
  engine::Ref<engine::SceneObject> _teamPanel;
  engine::Ref<engine::Image> _swatSprite, _terrorSprite;
  engine::Ref<engine::LocalisedText> _teamNameLocLabel;
  engine::Ref<engine::SceneObject> _nextRoundLabel;  // tells the player that he is back in the next round
  engine::Ref<IBattle> _battle;
};
