// Tests that recurring offers, passes, events and gachas are available on any date, and that each of them has an end.

#include "backend/rules/Documents.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"

using namespace engine;

namespace {

// Returns the value of `key` of each recurring record that is active on `day`.
std::multiset<int> Running(int document, const std::string& day, const char* key) {
  std::multiset<int> running;
  for (const Json& record : Json::Parse(backend::DocumentText(Format("CRCD{0}", document)))["d"].Items()) {
    const bool runs = record["sD"].Text() <= day && day < record["eD"].Text();
    if (runs && record.Has("every")) running.insert(record[key].Int());
  }
  return running;
}

// Returns the earliest end date of all recurring records.
std::string FirstEnd(int document) {
  std::string first = "9999";
  for (const Json& record : Json::Parse(backend::DocumentText(Format("CRCD{0}", document)))["d"].Items()) {
    if (record.Has("every")) first = std::min(first, record["eD"].Text());
  }
  return first;
}

}  // namespace

TEST(RecurringDocuments, HaveSomethingThatRunsOnEveryDay) {
  constexpr int kPacks = 8, kPasses = 17, kEvents = 37, kDraws = 50;
  for (const DateTime start : {DateTime{2019, 12, 30}, DateTime{2026, 12, 25}, DateTime{2040, 2, 27}}) {
    Time::UseManualClock(start.ToUnixMilliseconds());
    for (int days = 0; days < 60; ++days, Time::AdvanceReal(24 * 60 * 60)) {
      const DateTime now = Time::UtcNow();
      const std::string today = Format("{0:0000}-{1:00}-{2:00} 12:00:00", now.year, now.month, now.day);
      SCOPED_TRACE(today);
      EXPECT_EQ(Running(kPacks, today, "i").size(), 1u);
      const std::multiset<int> passes = Running(kPasses, today, "gid");
      EXPECT_TRUE(passes.size() == 2 && *passes.begin() == *passes.rbegin()) << "a free one and its paid one";
      EXPECT_GE(Running(kEvents, today, "i").size(), 1u);
      const std::multiset<int> draws = Running(kDraws, today, "i");
      EXPECT_TRUE(draws.size() == 2 && (*draws.begin() + *draws.rbegin()) % 2 == 1) << "one of each kind";
      for (const int document : {kPacks, kPasses, kEvents, kDraws}) {
        EXPECT_GE(FirstEnd(document), today.substr(0, 10)) << "who plays on knows what comes next";
      }
    }
  }
}
