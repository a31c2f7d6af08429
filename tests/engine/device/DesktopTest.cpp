/*
 * Checks the desktop services through what they pass to other programs and what they report about
 * the machine. PretendProgram puts a script first on the search path that records its arguments,
 * and RunUntil keeps running the task queue until that record appears. The script renames its
 * finished file into place, so a record that exists is complete.
 */
#include "engine/device/Desktop.h"

#include <gmock/gmock.h>

#include "Fixtures.h"
#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/device/Device.h"
#include "engine/device/Network.h"
#include "engine/device/Notifications.h"
#include "engine/device/SystemActions.h"
#include "engine/scene/FrameLoop.h"

using namespace engine;

TEST(Desktop, OpensWebAddressesAloneAndWithoutAShell) {
  const TestFolder folder;
  PretendProgram(folder, "xdg-open");
  InstallDesktopServices();
  // These lack an http or https scheme, lack a host, or contain blanks or line breaks. A text such
  // as "--version" would reach the program as an option.
  for (const char* address : {"", "file:///etc/passwd", "javascript:alert(1)", "--version", "https:/a", "http://",
                              "http://a b", "http://a\n--x", " http://a", "mailto:a@b"}) {
    EXPECT_FALSE(Links::Get().Open(address)) << address;
  }
  const std::string address = "HTTPS://example.com/?a=1&b=$(id>x);'`";
  ASSERT_TRUE(Links::Get().Open(address));
  ASSERT_TRUE(RunUntil([&] { return std::filesystem::exists(folder / "xdg-open.args"); }));
  // The script writes one line for each argument, so a single line shows that the address arrived
  // whole and that no shell read its & or $().
  EXPECT_EQ(folder.Read("xdg-open.args"), address + "\n");
}

TEST(Desktop, ShowsNotificationsWhenTheyAreDue) {
  const TestFolder folder;
  PretendProgram(folder, "notify-send");
  InstallDesktopServices();
  Time::UseManualClock();
  auto& notifications = LocalNotifications::Get();
  notifications.Schedule({.id = 1, .title = "-Supply", .text = "<b>A & B</b>", .delaySeconds = 60});
  notifications.Schedule({.id = 2, .title = "Later", .delaySeconds = 3600});
  notifications.Schedule({.id = 3, .title = "Never", .delaySeconds = 1});
  EXPECT_TRUE(notifications.Cancel(3));
  EXPECT_FALSE(notifications.Cancel(3));
  Time::AdvanceReal(59);
  TaskQueue::RunPosted();
  TaskQueue::RunPosted();
  Time::AdvanceReal(1);
  ASSERT_TRUE(RunUntil([&] { return std::filesystem::exists(folder / "notify-send.args"); }));
  // The "--" ends the options, so a title that begins with a dash stays a title. In the text, &
  // and < are escaped and shown as they are instead of acting as markup.
  EXPECT_EQ(folder.Read("notify-send.args"), "--app-name=Game\n--\n-Supply\n&lt;b>A &amp; B&lt;/b>\n");
  // Only the second is left: the first was shown and the third cancelled.
  EXPECT_EQ(notifications.CancelAll(), 1);
}

TEST(Desktop, StartsTheGameAnewAfterItsEnd) {
  // In this style the child runs the test program anew instead of only forking.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  EXPECT_FALSE(App::Restart()) << "its arguments are not known";
  EXPECT_EQ(App::End(3), 3);
  const auto play = [] {
    App::Start({.arguments = {"game", "--gtest_list_tests", "--gtest_filter=Desktop.KnowsTheMachine"}});
    if (!App::Restart() || !FrameLoop::IsQuitting()) std::exit(1);
    // Without a new start this would exit with 1. The expected 0 comes from the new run, which
    // only lists one test.
    std::exit(App::End(1));
  };
  EXPECT_EXIT(play(), testing::ExitedWithCode(0), "");
}

TEST(Desktop, KnowsTheMachine) {
  const TestFolder folder;
  App::Start({.dataFolder = folder / "data"});
  const DeviceFacts& facts = Device();
  EXPECT_GT(facts.memoryMB, 100);
  EXPECT_FALSE(facts.model.empty());
  // The id is kept in the data folder, so App::Start has to name that folder before Device is
  // asked.
  EXPECT_EQ(facts.uniqueId + "\n", folder.Read("data/device-id"));
  EXPECT_EQ(facts.uniqueId.size(), 32u);
}

TEST(Desktop, PingsAHostThatRefusesTheConnection) {
  InstallDesktopServices();
  const auto near = Network::Get().StartPing("127.0.0.1");
  ASSERT_TRUE(RunUntil([&] { return near->IsDone(); }));
  // A refused connection is an answer too, so it counts as a ping with a time.
  EXPECT_GE(near->Milliseconds(), 0);
  const auto wrong = Network::Get().StartPing("no address");
  EXPECT_FALSE(wrong->IsDone());
  EXPECT_EQ(wrong->Milliseconds(), -1);
}
