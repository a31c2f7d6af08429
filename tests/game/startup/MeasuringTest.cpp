#include <gmock/gmock.h>

#include "engine/device/LocalServices.h"
#include "engine/scene/Scenes.h"
#include "engine/storage/Preferences.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/TimeUtils.h"
#include "game/net/protocol/Deployment.h"
#include "game/platform/AppsFlyerWrapper.h"
#include "game/platform/PermissionsManager.h"
#include "game/platform/SimulatedDevice.h"
#include "game/startup/services/FirebaseAppWrapper.h"
#include "game/startup/services/LocalNotificationWrapper.h"
#include "game/startup/services/PushNotificationsWrapper.h"
#include "game/startup/services/SessionDuration.h"
#include "tests/game/Support.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Plays for an hour, and returns the reports with their times.
std::vector<std::string> PlayAnHour(double daysSinceFirstEntrance) {
  constexpr double kDay = 86'400'000;
  // Moves the first entrance back from now. For 2.95 days this is 254,880,000 milliseconds.
  const int64_t first = Time::LocalNow().ToUnixMilliseconds() - static_cast<int64_t>(daysSinceFirstEntrance * kDay);
  Preferences::SetString(LocalNotificationWrapper::FIRST_ENTRANCE_PREFS_KEY,
                         TimeUtils::CustomDateTimeToString(DateTime::FromUnixMilliseconds(first)));
  LocalNotificationWrapper::Instance().Init();
  LocalAnalytics& sdk = AnalyticsSdk::Install(std::make_unique<LocalAnalytics>());
  Configuration::EnableFirebaseAnalytic = true;
  SessionDuration::Instance().StartSession();
  for (int minute = 0; minute < 60; ++minute) {
    // The clock jumps by a minute and a few frames follow, in which the game can notice it. Sixty
    // rounds make 3600 seconds, enough to pass the last mark at 3000. The mark at 500 is noticed
    // in the ninth round, at 540.
    Time::AdvanceReal(60);
    for (int frame = 0; frame < 3; ++frame) FrameLoop::Step();
  }
  std::vector<std::string> names;
  for (const AnalyticEvent& event : sdk.events) names.push_back(event.name);
  return names;
}

// Notes the topics in the order of their subscription and confirms each one.
struct Topics : LocalPushMessages {
  std::vector<std::string> joined;
  void Subscribe(const std::string& topic, Answer<> done) override {
    joined.push_back(topic);
    Reply(done, kDone);
  }
};

// Starts push messages on a device whose player answers the permission request with `isGiven`.
Topics& StartPushMessages(bool isGiven) {
  AnalyticsSdk::Install(std::make_unique<LocalAnalytics>());
  Permissions::Install(std::make_unique<LocalPermissions>()).isGiven = isGiven;
  Topics& topics = PushMessages::Install(std::make_unique<Topics>());
  // Push messages are started from the callback, that is, after the Firebase wrapper has finished
  // its own start.
  FirebaseAppWrapper::Instance().Init({kNoOwner, [](bool) { PushNotificationsWrapper::Instance().Init(); }});
  FrameLoop::Run(1);
  return topics;
}

}  // namespace

TEST(SessionDuration, IsToldAtFourPointsDuringTheFirstThreeDays) {
  Time::UseManualClock();
  // 2.95 days count as day 2. The hour adds about 0.04, so the session stays below three days
  // until its end.
  EXPECT_THAT(PlayAnHour(2.95),
              ElementsAre("SessionDuration_500", "SessionDuration_500_Day_2", "SessionDuration_1000",
                          "SessionDuration_1000_Day_2", "SessionDuration_2000", "SessionDuration_2000_Day_2",
                          "SessionDuration_3000", "SessionDuration_3000_Day_2"));
  // After the last mark nothing is left to measure, and the instance has removed itself.
  EXPECT_FALSE(SessionDuration::HasInstance());
  // Exactly three days are already too many.
  EXPECT_THAT(PlayAnHour(3), IsEmpty());
}

TEST(Attribution, IsOffWithoutItsKeyAndHearsEachThingOnce) {
  struct Sdk : LocalAttribution {
    std::vector<bool> consents;
    void Start(const Settings& settings) override { consents.push_back(settings.hasConsent); }
  };
  const Sdk& sdk = AttributionSdk::Install(std::make_unique<Sdk>());
  AppsFlyerWrapper::StartSDK(true);
  // Without a key, the call does not reach the service.
  EXPECT_THAT(sdk.consents, IsEmpty());
  Deployment::Current().attributionKey = "key";
  // The key is there now, so both answers about consent are passed on, in this order.
  for (const bool hasConsent : {true, false}) AppsFlyerWrapper::StartSDK(hasConsent);
  EXPECT_THAT(sdk.consents, ElementsAre(true, false));
  // The invite link is not there at once; it arrives with the next frame.
  FrameLoop::Step();
  EXPECT_EQ(AppsFlyerWrapper::InviteLink, "https://invite.example/local");
  LoggedLines log;
  AttributionSdk::OnDeepLinkReceived({});
  EXPECT_THAT(log.Take(LogLevel::Log), testing::SizeIs(1));
}

TEST(PushMessages, ReachAPlayerWhoRefusesInTheGameAtLeast) {
  // The refusal concerns notifications from the system. The topic is joined nevertheless.
  EXPECT_THAT(StartPushMessages(false).joined, ElementsAre("MainTopic"));
}

TEST(PushMessages, AskNobodyTwice) {
  // This request comes first, so the start below finds that the question has already been put. It
  // joins no topic, even though its player would agree.
  PermissionsManager::Instance().RequestPostNotificationsPermissionIfNeeded();
  EXPECT_THAT(StartPushMessages(true).joined, IsEmpty());
  bool isAnswered = false;
  PushNotificationsWrapper::Instance().SubscribeToTopic("other", {kNoOwner, [&](bool) { isAnswered = true; }});
  FrameLoop::Run(1);
  // The later subscription remains unanswered as well.
  EXPECT_FALSE(isAnswered);
}
