#include "game/rooms/BattleReturnOffer.h"

#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/PromptPopupV2.h"

using namespace engine;

namespace {

Routine CloseAfter(float seconds, Ref<PromptPopupV2> prompt) {
  co_await WaitRealSeconds(seconds);
  if (prompt) prompt->OnNoBtnClicked();
}

}  // namespace

PopupInfoV2* BattleReturnOffer::ShowIfDue() {
  const auto room = BattleServerConnectionController::TryGetLastDisconnectedRoomData();
  // The server keeps the player's place only after a lost connection (Error) or the end of the process (None). In all
  // other cases the client has sent a leave request.
  const BattleLeaveReasonType reason = LastFinishedBattleDataContainer::LastBattleLeaveReason;
  if (!room || (reason != BattleLeaveReasonType::Error && reason != BattleLeaveReasonType::None)) {
    BattleServerConnectionController::CleanLastDisconnectedRoomData();
    return nullptr;
  }

  PromptPopupV2* const prompt = PopupManagerV2::Instance().Show<PromptPopupV2>(PopupPriority::Normal);
  if (!prompt) return nullptr;
  prompt->FillWithLocalization("Rooms/returnTitle", "Rooms/returnText");
  prompt->FillButtonsWithLocalization("Rooms/btnReturn", "Rooms/btnStay");
  prompt->AddDestroyEventListener(&PopupManagerV2::Instance(), [room](const std::string& result, const std::any&) {
    // Keeps the data while the player returns. If the connection breaks again on the way, the menu repeats the offer.
    if (result == PromptPopupV2::YES_BTN_CLICKED &&
        RoomConnectorsFactory::ReconnectToRoom(room->BattleServerID, room->RoomID)) {
      return;
    }
    BattleServerConnectionController::CleanLastDisconnectedRoomData();
  });
  PopupManagerV2::Instance().StartRoutine(CloseAfter(room->SecondsLeft, prompt));
  return prompt;
}
