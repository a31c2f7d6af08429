/*
 * Keeps the device's registration, a uid and a token, and builds the web request that either logs
 * in with it or asks for a new one. Read fills the fields from storage, Initialize picks the
 * request, and OnRequest stores what the server returns. The token lives in the credential store
 * and the rest in the preferences. Variants extend the request and the clearing through virtual
 * methods.
 */
#include "game/startup/auth/AuthBase.h"

#include "engine/base/Log.h"
#include "engine/storage/Preferences.h"
#include "game/core/AccountKey.h"
#include "game/core/config/DeviceUtils.h"
#include "game/net/protocol/Versions.h"
#include "game/net/protocol/WebUrls.h"
#include "game/records/JsonAuth.h"

using namespace engine;

namespace {
constexpr const char* kRegisterUIDKey = "reguid";
constexpr const char* kRegisterTokenKey = "regtoken";
constexpr const char* kPlayerIdKey = "regPlayerId";
}  // namespace

void AuthBase::SetOtherServer(const std::string& hostAndPort) {
  AccountKey::OtherServer = hostAndPort;
}

void AuthBase::Initialize() {
  // Both halves are needed: a uid with an empty token leads to a new registration.
  const bool isRegistered = !RegisterUID.empty() && !RegisterToken.empty();
  OnInitialized(WebUrls::GetUrl(isRegistered ? UrlType::AUTH_URL : UrlType::REGISTER_URL, "&type={0}", PlatformName()),
                GetDeviceInfo());
}

AuthBase::Pairs AuthBase::GetDeviceInfo() const {
  std::string id = Utils::GetDeviceID();
  // Another server gets an id derived from a hash and its own name, in place of the device's id.
  // Masking follows, so that it covers the value that is really sent.
  if (!AccountKey::OtherServer.empty()) id = DeviceIdForServer(Sha256Hex(id + id), AccountKey::OtherServer);
  Log::MaskSecret(id);
  return {{"did", id}, {"dui", id}, {"reguid", RegisterUID}, {"regtoken", RegisterToken}};
}

void AuthBase::AddIfSet(Pairs& pairs, const char* name, const std::string& value) {
  if (!value.empty()) pairs.emplace_back(name, value);
}

void AuthBase::OnRequest(const JSON_Auth& reply) {
  // A reply with only one half changes nothing, so the stored pair stays consistent.
  if (!reply.reguid || !reply.regtoken) return;
  RegisterUID = *reply.reguid;
  RegisterToken = *reply.regtoken;
  Save();
}

void AuthBase::SetPlayerId(const std::string& playerId) {
  // With "A" set, "" and "A" change nothing, while "B" drops the registration. That happens in
  // memory only; storage keeps the old one until the next Save.
  if (playerId.empty() || playerId == _playerId) return;
  Log::Info(
      "[AuthBase] SOCIAL ACCOUNT HAS BEEN CHANGED! SAVED DATA WILL BE CLEARD AND NEW ACCOUNT WILL BE REGISTERED!");
  ClearSavedData();
  // Must follow the clearing, which empties the id too. As variants also clear their tokens there,
  // callers set new tokens after this method.
  _playerId = playerId;
}

void AuthBase::Clear() {
  ClearSavedData();
  Save();
}

void AuthBase::ClearSavedData() {
  RegisterUID.clear();
  RegisterToken.clear();
  _playerId.clear();
}

void AuthBase::ReadSecret(const char* key, std::string& value) {
  // The value is copied before it is deleted, so an interruption between the two steps does not
  // lose it. If neither store has the key, `value` stays as it was.
  if (Preferences::Has(key)) {
    Credentials::Set(key, Preferences::GetString(key));
    Preferences::Delete(key);
  }
  if (Credentials::Has(key)) value = Credentials::Get(key);
}

bool AuthBase::WasRegistered() {
  return !Preferences::GetString(AccountKey::Of(kRegisterUIDKey)).empty();
}

void AuthBase::Read() {
  // The current value is the default, so a missing key leaves the field unchanged.
  RegisterUID = Preferences::GetString(AccountKey::Of(kRegisterUIDKey), RegisterUID);
  ReadSecret(AccountKey::Of(kRegisterTokenKey).c_str(), RegisterToken);
  _playerId = Preferences::GetString(AccountKey::Of(kPlayerIdKey), _playerId);
  Log::Info("[{0}] Read reguid:{1}\n[{0}] Read regtoken:***\n[{0}] Read regPlayerId:{2}", TypeName(), RegisterUID,
            _playerId);
}

// Stores the token first: if the process ends between the two writes, a first registration is simply repeated.
void AuthBase::Save() {
  Credentials::Set(AccountKey::Of(kRegisterTokenKey), RegisterToken);
  Preferences::SetString(AccountKey::Of(kRegisterUIDKey), RegisterUID);
  Preferences::SetString(AccountKey::Of(kPlayerIdKey), _playerId);
  Preferences::Save();
  Log::Info("[{0}] Save reguid:{1}\n[{0}] Save regtoken:***\n[{0}] Save regPlayerId:{2}", TypeName(), RegisterUID,
            _playerId);
}
