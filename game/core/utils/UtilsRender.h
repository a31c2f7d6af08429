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

// What is drawn, and what a camera sees.
namespace Utils {

// What is drawn from here down on objects with such names, sleeping ones included.
std::vector<engine::Visual*> FindRenderers(engine::SceneObject& current, std::string_view partialName);
// What is drawn from here down, by the levels of detail in the names. Names without one are left out.
std::map<int, std::vector<engine::Visual*>> GetLODsMapping(engine::SceneObject& root);
// Shows only one of these levels at a time, each down to its part of the picture's height. Null without any.
engine::LodGroup* CreateLODGroup(engine::SceneObject& root, std::span<const float> screenRelativeMapping);

// What the camera sees of these layers. Null without a graphics driver.
std::unique_ptr<engine::Texture> ScreenshotByCamera(int width, int height, engine::Camera& camera,
                                                    uint32_t cullingMask);
// The width and height that a camera sees at this distance.
engine::Vec2 ScreenSizeInWorld(const engine::Camera& c, float z);

}  // namespace Utils
