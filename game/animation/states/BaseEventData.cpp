/*
 * Describes the fields of a clip event's data to the engine.
 */
#include "game/animation/states/BaseEventData.h"

ENGINE_DESCRIBE(BaseEventData) {
  is.Fields<&BaseEventData::AnimationType, &BaseEventData::AnimationBindType, &BaseEventData::EventIdentName>();
}
