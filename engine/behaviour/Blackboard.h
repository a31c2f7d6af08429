#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/base/Object.h"

namespace engine {

// Objects and numbers that the tasks of a graph share, by name. Tasks look them up once and keep the result.
class Blackboard : public Object {
 public:
  void SetObject(std::string name, Object* object) { _objects[std::move(name)] = object; }
  // Returns null if there is none, or if it has another class.
  template <class T>
  T* FindObject(std::string_view name) const {
    const auto found = _objects.find(name);
    return found != _objects.end() ? dynamic_cast<T*>(found->second.Get()) : nullptr;
  }

  // Sets a number. Its address does not change while the blackboard exists.
  void SetNumber(std::string name, double value) { _numbers[std::move(name)] = value; }
  const double* FindNumber(std::string_view name) const {
    const auto found = _numbers.find(name);
    return found != _numbers.end() ? &found->second : nullptr;
  }

 private:
  std::map<std::string, Ref<Object>, std::less<>> _objects;
  std::map<std::string, double, std::less<>> _numbers;
};

}  // namespace engine
