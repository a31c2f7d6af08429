/*
 * Ties the control-point events to their message keys. The descriptions build on each other
 * through Base: the family base adds the point under key 2, PointStateEvent adds keys 3 and 4, and
 * PointProgressEvent adds key 5. The concrete events add no keys and differ only in which level
 * they extend.
 */
#include "game/net/battle/modes/ControlPointEvents.h"

#include "game/net/battle/modes/Variants.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(ControlPointBaseUniqueEvent) {
  is.Base<BaseGameModeUniqueEvent>();
  is.Key<&ControlPointBaseUniqueEvent::UniqueEventType>(kUniqueEventTypeKey);
  is.Key<&ControlPointBaseUniqueEvent::PointIndex>(2);
}

std::unique_ptr<ControlPointBaseUniqueEvent> ControlPointBaseUniqueEvent::DeserializeUniqueEvent(
    const Dictionary& parameters) {
  // PointStateEvent and PointProgressEvent are left out because they are only shared layers with
  // no event type of their own.
  return ReadUniqueEvent<ControlPointBaseUniqueEvent, PointCapturingEvent, PointCapturedEvent, PointReleasingEvent,
                         PointReleasedEvent, PointProgressChangedEvent, PointRessetedEvent>(
      parameters, "ControlPointBaseUniqueEvent.DeserializeUniqueEvent", "ControlPointsGameModeUniqueEventType");
}

ENGINE_DESCRIBE(PointStateEvent) {
  is.Base<ControlPointBaseUniqueEvent>();
  // Optional, whereas the owner team below is described as required.
  is.OptionalKey<&PointStateEvent::PointState>(3);
  is.Key<&PointStateEvent::PointOwnerTeam>(4);
}

ENGINE_DESCRIBE(PointProgressEvent) {
  is.Base<PointStateEvent>();
  is.Key<&PointProgressEvent::Progress>(5);
}

ENGINE_DESCRIBE(PointCapturingEvent) {
  is.Base<PointProgressEvent>();
}

ENGINE_DESCRIBE(PointCapturedEvent) {
  is.Base<PointStateEvent>();
}

ENGINE_DESCRIBE(PointReleasingEvent) {
  is.Base<PointProgressEvent>();
}

ENGINE_DESCRIBE(PointReleasedEvent) {
  is.Base<PointStateEvent>();
}

ENGINE_DESCRIBE(PointProgressChangedEvent) {
  is.Base<PointProgressEvent>();
}

ENGINE_DESCRIBE(PointRessetedEvent) {
  is.Base<ControlPointBaseUniqueEvent>();
}

}  // namespace battle
