/*
 * Turns shots into a rotation and a translation offset that are updated once per frame. Play
 * decides whether a shot is single or part of a burst and sets the start offsets, and OnFrame
 * moves along the curves, scales them to random targets, smooths the result and adds a drift. Init
 * must supply the data first, since without it no recoil is played. Both kinds of recoil share one
 * timeline, so a new shot replaces the running recoil but starts from an offset derived from it.
 */
#include "game/animation/flow/RecoilAnimation.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"

using namespace engine;

namespace {

constexpr float Vec3::*kKickAxes[] = {&Vec3::x, &Vec3::y, &Vec3::z};
constexpr float kBurstLeewaySeconds = 0.01f;

float Follow(float value, float target, float speed, float deltaSeconds) {
  // The exponential makes the approach independent of the frame rate: two steps of half the time
  // end where one full step does. With speed 10 and 0.1 s, the value covers 1 - exp(-1), about 63%
  // of the way. Speed 0 leaves it unchanged.
  return Lerp(value, target, 1 - std::exp(-speed * deltaSeconds));
}

float Draw(Vec2 range) {
  return Random::Range(range.x, range.y);
}
// The vector holds two ranges, x..y and z..w, chosen with equal chance. For example, {-2, -1, 1,
// 2} kicks to either side but never by less than 1.
float Draw(const Vec4& ranges) {
  const float first = Random::Range(ranges.x, ranges.y), second = Random::Range(ranges.z, ranges.w);
  return Random::Value() < 0.5f ? first : second;
}

}  // namespace

void RecoilAnimation::Init(RecoilData* data, float shotIntervalSeconds) {
  _recoilData = data;
  _shotInterval = shotIntervalSeconds;
  _outRot = _outLoc = _rot.target = _loc.target = {};
  _pushTarget = 0;
  _noiseTarget = {};
}

float RecoilAnimation::GetDelta() const {
  return Time::UnscaledNow() - _lastTimeShot;
}

void RecoilAnimation::PlayFromStart() {
  _playBack = 0;
  _isPlaying = true;
}

void RecoilAnimation::Play() {
  _isShotting = true;
  if (!_recoilData) return;
  if (!_isLooping) {
    _enableSmoothing = false;
    // A shot can be noticed up to a frame late, hence the added frame time. With an interval of
    // 0.1 s and frames of 0.02 s the limit is 0.13 s: a gap of 0.12 s starts a burst, one of 0.2 s
    // is a single shot.
    const bool isSingle = GetDelta() > _shotInterval + Time::Delta() + kBurstLeewaySeconds;
    isSingle ? SetupTransition(_rot.smooth, _loc.smooth, false) : PlayBurst();
  }
  _lastTimeShot = Time::UnscaledNow();
}

void RecoilAnimation::PlayBurst() {
  _enableSmoothing = RotCurve(true).IsValid() && LocCurve(true).IsValid();
  if (_enableSmoothing) {
    // The burst starts from the offset that its curves reach after one interval, which is where
    // each cycle ends, so the cycles join without a large jump. With start 0, target 4 and a curve
    // value of 0.25, the new start is 1.
    SetupTransition(_rot.start + RotCurve(true).Evaluate(_shotInterval) * (_rot.target - _rot.start),
                    _loc.start + LocCurve(true).Evaluate(_shotInterval) * (_loc.target - _loc.start), true);
  }
  // SetupTransition has set the end of the curves as the end time. This must come after it, so
  // that the timeline wraps at the fire interval.
  _lastFrameTime = _shotInterval;
  _isLooping = true;
  _pushTarget = _recoilData->pushAmount;
}

void RecoilAnimation::Stop() {
  // The order of the tests matters: the trigger flag is cleared in any case, and after a single
  // shot the function ends here, so its recoil plays on undisturbed.
  if (!std::exchange(_isShotting, false) || !_recoilData || !std::exchange(_isLooping, false)) return;
  // The time on the curves is kept. Only the end moves from the fire interval to the full length,
  // so the last cycle runs out.
  _lastFrameTime = CurvesEnd();
  _isPlaying = true;
}

const VectorCurve& RecoilAnimation::RotCurve(bool isBurst) const {
  return isBurst ? _recoilData->recoilCurves.autoRotCurve : _recoilData->recoilCurves.semiRotCurve;
}
const VectorCurve& RecoilAnimation::LocCurve(bool isBurst) const {
  return isBurst ? _recoilData->recoilCurves.autoLocCurve : _recoilData->recoilCurves.semiLocCurve;
}
float RecoilAnimation::CurvesEnd() const {
  return std::max(RotCurve(_playsBurstCurves).GetLastTime(), LocCurve(_playsBurstCurves).GetLastTime());
}

void RecoilAnimation::SetupTransition(const Vec3& startRot, const Vec3& startLoc, bool isBurst) {
  if (!RotCurve(isBurst).IsValid() || !LocCurve(isBurst).IsValid()) {
    return Log::Info("RecoilAnimation: Rot or Loc curve is nullptr");
  }
  _rot.start = startRot;
  _loc.start = startLoc;
  _rot.isMovingAway = _loc.isMovingAway = {true, true, true};
  _playsBurstCurves = isBurst;
  _lastFrameTime = CurvesEnd();
  PlayFromStart();
}

void RecoilAnimation::CalculateTargetData() {
  const RecoilData& data = *_recoilData;
  Vec3 rot{Draw(data.pitch), Draw(data.yaw), Draw(data.roll)};
  // A positive product means that both rolls lean to the same side. After a roll of 2, a draw of
  // 1.5 becomes -1.5, so the roll alternates.
  if (data.smoothRoll && _rot.target.z * rot.z > 0) rot.z = -rot.z;
  const float back = Draw(data.kickback);
  const Vec3 loc{Draw(data.kickRight), Draw(data.kickUp), back};
  _noiseTarget += {Draw(data.noiseX), Draw(data.noiseY)};
  if (isAiming) _noiseTarget *= data.noiseScalar;
  _rot.target = isAiming ? rot * data.aimRot : rot;
  _loc.target = isAiming ? loc * data.aimLoc : loc;
}

void RecoilAnimation::OnFrame() {
  if (!_recoilData) return;
  const float deltaSeconds = Time::Delta();
  if (_isPlaying) UpdateTimeline(deltaSeconds);
  if (_enableSmoothing) {
    _rot.Smooth(_recoilData->smoothRot, _recoilData->extraRot, deltaSeconds);
    _loc.Smooth(_recoilData->smoothLoc, _recoilData->extraLoc, deltaSeconds);
  } else {
    // Keep `smooth` equal to the shown offset even without smoothing, because the next single shot
    // starts from it.
    _rot.smooth = _rot.raw;
    _loc.smooth = _loc.raw;
  }
  _outRot = _rot.smooth;
  _outLoc = _loc.smooth + Drift(deltaSeconds);
}

void RecoilAnimation::UpdateTimeline(float deltaSeconds) {
  const float step = deltaSeconds * _recoilData->playRate;
  const auto solve = [&](float before) {
    _rot.Solve(RotCurve(_playsBurstCurves), _playBack, before, _isLooping);
    _loc.Solve(LocCurve(_playsBurstCurves), _playBack, before, _isLooping);
  };
  // Time 0 marks the start of a cycle, so each repetition within a burst draws new targets.
  if (Approximately(_playBack, 0)) CalculateTargetData();
  solve(std::max(_playBack - step, 0.0f));

  // The clamp makes the timeline hit its end exactly: with steps of 0.02 and an end at 0.05, the
  // times are 0.02, 0.04, 0.05.
  const float before = std::exchange(_playBack, Clamp(_playBack + step, 0.0f, _lastFrameTime));
  if (!Approximately(_playBack, _lastFrameTime)) return;
  // Evaluate the end of the curves exactly. Otherwise the weapon would keep the offset of the last frame.
  if (!_isLooping) solve(before);
  _playBack = 0;
  _isPlaying = _isLooping;
}

void RecoilAnimation::Channel::Solve(const VectorCurve& curve, float time, float timeBefore, bool isLooping) {
  const Vec3 now = curve.Evaluate(time), before = curve.Evaluate(timeBefore);
  for (size_t i = 0; i < isMovingAway.size(); ++i) {
    const auto axis = kKickAxes[i];
    // The recoil of a shot begins at the weapon's current offset, `start`. When the recoil begins to decrease, set
    // `start` to 0, so that the weapon returns to its rest position.
    if (!isMovingAway[i] || isLooping || std::fabs(before.*axis) <= std::fabs(now.*axis)) continue;
    start.*axis = 0;
    isMovingAway[i] = false;
  }
  // A curve value of 0 gives `start` and 1 gives `target`. Near 1 `start` hardly counts, so
  // resetting it at a peak of about 1 causes no visible jump.
  raw = start + now * (target - start);
}

void RecoilAnimation::Channel::Smooth(const Vec3& speeds, const Vec3& scales, float deltaSeconds) {
  for (const auto axis : kKickAxes) {
    // A scale of 0 counts as 1, and a speed of 0 turns the smoothing of this axis off.
    const float goal = raw.*axis * (Approximately(scales.*axis, 0) ? 1 : scales.*axis);
    smooth.*axis = Approximately(speeds.*axis, 0) ? goal : Follow(smooth.*axis, goal, speeds.*axis, deltaSeconds);
  }
}

Vec3 RecoilAnimation::Drift(float deltaSeconds) {
  const RecoilData& data = *_recoilData;
  for (const auto axis : {&Vec2::x, &Vec2::y}) {
    // The target decays to 0 while the output chases it, so a kick swells and then fades instead
    // of appearing at once.
    _noiseTarget.*axis = Follow(_noiseTarget.*axis, 0, data.noiseDamp.*axis, deltaSeconds);
    _noiseOut.*axis = Follow(_noiseOut.*axis, _noiseTarget.*axis, data.noiseAccel.*axis, deltaSeconds);
  }
  _pushTarget = Follow(_pushTarget, 0, data.pushDamp, deltaSeconds);
  _pushOut = Follow(_pushOut, _pushTarget, data.pushAccel, deltaSeconds);
  return {_noiseOut.x, _noiseOut.y, _pushOut};
}

ENGINE_DESCRIBE(RecoilAnimation) {
  is.Fields<&RecoilAnimation::isAiming>();
}
