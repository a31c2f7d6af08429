#pragma once

#include <cstdint>
#include <string>

#include "engine/device/Device.h"
#include "engine/device/Service.h"

// The two kinds of account that only an iOS device has. No other device installs a side for them, and they refuse.

inline bool IsIOSDevice() {
  return engine::Device().operatingSystemFamily == "iOS";
}

class GameCenter : public engine::Service<GameCenter> {
 public:
  // Who the player is, and the proof that the web server checks. Parts of the proof may be missing.
  struct GCAuthResponse {
    std::string ID, Alias;
    std::string Signature, Salt;  // bytes
    std::string PublicKeyUrl;
    uint64_t Timestamp = 0;
  };
  virtual bool Prepare() { return false; }  // true when it is ready, now or since earlier
  virtual const GCAuthResponse* Authenticated() const { return nullptr; }  // the last answer, while it holds
  virtual void Auth(engine::Answer<GCAuthResponse> done) { engine::Refuse(done); }
};

class AppleID : public engine::Service<AppleID> {
 public:
  ENGINE_NESTED_ENUM(Result, int32_t, None, CredentialIsAuthorized, QuickLoginSuccess, FullLoginSuccess, FullLoginFail,
                     FailRestoreCredential);
  struct Credential {
    std::string UserID;
    std::string IDToken;  // a secret
  };
  virtual const Credential* Authenticated() const { return nullptr; }
  virtual void Login([[maybe_unused]] const std::string& userID, engine::Answer<Result> done) { engine::Refuse(done); }
};
