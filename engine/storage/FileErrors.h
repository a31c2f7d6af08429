#pragma once

#include <string>
#include <string_view>

namespace engine {

// Logs the errors of asset files, each of them once. A faulty file is read again at each request, because somebody may
// be editing it. Its error is only logged again if it has changed, or if the file was valid in the meantime.
class FileErrors {
 public:
  // Logs an error of the file `name`. If the cause is an error in another file that `name` needs, pass that file as
  // `cause`: its error is only logged once for all files that need it.
  static void Report(std::string_view name, std::string fault, std::string_view cause = {});
  static void Forget(std::string_view name);

  // Returns the `name` under which to report errors of a data asset. It differs from the asset's path, because a
  // script may have the same path.
  static std::string NameOfData(std::string_view path) { return std::string(path) + ".json"; }
};

}  // namespace engine
