/*
 * Takes the deletion of the account, and its withdrawal, from the question to the server's reply.
 * Deletion needs a yes in two popups, first the prompt and then ConfirmPromptPopup; withdrawal
 * needs one. Both end in Send, and an accepted reply stores the new time in Auth and LocalUser.
 * Fill reads that time from LocalUser to choose which part of the panel is visible.
 */
#include "game/ui/settings/PlayerDeletePanel.h"

#include "engine/ui/Text.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/config/UnixTime.h"
#include "game/core/diagnostics/GameError.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/SignedChange.h"
#include "game/records/JsonAccount.h"
#include "game/startup/Auth.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/AccountPopups.h"
#include "game/uikit/popups/InfoPopup.h"
#include "game/uikit/popups/PromptPopupV2.h"

using namespace engine;

ENGINE_DESCRIBE(PlayerDeletePanel) {
  is.Fields<&PlayerDeletePanel::_deletePanel, &PlayerDeletePanel::_willbeDeletePanel, &PlayerDeletePanel::_timeLeft>();
  is.Methods<&PlayerDeletePanel::OnDeleteAccount, &PlayerDeletePanel::OnCancelDeleteAccount>();
}

namespace {

// Shows a question and calls the method `onYes` of the panel if the answer is yes; another result
// does nothing. Returns null if no popup could be shown, so callers must check before they change
// the prompt.
PromptPopupV2* AskAboutDeletion(PlayerDeletePanel* panel, std::string_view title, std::string_view text,
                                void (PlayerDeletePanel::*onYes)()) {
  auto* const prompt = PopupManagerV2::Instance().Show<PromptPopupV2>(PopupPriority::Critical);
  if (!prompt) return nullptr;
  prompt->FillWithLocalization(title, text);
  prompt->FillButtonsWithLocalization("Gui/btnContinue", "Popups/btnCancel");
  prompt->AddDestroyEventListener(panel, [panel, onYes](const std::string& result, const std::any&) {
    if (result == PromptPopupV2::YES_BTN_CLICKED) (panel->*onYes)();
  });
  return prompt;
}

}  // namespace

void PlayerDeletePanel::Fill() {
  const int64_t time = LocalUser::Time2Delete();
  // For whole numbers, `time < 1` and `time > 0` are opposites, so exactly one of the two parts is
  // visible.
  _deletePanel->SetActive(time < 1);
  _willbeDeletePanel->SetActive(time > 0);
  if (time > 0) {
    // The stored time is a moment, not a duration. With 1000 stored, a clock at 940 gives 60
    // seconds left, and one at 1010 gives 0 instead of -10. The text is only set here, so it does
    // not count down by itself.
    const int64_t left = std::max<int64_t>(time - UnixTime::CurrentPHPTime(), 0);
    _timeLeft->SetParameter("TIME", TimeUtils::GetTimeTranslationStr(left));
  }
}

void PlayerDeletePanel::OnDeleteAccount() {
  PromptPopupV2* const prompt =
      AskAboutDeletion(this, "Account/titleDelete", "Popups/txtSureDeleteAccount", &PlayerDeletePanel::Confirm);
  // Only the question about deletion swaps its buttons; the one about withdrawal keeps the usual
  // order.
  if (prompt) prompt->SwapButtons();
}

void PlayerDeletePanel::Confirm() {
  auto* const prompt = PopupManagerV2::Instance().Show<ConfirmPromptPopup>(PopupPriority::Critical);
  if (!prompt) return;
  prompt->AddDestroyEventListener(this, [this](const std::string& result, const std::any&) {
    if (result == ConfirmPromptPopup::YES_BTN_CLICKED) DeleteAccount();
  });
}

void PlayerDeletePanel::OnCancelDeleteAccount() {
  AskAboutDeletion(this, "Popups/titleAttention", "Popups/txtCancelDeleteAccount",
                   &PlayerDeletePanel::CancelDeleteAccount);
}

// --- requests

void PlayerDeletePanel::DeleteAccount() {
  Send(UrlType::DELETE_ACCOUNT, "Popups/txtDeleteAccountRecieved");
}

void PlayerDeletePanel::CancelDeleteAccount() {
  Send(UrlType::CANCEL_DELETE_ACCOUNT, "Popups/txtDeletionCanceled");
}

// Sends the request. The reply is also processed if the player has closed the settings in the meantime.
void PlayerDeletePanel::Send(UrlType url, const char* noticeTerm) {
  // The Ref is tested before Fill, because the panel may be gone when the reply arrives.
  // `noticeTerm` is kept as a bare pointer, so callers must pass text that lives that long, such
  // as a literal.
  const auto onReply = [panel = Ref(this), noticeTerm](const SignedChange::Reply& reply) {
    if (!reply.IsAccepted()) {
      const ErrorInfo::CODE refusal = reply.Refusal();
      // A failure without a reason of its own is shown as SYSTEM_ERROR. The stored time remains as
      // it was.
      return ShowGameError(GameError::Of(refusal != ErrorInfo::CODE::NONE ? refusal : ErrorInfo::CODE::SYSTEM_ERROR));
    }
    const int64_t time2Delete = reply.As<JSON_DeleteUser>().t2d;  // 0: the account is not deleted
    Auth::SetTime2Delete(time2Delete);
    // Must precede Fill, which reads this value.
    LocalUser::SetTime2Delete(time2Delete);
    if (panel) panel->Fill();
    if (auto* const notice = PopupManagerV2::Instance().Show<InfoPopup>(PopupPriority::Critical)) {
      notice->FillWithLocalization("Popups/titleAttention", noticeTerm);
      notice->FillButtonsWithLocalization("Gui/btnOk");
    }
  };
  const SignedChange change{WebUrls::GetUrl(url)};
  // If Send returns false, the player gets no message; only the log records it.
  if (!change.Send({&LocalUser::Session(), onReply})) Log::Info("[PlayerDeletePanel] It is being asked for already");
}
