#pragma once

#include <string>
#include <string_view>

namespace engine {

// What is wrong with the files that were asked for, in one line of the log for each fault. A file that cannot be read
// is tried again whenever it is asked for, since somebody may be mending it: its fault is told once, and again only
// when it is another or the file has been sound in between.
class FileErrors {
 public:
  // The name is the file's, or any that stays the same. The cause is a file without which this one is of no use: once
  // its fault has been told, those of all who need it are not.
  static void Report(std::string_view name, std::string fault, std::string_view cause = {});
  static void Forget(std::string_view name);

  // A script has its path for a name. A data asset may lie beside one of the same path.
  static std::string NameOfData(std::string_view path) { return std::string(path) + ".json"; }
};

}  // namespace engine
