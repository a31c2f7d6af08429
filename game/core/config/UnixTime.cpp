/*
 * Keeps one offset per server between its clock and the device's, and converts between Unix time
 * and DateTime. A server's current time is the device's time plus its offset, so until a reply has
 * set the offset it equals the device's time.
 */
#include "game/core/config/UnixTime.h"

#include <cmath>

#include "engine/base/Log.h"

using namespace engine;

namespace {

// Ties go to the even second: 1500 and 2500 both give 2.
int64_t ToSeconds(int64_t milliseconds) {
  return std::llrint(static_cast<double>(milliseconds) / 1000);
}

// Writes through the reference to the offset of one server. With a server time of 1000 and a local
// time of 990 it stores 10.
int64_t Synchronise(const char* name, int64_t& difference, int64_t serverTime) {
  const int64_t localTime = UnixTime::GetLocalUnixSeconds();
  difference = serverTime - localTime;
  Log::Info("[UnixTime.{0}(...)] ServerCurrentTime={1}, LocalCurrentTime={2}, TimeDifference={3}", name, serverTime,
            localTime, difference);
  return difference;
}

}  // namespace

int64_t UnixTime::GetLocalUnixSeconds() {
  return ToSeconds(Time::UtcMilliseconds());
}

int64_t UnixTime::SetTimeDifferenceWithPHP(int64_t phpCurrentUnixTime) {
  return Synchronise("SetTimeDifferenceWithPHP", TimeDifferenceWithPHP, phpCurrentUnixTime);
}

int64_t UnixTime::SetTimeDifferenceWithClanServer(int64_t clanServerCurrentUnixTime) {
  return Synchronise("SetTimeDifferenceWithClanServer", TimeDifferenceWithClanServer, clanServerCurrentUnixTime);
}

DateTime UnixTime::UnixTimestampToDateTime(int64_t unixTimestampSec) {
  return DateTime::FromUnixMilliseconds(unixTimestampSec * 1000);
}

int64_t UnixTime::DateTimeToUnix(const DateTime& dateTime) {
  return ToSeconds(dateTime.ToUnixMilliseconds());
}
