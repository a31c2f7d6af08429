#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/platform/AnalyticsSdk.h"
#include "game/platform/AppleIDLogin.h"
#include "game/platform/NativeGameCenter.h"

// Simulates a device with services that no desktop has, for developers, testers and CI. The files in assets/Devices
// define the device and the replies of its services.
namespace SimulatedDevice {

// Call this before the first scene is loaded. With `hasPlayer`, the questions of a phone's system are shown to the
// player; otherwise the file has the answers. Throws std::runtime_error if the file cannot be read or parsed.
void Install(const std::string& file, bool hasPlayer = false);
// Removes the simulated adverts, but not those of a real device. Call this before the first advert is offered.
void RemoveAdverts();

}  // namespace SimulatedDevice

class LocalGameCenter : public NativeGameCenter {
 public:
  std::string playerId = "local-center", playerName = "Player";
  bool isReady = true;                        // whether the device's owner has an account
  bool isAccepted = true;                     // whether the player accepts the login
  std::map<std::string, float> achievements;  // percent reached, by id
  std::map<std::string, int64_t> scores;      // by leaderboard id

  bool Prepare() override { return isReady; }
  void SubmitAchievement(float percent, const std::string& achievementID) override;
  void ResetAchievements() override { achievements.clear(); }
  static void Describe(engine::ClassBuilder<LocalGameCenter>& is);

 protected:
  void RequestAuth(AnswerInJson done) override;
  void RequestAchievements(const std::vector<std::string>& achievementsIDs, AnswerInJson done) override;
  void RequestScore(int64_t score, const std::string& leaderboardID, AnswerInJson done) override;
};

class LocalAppleID : public AppleIDLogin {
 public:
  std::string userId = "local-apple", token = "local-apple-token";
  bool isKnown = false;    // whether the player has logged in before, so that a silent login works
  bool isAccepted = true;  // whether the player accepts the login

  static void Describe(engine::ClassBuilder<LocalAppleID>& is);

 protected:
  void GetCredentialState(const std::string& userID, engine::Answer<> done) override;
  void QuickLogin(engine::Answer<Credential> done) override;
  void LoginWithAppleId(engine::Answer<Credential> done) override;
};

// Services without a backend: they log all events and keep them for tests.
template <class Sdk>
class LocalSink : public Sdk {
 public:
  std::string userId;
  std::vector<AnalyticEvent> events;

  void SetUserId(const std::string& id) override { userId = id; }
  void LogEvent(const AnalyticEvent& event) override;
  static void Describe(engine::ClassBuilder<LocalSink<Sdk>>&) {}
};
using LocalAnalytics = LocalSink<AnalyticsSdk>;

class LocalAttribution : public LocalSink<AttributionSdk> {
 public:
  std::string inviteLink = "https://invite.example/local";

  void GenerateInviteLink(const Pairs&, engine::Answer<std::string> done) override {
    Reply(done, engine::kDone, inviteLink);
  }
  void LogAdRevenue(const AdRevenue& adRevenue, const Pairs& additionalParams) override;
  static void Describe(engine::ClassBuilder<LocalAttribution>& is);
};
