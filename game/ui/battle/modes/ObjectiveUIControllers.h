#pragma once

#include "game/battle/modes/coins/MoneyBagGameMode.h"
#include "game/battle/modes/plain/ControlPointGameMode.h"
#include "game/battle/modes/plain/DeadlineRushGameMode.h"
#include "game/ui/battle/modes/GameModeUIController.h"

class ControlPointPointerController;
class HUDUIPointerToWorldV2;

// Controllers for modes without rounds that have an objective besides kills.

// The controller for modes with control points. Also shows a pointer to each point, with its capture progress.
class ControlPointGameModeUIController : public GameModeUIController, public IControlPointGameModeUI {
 public:
  ControlPointGameModeUIController(const GameModeScreens& screens, const Data& data, IHUDManager& hud, IBattle& battle);

  void InitControlPoints(std::span<const engine::Ref<ControlPoint>> points) override;
  void UpdatePointerView(const ControlPoint& point) override;

 private:
  const engine::Ref<ControlPointPointerController> _pointersCtrl;
};

// The controller of the deadline rush. In this mode, a kill starts a rush: the player must kill again in time, or he
// dies. Also shows the remaining seconds of his rush. Repeats the objective at each spawn until his first rush.
class DeadlineRushGameModeUIController : public GameModeUIController, public IDeadlineRushGameModeUI {
 public:
  DeadlineRushGameModeUIController(const GameModeScreens& screens, const Data& data, IHUDManager& hud, IBattle& battle);

  void ShowDeadlineRushTimerPanel(int whenRushingWillFinish, int rushingStreakCount) override;
  void HideDeadlineRushTimerPanel() override;
  void ExplainDeathByTimeout() override;

 protected:
  void ShowRespawnPopup(Occasion occasion) override;

 private:
  bool _hasHadRush = false;
  const engine::Ref<ModeCountdownPanel> _deadlineRushTimerPanel;
};

// The controller of the money-bag mode. Also shows a pointer to the bag, and the countdown to a team's victory.
class MoneyBagGameModeUIController : public GameModeUIController, public IMoneyBagGameModeUI {
 public:
  MoneyBagGameModeUIController(const GameModeScreens& screens, const Data& data, IHUDManager& hud, IBattle& battle);

  void ShowMoneyBagPointer(const engine::SceneObject& bag) override;
  void ShowEndRoundTimerPanel(int whenEndRoundWillFinish, bool isLocalPlayerTeamWinning) override;
  void HideEndRoundTimerPanel() override;

 private:
  const engine::Ref<ModeCountdownPanel> _endRoundTimerPanel;
  const engine::Ref<HUDUIPointerToWorldV2> _bagPointer;
};
