#pragma once

#include <string>
#include <vector>

#include "game/platform/AnalyticsSdk.h"
#include "game/platform/IOSAccounts.h"

// A device that the game plays itself, with the services that no desktop has: for developers, testers and CI. The files
// in assets/Devices say what it is and what its services answer.
namespace SimulatedDevice {

// Before the first scene. Its player, if there is one, is asked what a phone's system asks; else the file answers.
// std::runtime_error for a file that cannot be read, and for one that makes no sense.
void Install(const std::string& file, bool hasPlayer = false);

}  // namespace SimulatedDevice

class LocalGameCenter : public GameCenter {
 public:
  std::string playerId = "local-center", playerName = "Player";
  bool isReady = true;     // the device's owner has an account
  bool isAccepted = true;  // the player signs in

  bool Prepare() override { return isReady; }
  const GCAuthResponse* Authenticated() const override { return _response.ID.empty() ? nullptr : &_response; }
  void Auth(engine::Answer<GCAuthResponse> done) override;
  static void Describe(engine::ClassBuilder<LocalGameCenter>& is);

 private:
  GCAuthResponse _response;
};

class LocalAppleID : public AppleID {
 public:
  std::string userId = "local-apple", token = "local-apple-token";
  bool isAccepted = true;  // the player signs in

  const Credential* Authenticated() const override { return _credential.UserID.empty() ? nullptr : &_credential; }
  void Login(const std::string& userID, engine::Answer<Result> done) override;
  static void Describe(engine::ClassBuilder<LocalAppleID>& is);

 private:
  Credential _credential;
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
