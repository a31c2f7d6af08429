#pragma once

#include <string>

#include "engine/base/Object.h"

namespace engine {

// Something loaded from assets/. The resource cache owns it; others keep a Ref, which reads as null once it is
// unloaded.
class Asset : public Object {
 public:
  const std::string& Name() const { return _name; }  // the file's name without folders and ending
  void SetName(std::string name) { _name = std::move(name); }
  const std::string& Path() const { return _path; }  // as it was asked for

 private:
  friend class Resources;
  std::string _name, _path;
};

}  // namespace engine
