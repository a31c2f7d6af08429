/*
 * Decides before each frame which visuals the levels of detail hide. ChooseAll undoes its previous
 * choice, asks CurrentLevel of each enabled group, and marks the visuals of the other levels. The
 * choice rests on the size of the finest level as seen by the main camera.
 */
#include "engine/render/LodGroup.h"

#include <algorithm>
#include <optional>

#include "engine/render/Camera.h"

namespace engine {

namespace {

std::vector<LodGroup*> activeLodGroups;
// What the last ChooseAll hid. It is needed to show the visuals again even if their group has
// since been disabled or changed.
std::vector<Ref<Visual>> hiddenVisuals;

// The combined height of the visuals, as a fraction of the image height.
float HeightOn(const Camera& camera, const std::vector<Ref<Visual>>& visuals) {
  std::optional<Bounds> all;
  for (const Ref<Visual>& visual : visuals) {
    if (!visual) continue;
    const Bounds bounds = visual->WorldBounds();
    all ? all->Encapsulate(bounds) : static_cast<void>(all = bounds);
  }
  if (!all) return 0;
  const Vec3& extents = all->extents;
  const float distance = Distance(all->center, camera.Owner().Position());
  const float halfViewHeight = distance * std::tan(camera.fieldOfView * kDegToRad / 2);
  // Half the object against half the view, with the largest extent taken as its height. With 60
  // degrees at 10 m, half the view is 5.8 m, so an extent of 1 m gives 0.17.
  return std::max({extents.x, extents.y, extents.z}) / std::max(halfViewHeight, 1e-5f);
}

}  // namespace

int LodGroup::CurrentLevel(float fineness) const {
  const int count = static_cast<int>(levels.size());
  const Camera* const camera = Camera::Main();
  // A forced level past the end becomes `count`, which shows nothing. It needs no camera.
  if (forcedLevel >= 0) return std::min(forcedLevel, count);
  if (!camera || count == 0) return 0;
  // Measures the finest level whichever is shown, so that switching levels cannot change the
  // result.
  const float height = HeightOn(*camera, levels[0].visuals);
  // The last level ignores `fineness`. With heights of 0.5 and 0.1, a `fineness` of 0.5 turns 0.6
  // into 0.3, which selects level 1; that level still ends at 0.1.
  const auto level = std::ranges::find_if(
      levels, [&](const Level& l) { return height * (&l == &levels.back() ? 1 : fineness) >= l.height; });
  return static_cast<int>(level - levels.begin());
}

void LodGroup::ChooseAll(float fineness) {
  for (const Ref<Visual>& visual : hiddenVisuals) {
    if (visual) visual->_isHiddenByLod = false;
  }
  hiddenVisuals.clear();
  // If groups share a visual, the last group decides.
  for (const LodGroup* group : activeLodGroups) {
    const int current = group->CurrentLevel(fineness);
    for (int i = 0; i < static_cast<int>(group->levels.size()); ++i) {
      if (i == current) continue;
      for (const Ref<Visual>& visual : group->levels[i].visuals) {
        if (!visual) continue;
        visual->_isHiddenByLod = true;
        hiddenVisuals.push_back(visual);
      }
    }
    // Too far away: all levels stay hidden, and there is no current one to index.
    if (current == static_cast<int>(group->levels.size())) continue;
    // First hide the visuals of the other levels, then show those of the current one. A visual may belong to several
    // levels.
    for (const Ref<Visual>& visual : group->levels[current].visuals) {
      if (visual) visual->_isHiddenByLod = false;
    }
  }
}

void LodGroup::OnEnable() {
  activeLodGroups.push_back(this);
}
void LodGroup::OnDisable() {
  std::erase(activeLodGroups, this);
}

ENGINE_DESCRIBE(LodGroup::Level) {
  is.Fields<&LodGroup::Level::height, &LodGroup::Level::visuals>();
}

ENGINE_DESCRIBE(LodGroup) {
  is.Base<Component>();
  is.Fields<&LodGroup::levels, &LodGroup::forcedLevel>();
}

}  // namespace engine
