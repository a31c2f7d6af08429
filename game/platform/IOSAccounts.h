#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Time.h"
#include "engine/device/Device.h"
#include "engine/device/Service.h"

// The two kinds of account that only an iOS device has. No other device installs a side for them, and they refuse.

inline bool IsIOSDevice() {
  return engine::Device().operatingSystemFamily == "iOS";
}

// NativeGameCenter is what a device with it builds on.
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

  struct GCAchievement {
    std::string ID;
    float Progress = 0;  // percent
    bool IsCompleted = false;
    engine::DateTime LastReportedDate;  // on the device's clock
    std::string ToString() const;
  };
  virtual bool IsAchievementsInfoLoaded() const { return false; }
  virtual const std::vector<GCAchievement>& Achievements() const;  // as they were loaded
  const GCAchievement* GetAchievement(const std::string& achievementID) const;
  virtual void LoadAchievements([[maybe_unused]] const std::vector<std::string>& achievementsIDs,
                                engine::Answer<> done) {
    engine::Refuse(done);
  }
  virtual void SubmitAchievement([[maybe_unused]] float percent, [[maybe_unused]] const std::string& achievementID) {}
  virtual void ResetAchievements() {}
  virtual void ReportScore([[maybe_unused]] int64_t score, [[maybe_unused]] const std::string& leaderboardID,
                           engine::Answer<> done) {
    engine::Refuse(done);
  }
  virtual void ShowAchievementsUI() {}
  virtual void ShowLeaderboardsUI() {}
};

// AppleIDLogin is what a device with it builds on.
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
