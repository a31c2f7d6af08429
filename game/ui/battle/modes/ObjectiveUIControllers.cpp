/*
 * Connects three objective modes to the HUD: control points, the deadline rush and the money bag.
 * Each constructor clones its widgets from the templates in `data` into the HUD view, and the
 * controller keeps the same widgets from then on. The other methods mostly pass values on to these
 * widgets, or call the base class for texts and popups. For control points, InitControlPoints has
 * to run before UpdatePointerView, because it creates the pointers that are updated.
 */
#include "game/ui/battle/modes/ObjectiveUIControllers.h"

#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/maps/settings/ControlPoint.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/widgets/IHUDManager.h"
#include "game/ui/battle/widgets/notices/Banners.h"
#include "game/ui/battle/world/pointers/PlantPointPointers.h"

using namespace engine;

namespace {

// Clones a part into the HUD view, so that the view's visibility also applies to the part.
template <class Part>
Part& CloneInView(IHUDManager& hud, const SceneObject& source) {
  // The template must contain a `Part`, because the result is dereferenced at once.
  return *SceneObject::Clone(source, &hud.HUDViewComp().Owner()).template GetComponentInChildren<Part>(true);
}

}  // namespace

// --- Control points

ControlPointGameModeUIController::ControlPointGameModeUIController(const GameModeScreens& screens, const Data& data,
                                                                   IHUDManager& hud, IBattle& battle)
    : GameModeUIController(screens, data, hud, battle),
      _pointersCtrl(&CloneInView<ControlPointPointerController>(hud, *data.ControlPointPointerTemplate)) {}

void ControlPointGameModeUIController::InitControlPoints(std::span<const Ref<ControlPoint>> points) {
  constexpr float kDelaySec = 0.5f;
  for (const Ref<ControlPoint>& point : points) {
    if (!point) continue;
    // The pointer is registered under the point's own index, not its position in the span, so a
    // skipped null entry does not shift the others.
    _pointersCtrl->AddPointer(point->Index(), point->Owner(), kDelaySec, point->Radius());
    // Gives the new pointer the point's present state and progress at once.
    UpdatePointerView(*point);
  }
}

void ControlPointGameModeUIController::UpdatePointerView(const ControlPoint& point) {
  const bool isOwn = point.GetTeam() == static_cast<int>(_battle->LocalPlayer()->Team());
  // The cast comes before the division, so that a whole-number progress keeps its fraction: 25
  // becomes 0.25, not 0.
  _pointersCtrl->UpdatePointerView(point.Index(), point.State, isOwn, static_cast<float>(point.Progress) / 100);
}

// --- Deadline rush

DeadlineRushGameModeUIController::DeadlineRushGameModeUIController(const GameModeScreens& screens, const Data& data,
                                                                   IHUDManager& hud, IBattle& battle)
    : GameModeUIController(screens, data, hud, battle),
      _deadlineRushTimerPanel(&CloneInView<ModeCountdownPanel>(hud, data.CountdownTemplate->Owner())) {}

void DeadlineRushGameModeUIController::ShowDeadlineRushTimerPanel(int whenRushingWillFinish, int) {
  // Stays set for the life of the controller, so ShowRespawnPopup stops repeating the objective
  // for good, not just for one life.
  _hasHadRush = true;
  _deadlineRushTimerPanel->Show("HUD/txtRushLeft", whenRushingWillFinish, false);
}

void DeadlineRushGameModeUIController::ExplainDeathByTimeout() {
  ExplainDeath("Battlescreens/txtNoKillInTime");
}

void DeadlineRushGameModeUIController::ShowRespawnPopup(Occasion occasion) {
  if (!_hasHadRush) SayObjectiveAgain();
  GameModeUIController::ShowRespawnPopup(occasion);
}

void DeadlineRushGameModeUIController::HideDeadlineRushTimerPanel() {
  _deadlineRushTimerPanel->Hide();
}

// --- The money bag

MoneyBagGameModeUIController::MoneyBagGameModeUIController(const GameModeScreens& screens, const Data& data,
                                                           IHUDManager& hud, IBattle& battle)
    : GameModeUIController(screens, data, hud, battle),
      _endRoundTimerPanel(&CloneInView<ModeCountdownPanel>(hud, data.CountdownTemplate->Owner())),
      _bagPointer(&CloneInView<HUDUIPointerToWorldV2>(hud, *data.MoneyBagPointerTemplate)) {}

void MoneyBagGameModeUIController::ShowMoneyBagPointer(const SceneObject& bag) {
  // The target is set before the pointer is enabled, so that it does not appear without one.
  _bagPointer->Init(bag, 0);
  _bagPointer->Enable();
}

void MoneyBagGameModeUIController::ShowEndRoundTimerPanel(int whenEndRoundWillFinish, bool isLocalPlayerTeamWinning) {
  // The flag chooses the text and is also passed on to the panel.
  _endRoundTimerPanel->Show(isLocalPlayerTeamWinning ? "HUD/txtOwnTeamWinsIn" : "HUD/txtEnemyWinsIn",
                            whenEndRoundWillFinish, isLocalPlayerTeamWinning);
}

void MoneyBagGameModeUIController::HideEndRoundTimerPanel() {
  _endRoundTimerPanel->Hide();
}
