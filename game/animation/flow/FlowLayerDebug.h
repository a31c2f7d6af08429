#pragma once

#include "engine/animation/Pose.h"
#include "engine/base/Event.h"

// Draws positions that a layer calculates as lines in the world, for one frame.
namespace FlowLayerDebug {

// Passes the start, the end and the colour of a line. Tools that can draw subscribe to this event; the game does not.
inline engine::Event<const engine::Vec3&, const engine::Vec3&, const engine::Color&> OnLine;

// Draws three lines of one colour that end at `place`, along its forward, up and right axes.
void DrawPoint(const engine::Placement& place, const engine::Color& color, float size);
// Draws three lines that start at `place`: the forward axis in blue, up in green and right in red.
void DrawAxis(const engine::Placement& place, float size);

}  // namespace FlowLayerDebug
