#pragma once

#include <optional>

#include "engine/scene/SceneObject.h"
#include "game/battle/world/motion/ReportBuffer.h"

namespace battle {
struct BattleUnitMoveEvent;
struct TrajectoryPoint;
}  // namespace battle

// Where a battle unit was at some time of the battle's clock.
struct NetworkTransformData {
  static NetworkTransformData Of(const battle::BattleUnitMoveEvent& move);
  static NetworkTransformData Of(const battle::TrajectoryPoint& point);

  std::optional<engine::Vec3> Position, Rotation;  // degrees
  int Timestamp = 0;
  static void Describe(engine::ClassBuilder<NetworkTransformData>& is);
};

// Whoever stands behind it is an engine::Object.
class IInterpolatedUnit {
 public:
  virtual ~IInterpolatedUnit() = default;
  virtual void ProcessInterpolationResults(const engine::Vec3& position, const engine::Vec3& rotation) = 0;  // degrees
};

// On the view of a battle unit that another client or the server moves. It never goes beyond the newest report. The
// kinds differ in how they blend.
class INetworkInterpolator : public engine::Component {
 public:
  void Init(IInterpolatedUnit& affectedUnit) { _affectedUnit = &affectedUnit; }
  void StartReceiving(const engine::Vec3& startPos, const engine::Vec3& startRot);  // an error without a unit
  void ReceiveTransform(const NetworkTransformData& nTrData);                       // dropped while it is stopped
  // Once a frame. Past the newest report it eases towards it, or with `useForceIfNeed` is there at once.
  void UpdateInterpolator(bool useForceIfNeed);
  virtual void StopReceiving();
  void Clean();  // forgets reports and unit

  static void Describe(engine::ClassBuilder<INetworkInterpolator>& is);

 protected:
  INetworkInterpolator(int capacity, const char* logName) : _buffer(capacity), _logName(logName) {}

  virtual void ShowPosition(const engine::Vec3& blended) { _lastPosition = blended; }
  virtual void ShowRotation(const engine::Vec3& older, const engine::Vec3& newer, float fraction);
  virtual engine::Vec3 BlendAngles(const engine::Vec3& from, const engine::Vec3& to, float fraction) const;

  static constexpr float kEasing = 0.2f;  // of the remaining way, in a sixtieth of a second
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

// Follows the blend of the reports softly: for what is steered by hand. It keeps its reports when it is stopped.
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

// Shows the blend as it is, and holds a whole flight path.
class NetworkInterpolatorSimple : public INetworkInterpolator {
 public:
  NetworkInterpolatorSimple() : INetworkInterpolator(50, "NetworkInterpolatorMoveTowards") {}
  static void Describe(engine::ClassBuilder<NetworkInterpolatorSimple>& is);
};

// The same for what flies straight up or down, where angles cannot be blended one by one.
class NetworkInterpolatorQuaternion : public NetworkInterpolatorSimple {
 public:
  static void Describe(engine::ClassBuilder<NetworkInterpolatorQuaternion>& is);

 private:
  engine::Vec3 BlendAngles(const engine::Vec3& from, const engine::Vec3& to, float fraction) const override;
};
