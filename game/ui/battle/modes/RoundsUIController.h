#pragma once

#include "game/battle/modes/bomb/IBombGameModeUI.h"
#include "game/battle/modes/rounds/IRoundsGameModeUI.h"
#include "game/ui/battle/modes/GameModeUIController.h"

class BombPlantAreaPointerController;
class HUDUIPointerToWorldV2;
class ModeCountdownPanel;
class RoundBeginningMessage;
class RoundsGameMode;
class WinnerTeamMsgPanel;

// Also what happens between the rounds of a battle, and with the bomb where there is one.
class RoundsGameModeUIController : public GameModeUIController, public IRoundsGameModeUI, public IBombGameModeUI {
 public:
  RoundsGameModeUIController(const GameModeScreens& screens, const Data& data, IHUDManager& hud, IBattle& battle);

  void InitGameModeData(BaseGameMode& gameMode) override;

  // --- Rounds
  void ShowRoundBeginningMessage(int round, int totalRounds) override;
  void ShowRoundResult(BattleTeam winner, int delayMSec) override;
  void HideRoundResult() override;
  void ShowEndRoundPopup(BattleTeam winner, int secondsLeft) override;
  void ShowSwapTeamPopup() override;
  void ShowWaitingForEndOfRoundPopup() override;
  void ShowBattleResultPopup(engine::Callback<> onPopupHidden) override;

  // --- The bomb
  void InitPlantingPoints(std::span<const engine::Ref<ControlPoint>> points) override;
  void ShowPlantPointPointer() override;
  void HidePlantPointPointer() override;
  void UpdatePointerView(int point, float progress) override;
  void ResetPointsViews() override;
  void SetBombButton(BombButton button) override;
  void SetDropBombBtnVisibility(bool visible) override;
  void SetPlantingDifusingProgress(std::optional<float> progress) override;
  void PointToDroppedBomb(const engine::SceneObject* bomb) override;

 private:
  std::string_view Objective() const override;
  const RoundsGameMode& Mode() const;
  BattleTeam OwnTeam() const;

  engine::Ref<RoundBeginningMessage> _roundBeginningMsg;
  engine::Ref<WinnerTeamMsgPanel> _winnerTeamMsg;
  engine::Ref<ModeCountdownPanel> _choosingPanel;  // while he is held
  engine::Ref<BombPlantAreaPointerController> _pointersCtrl;
  engine::Ref<HUDUIPointerToWorldV2> _droppedBombPointer;

  // What is on the screen: the mode says it anew in every frame.
  int _plantingPointsCount = 0;
  BombButton _bombButton = BombButton::None;
  bool _isDropButtonShown = false, _isProgressShown = false;
  const engine::SceneObject* _shownDroppedBomb = nullptr;  // to compare with: the bomb may have gone meanwhile
};
