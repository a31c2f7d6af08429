#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {
class Camera;
class LodGroup;
class SceneObject;
class Texture;
class Visual;
}  // namespace engine

// Helpers for visuals and cameras.
namespace Utils {

// Returns the visuals of the object and its descendants whose names match, including inactive ones.
std::vector<engine::Visual*> FindRenderers(engine::SceneObject& current, std::string_view partialName);
// Returns all visuals of the object and its descendants, grouped by the level of detail in their names. Names without a
// level are left out.
std::map<int, std::vector<engine::Visual*>> GetLODsMapping(engine::SceneObject& root);
// Adds a LodGroup to `root`, with the levels that GetLODsMapping finds. `screenRelativeMapping` has the minimum height
// of each level on the screen, as a fraction of the screen's height. Returns null if there are no levels.
engine::LodGroup* CreateLODGroup(engine::SceneObject& root, std::span<const float> screenRelativeMapping);

// Renders these layers with the camera. Returns null without a graphics driver.
std::unique_ptr<engine::Texture> ScreenshotByCamera(int width, int height, engine::Camera& camera,
                                                    uint32_t cullingMask);
// Returns the width and height of the camera's view at the distance `z`.
engine::Vec2 ScreenSizeInWorld(const engine::Camera& c, float z);

}  // namespace Utils
