/*
 * Adds to the base request what each platform's login needs, and forgets it when the account
 * changes. Each variant extends GetDeviceInfo and ClearSavedData in parallel, so a new proof field
 * belongs in both. On iOS a wrapper hands the work to the variant of the last login type and
 * passes its request on. The emulated devices fill the same fields from preferences instead of a
 * real login.
 */
#include "game/startup/auth/AuthVariants.h"

#include "engine/base/Log.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Unicode.h"
#include "game/startup/auth/AuthIOSHelpers.h"

using namespace engine;

AuthBase::Pairs AuthAndroidV2::GetDeviceInfo() const {
  Pairs pairs = AuthBase::GetDeviceInfo();
  // An empty value is left out altogether, so without a platform login the request equals the base
  // one.
  AddIfSet(pairs, "googleToken", GoogleToken);
  AddIfSet(pairs, "playerId", _playerId);
  return pairs;
}

void AuthAndroidV2::ClearSavedData() {
  AuthBase::ClearSavedData();
  // The token belongs to the old account, and must not go out with the id of the next one.
  GoogleToken.clear();
}

AuthBase::Pairs AuthHuawei::GetDeviceInfo() const {
  Pairs pairs = AuthBase::GetDeviceInfo();
  AddIfSet(pairs, "hwToken", AccessToken);
  AddIfSet(pairs, "playerId", _playerId);
  return pairs;
}

void AuthHuawei::ClearSavedData() {
  AuthBase::ClearSavedData();
  AccessToken.clear();
}

// --- iOS

AuthBase::Pairs AuthGameCenter::GetDeviceInfo() const {
  Pairs pairs = AuthBase::GetDeviceInfo();
  AddIfSet(pairs, "playerId", _playerId);
  AddIfSet(pairs, "pname", PlayerName);
  AddIfSet(pairs, "pku", AuthPublicKeyUrl);
  AddIfSet(pairs, "sig", AuthSignature);
  AddIfSet(pairs, "slt", AuthSalt);
  AddIfSet(pairs, "tst", AuthTimestamp);
  return pairs;
}

void AuthGameCenter::ClearSavedData() {
  AuthBase::ClearSavedData();
  // The four values prove the old id. PlayerName is no proof and stays until the next login
  // overwrites it.
  for (std::string* proof : {&AuthPublicKeyUrl, &AuthSignature, &AuthSalt, &AuthTimestamp}) proof->clear();
}

AuthBase::Pairs AuthAppleID::GetDeviceInfo() const {
  Pairs pairs = AuthBase::GetDeviceInfo();
  AddIfSet(pairs, "uid", _playerId);
  AddIfSet(pairs, "idToken", IDToken);
  return pairs;
}

void AuthAppleID::ClearSavedData() {
  AuthBase::ClearSavedData();
  IDToken.clear();
}

AuthIOSWrapper& AuthIOSWrapper::Instance() {
  // Unlike InstanceOf, this does not call Read.
  static AuthIOSWrapper instance;
  return instance;
}

AuthBase& AuthIOSWrapper::LastUsedVariant() {
  switch (AuthIOSHelperWrapper::UsedLoginType()) {
    case IOSLoginType::Facebook:
      return AuthFacebook::Instance();
    case IOSLoginType::AppleID:
      return AuthAppleID::Instance();
    case IOSLoginType::GameCenter:
      return AuthGameCenter::Instance();
    // Covers guests, devices without a stored type, and numbers that no case names.
    default:
      return AuthIOSGuest::Instance();
  }
}

void AuthIOSWrapper::Initialize() {
  AuthBase& chosen = LastUsedVariant();
  Log::Info("[AuthIOSWrapper.Initialize] CurrentAuth={0}", chosen.TypeName());
  // Added before Initialize, because the base version raises the event inside that call.
  chosen.OnInitialized.Add(this, &AuthIOSWrapper::RequestAuth);
  chosen.Initialize();
}

void AuthIOSWrapper::RequestAuth(const std::string& address, const Pairs& pairs) {
  // Without the removal, a second Initialize would pass each request on twice. The login type must
  // not change in between, or this would look at a different variant.
  LastUsedVariant().OnInitialized.RemoveReceiver(*this);
  OnInitialized(address, pairs);
}

// --- emulated devices

void EmulatedDevice::ReadEmulated(const char* enabledKey, const StoredList& values) {
  // The case is ignored, so "True" counts as true, while "1" does not. A missing key keeps the
  // current setting.
  ENABLE_EMULATE = ToLower(Preferences::GetString(enabledKey, ToText(ENABLE_EMULATE))) == "true";
  for (const auto& [key, value, isSecret] : values) {
    if (isSecret) {
      AuthBase::ReadSecret(key, *value);
    } else {
      *value = Preferences::GetString(key, *value);
    }
  }
}

void EmulatedDevice::SaveEmulated(const char* enabledKey, const StoredList& values) const {
  Preferences::SetString(enabledKey, ToText(ENABLE_EMULATE));
  // Secrets go to the credential store and the others to the preferences, matching the choice in
  // ReadEmulated.
  for (const auto& [key, value, isSecret] : values) (isSecret ? Credentials::Set : Preferences::SetString)(key, *value);
  Preferences::Save();
}

EmulatedDevice::StoredList AuthEditorAndroid::Values() {
  // The pointers lead into this object, so the list must not outlive it. A third value of true
  // marks a secret. The "aea_" keys keep this data apart from the device's own registration.
  return {{"aea_did", &EMULATE_DID}, {"aea_dui", &EMULATE_DUI},  {"aea_token", &GoogleToken, true},
          {"aea_pid", &_playerId},   {"aea_ruid", &RegisterUID}, {"aea_rtok", &RegisterToken, true}};
}

AuthBase::Pairs AuthEditorAndroid::GetDeviceInfo() const {
  Log::Info("[AuthEditorAndroid] GetDeviceInfo pid:{0} token:***", _playerId);
  // Starts empty instead of from the base request, so the real device's id is not sent, even when
  // the emulated ones are empty.
  Pairs pairs;
  AddIfSet(pairs, "did", EMULATE_DID);
  AddIfSet(pairs, "dui", EMULATE_DUI);
  AddIfSet(pairs, "googleToken", GoogleToken);
  AddIfSet(pairs, "playerId", _playerId);
  // Added even when empty, as in the base request.
  pairs.insert(pairs.end(), {{"reguid", RegisterUID}, {"regtoken", RegisterToken}});
  return pairs;
}

EmulatedDevice::StoredList AuthEditorGameCenter::Values() {
  return {{"aei_did", &EMULATE_DID},      {"aei_dui", &EMULATE_DUI},
          {"aei_pid", &_playerId},        {"aei_pname", &PlayerName},
          {"aei_pku", &AuthPublicKeyUrl}, {"aei_sig", &AuthSignature},
          {"aei_slt", &AuthSalt},         {"aei_tst", &AuthTimestamp},
          {"aei_ruid", &RegisterUID},     {"aei_rtok", &RegisterToken, true}};
}

AuthBase::Pairs AuthEditorGameCenter::GetDeviceInfo() const {
  // Starts from the real device's request, unlike the Android counterpart. With only EMULATE_DID
  // set, "did" is replaced and "dui" stays the device's own. Replacing in place keeps each name
  // single, where adding would send it twice.
  Pairs pairs = AuthGameCenter::GetDeviceInfo();
  for (auto& [name, value] : pairs) {
    if (name == "did" && !EMULATE_DID.empty()) value = EMULATE_DID;
    if (name == "dui" && !EMULATE_DUI.empty()) value = EMULATE_DUI;
  }
  return pairs;
}
