#pragma once

#include <string>
#include <vector>

#include "game/startup/auth/AuthBase.h"

// The ways to sign in. Each tells the web server the device, the registration, and its platform's proof of the player,
// which the sign-in helpers fill in beforehand. A desktop signs in as an Android phone does.

class AuthAndroidV2 : public AuthBase {
 public:
  static AuthAndroidV2& Instance() { return InstanceOf<AuthAndroidV2>(); }
  std::string GoogleToken;  // the game service's access code, a secret

 protected:
  const char* PlatformName() const override { return "android"; }
  Pairs GetDeviceInfo() const override;
  void ClearSavedData() override;
};

class AuthHuawei : public AuthBase {
 public:
  static AuthHuawei& Instance() { return InstanceOf<AuthHuawei>(); }
  std::string AccessToken;  // a secret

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
  std::string IDToken;  // a secret

 protected:
  Pairs GetDeviceInfo() const override;
  void ClearSavedData() override;
};

// Stands for the iOS variant that the player chose last.
class AuthIOSWrapper : public AuthIOSBase {
 public:
  static AuthIOSWrapper& Instance();
  void Initialize() override;
  void OnRequest(const JSON_Auth& reply) override { Chosen().OnRequest(reply); }
  void Clear() override { Chosen().Clear(); }

 private:
  static AuthBase& Chosen();
  void RequestAuth(const std::string& address, const Pairs& pairs);
};

// A developer's machine that poses as a phone. It keeps its values under keys of its own, so that the machine's real
// registration stays as it is.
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
