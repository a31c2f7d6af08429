#pragma once

#include <optional>

#include "engine/scene/SceneObject.h"
#include "game/battle/world/motion/ReportBuffer.h"

namespace battle {
struct BattleUnitMoveEvent;
struct TrajectoryPoint;
}  // namespace battle

// The pose of a battle unit at a certain battle time. Parts that have not changed may be missing.
struct NetworkTransformData {
  static NetworkTransformData Of(const battle::BattleUnitMoveEvent& move);
  static NetworkTransformData Of(const battle::TrajectoryPoint& point);

  std::optional<engine::Vec3> Position, Rotation;  // the rotation is in degrees
  int Timestamp = 0;
  static void Describe(engine::ClassBuilder<NetworkTransformData>& is);
};

// A battle unit that an interpolator moves. Implementations must derive from engine::Object.
class IInterpolatedUnit {
 public:
  virtual ~IInterpolatedUnit() = default;
  // Moves the unit to the interpolated pose. The rotation is in degrees.
  virtual void ProcessInterpolationResults(const engine::Vec3& position, const engine::Vec3& rotation) = 0;
};

// Base class of components on the view of a battle unit that another client or the server moves. It interpolates
// between updates, and never extrapolates beyond the newest one.
class INetworkInterpolator : public engine::Component {
 public:
  void Init(IInterpolatedUnit& affectedUnit) { _affectedUnit = &affectedUnit; }
  // Logs an error if Init was not called.
  void StartReceiving(const engine::Vec3& startPos, const engine::Vec3& startRot);
  void ReceiveTransform(const NetworkTransformData& nTrData);  // ignored while it is stopped
  // Call it once a frame. Without a newer update, the unit moves to the newest one: smoothly, or immediately if
  // `useForceIfNeed` is true.
  void UpdateInterpolator(bool useForceIfNeed);
  virtual void StopReceiving();
  void Clean();  // removes all updates, and the reference to the unit

  static void Describe(engine::ClassBuilder<INetworkInterpolator>& is);

 protected:
  INetworkInterpolator(int capacity, const char* logName) : _buffer(capacity), _logName(logName) {}

  virtual void ShowPosition(const engine::Vec3& blended) { _lastPosition = blended; }
  virtual void ShowRotation(const engine::Vec3& older, const engine::Vec3& newer, float fraction);
  virtual engine::Vec3 BlendAngles(const engine::Vec3& from, const engine::Vec3& to, float fraction) const;

  static constexpr float kEasing = 0.2f;  // fraction of the remaining distance per 1/60 second
  engine::Vec3 _lastPosition, _lastRotation;
  bool _isRunning = false;

 private:
  void Interpolate(int time);
  void EaseToNewest(float share);

  int _interpolationBackTime = 400;  // milliseconds
  ReportBuffer<NetworkTransformData> _buffer;
  engine::Ref<IInterpolatedUnit> _affectedUnit;
  const char* _logName;
};

// Adds smoothing to the interpolated pose, for units that players steer. It keeps its updates when it is stopped.
class NetworkInterpolatorDoubleLerp : public INetworkInterpolator {
 public:
  NetworkInterpolatorDoubleLerp() : INetworkInterpolator(20, "NetworkInterpolator") {}
  void StopReceiving() override { _isRunning = false; }
  static void Describe(engine::ClassBuilder<NetworkInterpolatorDoubleLerp>& is);

 private:
  void ShowPosition(const engine::Vec3& blended) override;
  void ShowRotation(const engine::Vec3& older, const engine::Vec3& newer, float fraction) override;

  float _lerpSmooth = kEasing;
};

// Shows the interpolated pose directly. Its buffer is large enough for a whole flight path.
class NetworkInterpolatorSimple : public INetworkInterpolator {
 public:
  NetworkInterpolatorSimple() : INetworkInterpolator(50, "NetworkInterpolatorMoveTowards") {}
  static void Describe(engine::ClassBuilder<NetworkInterpolatorSimple>& is);
};

// Like NetworkInterpolatorSimple, for objects that fly straight up or down, where Euler angles cannot be interpolated
// separately.
class NetworkInterpolatorQuaternion : public NetworkInterpolatorSimple {
 public:
  static void Describe(engine::ClassBuilder<NetworkInterpolatorQuaternion>& is);

 private:
  engine::Vec3 BlendAngles(const engine::Vec3& from, const engine::Vec3& to, float fraction) const override;
};
