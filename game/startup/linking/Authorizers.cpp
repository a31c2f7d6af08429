/*
 * Signs the player in to the device's game service, Facebook, Game Center or Apple ID, and turns
 * the result into the form fields with which the server links the account. Each constructor hands
 * its platform's address, login variant, time limit and restart reasons to the shared base, which
 * runs the attempt. SignIn collects the identity, through callbacks where the platform has to be
 * asked, and leads to Link or ThrowError. The platform callbacks pass through InThisAttempt, so an
 * answer that arrives after a timeout does nothing. Other overrides adjust the device's own logins
 * after a link, a refusal to switch or an unlinking, because IsAuthenticated depends on them too.
 */
#include "game/startup/linking/Authorizers.h"

#include "engine/base/Log.h"
#include "engine/device/PlatformAccounts.h"
#include "engine/device/SystemDialogs.h"
#include "engine/text/Hex.h"
#include "engine/text/Localisation.h"
#include "engine/text/Unicode.h"
#include "game/core/config/DeviceUtils.h"
#include "game/records/JsonAccount.h"
#include "game/startup/Auth.h"
#include "game/startup/auth/AuthVariants.h"
#include "game/startup/services/FacebookWrapper.h"

using namespace engine;

namespace {

constexpr float kIOSTimeoutSeconds = 300;  // the platform's own dialogs take time

// Matches the plain function pointer in Platform::login. The settings hold only a way to reach the
// variant, and Instance() runs when the base needs the login.
template <class Variant>
AuthBase& LoginOf() {
  return Variant::Instance();
}

// The device can be signed in to several platforms at once, so this asks which login the game
// itself uses. Linking and switching set that type, and unlinking sets it back to Guest.
bool IsSignedInOnIOS(IOSLoginType type) {
  return AuthIOSHelperWrapper::UsedLoginType() == type;
}

}  // namespace

// Game Center takes precedence wherever it is available, and every other device gets the game
// service.
ISocialPlatformAuthorizer& AuthorizerByButtonFactory::Get() {
  if (GameCenter::IsAvailable()) return AuthorizeGameCenter::Instance();
  return AuthorizeGoogle::Instance();
}
ISocialPlatformAuthorizer& AuthorizerByButtonFactory::GetFacebook() {
  return AuthorizeFacebook::Instance();
}
ISocialPlatformAuthorizer& AuthorizerByButtonFactory::GetAppleID() {
  return AuthorizeAppleID::Instance();
}

// --- the game service

AuthorizeGoogle::AuthorizeGoogle()
    : SceneSingleton({.address = UrlType::AUTH_CONNECT_GOOGLE,
                      .login = &LoginOf<AuthAndroidV2>,
                      .type = IOSLoginType::None,
                      .limit = MAX_TIMEOUT,
                      .switchedReason = "[AuthorizeGoogle.OnConfirmOverideAccount] Override account!",
                      .unlinkedReason = "[AuthorizeGoogle.OnConfirmDisconnectAccount] Account disconnection!"}) {}

// A login to the game service does not prove that the account is linked to it, because the device remains logged in
// after the player has unlinked the account. The player's new account is not linked to the service, even if it is
// linked to the social network.
bool AuthorizeGoogle::IsAuthenticated() const {
  // The rejection matters for a player who is no guest, for example one linked to Facebook, who
  // has declined to switch to the account behind this service while the device remains signed in
  // to it.
  return GameService::Get().SignedInPlayer() && !Auth::IsGuest() && !AuthAndroidHelper::HasUserRejectedLoginWithGP();
}

// Adds one marker per step. On a first attempt, a player who was already signed in and then
// receives an empty code leaves "S1|S3|S25|S26|" in the error text.
void AuthorizeGoogle::AddDebugAction(const char* marker) {
  _debug += Format("{0}|", marker);
  Log::Info("[AuthorizeGoogle] AddDebugAction: {0}", marker);
}

void AuthorizeGoogle::SignIn() {
  AddDebugAction("S1");
  const bool isSignedIn = GameService::Get().SignedInPlayer();
  AddDebugAction(isSignedIn ? "S3" : "S2");
  // An existing sign-in joins the path of a fresh one, so both pass the same checks before the
  // access code is requested.
  if (isSignedIn) return OnAuthenticate(kDone);
  GameService::Get().SignIn({this, InThisAttempt([this](const Outcome& outcome) { OnAuthenticate(outcome); })});
}

void AuthorizeGoogle::OnAuthenticate(const Outcome& outcome) {
  if (!outcome) {
    AuthAndroidHelper::OnUserRejectedLoginWithGP();
    return ThrowError(Format("{0}, {1}, Authentication failed!", _debug, outcome.message));
  }
  if (!GameService::Get().SignedInPlayer()) return ThrowError(Format("{0}, The platform's user is missing", _debug));
  AddDebugAction("S25");
  // The callback drops the outcome, so OnAccessCode judges the request by the code alone and
  // treats an empty one as an error.
  GameService::Get().RequestAccessCode(
      {this, InThisAttempt([this](const Outcome&, const std::string& code) { OnAccessCode(code); })});
}

void AuthorizeGoogle::OnAccessCode(const std::string& code) {
  Log::MaskSecret(code);
  // Asks for the player again instead of keeping the pointer from OnAuthenticate, because the
  // sign-in may have ended while the code was requested.
  const GameService::Player* const player = GameService::Get().SignedInPlayer();
  AddDebugAction(player ? "S26" : "E11");
  if (!player) return ThrowError(Format("{0}, Player is null", _debug));
  if (code.empty()) return ThrowError(Format("{0}, The access code is empty!", _debug));
  Link({{"data[googleToken]", code}, {"data[playerId]", player->id}});
}

std::string AuthorizeGoogle::TimeoutText() const {
  return Format("{0}, Timeout", _debug);
}

// Only logs the refusal. The attempt ends by its timeout.
void AuthorizeGoogle::OnRefused(const std::string& reply) {
  Log::Error("[AuthorizeGoogle.OnConnect] The server refuses to link: {0}", reply);
}

// Replaces a rejection left by an earlier failed or declined attempt, which would otherwise keep
// IsAuthenticated false.
void AuthorizeGoogle::OnLinked() {
  AuthAndroidHelper::OnUserChoosedLoginWithGP();
}

// The inherited version only reports success. Here the registration from the reply is also stored
// and the game restarts, although the account is the same. ThrowOk comes first, so the attempt is
// closed and its listeners are told before the restart. The reply's reg can be dereferenced
// because OnReply has checked it.
void AuthorizeGoogle::OnOwnAccount(const JSON_ConnectSocial& reply) {
  ThrowOk();
  SwitchTo(*reply.reg);
}

// OfferSwitch already raised this event when it opened the popup. It is raised again because the
// rejection changes what IsAuthenticated returns.
void AuthorizeGoogle::OnStayed() {
  AuthAndroidHelper::OnUserRejectedLoginWithGP();
  OnCompletedEvent();
}

void AuthorizeGoogle::OnDisconnected() {
  AuthAndroidHelper::OnUserRejectedLoginWithGP();
}

// --- the social network

AuthorizeFacebook::AuthorizeFacebook()
    : SceneSingleton(
          {.address = UrlType::AUTH_CONNECT_FACEBOOK,
           .login = []() -> AuthBase& { return IsIOSDevice() ? AuthFacebook::Instance() : Auth::CurrentAuth(); },
           .type = IOSLoginType::Facebook,
           .limit = kIOSTimeoutSeconds,
           .switchedReason = "AuthorizeFacebook. Override account!",
           .unlinkedReason = "AuthorizeFacebook. Account disconnection!"}) {}

// Returns false for guests, even if the device is still logged in to the network. This happens when the player unlinks
// the account from another platform and continues as a guest.
bool AuthorizeFacebook::IsAuthenticated() const {
  const FacebookWrapper& network = FacebookWrapper::Instance();
  return network.IsInitialized() && network.IsLoggedIn() && !Auth::IsGuest();
}

// Runs Init, Login and Link in turn, each started by the callback of the step before. The lambdas
// are captured by value, because SignIn may have returned long before they run. A missing token
// means that the player cancelled, while an empty one is reported as a separate error.
void AuthorizeFacebook::SignIn() {
  const auto link = [this](const std::optional<std::string>& token) {
    if (!token) return ThrowError("[AuthorizeFacebook.LoginToFB login_callback] User cancelled login");
    if (token->empty()) return ThrowError("[AuthorizeFacebook.OnAuthenticate] TokenString is null or empty!");
    Link({{"data[token]", *token}});
  };
  const auto logIn = [this, link](bool isStarted) {
    if (!isStarted) return ThrowError("FB isn't initialized!");
    FacebookWrapper::Instance().Login({this, InThisAttempt(link)});
  };
  FacebookWrapper::Instance().Init({this, InThisAttempt(logIn)});
}

// Disables the automatic login to the game service, which would open the previous account at the next start.
void AuthorizeFacebook::OnSwitched() {
  // This override does not call the inherited version, which would log out of Facebook, the very
  // login that the player is switching to.
  AuthAndroidHelper::OnUserRejectedLoginWithGP();
}

// The Facebook account on this device belongs to another game account. If it stayed logged in,
// IsAuthenticated would report a player who is no guest as linked.
void AuthorizeFacebook::OnStayed() {
  FacebookWrapper::Instance().Logout();
  OnCompletedEvent();
}

// If this returns false, Unlink finishes with ThrowOk and clears nothing.
bool AuthorizeFacebook::CanDisconnect() {
  if (IsAuthenticated()) return true;
  Log::Error("[AuthorizeFacebook.OnUserConfirmedAccountDisconnection] User isn't logged in FB!");
  return false;
}

void AuthorizeFacebook::OnDisconnected() {
  FacebookWrapper::Instance().Logout();
}

// --- Game Center

AuthorizeGameCenter::AuthorizeGameCenter()
    : SceneSingleton({.address = UrlType::AUTH_CONNECT_GAME_CENTER,
                      .login = &LoginOf<AuthGameCenter>,
                      .type = IOSLoginType::GameCenter,
                      .limit = kIOSTimeoutSeconds,
                      .switchedReason = "AuthorizeGameCenter. Override account!",
                      .stayedReason = "AuthorizeGameCenter. Cancel account overriding!",
                      .unlinkedReason = "AuthorizeGameCenter. Account disconnection!"}) {}

bool AuthorizeGameCenter::IsAuthenticated() const {
  return GameCenter::Get().Authenticated() && IsSignedInOnIOS(IOSLoginType::GameCenter);
}

void AuthorizeGameCenter::SignIn() {
  GameCenter& center = GameCenter::Get();
  // Without a usable Game Center no callback would follow, so the player gets a native message and
  // the attempt ends at once instead of after 300 seconds.
  if (!center.Prepare()) {
    NativePopups::Get().ShowMessage(Localisation::Translate("IOSNativePopups/CANT_LOGIN_TO_GC_TITLE"),
                                    Localisation::Translate("IOSNativePopups/CANT_LOGIN_TO_GC_DESC"),
                                    Localisation::Translate("Gui/btnOk"), {});
    return ThrowError("GameCenter isn't initialized!");
  }
  // Reuses an existing sign-in, so the platform is asked only when nobody is signed in yet.
  if (const auto* const known = center.Authenticated()) return LinkPlayer(*known);
  center.Auth({this, InThisAttempt([this](const Outcome& outcome, const GameCenter::GCAuthResponse& player) {
                 outcome
                     ? LinkPlayer(player)
                     : ThrowError(Format("[AuthorizeGameCenter.GameCenter_OnAuthFinished] Error={0}, UsedLoginType={1}",
                                         outcome.message, AuthIOSHelperWrapper::UsedLoginType()));
               })});
}

void AuthorizeGameCenter::LinkPlayer(const GameCenter::GCAuthResponse& player) {
  HttpRequest::Form form{{"data[did]", Utils::GetDeviceID()}, {"data[playerId]", player.ID}};
  // The device id and the player id above are sent in any case. The fields added here are left out
  // when they are empty.
  const auto add = [&](const char* name, const std::string& value) {
    if (!value.empty()) form.emplace_back(name, value);
  };
  // Signature and salt are binary, so they travel as upper-case hexadecimal text.
  add("data[sig]", ToUpper(ToHex(player.Signature)));
  add("data[slt]", ToUpper(ToHex(player.Salt)));
  add("data[pku]", player.PublicKeyUrl);
  // Zero stands for no timestamp. It becomes an empty text, which add then skips, so the server
  // never receives "0".
  add("data[tst]", player.Timestamp != 0 ? ToText(player.Timestamp) : "");
  Link(std::move(form));
}

// --- Apple ID

AuthorizeAppleID::AuthorizeAppleID()
    : SceneSingleton({.address = UrlType::AUTH_CONNECT_APPLE_ID,
                      .login = &LoginOf<AuthAppleID>,
                      .type = IOSLoginType::AppleID,
                      .limit = kIOSTimeoutSeconds,
                      .switchedReason = "AuthorizeAppleID. Override account!",
                      .stayedReason = "AuthorizeAppleID. Cancel account overriding!",
                      .unlinkedReason = "AuthorizeAppleID. Account disconnection!"}) {}

bool AuthorizeAppleID::IsAuthenticated() const {
  return AppleID::Get().Authenticated() && IsSignedInOnIOS(IOSLoginType::AppleID);
}

void AuthorizeAppleID::SignIn() {
  if (const auto* const known = AppleID::Get().Authenticated()) return LinkPlayer(*known);
  // Passes no user id, because the stored player id may belong to another platform.
  AppleID::Get().Login(
      "", {this, InThisAttempt([this](const Outcome& outcome, AppleID::Result result) { OnLogin(outcome, result); })});
}

// Judges the login by its result and ignores the outcome. A success also needs a credential:
// without one, QuickLoginSuccess or FullLoginSuccess falls through to the last line and is
// reported as an unknown result. The attempt therefore does not stay open, whatever the platform
// answers.
void AuthorizeAppleID::OnLogin(const Outcome&, AppleID::Result result) {
  using enum AppleID::Result;
  const AppleID::Credential* const fresh = AppleID::Get().Authenticated();
  if ((result == QuickLoginSuccess || result == FullLoginSuccess) && fresh) return LinkPlayer(*fresh);
  if (result == FullLoginFail) return ThrowError(Format("[AuthAppleIDHelper.StartAuthorize] {0}", result));
  ThrowError(Format("[AuthAppleIDHelper.StartAuthorize] Unknown result '{0}'!", result));
}

void AuthorizeAppleID::LinkPlayer(const AppleID::Credential& player) {
  Log::MaskSecret(player.IDToken);
  Link({{"data[uid]", player.UserID}, {"data[idToken]", player.IDToken}});
}
