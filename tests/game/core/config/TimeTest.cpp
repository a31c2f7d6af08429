/*
 * Checks the arithmetic between clocks, dates and the texts that show durations. UnixTime keeps a
 * separate offset for each server on top of the local clock, which the test sets by hand.
 * TimeUtils splits seconds into units and picks a term for them, and it also reads dates out of
 * text. The text test imports its own small table, so the shipped wording does not matter to it.
 */
#include <gtest/gtest.h>

#include "engine/scene/SceneObject.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Text.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/config/UnixTime.h"

using namespace engine;

TEST(UnixTime, RunsOnTheServersClocks) {
  // The clock is set in milliseconds, so this is second 1'000'000 and the PHP server is 120 ahead.
  // A minute later it reads 1'000'180, while the clan server, whose offset was not set, reads
  // 1'000'060.
  Time::UseManualClock(1'000'000'000);
  EXPECT_EQ(UnixTime::SetTimeDifferenceWithPHP(1'000'120), 120);
  Time::AdvanceReal(60);
  EXPECT_EQ(UnixTime::CurrentPHPTime(), 1'000'180);
  EXPECT_EQ(UnixTime::CurrentClanServerTime(), 1'000'060);
}

TEST(UnixTime, RoundsToTheEvenSecond) {
  // Halves go to the even neighbour: 1.5 and 2.5 both become 2. The fields left out stand for the
  // start of 1970.
  EXPECT_EQ(UnixTime::DateTimeToUnix({.second = 1, .millisecond = 500}), 2);
  EXPECT_EQ(UnixTime::DateTimeToUnix({.second = 2, .millisecond = 500}), 2);
  EXPECT_EQ(UnixTime::DateTimeToUnix(UnixTime::UnixTimestampToDateTime(1'700'000'000)), 1'700'000'000);
}

TEST(TimeUtils, ADurationIsToldInItsLargestUnit) {
  struct Case {
    float duration;
    const char* term;
    int value;
  };
  // The unit is chosen from the unrounded duration and the value is rounded afterwards, so 3599
  // seconds give 60 minutes, not 1 hour. Halves go to the even number: 90 / 60 = 1.5 and 150 / 60
  // = 2.5 both give 2.
  for (const Case& c : {Case{59, "Timers/txtDurationInSecSh", 59}, Case{60, "Timers/txtDurationInMinSh", 1},
                        Case{90, "Timers/txtDurationInMinSh", 2}, Case{150, "Timers/txtDurationInMinSh", 2},
                        Case{3599, "Timers/txtDurationInMinSh", 60}, Case{3600, "Timers/txtDurationInHoursSh", 1},
                        Case{86400, "Timers/txtDurationInDaysSh", 1}}) {
    const auto told = TimeUtils::GetTimeTranslationDataShort(c.duration);
    EXPECT_EQ(told.term, c.term) << c.duration;
    EXPECT_EQ(told.value, c.value) << c.duration;
  }
}

TEST(TimeUtils, AClockShowsWhatIsThere) {
  EXPECT_EQ(TimeUtils::FormattedTime(59), "59");
  EXPECT_EQ(TimeUtils::FormattedTime(61), "01:01");
  EXPECT_EQ(TimeUtils::FormattedTime(3661), "01:01:01");
  // Hours run on past a day: 90'000 / 3600 = 25.
  EXPECT_EQ(TimeUtils::Get_HH_MM_SS_FormattedTime(90'000), "25:00:00");
}

TEST(TimeUtils, TextsNameTheirParts) {
  ASSERT_TRUE(Localisation::ImportCsv("Timers",
                                      "Term,English\n"
                                      "txtShortTimeBiggerThanHour,{[H]}h {[M]}m\n"
                                      "txtDurationInMoreHoursStock,{0}:{1}:{2}\n"
                                      "txtDurationInMoreDayAgo,{[D]}d {[H]}h ago\n"
                                      "txtDurationInOneDayAgo,one day {[H]}h ago\n"
                                      "txtDurationInOneDay,{[VALUE]} day\n"
                                      "txtDurationInDays,{[VALUE]} days\n"
                                      "txtDurationALongTimeAgo,long ago\n",
                                      true));
  // 90'065 seconds are 1 day, 1 hour, 1 minute and 5 seconds. The short text leaves the day out
  // and pads its numbers; the stock text counts the day as 24 more hours and does not pad.
  EXPECT_EQ(TimeUtils::GetShortTimeLocalization(90'065), "01h 01m");
  EXPECT_EQ(TimeUtils::GetStockTimeTranslationStr(90'065), "25:1:5");
  EXPECT_EQ(TimeUtils::GetTimeTranslationStr(90'065), "1 day");
  EXPECT_EQ(TimeUtils::GetTimeTranslationStr(180'000), "2 days");

  SceneObject& object = SceneObject::Create("Label");
  auto& text = object.AddComponent<Text>();
  auto& label = object.AddComponent<LocalisedText>();
  TimeUtils::SetTimeAgoLocalization(90'065, label);
  EXPECT_EQ(text.GetText(), "one day 1h ago");
  // 2'592'000 seconds are exactly 30 days, the last duration told in days; one second more is
  // "long ago".
  TimeUtils::SetTimeAgoLocalization(2'592'000, label);
  EXPECT_EQ(text.GetText(), "30d 0h ago");
  TimeUtils::SetTimeAgoLocalization(2'592'001, label);
  EXPECT_EQ(text.GetText(), "long ago");
}

TEST(TimeUtils, ReadsTheServersDates) {
  struct Case {
    const char* text;
    bool isRead;
    const char* date;
  };
  // The date may stand anywhere in the text. Empty text counts as read and gives the start of
  // 1970, and an all-zero date gives year 1. An impossible day, month or hour fails and leaves the
  // start of 1970 in the result.
  for (const Case& c : {Case{"from 2024-01-02 03:04:05 on", true, "2024-01-02 03:04:05"},
                        Case{"", true, "1970-01-01 00:00:00"}, Case{"0000-00-00 00:00:00", true, "0001-01-01 00:00:00"},
                        Case{"2024-02-30 10:00:00", false, "1970-01-01 00:00:00"},
                        Case{"2024-13-01 10:00:00", false, "1970-01-01 00:00:00"},
                        Case{"2024-01-01 25:00:00", false, "1970-01-01 00:00:00"}}) {
    DateTime date;
    EXPECT_EQ(TimeUtils::CustomTryParseDateTime(c.text, date), c.isRead) << c.text;
    EXPECT_EQ(TimeUtils::CustomDateTimeToString(date), c.date) << c.text;
  }
}
