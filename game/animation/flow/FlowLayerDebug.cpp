/*
 * Turns a place into three OnLine events, one for each local axis, and keeps nothing itself.
 */
#include "game/animation/flow/FlowLayerDebug.h"

using namespace engine;

namespace {

constexpr std::pair<Vec3, Color> kDrawnAxes[] = {
    {Vec3::Forward(), {0, 0, 1}}, {Vec3::Up(), {0, 1, 0}}, {Vec3::Right(), {1, 0, 0}}};

}  // namespace

void FlowLayerDebug::DrawPoint(const Placement& place, const Color& color, float size) {
  for (const auto& [axis, ownColor] : kDrawnAxes) {
    // The rotation is normalized so that its magnitude cannot affect the line's length, which
    // `size` alone should set.
    OnLine(place.position - place.rotation.Normalized() * axis * size, place.position, color);
  }
}

void FlowLayerDebug::DrawAxis(const Placement& place, float size) {
  for (const auto& [axis, color] : kDrawnAxes)
    OnLine(place.position, place.position + place.rotation * axis * size, color);
}
