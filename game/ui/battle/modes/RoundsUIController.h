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

// The controller for modes with rounds. Also shows the popups between rounds, and the state of the bomb in modes that
// have one.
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
  engine::Ref<ModeCountdownPanel> _equipmentCountdown;  // shown while players cannot move before the round
  engine::Ref<BombPlantAreaPointerController> _pointersCtrl;
  engine::Ref<HUDUIPointerToWorldV2> _droppedBombPointer;

  // The state that the HUD shows now. The mode calls the functions above in every frame, and they only update the HUD
  // after a change.
  int _plantingPointsCount = 0;
  BombButton _bombButton = BombButton::None;
  bool _isDropButtonShown = false, _isProgressShown = false;
  // Never dereferenced, because the bomb may have been destroyed.
  const engine::SceneObject* _shownDroppedBomb = nullptr;
};
