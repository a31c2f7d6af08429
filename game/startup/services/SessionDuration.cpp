/*
 * Measures real time from StartSession and posts a report as each threshold passes. OnLateFrame
 * compares the clock with _postTime, and Post sends the report and sets the next time. After the
 * last report, or at once for a player past the counted days, the owner object is destroyed.
 */
#include "game/startup/services/SessionDuration.h"

#include <iterator>

#include "engine/base/Time.h"
#include "game/platform/Analytic.h"
#include "game/startup/services/LocalNotificationWrapper.h"

using namespace engine;

namespace {

// Counted from the session's start, not from the previous report: with _startTime 10, reports are
// due at 510, 1010, 2010 and 3010.
constexpr int _postDuration[] = {500, 1000, 2000, 3000};  // seconds of play after which a report is sent
constexpr int kLastCountedDay = 2;

}  // namespace

void SessionDuration::StartSession() {
  constexpr int64_t kMSecPerDay = 24 * 60 * 60 * 1000;
  _startTime = Time::RealSinceStart();
  _currentPostIndex = 0;
  _postTime = _startTime + _postDuration[0];
  needDestroy = false;
  const std::optional<DateTime>& first = LocalNotificationWrapper::Instance().FirstEntranceDateTime();
  // Without a first start date, retentionDay keeps its value and the reports still run.
  if (!first) return;
  const int64_t now = LocalNotificationWrapper::CurrentDateTime().ToUnixMilliseconds();
  // The division drops the fraction: 47 hours give day 1, and 72 hours give day 3, which is no
  // longer reported.
  retentionDay = static_cast<int>((now - first->ToUnixMilliseconds()) / kMSecPerDay);
  if (retentionDay <= kLastCountedDay) return;
  _postTime = -1;
  needDestroy = true;
}

void SessionDuration::OnLateFrame() {
  if (_postTime >= 0 && _postTime <= Time::RealSinceStart()) return Post();
  // Before StartSession, _postTime is also -1, so needDestroy is what tells "finished" from "not
  // started".
  if (_postTime >= 0 || !needDestroy) return;
  Log::Info("POST SESSION DURATION DESTROY");
  SceneObject::Destroy(&Owner());
}

void SessionDuration::Post() {
  const int duration = _postDuration[_currentPostIndex++];
  const bool isLast = _currentPostIndex == static_cast<int>(std::size(_postDuration));
  _postTime = isLast ? -1 : _startTime + _postDuration[_currentPostIndex];
  needDestroy = isLast;
  Analytic::SessionDuration(duration, retentionDay);
  Log::Info("POST SESSION DURATION: {0} _startTime:{1} realtimeSinceStartup:{2} retentionDay:{3}", duration, _startTime,
            Time::RealSinceStart(), retentionDay);
}
