#pragma once

#include <utility>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {

// For code that caches a list of the active objects below `top`: notes whether the list must be rebuilt.
class HierarchyWatcher {
 public:
  explicit HierarchyWatcher(const SceneObject& top) : _top(&top) { all.push_back(this); }
  HierarchyWatcher(const HierarchyWatcher&) = delete;
  ~HierarchyWatcher() { std::erase(all, this); }

  // Returns whether the list must be rebuilt, because an object was added, removed, activated, deactivated or
  // reordered, or a component was removed since the last call. True at first.
  bool TakeChange() { return std::exchange(_hasChanged, false); }

  // Call it after the children or components of `changed` have changed in a way that TakeChange reports.
  static void Notify(const SceneObject& changed);

 private:
  static inline std::vector<HierarchyWatcher*> all;

  const SceneObject* _top;
  bool _hasChanged = true;
};

inline void HierarchyWatcher::Notify(const SceneObject& changed) {
  for (const SceneObject* object = &changed; object; object = object->Parent()) {
    for (HierarchyWatcher* const watch : all) watch->_hasChanged |= watch->_top == object;
  }
}

}  // namespace engine
