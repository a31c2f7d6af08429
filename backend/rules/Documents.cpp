#include "backend/rules/Documents.h"

#include "engine/base/Format.h"
#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"
#include "game/core/config/TimeUtils.h"

using namespace engine;

namespace backend {

namespace {

constexpr int64_t kDayMSec = 24 * 60 * 60 * 1000;
constexpr std::string_view kPeriodKey = "every";

// Converts a date such as "2026-01-31 00:00:00" to days since 1970.
int DayOf(const std::string& date) {
  const auto number = [&](size_t at, size_t length) { return ParseNumber<int>(date.substr(at, length)).value(); };
  return static_cast<int>(DateTime{number(0, 4), number(5, 2), number(8, 2)}.ToUnixMilliseconds() / kDayMSec);
}

std::string MoveDate(const std::string& date, int days) {
  const DateTime to = DateTime::FromUnixMilliseconds((DayOf(date) + days) * kDayMSec);
  return Format("{0:0000}-{1:00}-{2:00}{3}", to.year, to.month, to.day, date.substr(10));
}

// Updates the dates of all records that repeat, so that they are those of the latest run.
std::string MoveRepeatingDates(const std::string& text) {
  Json document = Json::Parse(text);
  std::vector<Json> records = document["d"].Items();
  for (Json& record : records) {
    const int period = record[kPeriodKey].Int();
    if (period <= 0) continue;
    const int sinceFirst = Today() - DayOf(record["sD"].Text());
    int sinceLatest = (sinceFirst % period + period) % period;
    // If the latest run is over, use the dates of the next one. Otherwise a client that stays connected would miss it,
    // because clients load the document only once.
    if (sinceLatest > DayOf(record["eD"].Text()) - DayOf(record["sD"].Text())) sinceLatest -= period;
    for (const char* key : {"sD", "eD"}) record.Set(key, MoveDate(record[key].Text(), sinceFirst - sinceLatest));
  }
  document.Set("d", Json::Array(std::move(records)));
  return document.Write();
}

}  // namespace

bool IsRunning(const std::string& start, const std::string& end) {
  const int64_t now = Time::UtcMilliseconds() / 1000;
  return TimeUtils::ReadUnixDate(start) < now && now < TimeUtils::ReadUnixDate(end);
}

int Today() {
  return static_cast<int>(Time::UtcMilliseconds() / kDayMSec);
}

std::string DocumentText(std::string_view name) {
  std::string text;
  Resources::ReadText(Format("Config/CRC/{0}", name), text);
  return text.find(Format("\"{0}\"", kPeriodKey)) == text.npos ? text : MoveRepeatingDates(text);
}

std::string Setting(int number) {
  for (const Json& setting : Json::Parse(DocumentText("CRCD24"))["d"].Items()) {
    if (setting["i"].Int() == number) return setting["v"].Text();
  }
  return {};
}

int NumberSetting(int number) {
  return ParseNumber<int>(Setting(number)).value_or(0);
}

std::optional<ShopCost> PriceSetting(int number) {
  const std::string text = Setting(number);
  if (text.empty()) return std::nullopt;
  const Json price = Json::Parse(text);
  return ShopCost{.VCost = static_cast<uint32_t>(price["vcur"].Int()),
                  .RCost = static_cast<uint32_t>(price["rcur"].Int())};
}

}  // namespace backend
