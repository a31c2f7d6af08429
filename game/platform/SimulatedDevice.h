#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/platform/AnalyticsSdk.h"
#include "game/platform/AppleIDLogin.h"
#include "game/platform/NativeGameCenter.h"

// A device that the game plays itself, with the services that no desktop has: for developers, testers and CI. The files
// in assets/Devices say what it is and what its services answer.
namespace SimulatedDevice {

// Before the first scene. Its player, if there is one, is asked what a phone's system asks; else the file answers.
// std::runtime_error for a file that cannot be read, and for one that makes no sense.
void Install(const std::string& file, bool hasPlayer = false);
// Before the first is offered. Those of a real device stay.
void RemoveAdverts();

}  // namespace SimulatedDevice

class LocalGameCenter : public NativeGameCenter {
 public:
  std::string playerId = "local-center", playerName = "Player";
  bool isReady = true;                        // the device's owner has an account
  bool isAccepted = true;                     // the player signs in
  std::map<std::string, float> achievements;  // percent reached, by id
  std::map<std::string, int64_t> scores;      // by board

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
  bool isKnown = false;    // the system has signed him in before
  bool isAccepted = true;  // the player signs in

  static void Describe(engine::ClassBuilder<LocalAppleID>& is);

 protected:
  void GetCredentialState(const std::string& userID, engine::Answer<> done) override;
  void QuickLogin(engine::Answer<Credential> done) override;
  void LoginWithAppleId(engine::Answer<Credential> done) override;
};

// Both count for nobody: what they hear goes into the log, and is kept for tests.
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
