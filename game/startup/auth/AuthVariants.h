#pragma once

#include <string>
#include <vector>

#include "game/startup/auth/AuthBase.h"

// The login variants. Each sends the device's data, the registration, and a proof of the player's identity on its
// platform. The login helpers must set this proof beforehand. Desktops use the Android variant.

class AuthAndroidV2 : public AuthBase {
 public:
  static AuthAndroidV2& Instance() { return InstanceOf<AuthAndroidV2>(); }
  std::string GoogleToken;  // secret; access code of the game service

 protected:
  const char* PlatformName() const override { return "android"; }
  Pairs GetDeviceInfo() const override;
  void ClearSavedData() override;
};

class AuthHuawei : public AuthBase {
 public:
  static AuthHuawei& Instance() { return InstanceOf<AuthHuawei>(); }
  std::string AccessToken;  // secret

 protected:
  const char* PlatformName() const override { return "hw"; }
  Pairs GetDeviceInfo() const override;
  void ClearSavedData() override;
};

class AuthIOSBase : public AuthBase {
 protected:
  const char* PlatformName() const override { return "ios"; }
};

class AuthIOSGuest : public AuthIOSBase {
 public:
  static AuthIOSGuest& Instance() { return InstanceOf<AuthIOSGuest>(); }
};

class AuthFacebook : public AuthIOSBase {
 public:
  static AuthFacebook& Instance() { return InstanceOf<AuthFacebook>(); }
};

class AuthGameCenter : public AuthIOSBase {
 public:
  static AuthGameCenter& Instance() { return InstanceOf<AuthGameCenter>(); }
  std::string PlayerName;
  std::string AuthPublicKeyUrl, AuthSignature, AuthSalt, AuthTimestamp;

 protected:
  Pairs GetDeviceInfo() const override;
  void ClearSavedData() override;
};

class AuthAppleID : public AuthIOSBase {
 public:
  static AuthAppleID& Instance() { return InstanceOf<AuthAppleID>(); }
  std::string IDToken;  // secret

 protected:
  Pairs GetDeviceInfo() const override;
  void ClearSavedData() override;
};

// Forwards to the iOS variant that the player used last.
class AuthIOSWrapper : public AuthIOSBase {
 public:
  static AuthIOSWrapper& Instance();
  void Initialize() override;
  void OnRequest(const JSON_Auth& reply) override { LastUsedVariant().OnRequest(reply); }
  void Clear() override { LastUsedVariant().Clear(); }

 private:
  static AuthBase& LastUsedVariant();
  void RequestAuth(const std::string& address, const Pairs& pairs);
};

// Lets a developer's machine log in as a phone. Uses separate keys for its stored values, so that the machine's own
// registration stays unchanged.
struct EmulatedDevice {
  bool ENABLE_EMULATE = false;
  std::string EMULATE_DID, EMULATE_DUI;

 protected:
  struct Stored {
    const char* key;
    std::string* value;
    bool isSecret = false;
  };
  using StoredList = std::vector<Stored>;
  void ReadEmulated(const char* enabledKey, const StoredList& values);
  void SaveEmulated(const char* enabledKey, const StoredList& values) const;
};

class AuthEditorAndroid : public AuthAndroidV2, public EmulatedDevice {
 public:
  static AuthEditorAndroid& Instance() { return InstanceOf<AuthEditorAndroid>(); }
  void Read() override { ReadEmulated("aea_ena", Values()); }
  void Save() override { SaveEmulated("aea_ena", Values()); }

 protected:
  Pairs GetDeviceInfo() const override;

 private:
  StoredList Values();
};

class AuthEditorGameCenter : public AuthGameCenter, public EmulatedDevice {
 public:
  static AuthEditorGameCenter& Instance() { return InstanceOf<AuthEditorGameCenter>(); }
  void Read() override { ReadEmulated("aei_ena", Values()); }
  void Save() override { SaveEmulated("aei_ena", Values()); }

 protected:
  Pairs GetDeviceInfo() const override;

 private:
  StoredList Values();
};
