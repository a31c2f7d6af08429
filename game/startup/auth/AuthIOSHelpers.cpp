/*
 * Logs in on iOS through Game Center or Apple ID, or lets the player go on as a guest. The wrapper
 * chooses a method from the stored login type or from a popup, and runs it in a helper on its own
 * scene object. The helper puts the account's proof into the matching AuthBase variant and raises
 * an event, which the wrapper passes on. The stored login type links the two sides: AuthIOSWrapper
 * later uses it to pick the variant that makes the request.
 */
#include "game/startup/auth/AuthIOSHelpers.h"

#include "engine/base/Log.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Hex.h"
#include "engine/text/Unicode.h"
#include "game/platform/IOSAccounts.h"
#include "game/startup/auth/AuthVariants.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

constexpr const char* kLoginTypeKey = "LOGIN_TYPE_PREFS_KEY";

// Limits how long the game waits for a reply of the system, which may itself be waiting for the player.
template <class... Results>
Answer<Results...> InTime(Answer<Results...> done) {
  // For the helpers below, the base class only logs its 30-second timeout, so this longer limit is
  // the one that ends the wait.
  constexpr double kTimeoutSeconds = 150;
  return Within(kTimeoutSeconds, std::move(done));
}

// Takes the account from Game Center, at once if the player is already authenticated, and copies
// its signed proof into AuthGameCenter.
class AuthGameCenterHelper : public AuthHelperBase {
 public:
  void AuthorizeLite() override {
    AuthHelperBase::AuthorizeLite();
    GameCenter& gameCenter = GameCenter::Get();
    if (!gameCenter.Prepare()) {
      return ThrowError("[AuthGameCenterHelper.TryGetGameCenterAccountData] GameCenter isn't initialized!");
    }
    if (const auto* known = gameCenter.Authenticated()) return ProcessGameCenterAccountData(*known);
    const Answer<GameCenter::GCAuthResponse> answer(this, &AuthGameCenterHelper::GameCenter_OnAuthDoneEvent);
    gameCenter.Auth(InTime(answer));
  }

 private:
  void GameCenter_OnAuthDoneEvent(const Outcome& outcome, const GameCenter::GCAuthResponse& response) {
    constexpr const char* kLogPrefix = "[AuthGameCenterHelper.GameCenter_OnAuthDoneEvent] Login with GameCenter ->";
    if (!outcome) return ThrowError(Format("{0} FAILED! Error={1}", kLogPrefix, outcome.message));
    Log::Info("{0} SUCCESS!", kLogPrefix);
    ProcessGameCenterAccountData(response);
  }

  void ProcessGameCenterAccountData(const GameCenter::GCAuthResponse& response) {
    constexpr const char* kLogPrefix = "[AuthGameCenterHelper.ProcessGameCenterAccountData]";
    Log::Info("{0} PlayerID={1}, PlayerName={2}", kLogPrefix, response.ID, response.Alias);
    AuthGameCenter& auth = AuthGameCenter::Instance();
    // Must come first: a changed id clears the four proof fields, and would wipe values that were
    // set before it.
    auth.SetPlayerId(response.ID);
    auth.PlayerName = response.Alias;
    // A missing value is logged but does not fail the login. The field then keeps its former
    // value, and the request leaves it out if that is empty.
    const auto take = [&](std::string& field, const std::string& value, const char* lack) {
      if (value.empty()) return Log::Error("{0} {1}", kLogPrefix, lack);
      field = value;
    };
    take(auth.AuthPublicKeyUrl, response.PublicKeyUrl, "PublicKeyUrl is null or empty!");
    // Raw bytes travel as upper-case hex text: the bytes 10 and 255 become "0AFF".
    take(auth.AuthSignature, ToUpper(ToHex(response.Signature)), "Signature is null!");
    take(auth.AuthSalt, ToUpper(ToHex(response.Salt)), "Salt is null!");
    // Zero is turned into an empty text, so that it counts as missing instead of being sent as
    // "0".
    take(auth.AuthTimestamp, response.Timestamp ? ToText(response.Timestamp) : "", "Timestamp equals zero!");
    ThrowOk();
  }
};

// Takes the account from Apple ID. A credential that is already there is used without a new login.
class AuthAppleIDHelper : public AuthHelperBase {
 public:
  void AuthorizeLite() override {
    AuthHelperBase::AuthorizeLite();
    if (const auto* known = AppleID::Get().Authenticated()) return ProcessAppleIDAccountData(*known);
    Log::Info("[AuthAppleIDHelper.TryAuthWithAppleID] Try to login with AppleID");
    const Answer<AppleID::Result> answer(this, &AuthAppleIDHelper::OnLogin);
    AppleID::Get().Login(AuthAppleID::Instance().PlayerId(), InTime(answer));
  }

 private:
  // The outcome is ignored, because `result` alone decides. Each path ends in ThrowOk or
  // ThrowError, so the wrapper gets its event.
  void OnLogin(const Outcome&, const AppleID::Result& result) {
    using enum AppleID::Result;
    const std::string line = Format("[AuthAppleIDHelper.TryAuthWithAppleID] {0}", result);
    Log::Info("{0}", line);
    const AuthAppleID& stored = AuthAppleID::Instance();
    const AppleID::Credential* const fresh = AppleID::Get().Authenticated();
    // A success counts only with a credential to go with it; without one it runs on to the last
    // error below.
    if ((result == QuickLoginSuccess || result == FullLoginSuccess) && fresh) return ProcessAppleIDAccountData(*fresh);
    // This result is handled without a fresh credential, from the stored values. As the id is the
    // stored one, SetPlayerId changes nothing and the registration survives.
    if (result == CredentialIsAuthorized) return ProcessAppleIDAccountData({stored.PlayerId(), stored.RegisterToken});
    if (result == FullLoginFail) return ThrowError(line);
    ThrowError(Format("[AuthAppleIDHelper.TryAuthWithAppleID] Unknown result '{0}'!", result));
  }

  void ProcessAppleIDAccountData(const AppleID::Credential& credential) {
    Log::MaskSecret(credential.IDToken);
    Log::Info("[AuthAppleIDHelper.ProcessAppleIDAccountData] userID={0}, IDToken=***", credential.UserID);
    AuthAppleID::Instance().SetPlayerId(credential.UserID);
    AuthAppleID::Instance().IDToken = credential.IDToken;
    ThrowOk();
  }
};

}  // namespace

IOSLoginType AuthIOSHelperWrapper::UsedLoginType() {
  // The number is not checked here. AuthorizeLite and AuthIOSWrapper both treat one that they do
  // not know as a guest.
  return static_cast<IOSLoginType>(Preferences::GetInt(kLoginTypeKey));
}

void AuthIOSHelperWrapper::SetUsedLoginType(IOSLoginType type) {
  Log::Info("[AuthIOSHelperWrapper.UsedLoginType_set] New={0}, Old={1}", type, UsedLoginType());
  Preferences::SetInt(kLoginTypeKey, static_cast<int>(type));
}

void AuthIOSHelperWrapper::AuthorizeLite() {
  using enum IOSLoginType;
  AuthHelperBase::AuthorizeLite();
  const IOSLoginType type = UsedLoginType();
  Log::Info("[AuthIOSHelperWrapper.AuthorizeLite] UsedLoginType={0}", type);
  // Only a device without a stored type sees this popup; the guest path below shows a different
  // one.
  if (type == None) return Ask(PopupType::LogInIOSPopup, &AuthIOSHelperWrapper::TryLoginAsGuest);
  if (type == GameCenter || type == AppleID || type == Facebook) return Run(type);
  if (type != Guest) {
    Log::Error("[AuthIOSHelperWrapper.AuthorizeLite] Unknown login type = {0} -> Will logged in as guest!", type);
  }
  TryLoginAsGuest();
}

void AuthIOSHelperWrapper::TryLoginAsGuest() {
  Log::Info("[AuthIOSHelperWrapper.TryLoginAsGuest] UsedLoginType={0}", UsedLoginType());
  // Stored before the popup opens, so if the app ends while it is shown, the next start already
  // treats the player as a guest.
  SetUsedLoginType(IOSLoginType::Guest);
  Ask(PopupType::ConnectIOSAccountPopup, &AuthIOSHelperWrapper::StayGuest);
}

void AuthIOSHelperWrapper::Ask(PopupType type, void (AuthIOSHelperWrapper::*otherwise)()) {
  PopupInfoV2* const popup = PopupManagerV2::Instance().ShowPopup(type);
  // Without a popup nobody can answer, so the fallback runs at once and the login still comes to
  // an end.
  if (!popup) return (this->*otherwise)();
  // A new player who closes both popups passes from here to TryLoginAsGuest, back to here, and on
  // to StayGuest, which asks nothing more. Any result but the two button names takes that way.
  popup->AddDestroyEventListener(this, [this, type, otherwise](const std::string& result, const std::any&) {
    Log::Info("[AuthIOSHelperWrapper.Ask] {0}: result={1}", type, result);
    if (result == "GAME_CENTER_BTN_CLICKED") return Run(IOSLoginType::GameCenter);
    if (result == "APPLE_ID_BTN_CLICKED") return Run(IOSLoginType::AppleID);
    (this->*otherwise)();
  });
}

void AuthIOSHelperWrapper::Run(IOSLoginType type) {
  const auto succeed = [this, type] {
    // Stored only after success, and before the event, because a receiver may start the request,
    // which picks its variant by this type.
    SetUsedLoginType(type);
    ThrowOk();
  };
  AuthHelperBase* helper = nullptr;
  if (type == IOSLoginType::GameCenter) helper = &CreateObject<AuthGameCenterHelper>();
  if (type == IOSLoginType::AppleID) helper = &CreateObject<AuthAppleIDHelper>();
  // No login is needed: guests have no platform account, and a social network account was verified when it was linked.
  if (!helper) return succeed();
  // Both handlers are added before the helper starts, since with a known account it finishes
  // inside AuthorizeLite.
  helper->OnComplete.Add(this, succeed);
  helper->OnError.Add(this, [this](const std::string& text) {
    // After a failure the next request goes out as a guest's, and the next start offers the
    // accounts again.
    SetUsedLoginType(IOSLoginType::Guest);
    ThrowError(text);
  });
  helper->AuthorizeLite();
}
