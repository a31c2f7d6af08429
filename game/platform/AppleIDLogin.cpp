/*
 * Runs a login as a chain of asynchronous requests, each started by the answer to the one before.
 * Login keeps the caller's callback in _done, which also marks a login as under way. A known user
 * id leads to a check of its state, then if needed to the quick login and at last to the dialog.
 * Every path ends in Finish, which sets the result and frees _done.
 */
#include "game/platform/AppleIDLogin.h"

#include "engine/base/Log.h"
#include "engine/storage/Preferences.h"

using namespace engine;

namespace {

// The dialog waits for a person, so it gets far longer than the silent steps.
constexpr double kSilentStepTimeoutSeconds = 15, kSheetTimeoutSeconds = 120;

}  // namespace

const AppleID::Credential* AppleIDLogin::Authenticated() const {
  using enum Result;
  const bool isGood = _result == CredentialIsAuthorized || _result == QuickLoginSuccess || _result == FullLoginSuccess;
  return isGood ? &_credential : nullptr;
}

void AppleIDLogin::Login(const std::string& userID, Answer<Result> done) {
  // The second caller is refused at once, and the running login keeps its own callback.
  if (_done) return Reply(done, {1, "Another login is under way"}, Result::FullLoginFail);
  _done = std::move(done);
  if (userID.empty()) {
    Log::Info("[AppleID.GetCredentialState] Can't get credential state because userID is null or empty!");
    Forget();
    return TryQuickLogin();
  }
  Log::Info("[AppleID.GetCredentialState] GetCredentialState calling... UserID={0}", userID);
  const auto take = [this, userID](const Outcome& outcome) { OnStateKnown(outcome, userID); };
  GetCredentialState(userID, Within(kSilentStepTimeoutSeconds, Answer<>(this, take)));
}

// A refusal keeps the stored credential for now: a successful quick login overwrites it, and a
// failed one deletes it.
void AppleIDLogin::OnStateKnown(const Outcome& outcome, const std::string& userID) {
  if (!outcome) {
    Log::Error("[AppleID.GetCredentialState] {0}. UserID={1}", outcome.message, userID);
    return TryQuickLogin();
  }
  Log::Info("[AppleID.GetCredentialState] Authorized. UserID={0}", userID);
  if (!Restore()) {
    Log::Error("[AppleID.Login] The stored credential can't be restored! UserID={0}", userID);
    return Finish(Result::FailRestoreCredential);
  }
  Log::Info("[AppleID.Login] Success! Credential is still authorized.");
  Finish(Result::CredentialIsAuthorized);
}

void AppleIDLogin::TryQuickLogin() {
  Log::Info("[AppleID.QuickLogin] QuickLogin calling...");
  QuickLogin(Within(kSilentStepTimeoutSeconds, Answer<Credential>(this, &AppleIDLogin::OnQuickLogin)));
}

void AppleIDLogin::OnQuickLogin(const Outcome& outcome, const Credential& credential) {
  if (outcome) {
    Take(credential);
    Log::Info("[AppleID.Login] Success! Quick login has ben done!");
    return Finish(Result::QuickLoginSuccess);
  }
  Log::Info("[AppleID.QuickLogin] Error! {0}", outcome.message);
  Forget();
  Log::Info("[AppleID.LoginWithAppleID] LoginWithAppleId calling...");
  LoginWithAppleId(Within(kSheetTimeoutSeconds, Answer<Credential>(this, &AppleIDLogin::OnFullLogin)));
}

void AppleIDLogin::OnFullLogin(const Outcome& outcome, const Credential& credential) {
  if (!outcome) {
    Log::Error("[AppleID.LoginWithAppleID] Error! {0}", outcome.message);
    Forget();
    return Finish(Result::FullLoginFail);
  }
  Take(credential);
  Log::Info("[AppleID.LoginWithAppleID] credential is IAppleIDCredential. UserID={0}", credential.UserID);
  Finish(Result::FullLoginSuccess);
}

void AppleIDLogin::Finish(Result result) {
  // Must come before the call to Authenticated, which decides by _result whether the outcome is a
  // success.
  _result = result;
  // Emptied before the call, so that the callback can start a new login without being refused.
  const Answer<Result> done = std::exchange(_done, nullptr);
  done(Authenticated() ? kDone : Outcome(static_cast<int>(result), ToText(result)), result);
}

// --- The stored credential

void AppleIDLogin::Take(const Credential& credential) {
  Log::MaskSecret(credential.IDToken);
  _credential = credential;
  // The first colon separates the two parts when they are read back, so the user id must not
  // contain one.
  Credentials::Set(LAST_CREDENTIAL_DATA, Format("{0}:{1}", credential.UserID, credential.IDToken));
}

void AppleIDLogin::Forget() {
  _credential = {};
  Credentials::Delete(LAST_CREDENTIAL_DATA);
}

bool AppleIDLogin::Restore() {
  _credential = {};
  const std::string stored = Credentials::Get(LAST_CREDENTIAL_DATA);
  const size_t colon = stored.find(':');
  if (colon == std::string::npos) return false;
  // "u1:abc" gives "u1" and "abc": without a second colon the length is huge, and substr stops at
  // the end of the text. In "u1:abc:x" the colons are at 2 and 6, so the length is 6 - 2 - 1 = 3
  // and the rest is dropped.
  _credential = {stored.substr(0, colon), stored.substr(colon + 1, stored.find(':', colon + 1) - colon - 1)};
  Log::MaskSecret(_credential.IDToken);
  return true;
}
