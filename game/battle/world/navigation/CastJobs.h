#pragma once

#include <span>
#include <vector>

#include "engine/physics/Physics.h"

// Runs a fixed number of casts in one direction each frame, such as one below each corner of a vehicle. The results can
// be read from the next frame on.
class Jobs_FromToDirSphereCast {
 public:
  explicit Jobs_FromToDirSphereCast(int count) : _casts(count), _hits(count) {}

  // Takes the results of the previous casts, and starts new ones. Returns whether there were results. While casts are
  // pending, it only returns false.
  bool Process(std::span<const engine::Vec3> origins, const engine::Vec3& direction, int sphereCastLayerMask,
               float sphereRadius, float sphereLength);
  const engine::RaycastHit& JobSphereCast(int sphereCastIndex) const { return _hits.at(sphereCastIndex); }

 private:
  engine::CastBatch _batch;
  std::vector<engine::CastBatch::Cast> _casts;
  std::vector<engine::RaycastHit> _hits;
};

// Like Jobs_FromToDirSphereCast, but casts rays instead of spheres.
class Jobs_FromToDirRayCast {
 public:
  explicit Jobs_FromToDirRayCast(int count) : _job(count) {}

  bool Process(std::span<const engine::Vec3> origins, const engine::Vec3& direction, int rayCastLayerMask,
               float rayLength) {
    return _job.Process(origins, direction, rayCastLayerMask, 0, rayLength);
  }
  const engine::RaycastHit& JobRayCast(int rayCastIndex) const { return _job.JobSphereCast(rayCastIndex); }

 private:
  Jobs_FromToDirSphereCast _job;
};
