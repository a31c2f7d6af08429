#pragma once

#include <algorithm>
#include <map>
#include <string>

#include "engine/base/Log.h"

namespace engine {

// A file that cannot be read is tried again whenever it is asked for, since somebody may be mending it. This tells its
// fault once, and again only when it is another or the file has been sound in between.
class FileFaults {
 public:
  void Tell(std::string_view path, std::string fault) {
    // Files that include a faulty one have its fault.
    if (std::ranges::none_of(_told, [&](const auto& told) { return told.second == fault; })) Log::Error("{0}", fault);
    _told[std::string(path)] = std::move(fault);
  }
  void Forget(std::string_view path) { _told.erase(std::string(path)); }

 private:
  std::map<std::string, std::string> _told;
};

}  // namespace engine
