/*
 * Logs the player in to the web server and keeps the resulting session. Check asks the device's
 * variant to prepare a request, RequestAuth sends it, OnCheck hands the reply to Take, and the
 * outcome goes out as OnValid or OnError. A failed request leads back to Check, unless it was
 * cancelled. The time of a pending account deletion is kept in the preferences, under a key that
 * depends on the user.
 */
#include "game/startup/Auth.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/device/App.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "game/core/AccountKey.h"
#include "game/core/config/UnixTime.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/utils/UtilsText.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/net/protocol/WebUrls.h"
#include "game/net/servers/ServerConfigManager.h"
#include "game/net/web/Ajax.h"
#include "game/platform/IOSAccounts.h"
#include "game/records/JsonAuth.h"
#include "game/startup/auth/AuthVariants.h"

using namespace engine;

namespace {

using Code = ErrorInfo::CODE;

struct AuthException : std::runtime_error {
  AuthException(Code code, const std::string& message) : std::runtime_error(message), code(code) {}
  const Code code;
};

constexpr const char* kLastUserKey = "LastSignedInUser";

// The preferences key of the time when the account will be deleted. Before the first login, uses the id of the last
// user, so that a new process knows about the pending deletion.
std::string Time2DeleteKey() {
  const auto user = static_cast<int>(Auth::UserID());
  // Both ids are read as int, as SetSession stores them, so the key is the same before and after
  // the login. With no session and a stored id of 57, it is built from TIME_2_DELETE_57.
  return AccountKey::Of(
      Format("TIME_2_DELETE_{0}", user != 0 ? user : Preferences::GetInt(AccountKey::Of(kLastUserKey))));
}

bool IsLastVersion(const std::string& version) {
  // A missing version is logged but passes, so it does not block the login.
  if (version.empty()) Log::Error("Unkown server version");
  return version.empty() || Utils::CompareVersion(version, App::Version()) <= 0;
}

// Processes the login reply. Returns NONE if the login succeeded.
Code Take(const std::string& text) {
  const auto reply = FromJson<JSON_Auth>(text);
  // Both secrets have to be registered before the reply is logged below.
  Log::MaskSecret(reply.key);
  Log::MaskSecret(reply.regtoken.value_or(""));
  constexpr size_t kMaxLoggedLength = 4000;
  // Masks first and cuts afterwards, so that a secret that crosses the limit of 4000 characters
  // leaves no readable piece.
  Log::Info("[Auth] OnCheck: {0}", Log::Masked(text).substr(0, kMaxLoggedLength));
  const bool isDue = Auth::Time2Delete() >= 1 && Auth::Time2Delete() < UnixTime::CurrentPHPTime();
  // Has to come before the check of the result, which would mark this expected loss as a lost
  // account and delete the registration.
  if (isDue && reply.error == static_cast<int>(Code::USER_NOT_FOUND)) {
    throw AuthException(Code::USER_NOT_FOUND, "[Auth] User not found");
  }
  if (!reply.result) {
    // The device's registration may be the only way back to a linked account, so it is deleted only if the server does
    // not know it.
    if (reply.error == static_cast<int>(Code::USER_NOT_FOUND)) {
      Auth::IsAccountLost = true;
      // With an empty registration, AuthAndroidV2 asks for a new one at the next Check.
      Auth::Clear();
    }
    throw AuthException(Code::SYSTEM_ERROR, "[Auth] result is null or false");
  }
  Auth::IsIPV6 = reply.ipv6;
  Auth::SetIsGuest(reply.ig);
  Log::Info("User is guest: {0}", reply.ig);
  // Returned, not thrown, so this goes to OnError without a report to the analytics. Servers,
  // registration and session stay as they were.
  if (!IsLastVersion(reply.v)) return Code::NEED_UPDATE;
  if (reply.srvs.empty()) throw AuthException(Code::SYSTEM_ERROR, "[Auth] srvs is null or empty");
  ServerConfigManager::Instance().Update(reply.srvs, WebUrls::CurrentRegion());
  AccessLimiter::areAllModesOpen = reply.oam;
  // Keeps a new registration even if the checks below find that the reply has no session.
  Auth::CurrentAuth().OnRequest(reply);
  if (reply.user_id == 0 || reply.key.empty()) {
    if (reply.error != 0) throw AuthException(static_cast<Code>(reply.error), "Server error");
    throw AuthException(Code::SERVER_UNKNOWN_ERROR, "");
  }
  Auth::SetSession(reply.user_id, reply.key);
  return Code::NONE;
}

void OnCheck(const std::string& reply, AjaxRequest&) {
  // Stays in place for exceptions that carry no code of their own.
  Code code = Code::SERVER_UNKNOWN_ERROR;
  try {
    code = Take(reply);
  } catch (const AuthException& error) {
    code = error.code;
    ExceptionAnalytic::Instance().AddException("[Auth] Catch: {0}", error.what());
  } catch (const std::exception& error) {
    ExceptionAnalytic::Instance().AddException(error);
  }
  // Outside the try block, so that an exception from a listener is not taken for a failed login.
  if (code == Code::NONE) return Auth::OnValid();
  Log::Error("[Auth] OnAuthError code: {0}", code);
  Auth::OnError(code);
}

// Keeps the registration, because it is the only way to a guest's account, and a connection failure does not make it
// invalid.
void OnRequestFail(const std::string& reason, AjaxRequest& request) {
  Log::Error("[Auth] OnRequestFail: {0}", reason);
  if (!request.IsCancelled()) Auth::Check();
}

void RequestAuth(const std::string& address, const AuthBase::Pairs& pairs) {
  constexpr std::string_view kSecrets[] = {"did", "dui", "regtoken", "googleToken", "hwToken", "idToken", "sig"};
  Auth::CurrentAuth().OnInitialized.Remove(&RequestAuth);
  HttpRequest::Form form;
  std::string fields;
  for (const auto& [name, value] : pairs) {
    form.emplace_back(Format("data[{0}]", name), value);
    // An empty secret is logged as empty, so the log tells whether the device had one.
    const bool isSecret = !value.empty() && std::ranges::count(kSecrets, name) > 0;
    fields += Format("\n{0}={1}", form.back().first, isSecret ? "***" : value);
  }
  Log::Info("[Auth] RequestAuth: {0}\n[Auth] RequestAuth form:{1}", address, fields);
  const auto request = Ajax::GetRequest(address, {}, std::move(form));
  request->OnComplete.Add(&OnCheck);
  request->OnFail.Add(&OnRequestFail);
  // If a login is already in progress, its events reach all callers, so no second request is needed.
  if (!Ajax::Request(request)) Log::Info("[Auth] A login is under way");
}

}  // namespace

AuthBase& Auth::CurrentAuth() {
  if (IsIOSDevice()) return AuthIOSWrapper::Instance();
  return AuthAndroidV2::Instance();
}

void Auth::Check() {
  AuthBase& auth = CurrentAuth();
  Log::Info("[Auth] Check currentAuth = {0}", auth.TypeName());
  auth.OnInitialized.Remove(&RequestAuth);
  // Subscribed before Initialize, because AuthAndroidV2 raises the event within that call. The
  // removal above keeps an earlier Check that is still waiting from causing a second request.
  auth.OnInitialized.Add(&RequestAuth);
  auth.Initialize();
}

void Auth::Clear() {
  CurrentAuth().Clear();
}

void Auth::SetSession(uint32_t userID, const std::string& key) {
  Log::MaskSecret(key);
  LocalAccount::SessionUserID = userID;
  Preferences::SetInt(AccountKey::Of(kLastUserKey), static_cast<int>(userID));
  LocalAccount::SessionKey = key;
  WebUrls::Instance().SetSessionKey(Format("ccid={0}&cckey={1}", userID, key));
}

void Auth::SetIsGuest(bool isGuest) {
  if (isGuest != _isGuest) Log::Info("[IsGuest_set] New={0}, Old={1}", isGuest, _isGuest);
  _isGuest = isGuest;
}

int64_t Auth::Time2Delete() {
  // Text that is not a number counts as 0, which means that no deletion is pending.
  return ParseNumber<int64_t>(Preferences::GetString(Time2DeleteKey())).value_or(0);
}

void Auth::SetTime2Delete(int64_t time) {
  if (time == 0) return Preferences::Delete(Time2DeleteKey());
  Preferences::SetString(Time2DeleteKey(), ToText(time));
}
