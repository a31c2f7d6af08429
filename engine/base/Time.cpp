#include "engine/base/Time.h"

#include <chrono>
#include <ctime>

#include "engine/base/Calendar.h"

namespace engine {

namespace {

struct Clocks {
  float delta = 0, unscaledDelta = 0, physicsDelta = 0.02f, scale = 1;
  double now = 0, unscaledNow = 0, physicsNow = 0;
  int frameCount = 0;
  int targetFrameRate = 60;
  bool isInPhysicsStep = false;

  bool isManual = false;
  double manualReal = 0;
  int64_t manualUtc = 0;
  int manualLocalOffset = 0;  // minutes by which local time is ahead of UTC
  std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
} clocks;

}  // namespace

DateTime DateTime::FromUnixMilliseconds(int64_t milliseconds) {
  using namespace std::chrono;
  const sys_time<std::chrono::milliseconds> at{std::chrono::milliseconds(milliseconds)};
  const auto day = floor<days>(at);
  const year_month_day date(day);
  const hh_mm_ss time(at - day);
  return {static_cast<int>(date.year()),
          static_cast<int>(static_cast<unsigned>(date.month())),
          static_cast<int>(static_cast<unsigned>(date.day())),
          static_cast<int>(time.hours().count()),
          static_cast<int>(time.minutes().count()),
          static_cast<int>(time.seconds().count()),
          static_cast<int>(time.subseconds().count())};
}

int64_t DateTime::ToUnixMilliseconds() const {
  using namespace std::chrono;
  const sys_days date = std::chrono::year(year) / month / day;
  return (duration_cast<std::chrono::milliseconds>(date.time_since_epoch())).count() +
         ((hour * int64_t{60} + minute) * 60 + second) * 1000 + millisecond;
}

float Time::Delta() {
  return clocks.isInPhysicsStep ? clocks.physicsDelta : clocks.delta;
}
float Time::UnscaledDelta() {
  return clocks.unscaledDelta;
}
float Time::PhysicsDelta() {
  return clocks.physicsDelta;
}
float Time::Now() {
  return static_cast<float>(clocks.isInPhysicsStep ? clocks.physicsNow : clocks.now);
}
float Time::UnscaledNow() {
  return static_cast<float>(clocks.unscaledNow);
}
int Time::FrameCount() {
  return clocks.frameCount;
}

double Time::RealSinceStart() {
  if (clocks.isManual) return clocks.manualReal;
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - clocks.start).count();
}

int Time::TickCount() {
  using namespace std::chrono;
  const int64_t milliseconds =
      clocks.isManual ? static_cast<int64_t>(clocks.manualReal * 1000)
                      : duration_cast<std::chrono::milliseconds>(steady_clock::now().time_since_epoch()).count();
  return static_cast<int>(milliseconds & 0x7fffffff);
}

int64_t Time::UtcMilliseconds() {
  using namespace std::chrono;
  if (clocks.isManual) return clocks.manualUtc + static_cast<int64_t>(clocks.manualReal * 1000);
  return duration_cast<std::chrono::milliseconds>(system_clock::now().time_since_epoch()).count();
}

DateTime Time::UtcNow() {
  return DateTime::FromUnixMilliseconds(UtcMilliseconds());
}

DateTime Time::LocalNow() {
  const int64_t utc = UtcMilliseconds();
  int64_t offset = clocks.manualLocalOffset * int64_t{60'000};
  if (!clocks.isManual) {
    const std::time_t seconds = utc / 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    offset = local.tm_gmtoff * int64_t{1000};
  }
  return DateTime::FromUnixMilliseconds(utc + offset);
}

int64_t UtcMillisecondsOf(const DateTime& local) {
  const int64_t asUtc = local.ToUnixMilliseconds();
  if (clocks.isManual) return asUtc - clocks.manualLocalOffset * int64_t{60'000};
  std::tm date{.tm_sec = local.second,
               .tm_min = local.minute,
               .tm_hour = local.hour,
               .tm_mday = local.day,
               .tm_mon = local.month - 1,
               .tm_year = local.year - 1900,
               .tm_isdst = -1};
  std::mktime(&date);  // sets tm_gmtoff
  return asUtc - date.tm_gmtoff * int64_t{1000};
}

float Time::Scale() {
  return clocks.scale;
}
void Time::SetScale(float scale) {
  clocks.scale = scale < 0 ? 0 : scale;
}
void Time::SetPhysicsDelta(float seconds) {
  clocks.physicsDelta = seconds;
}

int Time::TargetFrameRate() {
  return clocks.targetFrameRate;
}
void Time::SetTargetFrameRate(int framesASecond) {
  clocks.targetFrameRate = framesASecond;
}

void Time::UseManualClock(int64_t utcMilliseconds, int localOffsetMinutes) {
  clocks.isManual = true;
  clocks.manualReal = 0;
  clocks.manualUtc = utcMilliseconds;
  clocks.manualLocalOffset = localOffsetMinutes;
}

void Time::AdvanceReal(double seconds) {
  clocks.manualReal += seconds;
}
bool Time::IsManual() {
  return clocks.isManual;
}

void Time::BeginFrame(float unscaledDelta) {
  if (clocks.isManual) AdvanceReal(unscaledDelta);
  clocks.unscaledDelta = unscaledDelta;
  clocks.delta = unscaledDelta * clocks.scale;
  clocks.unscaledNow += unscaledDelta;
  clocks.now += clocks.delta;
  ++clocks.frameCount;
}

bool Time::BeginPhysicsStep() {
  if (clocks.physicsDelta <= 0 || clocks.physicsNow + clocks.physicsDelta > clocks.now) return false;
  clocks.physicsNow += clocks.physicsDelta;
  clocks.isInPhysicsStep = true;
  return true;
}

void Time::EndPhysicsStep() {
  clocks.isInPhysicsStep = false;
}

}  // namespace engine
