#pragma once

#include <utility>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {

// For whoever keeps a list of what is active at and below an object: knows whether the list still holds.
class HierarchyWatcher {
 public:
  explicit HierarchyWatcher(const SceneObject& top) : _top(&top) { all.push_back(this); }
  HierarchyWatcher(const HierarchyWatcher&) = delete;
  ~HierarchyWatcher() { std::erase(all, this); }

  // Whether an object has come, gone, woken, fallen asleep or changed its place among its siblings, or a component has
  // gone, since this was last asked. True at first.
  bool TakeChange() { return std::exchange(_hasChanged, false); }

  // Something of that kind has happened to this object's children or components.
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
