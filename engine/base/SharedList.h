#pragma once

#include <cstring>
#include <memory>
#include <mutex>
#include <type_traits>
#include <unordered_map>
#include <vector>

namespace engine {

// A list whose copies share its memory until one of them changes.
template <class T>
class SharedList {
 public:
  SharedList() = default;
  explicit SharedList(std::vector<T> list) : _list(std::make_shared<std::vector<T>>(std::move(list))) {}

  const std::vector<T>& operator*() const { return _list ? *_list : Empty(); }
  const std::vector<T>* operator->() const { return &**this; }
  // Returns the list so that it can be changed. Copies of this object keep the old content.
  std::vector<T>& Own() {
    if (!_list || _isKept || _list.use_count() > 1) _list = std::make_shared<std::vector<T>>(**this);
    _isKept = false;
    return *_list;
  }

  // Saves memory: if this was called before for a list with equal elements, uses the memory of that list and frees its
  // own. Thread-safe.
  void ShareEqualData() {
    static_assert(std::is_trivially_copyable_v<T>);
    static auto& all =
        *new std::unordered_multimap<size_t, std::weak_ptr<std::vector<T>>>;  // lists that can be shared, by length
    static std::mutex mutex;
    if (!_list) return;
    _isKept = true;
    _list->shrink_to_fit();
    const std::lock_guard lock(mutex);
    for (auto [known, end] = all.equal_range(_list->size()); known != end;) {
      const auto other = known->second.lock();
      if (other && std::memcmp(other->data(), _list->data(), _list->size() * sizeof(T)) == 0) {
        _list = other;
        return;
      }
      known = other ? std::next(known) : all.erase(known);
    }
    all.emplace(_list->size(), _list);
  }

 private:
  static const std::vector<T>& Empty() {
    static const std::vector<T> empty;
    return empty;
  }

  std::shared_ptr<std::vector<T>> _list;
  // Whether ShareEqualData was called. Other lists may then start to use the data at any time, so Own makes a copy
  // before changes.
  bool _isKept = false;
};

}  // namespace engine
