#pragma once

#include <array>

#include "engine/scene/SceneObject.h"
#include "game/animation/flow/data/RecoilData.h"

// Calculates the recoil of shots: an offset for a weapon, a body or a camera. A single shot plays its curves once. A
// shot within the weapon's fire interval starts a burst, which repeats the recoil at this interval until `Stop`.
class RecoilAnimation : public engine::Component {
 public:
  void Init(RecoilData* data, float shotIntervalSeconds);
  RecoilData* Data() const { return _recoilData.Get(); }

  void Play();  // call it for each shot
  void Stop();  // call it when the trigger is released; the last recoil plays to its end
  bool isAiming = false;

  const engine::Vec3& OutRot() const { return _outRot; }  // degrees
  const engine::Vec3& OutLoc() const { return _outLoc; }

  void PlayFromStart();
  float GetDelta() const;  // seconds of real time since the last shot

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<RecoilAnimation>& is);

 private:
  // The rotation or the translation of the recoil.
  struct Channel {
    engine::Vec3 start, target, raw, smooth;
    std::array<bool, 3> isMovingAway{};  // for each axis: true until the recoil begins to decrease

    void Solve(const VectorCurve& curve, float time, float timeBefore, bool isLooping);
    void Smooth(const engine::Vec3& speeds, const engine::Vec3& scales, float deltaSeconds);
  };

  void PlayBurst();
  void SetupTransition(const engine::Vec3& startRot, const engine::Vec3& startLoc, bool isBurst);
  const VectorCurve& RotCurve(bool isBurst) const;
  const VectorCurve& LocCurve(bool isBurst) const;
  float CurvesEnd() const;
  void CalculateTargetData();
  void UpdateTimeline(float deltaSeconds);
  engine::Vec3 Drift(float deltaSeconds);

  engine::Ref<RecoilData> _recoilData;
  float _shotInterval = 0;
  Channel _rot, _loc;
  engine::Vec3 _outRot, _outLoc;
  engine::Vec2 _noiseTarget, _noiseOut;
  float _pushTarget = 0, _pushOut = 0;

  float _playBack = 0, _lastFrameTime = 0;  // the current time on the curves, and the time at which they end
  float _lastTimeShot = -1e9f;
  bool _isPlaying = false, _isLooping = false, _enableSmoothing = false, _isShotting = false;
  bool _playsBurstCurves = false;
};
