/*
 * Gathers log lines through a listener and checks their text, level and stack. It covers the
 * masking of secrets, listeners that log or throw, and lines that are written on another thread.
 */
#include "engine/base/Log.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/base/Errors.h"
#include "engine/base/TaskQueue.h"

using namespace engine;

namespace {

// Is an Object so that it can own its listener, which thereby ends with the test.
struct LogTest : testing::Test, Object {
  std::vector<LogLine> lines;
  LogTest() {
    Log::OnLine.Add(this, [this](const LogLine& line) { lines.push_back(line); });
  }
};

// Not inlined, so that the function keeps a stack frame of its own to be found by name.
[[gnu::noinline]] void LoseTheWay() {
  throw std::out_of_range("lost");
}

}  // namespace

TEST_F(LogTest, HidesSecretsEverywhere) {
  Log::SetSecretNames({"cckey", "did"});
  Log::MaskSecret("s3cret");
  Log::Info("session {0}", "s3cret");
  Log::Info("https://game/?cckey=abc123&x=1");
  ASSERT_EQ(lines.size(), 2u);
  EXPECT_EQ(lines[0].text, "session ***");
  EXPECT_EQ(lines[1].text.find("abc123"), std::string::npos);
  EXPECT_NE(lines[1].text.find("x=1"), std::string::npos);
  // Names are also found in brackets, plain or percent-encoded, but only as whole words: `candid`
  // ends in `did` and keeps its value.
  EXPECT_EQ(Log::Masked("data[did]=77&data%5Bdid%5D=77&candid=1"), "data[did]=***&data%5Bdid%5D=***&candid=1");
}

TEST_F(LogTest, SurvivesListenersThatLogOrFail) {
  // Logs from within a log call. Had that line gone to the listeners again, this would never end;
  // only the two outer lines arrive.
  Log::OnLine.Add([](const LogLine& line) { Log::Info("heard {0}", line.text); });
  Log::OnLine.Add([](const LogLine&) { LoseTheWay(); });
  Log::Info("one");
  Log::Info("two");
  EXPECT_EQ(lines.size(), 2u);
}

TEST_F(LogTest, TellsWhereAnErrorWasThrown) {
  Log::Guard("Lobby", [] { LoseTheWay(); });
  ASSERT_EQ(lines.size(), 1u);
  EXPECT_EQ(lines[0].level, LogLevel::Exception);
  EXPECT_EQ(lines[0].text, "[Lobby] lost");
  const std::string stack = SymbolisedStack(lines[0].stack);
  // The name must stand in the first line of the stack. If it is missing, find returns the
  // greatest possible number and the comparison fails.
  EXPECT_TRUE(stack.find("LoseTheWay") < stack.find('\n')) << stack;
}

TEST_F(LogTest, BringsLinesOfOtherThreadsToTheMainOne) {
  bool isWritten = false;
  // The second function reports the end of the work. It runs while this thread works through the
  // posted tasks, so a plain bool will do.
  TaskQueue::RunInBackground([] { Log::Warning("from afar"); }, {kNoOwner, [&] { isWritten = true; }});
  while (!isWritten) TaskQueue::RunPosted();
  ASSERT_EQ(lines.size(), 1u);
  EXPECT_EQ(lines[0].text, "from afar");
  Log::SetEnabled(false);
  Log::Error("unheard");
  // The switch holds for the whole log, so it has to be turned back on for the tests that follow.
  Log::SetEnabled(true);
  EXPECT_EQ(lines.size(), 1u);
}
