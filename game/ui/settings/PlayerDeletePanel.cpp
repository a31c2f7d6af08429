#include "game/ui/settings/PlayerDeletePanel.h"

#include "engine/json/Json.h"
#include "engine/ui/Text.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/config/UnixTime.h"
#include "game/net/protocol/WebUrls.h"
#include "game/net/web/Ajax.h"
#include "game/profile/user/LocalUser.h"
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
  _deletePanel->SetActive(time < 1);
  _willbeDeletePanel->SetActive(time > 0);
  if (time > 0) {
    const int64_t left = std::max<int64_t>(time - UnixTime::CurrentPHPTime(), 0);
    _timeLeft->SetParameter("TIME", TimeUtils::GetTimeTranslationStr(left));
  }
}

void PlayerDeletePanel::OnDeleteAccount() {
  PromptPopupV2* const prompt =
      AskAboutDeletion(this, "Account/titleDelete", "Popups/txtSureDeleteAccount", &PlayerDeletePanel::Confirm);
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
  const auto request = Ajax::GetRequest(WebUrls::GetUrl(UrlType::DELETE_ACCOUNT));
  request->OnComplete.Add(this, [this](const std::string& reply, AjaxRequest&) { OnDeleteAccountResponse(reply); });
  Ajax::Request(request);
}

void PlayerDeletePanel::CancelDeleteAccount() {
  const auto request = Ajax::GetRequest(WebUrls::GetUrl(UrlType::CANCEL_DELETE_ACCOUNT));
  request->OnComplete.Add(this,
                          [this](const std::string& reply, AjaxRequest&) { OnCancelDeleteAccountResponse(reply); });
  Ajax::Request(request);
}

void PlayerDeletePanel::OnDeleteAccountResponse(const std::string& text) {
  const auto reply = FromJson<JSON_DeleteUser>(text);
  if (reply.result) Take(reply.t2d, "Popups/txtDeleteAccountRecieved");
}

void PlayerDeletePanel::OnCancelDeleteAccountResponse(const std::string& text) {
  if (FromJson<JSON_Response>(text).result) Take(0, "Popups/txtDeletionCanceled");
}

void PlayerDeletePanel::Take(int64_t time2Delete, std::string_view noticeTerm) {
  Auth::SetTime2Delete(time2Delete);
  LocalUser::SetTime2Delete(time2Delete);
  Fill();
  if (auto* const notice = PopupManagerV2::Instance().Show<InfoPopup>(PopupPriority::Critical)) {
    notice->FillWithLocalization("Popups/titleAttention", noticeTerm);
    notice->FillButtonsWithLocalization("Gui/btnOk");
  }
}
