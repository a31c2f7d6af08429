/*
 * Runs one linking attempt at a time, from the platform's sign-in to success, an error or an offer
 * to switch accounts. StartAuthorize opens the attempt, the subclass's SignIn passes its proof to
 * Link, and OnReply chooses the result. End closes the attempt, whichever way it finishes.
 * Switching and unlinking first change the stored registration and then restart the game, so that
 * it starts with the right account.
 */
#include "game/startup/linking/SocialAuthorizer.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/net/web/Ajax.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/JsonAccount.h"
#include "game/startup/Auth.h"
#include "game/startup/auth/AuthBase.h"
#include "game/startup/services/FacebookWrapper.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/AccountPopups.h"
#include "game/uikit/popups/WaitingPopupV2.h"

using namespace engine;

namespace {

void RestartAsAnother(const std::string& reason) {
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Partly, reason);
}

}  // namespace

// A call during a running attempt is ignored. The flag must be set before SignIn, because
// callbacks wrapped by InThisAttempt do nothing without it. The popup's limit is only a reserve:
// with a limit of 60 seconds, the attempt times out at 60 and the popup could stay until 65.
void ISocialPlatformAuthorizer::StartAuthorize() {
  if (_isInProgress) return;
  _isInProgress = true;
  _deadline = Time::UnscaledNow() + _platform.limit;
  constexpr float kExtraSeconds = 5;  // how much longer than the attempt the popup may stay open
  WaitingPopupV2::ShowPopupWhile({this, [this] { return _isInProgress; }}, _platform.limit + kExtraSeconds);
  SignIn();
}

void ISocialPlatformAuthorizer::OnFrame() {
  if (_isInProgress && Time::UnscaledNow() >= _deadline) ThrowError(TimeoutText());
}

void ISocialPlatformAuthorizer::End() {
  _isInProgress = false;
  // Outdates the callbacks of this attempt. One that was wrapped while the count was 0 stays
  // ignored even if a second attempt, with count 1, is already in progress.
  ++_attempt;
  if (const auto request = _request.lock()) Ajax::Cancel(*request);
  _request.reset();
}

void ISocialPlatformAuthorizer::ThrowOk() {
  Log::Info("[{0}.ThrowOk]", TypeName());
  End();
  OnCompletedEvent();
}

void ISocialPlatformAuthorizer::ThrowError(const std::string& text) {
  Log::Error("[{0}.ThrowError] {1}", TypeName(), text);
  End();
  OnErrorEvent(text);
}

// --- linking

void ISocialPlatformAuthorizer::Link(HttpRequest::Form proof) {
  const auto request = Ajax::GetRequest(WebUrls::GetUrl(_platform.address), {}, std::move(proof));
  request->OnComplete.Add(this, [this](const std::string& reply, AjaxRequest&) { OnReply(reply); });
  request->OnFail.Add(this, [this](const std::string& reason, AjaxRequest& failed) {
    failed.IsCancelled() ? End() : ThrowError(reason);  // a restart of the game cancels the request
  });
  _request = request;
  if (!Ajax::Request(request)) ThrowError("Another account is being linked");
}

void ISocialPlatformAuthorizer::OnReply(const std::string& text) {
  // The request has finished, so End must not find it and cancel it.
  _request.reset();
  JSON_ConnectSocial reply;
  try {
    reply = FromJson<JSON_ConnectSocial>(text);
  } catch (const JsonError&) {
    return ThrowError("Response is null");
  }
  if (reply.reg) Log::MaskSecret(reply.reg->regtoken);
  // Both parts are needed, since the popup shows the name and SwitchTo stores the registration. A
  // reply with a name but an empty reguid is judged by its result field instead.
  const bool isLinkedToOther = reply.uinfo && !reply.uinfo->un.empty() && reply.reg && !reply.reg->reguid.empty();
  if (isLinkedToOther) {
    const bool isOwn = std::cmp_equal(reply.uinfo->u_id, LocalUser::UserID());
    return isOwn ? OnOwnAccount(reply) : OfferSwitch(reply);
  }
  if (!reply.result) return OnRefused(Log::Masked(text));
  Auth::SetIsGuest(false);
  OnLinked();
  if (_platform.type != IOSLoginType::None) {
    _platform.login().Read();  // the new login variant continues with the stored registration
    AuthIOSHelperWrapper::SetUsedLoginType(_platform.type);
  }
  ThrowOk();
}

void ISocialPlatformAuthorizer::OfferSwitch(const JSON_ConnectSocial& reply) {
  // Closes the attempt before asking, so that the timeout cannot interrupt the player's decision.
  End();
  auto* const popup = PopupManagerV2::Instance().Show<ConnectSwitchAccountPopupV2>();
  if (!popup) return ThrowError("The player cannot be asked");
  // Copies the registration, because the reply no longer exists when the player answers.
  const auto onAnswer = [this, registration = *reply.reg](bool isWanted) {
    if (!isWanted) return DeclineSwitch();
    OnSwitched();
    SwitchTo(registration);
  };
  popup->Fill(reply.uinfo->un, reply.uinfo->lvl, {this, onAnswer});
  OnCompletedEvent();
}

void ISocialPlatformAuthorizer::SwitchTo(const JSON_ConnectioRegData& registration) {
  AuthBase& login = _platform.login();
  login.RegisterUID = registration.reguid;
  login.RegisterToken = registration.regtoken;
  // Must come before the restart, which would otherwise lose the new registration.
  login.Save();
  Auth::SetIsGuest(false);
  OnLinked();
  if (_platform.type != IOSLoginType::None) AuthIOSHelperWrapper::SetUsedLoginType(_platform.type);
  RestartAsAnother(_platform.switchedReason);
}

void ISocialPlatformAuthorizer::OnSwitched() {
  if (FacebookWrapper::Instance().IsLoggedIn()) FacebookWrapper::Instance().Logout();
}

void ISocialPlatformAuthorizer::DeclineSwitch() {
  OnStayed();
  // Google and Facebook give no reason here, so the game goes on without a restart.
  if (_platform.stayedReason) RestartAsAnother(_platform.stayedReason);
}

// --- unlinking

void ISocialPlatformAuthorizer::Disconnect() {
  auto* const popup = PopupManagerV2::Instance().Show<DisconnectSwitchAccountPopupV2>();
  if (popup) popup->SetupPopup({this, &ISocialPlatformAuthorizer::Unlink});
}

void ISocialPlatformAuthorizer::Unlink() {
  if (!CanDisconnect()) return ThrowOk();
  _platform.login().Clear();
  if (_platform.type != IOSLoginType::None) AuthIOSHelperWrapper::SetUsedLoginType(IOSLoginType::Guest);
  Auth::Clear();  // also deletes the registration of the guest login
  Auth::SetIsGuest(true);
  OnDisconnected();
  RestartAsAnother(_platform.unlinkedReason);
}
