#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

// A fixed number of inactive copies of one template. They are handed out in turn, even if they are still in use.
template <class T>
class EffectRing {
 public:
  void CreatePool(const T& source, int count) {
    ClearPool();
    _source = &source;
    for (int i = 0; i < count; ++i) _itemsPool.emplace_back(&MakeItem());
  }

  // Null if the ring is empty. If an item was destroyed together with its parent, it is replaced.
  T* GetItemFromPool() {
    if (_itemsPool.empty()) return nullptr;
    _itemsIndex = (_itemsIndex + 1) % _itemsPool.size();
    engine::Ref<T>& item = _itemsPool[_itemsIndex];
    if (!item && _source) item = &MakeItem();
    return item.Get();
  }

  void ClearPool() {
    for (const engine::Ref<T>& item : std::exchange(_itemsPool, {})) {
      if (item) engine::SceneObject::Destroy(&item->Owner());
    }
  }

 private:
  T& MakeItem() const {
    T& item = engine::SceneObject::Clone(*_source);
    item.Owner().SetActive(false);
    item.Owner().SetName(_source->Owner().Name());
    return item;
  }

  engine::Ref<const T> _source;
  std::vector<engine::Ref<T>> _itemsPool;
  size_t _itemsIndex = 0;  // index of the last item that was handed out
};
