// The back key closes the top popup, calls off the search for a battle, or goes one window back: each of these takes
// the key itself. What is left is the way out of a battle and out of the game.

#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/tutorial/TutorialFlow.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/LeaveBattlePopupV2.h"
#include "game/uikit/popups/PromptPopupV2.h"

using namespace engine;

namespace {

bool IsRoomPlaying() {
  return BattleServerConnectionController::HasInstance() &&
         BattleServerConnectionController::Instance().CurrentRoomState() == RoomState::Play;
}

// Who leaves a running battle loses its reward, and is asked twice.
void LeaveBattle() {
  PopupInfoV2* const popup = IsRoomPlaying() ? PopupManagerV2::Instance().Show<LeaveBattlePopupV2>() : nullptr;
  if (!popup) return CustomSceneManager::ForceBattleLeaveByPlayer();
  popup->AddDestroyEventListener(popup, [](const std::string& result, const std::any&) {
    if (result == LeaveBattlePopupV2::LEAVE_BTN_CLICKED && IsRoomPlaying())
      CustomSceneManager::ForceBattleLeaveByPlayer();
  });
}

void CheckAndroidBackButton() {
  if (TutorialFlow::IsTutorialActive) return;
  const bool isInBattle = CustomSceneManager::IsCurrentSceneIsGame();
  PromptPopupV2* const question = PopupManagerV2::Instance().Show<PromptPopupV2>();
  if (!question) return;
  question->FillWithLocalization("Popups/titleAttention",
                                 isInBattle ? "Popups/txtExitToMenuPopup" : "Popups/txtExitPopup");
  question->FillButtonsWithLocalization("Gui/btnOk", "Popups/btnCancel");
  question->SwapButtons();  // who went back once too often stays
  question->AddDestroyEventListener(question, [isInBattle](const std::string& result, const std::any&) {
    if (result != PromptPopupV2::YES_BTN_CLICKED) return;
    if (isInBattle) return LeaveBattle();
    CustomSceneManager::CloseTheGame("[CheckAndroidBackButton] YES_BTN_CLICKED");
  });
}

void LeaveRoom() {
  if (BattleServerConnectionController::HasInstance()) BattleServerConnectionController::Instance().LeaveRoomByUser();
}

[[maybe_unused]] const Subscription hearsBackKey = CustomSceneManager::OnAndroidBackButton.Add(&CheckAndroidBackButton);
[[maybe_unused]] const Subscription leavesBattle = CustomSceneManager::OnBattleLeaveForced.Add(&LeaveRoom);

}  // namespace
