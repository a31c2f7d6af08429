/*
 * Builds a waypoint from a table with numeric keys, and writes one as text.
 */
#include "game/toolbox/maps/BaseMapWaypoint.h"

#include "engine/base/Format.h"
#include "game/core/utils/UtilsText.h"

using namespace engine;

std::optional<BaseMapWaypoint> BaseMapWaypoint::TryToParse(const Dictionary& table) {
  constexpr uint8_t kPositionKey = 0, kLeftTangentKey = 1, kRightTangentKey = 2;
  // The three keys are checked before the first read, so a table with a position and just one
  // tangent gives no waypoint rather than a half-filled one.
  if (!table.Has(kPositionKey) || !table.Has(kLeftTangentKey) || !table.Has(kRightTangentKey)) return std::nullopt;
  return BaseMapWaypoint{table.Get<Vec3>(kPositionKey), table.Get<Vec3>(kLeftTangentKey),
                         table.Get<Vec3>(kRightTangentKey)};
}

std::string BaseMapWaypoint::ToString() const {
  using Utils::Vector3ToStringPrecisely;
  return Format("[BaseMapWaypoint] Position={0}, LeftTangent={1}, RightTangent={2}", Vector3ToStringPrecisely(Position),
                Vector3ToStringPrecisely(LeftTangent), Vector3ToStringPrecisely(RightTangent));
}
