/*
 * Keeps the device's registration and builds the Android login request from it. The registration
 * is read when the instance is created, and written back whenever a reply brings a new one or
 * Clear empties it. Initialize raises OnInitialized before it returns, so a listener has to be
 * subscribed by then.
 */
#include "game/startup/AuthBase.h"

#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/storage/Preferences.h"
#include "game/net/web/WebUrls.h"
#include "game/startup/JsonAuth.h"

using namespace engine;

namespace {
constexpr const char* kRegisterUID = "reguid";
constexpr const char* kRegisterToken = "regtoken";
}  // namespace

void AuthBase::OnRequest(const JSON_Auth& reply) {
  // The id and the token are taken only as a pair. A reply with just one of them leaves the stored
  // pair alone.
  if (!reply.reguid || !reply.regtoken) return;
  _registerUID = *reply.reguid;
  _registerToken = *reply.regtoken;
  Save();
}

void AuthBase::Clear() {
  _registerUID.clear();
  _registerToken.clear();
  Save();
}

void AuthBase::Read() {
  _registerUID = Preferences::GetString(kRegisterUID);
  _registerToken = Credentials::Get(kRegisterToken);
  Log::Info("[{0}] Read reguid:{1}", TypeName(), _registerUID);
}

void AuthBase::Save() {
  Preferences::SetString(kRegisterUID, _registerUID);
  Credentials::Set(kRegisterToken, _registerToken);
  Preferences::Save();
  Log::Info("[{0}] Save reguid:{1}", TypeName(), _registerUID);
}

AuthAndroidV2& AuthAndroidV2::Instance() {
  static AuthAndroidV2 instance;
  return instance;
}

void AuthAndroidV2::Initialize() {
  // If either half is empty, the device registers anew instead of logging in.
  const bool isRegistered = !RegisterUID().empty() && !RegisterToken().empty();
  OnInitialized(WebUrls::GetUrl(isRegistered ? UrlType::AUTH_URL : UrlType::REGISTER_URL, "&type=android"),
                GetDeviceInfo());
}

AuthBase::Pairs AuthAndroidV2::GetDeviceInfo() const {
  return {
      {"did", Device().uniqueId}, {"dui", Device().uniqueId}, {"reguid", RegisterUID()}, {"regtoken", RegisterToken()}};
}
