#pragma once

#include "game/battle/modes/coins/MoneyBagGameMode.h"
#include "game/battle/modes/plain/ControlPointGameMode.h"
#include "game/battle/modes/plain/DeadlineRushGameMode.h"
#include "game/ui/battle/modes/GameModeUIController.h"

class ControlPointPointerController;
class HUDUIPointerToWorldV2;

// The modes of one round in which there is more to do than to kill.

// Also points to each place, and says in its ring how far that is taken.
class ControlPointGameModeUIController : public GameModeUIController, public IControlPointGameModeUI {
 public:
  ControlPointGameModeUIController(const GameModeScreens& screens, const Data& data, IHUDManager& hud, IBattle& battle);

  void InitControlPoints(std::span<const engine::Ref<ControlPoint>> points) override;
  void UpdatePointerView(const ControlPoint& point) override;

 private:
  const engine::Ref<ControlPointPointerController> _pointersCtrl;
};

// Also counts the seconds of his rush. Until the first of them, each life begins with the mode's rule.
class DeadlineRushGameModeUIController : public GameModeUIController, public IDeadlineRushGameModeUI {
 public:
  DeadlineRushGameModeUIController(const GameModeScreens& screens, const Data& data, IHUDManager& hud, IBattle& battle);

  void ShowDeadlineRushTimerPanel(int whenRushingWillFinish, int rushingStreakCount) override;
  void HideDeadlineRushTimerPanel() override;
  void ExplainDeathByTimeout() override;

 protected:
  void ShowRespawnPopup(Occasion occasion) override;

 private:
  bool _knowsRush = false;
  const engine::Ref<ModeCountdownPanel> _deadlineRushTimerPanel;
};

// Also points to the bag, and counts down to a team's victory.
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
