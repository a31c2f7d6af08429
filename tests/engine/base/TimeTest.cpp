/*
 * Checks calendar conversion before and after the epoch and across time zones, and that the time
 * scale slows the game but not the real clocks.
 */
#include "engine/base/Time.h"

#include <gtest/gtest.h>

#include "engine/base/Calendar.h"
#include "engine/scene/FrameLoop.h"

using namespace engine;

TEST(DateTime, GoesToMillisecondsAndBack) {
  const DateTime leapDay = DateTime::FromUnixMilliseconds(1'709'210'096'789);
  EXPECT_EQ(leapDay.year * 10000 + leapDay.month * 100 + leapDay.day, 20240229);
  EXPECT_EQ(leapDay.hour * 10000 + leapDay.minute * 100 + leapDay.second, 123456);
  EXPECT_EQ(leapDay.ToUnixMilliseconds(), 1'709'210'096'789);
  // One millisecond before 1970 must round down into 1969, not towards zero.
  EXPECT_EQ(DateTime::FromUnixMilliseconds(-1).year, 1969);
}

TEST(DateTime, OfThisDeviceFollowsSummerTime) {
  setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  // Makes the C library read TZ again. The rule gives UTC+1 in winter and UTC+2 in summer.
  tzset();
  const auto hourInUtc = [](int month) {
    return DateTime::FromUnixMilliseconds(UtcMillisecondsOf({.year = 2026, .month = month, .hour = 12})).hour;
  };
  EXPECT_EQ(hourInUtc(1), 11);
  EXPECT_EQ(hourInUtc(7), 10);
  unsetenv("TZ");
  tzset();
}

TEST(Time, ScalesTheGameAndNotTheRealClocks) {
  Time::UseManualClock(0, 90);
  Time::SetScale(0.5f);
  FrameLoop::Step(0.1f);
  EXPECT_FLOAT_EQ(Time::Delta(), 0.05f);
  EXPECT_FLOAT_EQ(Time::UnscaledDelta(), 0.1f);
  EXPECT_FLOAT_EQ(Time::Now(), 0.05f);
  EXPECT_EQ(Time::UtcMilliseconds(), 100);
  // The offset of 90 minutes makes 01:30 out of midnight.
  EXPECT_EQ(Time::LocalNow().minute, 30);
}
