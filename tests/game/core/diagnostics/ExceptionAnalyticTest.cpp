/*
 * Queues exceptions in the ExceptionAnalytic singleton and steps frames to see when each reaches
 * the log. One report per category goes out in a frame, so the three plain ones take three frames,
 * while the IAP one leaves along with the first.
 */
#include "game/core/diagnostics/ExceptionAnalytic.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/scene/Scenes.h"
#include "tests/game/Support.h"

using namespace engine;
using Type = ExceptionAnalytic::EA_TYPE;

TEST(ExceptionAnalytic, RaisesOneReportAFrameAndCategory) {
  LoggedLines log;
  ExceptionAnalytic& analytic = ExceptionAnalytic::Instance();
  analytic.AddException("first {0}", 1);
  // Without arguments the text is not formatted, so the braces stay.
  analytic.AddException("second {0}");
  // Joining at once fixes this report's place as third in the queue.
  std::thread([&] { analytic.AddException("from elsewhere"); }).join();
  analytic.AddException(std::runtime_error("purchase"), Type::IAP);
  analytic.AddException(std::runtime_error("nowhere"), Type{7});

  const auto nextReports = [&] {
    FrameLoop::Step();
    std::string reports;
    for (const std::string& line : log.Take(LogLevel::Exception)) reports += line + "\n";
    return reports;
  };
  const std::string first = nextReports();
  EXPECT_NE(first.find("EA4_94"), std::string::npos) << first;
  EXPECT_NE(first.find("first 1"), std::string::npos) << first;
  EXPECT_NE(first.find("EAIAP"), std::string::npos) << first;
  EXPECT_NE(nextReports().find("second {0}"), std::string::npos);
  EXPECT_NE(nextReports().find("from elsewhere"), std::string::npos);
  // The queue is now empty, and a quiet frame must not stop later reports.
  EXPECT_EQ(nextReports(), "");
  analytic.AddException("late");
  EXPECT_NE(nextReports().find("late"), std::string::npos);
}
