#pragma once

#include "engine/animation/Pose.h"
#include "engine/base/Event.h"

// Shows places that a layer works out, as lines in the world which last for a frame.
namespace FlowLayerDebug {

// From, to. Whoever can draw listens; in the game nobody does.
inline engine::Event<const engine::Vec3&, const engine::Vec3&, const engine::Color&> OnLine;

// Three lines of one colour that end in the place, along its forward, up and right.
void DrawPoint(const engine::Placement& place, const engine::Color& color, float size);
// Three that begin there: blue, green and red.
void DrawAxis(const engine::Placement& place, float size);

}  // namespace FlowLayerDebug
