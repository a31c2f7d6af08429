// Handles the back key in battles, and for quitting the game. Popups, the battle search and windows handle the key
// themselves, before this.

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

// Leaves the battle. If it is still running, asks for confirmation first, because the player would lose the reward.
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
  question->SwapButtons();  // makes "Cancel" the default, because the player may have pressed the back key by mistake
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
