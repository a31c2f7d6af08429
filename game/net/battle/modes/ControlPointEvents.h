/*
 * Declares the records for the capture and release of control points, as layers of shared fields.
 * The family base says which point is meant, PointStateEvent adds its state and owner, and
 * PointProgressEvent adds how far the change has come. Concrete events choose the layer that fits
 * and pass their type up through the inherited constructors.
 */
#pragma once

#include "game/core/types/BattleTeam.h"
#include "game/core/types/ControlPointState.h"
#include "game/net/battle/modes/BaseGameModeUniqueEvent.h"

// Events about the state and owner of control points.
namespace battle {

ENGINE_ENUM(ControlPointsUniqueEventType, uint8_t, None, PointCapturing, PointCaptured, PointReleasing, PointReleased,
            PointProgressChanged, PointResseted);

struct ControlPointBaseUniqueEvent : BaseGameModeUniqueEvent {
  explicit ControlPointBaseUniqueEvent(ControlPointsUniqueEventType type)
      : BaseGameModeUniqueEvent(UniqueEventParseRuleType::ControlPoints), UniqueEventType(type) {}
  static std::unique_ptr<ControlPointBaseUniqueEvent> DeserializeUniqueEvent(const engine::Dictionary& parameters);

  ControlPointsUniqueEventType UniqueEventType;  // identifies the derived class
  // Stands in the family base, so every control-point event names its point. Fields of derived
  // records therefore start at key 3, not 2.
  uint8_t PointIndex = 0;
  static void Describe(engine::ClassBuilder<ControlPointBaseUniqueEvent>& is);
};

// The inherited constructor takes an event type, so there is no default constructor; a derived
// class has to say which event it is.
struct PointStateEvent : ControlPointBaseUniqueEvent {
  using ControlPointBaseUniqueEvent::ControlPointBaseUniqueEvent;
  ControlPointState PointState = ControlPointState::None;
  BattleTeam PointOwnerTeam = BattleTeam::None;
  static void Describe(engine::ClassBuilder<PointStateEvent>& is);
};

struct PointProgressEvent : PointStateEvent {
  using PointStateEvent::PointStateEvent;
  uint8_t Progress = 0;  // 0 to 100
  static void Describe(engine::ClassBuilder<PointProgressEvent>& is);
};

struct PointCapturingEvent : PointProgressEvent {
  PointCapturingEvent() : PointProgressEvent(ControlPointsUniqueEventType::PointCapturing) {}
  static void Describe(engine::ClassBuilder<PointCapturingEvent>& is);
};

// Extends PointStateEvent directly, so a finished capture has an owner but no Progress to read.
struct PointCapturedEvent : PointStateEvent {
  PointCapturedEvent() : PointStateEvent(ControlPointsUniqueEventType::PointCaptured) {}
  static void Describe(engine::ClassBuilder<PointCapturedEvent>& is);
};

struct PointReleasingEvent : PointProgressEvent {
  PointReleasingEvent() : PointProgressEvent(ControlPointsUniqueEventType::PointReleasing) {}
  static void Describe(engine::ClassBuilder<PointReleasingEvent>& is);
};

struct PointReleasedEvent : PointStateEvent {
  PointReleasedEvent() : PointStateEvent(ControlPointsUniqueEventType::PointReleased) {}
  static void Describe(engine::ClassBuilder<PointReleasedEvent>& is);
};

struct PointProgressChangedEvent : PointProgressEvent {
  PointProgressChangedEvent() : PointProgressEvent(ControlPointsUniqueEventType::PointProgressChanged) {}
  static void Describe(engine::ClassBuilder<PointProgressChangedEvent>& is);
};

// Carries only the point's index. A receiver gets no state, owner or progress from it.
struct PointRessetedEvent : ControlPointBaseUniqueEvent {
  PointRessetedEvent() : ControlPointBaseUniqueEvent(ControlPointsUniqueEventType::PointResseted) {}
  static void Describe(engine::ClassBuilder<PointRessetedEvent>& is);
};

}  // namespace battle
