#include "game/core/utils/UtilsRender.h"

#include <cmath>
#include <utility>

#include "engine/render/Camera.h"
#include "engine/render/LodGroup.h"
#include "engine/render/Visual.h"
#include "game/core/utils/Utils.h"

using engine::SceneObject;

namespace Utils {

std::vector<engine::Visual*> FindRenderers(SceneObject& current, std::string_view partialName) {
  auto found = current.GetComponentsInChildren<engine::Visual>(true);
  std::erase_if(found, [partialName](const engine::Visual* visual) {
    return visual->Owner().Name().find(partialName) == std::string::npos;
  });
  return found;
}

std::map<int, std::vector<engine::Visual*>> GetLODsMapping(SceneObject& root) {
  std::map<int, std::vector<engine::Visual*>> mapping;
  for (engine::Visual* visual : root.GetComponentsInChildren<engine::Visual>()) {
    if (const int index = ParseNameIntoLODIndex(visual->Owner().Name()); index >= 0) mapping[index].push_back(visual);
  }
  return mapping;
}

engine::LodGroup* CreateLODGroup(SceneObject& root, std::span<const float> screenRelativeMapping) {
  const auto mapping = GetLODsMapping(root);
  if (mapping.empty()) return nullptr;
  auto& group = root.AddComponent<engine::LodGroup>();
  for (const auto& [index, visuals] : mapping) {
    const size_t level = group.levels.size();
    const float height = level < screenRelativeMapping.size() ? screenRelativeMapping[level] : 0;
    group.levels.push_back({height, {visuals.begin(), visuals.end()}});
  }
  return &group;
}

std::unique_ptr<engine::Texture> ScreenshotByCamera(int width, int height, engine::Camera& camera,
                                                    uint32_t cullingMask) {
  const uint32_t usual = std::exchange(camera.cullingMask, cullingMask);
  auto picture = camera.RenderToTexture(width, height);
  camera.cullingMask = usual;
  return picture;
}

engine::Vec2 ScreenSizeInWorld(const engine::Camera& c, float z) {
  const float height = 2 * z * std::tan(c.fieldOfView * engine::kDegToRad / 2);
  return {height * c.Aspect(), height};
}

}  // namespace Utils
