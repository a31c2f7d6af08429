#include "engine/scene/SceneInternals.h"

namespace engine {

// --- the lists of the frame loop

void CallbackList::Add(Component& component) {
  component._slots[_slot] = static_cast<int>(_components.size());
  _components.push_back(&component);
}

void CallbackList::Remove(Component& component) {
  const int place = std::exchange(component._slots[_slot], -1);
  if (place < 0) return;
  _components[place] = nullptr;
  _hasGaps = true;
}

void CallbackList::CloseGaps() {
  if (!std::exchange(_hasGaps, false)) return;
  std::erase(_components, nullptr);
  for (size_t i = 0; i < _components.size(); ++i) _components[i]->_slots[_slot] = static_cast<int>(i);
}

// --- the world

SceneInternals& SceneInternals::Get() {
  // Never destroyed, because static variables may refer to objects until the end.
  static SceneInternals& world = *new SceneInternals;
  return world;
}

SceneInternals::SceneInternals() {
  const auto make = [](const char* name, bool isActive) {
    std::unique_ptr<SceneObject> part(new SceneObject(name));
    part->SetActive(isActive);
    return part;
  };
  _scene = make("Scene", true);
  _kept = make("Kept", true);
  _templates = make("Templates", false);
  _removed = make("Removed", false);
}

void SceneInternals::Clear(SceneObject& part) {
  part.SetActive(false);
  // Removes all objects together, because removing thousands one by one would move the rest of the list each time.
  while (part.ChildCount() > 0) {
    for (int i = 0; i < part.ChildCount(); ++i) {
      if (!part.Child(i)._isDestroyed) part.Child(i).Finish();
    }
    part.HandOverDestroyedChildren();
  }
}

void SceneInternals::FreeRemoved() {
  // Repeats until nothing is left, because destructors may destroy further objects.
  while (!removedComponents.empty() || !_removed->_children.empty()) {
    std::exchange(removedComponents, {}).clear();
    std::exchange(_removed->_children, {}).clear();
  }
}

void SceneInternals::DestroyLater(SceneObject* object, Component* component, float delaySeconds) {
  _pendingDestructions.push_back({object, component, GameSecondsIn(delaySeconds)});
}

void SceneInternals::DestroyDue() {
  std::vector<SceneObject*> parents;  // plain pointers, because objects are only freed at the end of the frame
  for (size_t i = 0; i < _pendingDestructions.size(); ++i) {
    if (_pendingDestructions[i].gameSeconds > gameSeconds) continue;
    const PendingDestruction due = std::exchange(_pendingDestructions[i], {});
    SceneObject::DestroyNow(due.component.Get());
    SceneObject* const object = due.object.Get();
    if (!object) continue;
    object->Finish();
    if (parents.empty() || parents.back() != object->_parent) parents.push_back(object->_parent);
  }
  for (SceneObject* parent : parents) parent->HandOverDestroyedChildren();
  std::erase_if(_pendingDestructions,
                [](const PendingDestruction& doomed) { return !doomed.object && !doomed.component; });
}

void SceneInternals::RunStarts() {
  // Repeats the run until nothing is left, because OnStart may activate further components.
  while (starts.Run("OnStart", [this](Component& component) {
    starts.Remove(component);
    component._isStarted = true;
    component.OnStart();
  })) {
  }
}

}  // namespace engine
