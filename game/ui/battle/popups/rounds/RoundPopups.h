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

// This folder has what is shown between the rounds of a battle.

// The first half's result.
class TDMComplexGameModeHalfResultPopup : public TimedPopup {
 public:
  static constexpr PopupType kType = PopupType::TDMComplexGameModeHalfResultPopup;
  // Why: a term, or nothing.
  void Fill(BattleTeam localPlayerTeam, BattleTeam winnerTeam, std::string_view why, GameScore& gs, float lifeTimeSec);
  static void Describe(engine::ClassBuilder<TDMComplexGameModeHalfResultPopup>& is);

 private:
  engine::Ref<WinnerTeamMsgPanel> _winnerTeamMsgPanel;
  engine::Ref<TeamViewPanelV2> _myView, _enemyView;
};

// While the sides change: the table, and the time until it goes on.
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

// For the dead, until the round ends: they look on beside the living, and step from one to the next.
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
  void UpdateSpectateArrowsButtons();

  engine::Ref<WinnerTeamMsgPanel> _winnerTeamPanel;
  engine::Ref<engine::Button> _leftBtn, _rightBtn;
  // Whose side he is on, where the sides have different tasks.
  engine::Ref<engine::SceneObject> _teamPanel;
  engine::Ref<engine::Image> _swatSprite, _terrorSprite;
  engine::Ref<engine::LocalisedText> _teamNameLocLabel;
  engine::Ref<IBattle> _battle;
};
