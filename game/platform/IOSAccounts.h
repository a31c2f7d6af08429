#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Time.h"
#include "engine/device/Device.h"
#include "engine/device/Service.h"

// Account services that exist only on iOS devices. On other devices, they are not installed, and refuse every request.

inline bool IsIOSDevice() {
  return engine::Device().operatingSystemFamily == "iOS";
}

// Implementations derive from NativeGameCenter.
class GameCenter : public engine::Service<GameCenter> {
 public:
  // The player's identity, with a proof that the web server verifies. Parts of the proof may be missing.
  struct GCAuthResponse {
    std::string ID, Alias;
    std::string Signature, Salt;  // binary data
    std::string PublicKeyUrl;
    uint64_t Timestamp = 0;
  };
  virtual bool Prepare() { return false; }                                 // returns true if the service is ready
  virtual const GCAuthResponse* Authenticated() const { return nullptr; }  // data of the last login if valid, or null
  virtual void Auth(engine::Answer<GCAuthResponse> done) { engine::Refuse(done); }

  struct GCAchievement {
    std::string ID;
    float Progress = 0;  // percent
    bool IsCompleted = false;
    engine::DateTime LastReportedDate;  // device time
    std::string ToString() const;
  };
  virtual bool IsAchievementsInfoLoaded() const { return false; }
  virtual const std::vector<GCAchievement>& Achievements() const;  // as last loaded by LoadAchievements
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

// Implementations derive from AppleIDLogin.
class AppleID : public engine::Service<AppleID> {
 public:
  ENGINE_NESTED_ENUM(Result, int32_t, None, CredentialIsAuthorized, QuickLoginSuccess, FullLoginSuccess, FullLoginFail,
                     FailRestoreCredential);
  struct Credential {
    std::string UserID;
    std::string IDToken;  // secret; must not be logged
  };
  virtual const Credential* Authenticated() const { return nullptr; }
  virtual void Login([[maybe_unused]] const std::string& userID, engine::Answer<Result> done) { engine::Refuse(done); }
};
