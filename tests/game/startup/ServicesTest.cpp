#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "engine/device/Device.h"
#include "engine/device/LocalServices.h"
#include "engine/json/Json.h"
#include "engine/scene/FrameLoop.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Resources.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/services/BadWordFilter.h"
#include "game/core/services/CustomLanguageManager.h"
#include "game/startup/services/ABTestManager.h"
#include "game/startup/services/DebugLogsCollector.h"
#include "game/startup/services/FacebookWrapper.h"
#include "game/startup/services/LocalNotificationWrapper.h"
#include "game/startup/services/LockedStatsDisplayTest.h"
#include "game/startup/services/UserReportingManager.h"
#include "game/toolbox/screens/AvailableLanguagesHelper.h"
#include "tests/TestFolder.h"

using namespace engine;
using namespace testing;
namespace fs = std::filesystem;

namespace {

constexpr int64_t kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

struct Reminders : LocalNotifications {
  bool Schedule(const Notification& notification) override {
    EXPECT_FALSE(notification.title.empty() || notification.text.empty());
    return delays.emplace(notification.id, notification.delaySeconds).second;
  }
  int CancelAll() override { return static_cast<int>(std::exchange(delays, {}).size()); }
  std::map<int, int64_t> delays;
};

void SetTimeOfDay(int64_t seconds) {
  Time::UseManualClock(DateTime{2026, 1, 5}.ToUnixMilliseconds() + seconds * 1000);
}

}  // namespace

TEST(LocalNotificationWrapper, RemindsAtTheSameHourOrInTheEvening) {
  Reminders& reminders = LocalNotifications::Install(std::make_unique<Reminders>());
  LocalNotificationWrapper::Instance().Init();
  const std::array<int64_t, 4> starts[] = {
      {14 * kHour, kDay - 5 * kMinute, 3 * kDay - 5 * kMinute, 7 * kDay - 5 * kMinute},
      {23 * kHour + 30 * kMinute, 41 * kHour / 2, 41 * kHour / 2 + 3 * kDay, 41 * kHour / 2 + 7 * kDay},
      {3 * kHour, 17 * kHour, 17 * kHour + 3 * kDay, 17 * kHour + 7 * kDay}};
  for (const auto& [start, first, third, seventh] : starts) {
    SetTimeOfDay(start);
    LocalNotificationWrapper::Instance().RescheduleNotifications();
    EXPECT_THAT(reminders.delays, ElementsAre(Pair(9, first), Pair(10, third), Pair(11, seventh))) << start;
  }
}

TEST(BadWordFilter, HidesWordsInAnyDisguiseWhileTheOptionIsOn) {
  BadWordFilter::Instance().Init();
  EXPECT_EQ(BadWordFilter::Check("you B.i-TcH", false), "you #$!%");
  EXPECT_EQ(BadWordFilter::Check("b1tch!", true), "#$!%");
  EXPECT_EQ(BadWordFilter::Check("f u c k, bitch please", false), "#$!% #$!% please");
  EXPECT_EQ(BadWordFilter::Check("oh sh|t", false), "oh #$!%");
  // Without a limit, the search gives up at the bars, after a long time.
  EXPECT_EQ(BadWordFilter::Check("w" + std::string(200, '|') + " wanker", false), "w||||| #$!%");
  EXPECT_EQ(BadWordFilter::Check("!!!!!!!! @sshole", false), "!!!! #$!%");
  EXPECT_EQ(BadWordFilter::Check("[C.U.N.T.] Anna", false), "[#$!%] Anna");
  EXPECT_EQ(BadWordFilter::Check("МуДак", false), "МуДак");
  CustomLanguageManager::SetCurrentLanguage("Russian");
  EXPECT_EQ(BadWordFilter::Check("ты М у Дak", false), "ты #$!%");
  EXPECT_EQ(BadWordFilter::Check("b1tch!", true), "#$!%");  // the cached result of the English check
  EXPECT_EQ(BadWordFilter::Check("b1tch!", false), "b1tch!");
  OptionsManager::Censorship.Set(false);
  EXPECT_EQ(BadWordFilter::Check("b1tch!", true), "b1tch!");
  for (const char* language : {"English", "German", "Russian"}) {
    CustomLanguageManager::SetCurrentLanguage(language);
    EXPECT_TRUE(BadWordFilter::CheckPatterns()) << language;
  }
}

TEST(BadWordFilter, LeavesOrdinarySentencesAlone) {
  const std::pair<const char*, std::vector<std::string>> sentences[] = {
      {"English",
       {"who ready?", "who're you", "a classic assault, it's hit or miss", "wish it typed", "dumb assault", "he's hit",
        "||16 bit||", "wow!!!!!!!!!!!!"}},
      {"Russian",
       {"купи здесь", "подстрахуй меня", "не психуй", "не расслабляться", "их уйма", "кому дак", "||Яна||"}}};
  BadWordFilter::Instance().Init();
  for (const auto& [language, ordinary] : sentences) {
    CustomLanguageManager::SetCurrentLanguage(language);
    for (const std::string& sentence : ordinary) EXPECT_EQ(BadWordFilter::Check(sentence, false), sentence);
  }
}

TEST(Languages, FollowTheDeviceUntilOneIsChosen) {
  Device().language = "Ukrainian";
  CustomLanguageManager::FollowDevice();
  EXPECT_EQ(CustomLanguageManager::CurrentLanguage(), "Russian");
  CustomLanguageManager::SetCurrentLanguage("German");
  CustomLanguageManager::FollowDevice();
  EXPECT_EQ(AvailableLanguagesHelper::GetIndex(CustomLanguageManager::CurrentLanguage()), 2);
  EXPECT_EQ(AvailableLanguagesHelper::GetIndex("english"), -1);
  EXPECT_EQ(AvailableLanguagesHelper::GetLanguage(9), "");
}

TEST(UserReportingManager, SendsTheLastLinesAndThePreferencesWithoutTheLogin) {
  const TestFolder folder;
  BugReports::Install(std::make_unique<FolderBugReports>(folder.path));
  Preferences::SetString("reguid", "my-registration");
  Preferences::SetInt("qli", 2);
  UserReportingManager& reports = UserReportingManager::Instance();
  const Object popup;
  std::vector<bool> answers;
  EXPECT_TRUE(reports.Configure({&popup, [&](bool isReady) { answers.push_back(isReady); }}));
  FrameLoop::Step();
  DebugLogsCollector::Instance().Start();
  for (int i = 1; i <= 151; ++i) Log::Info("line {0}.", i);
  Log::Warning("a warning");
  EXPECT_TRUE(reports.CreateUserReport({}));
  FrameLoop::Step();

  const UserReportingManager::Submission submission{
      .summary = "Stuck",
      .reportType = UserReportingManager::ReportType::Complaint,
      .onFinished = {&popup, [&](bool success, const BugReport&) { answers.push_back(success); }}};
  EXPECT_TRUE(reports.FillAndSubmitUserReport(submission));
  EXPECT_FALSE(reports.FillAndSubmitUserReport(submission));
  FrameLoop::Step();
  EXPECT_FALSE(reports.FillAndSubmitUserReport(submission));
  EXPECT_FALSE(reports.Configure({}));
  EXPECT_THAT(answers, ElementsAre(true, true));

  const fs::path report = fs::directory_iterator(folder.path)->path();
  EXPECT_EQ(Json::Parse(ReadFile(report / "report.json"))["fields"]["Category"].Text(), "\xd0\xa1omplaint");
  EXPECT_THAT(ReadFile(report / "DebugLogs.txt"), MatchesRegex("Log [0-9.e-]+ line 2\\..* line 151\\.\n"));
  EXPECT_THAT(ReadFile(report / "PlayerPrefs.txt"), AllOf(HasSubstr("qli=2"), HasSubstr("reguid=***")));
}

TEST(UserReportingManager, AReportOnItsWayLeavesTheNextOneAlone) {
  struct SlowReports : BugReports {
    void Ping(Answer<> done) override { Reply(done, kDone); }
    void Send(const BugReport&, Callback<float, float>, Answer<> done) override { sent = done; }
    void Arrive() { Reply(sent, kDone); }
    Answer<> sent;
  };
  SlowReports& service = BugReports::Install(std::make_unique<SlowReports>());
  UserReportingManager& reports = UserReportingManager::Instance();
  for (int popup = 0; popup < 2; ++popup) {
    reports.Clean();
    reports.Configure({});
    reports.CreateUserReport({});
    FrameLoop::Step();
    if (popup == 0) EXPECT_TRUE(reports.FillAndSubmitUserReport({}));
  }
  service.Arrive();
  FrameLoop::Step();
  EXPECT_TRUE(reports.FillAndSubmitUserReport({}));
}

TEST(FacebookWrapper, TracksOnlyWithConsent) {
  struct Network : LocalSocialNetwork {
    void ActivateApp() override { ++activations; }
    int activations = 0;
  };
  FacebookWrapper& wrapper = FacebookWrapper::Instance();
  for (const bool hasConsent : {false, true}) {
    const Network& network = SocialNetwork::Install(std::make_unique<Network>());
    Configuration::SetEnableGDPR(hasConsent);
    wrapper.Init();
    FrameLoop::Step();
    FrameLoop::SetPaused(true);
    FrameLoop::SetPaused(false);
    EXPECT_EQ(network.activations, hasConsent ? 2 : 0);
  }
  EXPECT_FALSE(wrapper.Logout());
  std::optional<std::string> token;
  wrapper.Login({&wrapper, [&](const std::optional<std::string>& given) { token = given; }});
  FrameLoop::Step();
  EXPECT_EQ(token, "local-access-token");
  EXPECT_TRUE(wrapper.Logout());
}

TEST(ABTestManager, TakesTheFilesTestsAndSplitsPlayersById) {
  ASSERT_TRUE(ABTestManager::Instance());
  EXPECT_EQ(ABTestManager::Instance()->Tests().at(0).Key, "LockedStatsDisplay");

  const TestFolder folder;
  fs::create_directories(folder.path / "Streaming");
  std::ofstream(folder.path / "Streaming/ABTestsConfig.json")
      << R"({"Tests":[{"Key":"A","Filter":1},{"Key":"A","Enabled":true,"Filter":1},{"Key":"B","Enabled":true,"Filter":3}]})";
  fs::copy(fs::path(Resources::Root()) / "ABTestManager.json", folder.path);
  Resources::SetRoot(folder.path);
  ABTestManager* const tests = ABTestManager::Instance();
  EXPECT_FALSE(tests->IsEnabled("A") || tests->IsInGroup("A", 2));
  EXPECT_TRUE(tests->IsInGroup("B", 1230));
  EXPECT_FALSE(tests->IsInGroup("B", 1235));
  EXPECT_FALSE(ABTestManager::FilterApplies(ABTestFilterType::EndsWith_5_9, -5));
  EXPECT_TRUE(ABTestManager::FilterApplies(ABTestFilterType::OddId, -5));

  for (const int index : {-1, 2, 0}) tests->RemoveTestAt(index);
  ASSERT_TRUE(tests->SaveToJson());
  tests->RemoveTestAt(0);
  tests->Initialize();
  EXPECT_THAT(tests->Tests(), ElementsAre(Field(&ABTestSetting::Key, "B")));
}

TEST(LockedStatsDisplay, HidesTheFiguresOfLockedItemsFromOneHalfOfThePlayers) {
  SceneObject &figures = SceneObject::Create("Figures"), &lock = SceneObject::Create("Lock");
  const auto shown = [&](int64_t userId, bool isLocked) {
    LockedStatsDisplayTest::TryApply(userId, isLocked, &figures, &lock);
    return std::pair(figures.IsActiveSelf(), lock.IsActiveSelf());
  };
  // Without the A/B test, all players see the figures of a locked item.
  EXPECT_EQ(shown(12345, true), std::pair(true, true));

  const TestFolder folder;
  fs::create_directories(folder.path / "Streaming");
  std::ofstream(folder.path / "Streaming/ABTestsConfig.json")
      << R"({"Tests":[{"Key":"LockedStatsDisplay","Enabled":true,"Filter":"EndsWith_0_4"}]})";
  fs::copy(fs::path(Resources::Root()) / "ABTestManager.json", folder.path);
  Resources::SetRoot(folder.path);
  EXPECT_EQ(shown(12345, true), std::pair(false, true));
  EXPECT_EQ(shown(12345, false), std::pair(true, false));
  EXPECT_EQ(shown(12340, true), std::pair(true, false));
  LockedStatsDisplayTest::TryApply(12345, true, &figures, nullptr);
  EXPECT_FALSE(figures.IsActiveSelf());
}
