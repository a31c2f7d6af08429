#include "game/startup/Auth.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/device/App.h"
#include "engine/json/Json.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/utils/Utils.h"
#include "game/net/servers/ServerConfigManager.h"
#include "game/net/web/Ajax.h"
#include "game/net/web/WebUrls.h"
#include "game/startup/AuthBase.h"
#include "game/startup/JsonAuth.h"

using namespace engine;

namespace {

using Code = ErrorInfo::CODE;

struct AuthException : std::runtime_error {
  AuthException(Code code, const std::string& message) : std::runtime_error(message), code(code) {}
  const Code code;
};

AuthBase& CurrentAuth() {
  return AuthAndroidV2::Instance();
}

bool IsLastVersion(const std::string& version) {
  if (version.empty()) Log::Error("Unkown server version");
  return version.empty() || Utils::CompareVersion(version, App::Version()) <= 0;
}

}  // namespace

void Auth::Check() {
  AuthBase& auth = CurrentAuth();
  Log::Info("[Auth] Check currentAuth = {0}", auth.TypeName());
  auth.OnInitialized.Remove(&Auth::RequestAuth);
  auth.OnInitialized.Add(&Auth::RequestAuth);
  auth.Initialize();
}

void Auth::Clear() {
  CurrentAuth().Clear();
}

void Auth::RequestAuth(const std::string& address, const HttpRequest::Form& pairs) {
  CurrentAuth().OnInitialized.Remove(&Auth::RequestAuth);
  HttpRequest::Form form;
  std::string fields;
  for (const auto& [name, value] : pairs) {
    form.emplace_back(Format("data[{0}]", name), value);
    fields += Format("\n{0}={1}", form.back().first, value);
  }
  Log::Info("[Auth] RequestAuth: {0}\n[Auth] RequestAuth form:{1}", address, fields);
  const auto request = Ajax::GetRequest(address, {}, std::move(form));
  request->OnComplete.Add(&Auth::OnCheck);
  request->OnFail.Add(&Auth::OnRequestFail);
  Ajax::Request(request);
}

void Auth::OnCheck(const std::string& reply, AjaxRequest&) {
  Code code = Code::SERVER_UNKNOWN_ERROR;
  try {
    code = Take(reply);
  } catch (const AuthException& error) {
    code = error.code;
    ExceptionAnalytic::Instance().AddException("[Auth] Catch: {0}", error.what());
  } catch (const std::exception& error) {
    ExceptionAnalytic::Instance().AddException(error);
  }
  if (code == Code::NONE) return OnValid();
  Log::Error("[Auth] OnAuthError code: {0}", code);
  OnError(code);
}

ErrorInfo::CODE Auth::Take(const std::string& text) {
  const auto reply = FromJson<JSON_Auth>(text);
  Log::MaskSecret(reply.key);
  Log::MaskSecret(reply.regtoken.value_or(""));
  Log::Info("[Auth] OnCheck: {0}", text);
  if (!reply.result) throw AuthException(Code::SYSTEM_ERROR, "[Auth] result is null or false");
  if (!IsLastVersion(reply.v)) return Code::NEED_UPDATE;
  if (reply.srvs.empty()) throw AuthException(Code::SYSTEM_ERROR, "[Auth] srvs is null or empty");
  ServerConfigManager::Instance().Update(reply.srvs, WebUrls::CurrentRegion());
  CurrentAuth().OnRequest(reply);
  if (reply.user_id == 0 || reply.key.empty()) {
    if (reply.error != 0) throw AuthException(static_cast<Code>(reply.error), "Server error");
    throw AuthException(Code::SERVER_UNKNOWN_ERROR, "");
  }
  SetSession(reply.user_id, reply.key);
  return Code::NONE;
}

// The registration may be what the server chokes on: the next try tells it the device alone.
void Auth::OnRequestFail(const std::string& reason, AjaxRequest&) {
  Log::Error("[Auth] OnRequestFail: {0}", reason);
  Clear();
  Check();
}

void Auth::SetSession(uint32_t userID, const std::string& key) {
  Log::MaskSecret(key);
  _userID = userID;
  _key = key;
  WebUrls::Instance().SetSessionKey(Format("ccid={0}&cckey={1}", userID, key));
}
