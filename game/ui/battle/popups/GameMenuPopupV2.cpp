/*
 * Runs the menu of a battle: the time left, the way to the settings and the way out. Init supplies
 * the game mode, which OnFrame then asks for its state. Leaving a running battle goes through a
 * second popup, whose answer arrives in OnLeavingAnswered.
 */
#include "game/ui/battle/popups/GameMenuPopupV2.h"

#include "engine/base/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/modes/rounds/RoundsGameMode.h"
#include "game/core/config/TimeUtils.h"
#include "game/input/actions/InputActionWrappers.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/LeaveBattlePopupV2.h"

using namespace engine;

ENGINE_DESCRIBE(GameMenuPopupV2) {
  using P = GameMenuPopupV2;
  is.Base<BattlePopup>();
  is.Fields<&P::_buttons, &P::_battleLeftTimePanelGO, &P::_endsWithRoundsGO, &P::_battleTimeLeftParams>();
  is.Methods<&P::OnSettingsBtnClicked, &P::OnExitButton>();
}

void GameMenuPopupV2::Init(const IGameMode& gameMode) {
  _gameMode = &gameMode;
  // Fills the panels at once, so that they are right before the first frame.
  OnFrame();
}

void GameMenuPopupV2::ListenTo(UI_BaseInputActionWrapper& keys) {
  // The cast to a reference throws if the wrapper has another type, so this popup's type must be
  // given exactly these input actions.
  dynamic_cast<UI_GameMenuPopup_InputActionWrapper&>(keys).OnGameMenuPopupCloseInputActionPerformedEvent.Add(
      _whileVisible, [this] { Destroy(); });
}

bool GameMenuPopupV2::IsFinished() const {
  // Without a mode the battle counts as finished, so the exit button then leaves without a
  // question.
  return !_gameMode || _gameMode->IsFinished();
}

void GameMenuPopupV2::OnFrame() {
  if (!_gameMode) return;
  const bool hasRounds = dynamic_cast<const RoundsGameMode*>(_gameMode.Get());
  // At most one of the two panels is visible, and neither once the battle is finished.
  _battleLeftTimePanelGO->SetActive(!IsFinished() && !hasRounds);
  _endsWithRoundsGO->SetActive(!IsFinished() && hasRounds);
  FillTimeLeftLabel(std::max(0, _gameMode->SecondsToCurrentStateFinishing()));
}

void GameMenuPopupV2::FillTimeLeftLabel(int seconds) {
  // Translates the text only when the second changes, not in every frame.
  if (std::exchange(_shownSeconds, seconds) == seconds) return;
  _battleTimeLeftParams->SetParameter("LEFT_TIME", TimeUtils::GetStockTimeTranslationStr(seconds));
}

void GameMenuPopupV2::OnSettingsBtnClicked() {
  Destroy();
  PopupManagerV2::Instance().ShowPopup(PopupType::SettingsPopup);
}

void GameMenuPopupV2::OnExitButton() {
  if (IsFinished()) return LeaveBattle();
  PopupManagerV2::Instance()
      .Show<LeaveBattlePopupV2>(PopupPriority::Normal)
      ->AddDestroyEventListener(this, &GameMenuPopupV2::OnLeavingAnswered);
}

// Leaves the battle if the player has confirmed this. If the battle has ended meanwhile, the player stays for its
// results.
void GameMenuPopupV2::OnLeavingAnswered(const std::string& result, const std::any&) {
  if (result == LeaveBattlePopupV2::FIGHT_BTN_CLICKED) return Destroy();
  // Any other result, such as closing the question, keeps the menu open.
  if (result != LeaveBattlePopupV2::LEAVE_BTN_CLICKED || IsFinished()) return;
  LeaveBattle();
  Destroy();
}

void GameMenuPopupV2::LeaveBattle() {
  // Blocks further clicks, so that the request to leave is not sent twice.
  _buttons->SetInteractable(false);
  if (!BattleServerConnectionController::HasInstance()) {
    return Log::Error("[GameMenuPopup] ERROR! BattleServerConnectionController.Instance is null!");
  }
  BattleServerConnectionController::Instance().LeaveRoomByUser();
}
