/*
 * Carries out clan actions from the question to the message about the result. Leaving and
 * excluding first go through `AskFirst`, while joining and changing an access level send at once.
 * Requests go through `SendAndWait`, which shows a popup during the wait and hands the resulting
 * state to the action's handler. The current clan comes from `LocalUserClan`, and it is read again
 * after a question, because it can change while the question is open.
 */
#include "game/ui/menu/clan/ClanManagerWrapper.h"

#include "engine/base/Format.h"
#include "engine/ui/Text.h"
#include "game/core/diagnostics/GameError.h"
#include "game/core/services/BadWordFilter.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/ClanExtended.h"
#include "game/social/ClansAjaxManager.h"
#include "game/social/LocalUserClan.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/PromptPopupV2.h"
#include "game/uikit/popups/WaitingPopupV2.h"

using namespace engine;

namespace {

// Runs `onYes` only if the popup ends with the "yes" result. Any other way of closing it does
// nothing, and neither does a popup that could not be shown.
void AskFirst(std::string_view title, std::string_view text, std::string_view yes, std::string_view no,
              const std::string& name, const std::function<void()>& onYes) {
  PromptPopupV2* const question = PopupManagerV2::Instance().Show<PromptPopupV2>();
  if (!question) return;
  question->FillWithLocalization(title, text, {{"NAME", name}});
  question->FillButtonsWithLocalization(yes, no);
  question->SwapButtons();
  // The listener copies `onYes`, because `AskFirst` returns long before the player answers.
  question->AddDestroyEventListener(question, [onYes](const std::string& result, const std::any&) {
    if (result == PromptPopupV2::YES_BTN_CLICKED) onYes();
  });
}

}  // namespace

namespace ClanManagerWrapper {

// The result can come in two ways: as the returned state if the request is not sent, or later
// through the callback. `send` must not call its callback when it returns anything but OK, or the
// handler would run twice.
void SendAndWait(const std::function<ClanRequestState(StateHandler)>& send, StateHandler handler) {
  const auto isWaiting = std::make_shared<bool>(true);
  const ClanRequestState state = send({kNoOwner, [isWaiting, handler](ClanRequestState result) {
                                         *isWaiting = false;
                                         // The flag is cleared first, so the waiting condition is
                                         // already false while the handler opens or closes popups.
                                         handler(result);
                                       }});
  if (state != ClanRequestState::OK) return handler(state);
  // If the callback has already run inside `send`, there is nothing left to wait for and no popup
  // appears.
  if (*isWaiting) {
    WaitingPopupV2::ShowPopupWhile({&ClansAjaxManager::Instance(), [isWaiting] { return *isWaiting; }}, 300);
  }
}

// The state completes the text's key, so a state that is shown here needs a localised text under
// that key.
void ShowRefusal(ClanRequestState state) {
  if (state == ClanRequestState::NotEnoughMoney) return;  // no message, because the shop has opened
  ShowGameError({.title = "Clans/requestState_Title", .text = Format("Clans/requestState_{0}", state)});
}

// Shows the lobby first, so that the back button leads there instead of to the search.
void ShowOwnClan() {
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  if (!windows || !LocalUserClan::Clan()) return;
  windows->ShowInstantly(WindowType::Lobby);
  windows->Show(WindowType::ClanMenu);
}

void SendEntranceRequest(const Clan& clan, StateHandler onProcessed) {
  // Worked out before sending, so that the reply's handler does not need `clan`. In a `ByInvite`
  // clan with founder 7, user 8 needs approval but user 7 does not.
  const bool needsApproval = clan.ClanAccessType == ClanAccessType::ByInvite && clan.FounderID != LocalUser::UserID();
  SendAndWait([&](StateHandler done) { return ClansAjaxManager::Instance().TryEnterClan(clan, std::move(done)); },
              {kNoOwner, [needsApproval, onProcessed](ClanRequestState state) {
                 if (state != ClanRequestState::OK) {
                   ShowRefusal(state);
                 } else if (needsApproval) {
                   ShowGameError({.title = "Clans/txtClanEntranceRequestHasBeenSentTitle",
                                  .text = "Clans/txtClanEntranceRequestHasBeenSentDesc"});
                 }
                 // Called after a refusal as well as after success, so the caller must check the
                 // state.
                 onProcessed(state);
               }});
}

// Asks for confirmation, then leaves the clan. The clan server's event removes the clan from the client. Without a
// connection, it is removed here.
void LeaveClan() {
  const ClanExtended* const own = LocalUserClan::Clan();
  const bool isFounder = own && own->FounderID == LocalUser::UserID();
  const auto onAnswer = [](ClanRequestState state) {
    if (state == ClanRequestState::OK && !ClanNetworkManager::Instance().Connected()) LocalUserClan::RemoveClan(true);
  };
  AskFirst("Clans/txtDoYouWantToLeaveClanTitle",
           isFounder ? "Clans/txtFounderLeavesClanDesc" : "Clans/txtDoYouWantToLeaveClanDesc", "Clans/btnLeaveClan",
           "Clans/btnDontLeaveClan", "", [onAnswer] {
             // The clan is looked up again, since it may have been removed while the question was
             // open.
             const ClanExtended* const clan = LocalUserClan::Clan();
             if (!clan) return;
             SendAndWait([&](StateHandler done) { return ClansAjaxManager::Instance().LeaveClan(*clan, done); },
                         {kNoOwner, onAnswer});
           });
}

void RemoveFromClan(const ClanMember& member) {
  AskFirst(
      "Clans/doYouReallyWantToExcludeMember_title", "Clans/doYouReallyWantToExcludeMember_desc",
      "Clans/doYouReallyWantToExcludeMember_confirmBtn", "Clans/doYouReallyWantToExcludeMember_cancelBtn",
      Text::WithoutMarks(BadWordFilter::Check(member.Name, true)), [userID = member.UserID] {
        // Only the member's id is kept during the question. If the member or the clan has gone by
        // the time of the answer, nothing is sent.
        const ClanExtended* const clan = LocalUserClan::Clan();
        const ClanMember* const wanted = clan ? clan->GetMember(userID) : nullptr;
        if (!wanted) return;
        SendAndWait([&](StateHandler done) { return ClansAjaxManager::Instance().RemoveMember(*wanted, *clan, done); });
      });
}

// The player must be in a clan when this is called. There is no question first, so `member` is not
// looked up again as it is in `RemoveFromClan`.
void ChangeMemberAccessLvl(const ClanMember& member, MemberAccessLevel newLevel) {
  SendAndWait([&](StateHandler done) {
    return ClansAjaxManager::Instance().ChangeMemberAccessLevel(member, *LocalUserClan::Clan(), newLevel, done);
  });
}

}  // namespace ClanManagerWrapper
