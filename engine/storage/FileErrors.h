#pragma once

#include <string>
#include <string_view>

namespace engine {

// Logs the errors of asset files, each of them once. A faulty file is read again at each request, because somebody may
// be editing it. Its error is only logged again if it has changed, or if the file was valid in the meantime.
class FileErrors {
 public:
  // Logs an error. `name` identifies the faulty file. `cause` is another faulty file that it needs. If the error of
  // that file has been logged already, this one is not.
  static void Report(std::string_view name, std::string fault, std::string_view cause = {});
  static void Forget(std::string_view name);

  // Returns the `name` under which to report errors of a data asset. Those of a script with the same path are reported
  // under the path alone.
  static std::string NameOfData(std::string_view path) { return std::string(path) + ".json"; }
};

}  // namespace engine
