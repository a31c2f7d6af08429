#pragma once

#include <string>

#include "engine/base/Object.h"

namespace engine {

// A file loaded from assets/. Resources owns it. Others store a Ref, which becomes null when the asset is unloaded.
class Asset : public Object {
 public:
  const std::string& Name() const { return _name; }  // the file's name without folders and extension
  void SetName(std::string name) { _name = std::move(name); }
  const std::string& Path() const { return _path; }  // as it was requested

 private:
  friend class Resources;
  std::string _name, _path;
};

}  // namespace engine
