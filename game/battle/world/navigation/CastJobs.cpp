/*
 * Runs sphere casts in batches without waiting for them: a call to Process collects the finished
 * batch and starts the next. The hits therefore belong to the origins of an earlier call, not to
 * those just passed in.
 */
#include "game/battle/world/navigation/CastJobs.h"

#include <algorithm>

#include "engine/base/Log.h"

using namespace engine;

bool Jobs_FromToDirSphereCast::Process(std::span<const Vec3> origins, const Vec3& direction, int sphereCastLayerMask,
                                       float sphereRadius, float sphereLength) {
  const auto answer = _batch.TakeAnswer();
  if (_batch.IsWaiting()) return false;
  if (answer) std::ranges::copy(*answer, _hits.begin());
  // With a wrong number of origins no new batch starts, but hits that were just taken are still
  // kept and reported.
  if (origins.size() == _casts.size()) {
    std::ranges::transform(origins, _casts.begin(), [&](const Vec3& origin) {
      return CastBatch::Cast{{origin, direction}, sphereLength, sphereCastLayerMask, sphereRadius};
    });
    _batch.Ask(_casts);
  } else {
    Log::Error("[Jobs_FromToDirSphereCast.DoJobs] origins.Length != Count! origins.Length={0}, Count={1}",
               origins.size(), _casts.size());
  }
  return answer.has_value();
}
