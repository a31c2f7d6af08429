#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "game/core/singletons/Singleton.h"

// Reports failures that the game catches and survives. Each is raised again later, one a frame and category, from a
// component named after the category, so that the log and whoever listens to it see it as an uncaught error.
//
//   catch (const std::exception& error) {
//     ExceptionAnalytic::Instance().AddException(error, ExceptionAnalytic::EA_TYPE::IAP);
//   }
class ExceptionAnalytic : public Singleton<ExceptionAnalytic> {
 public:
  ENGINE_NESTED_ENUM(EA_TYPE, uint8_t, All, FindBattle, IAP, RegionManager, GPU);

  // In a message it stands for the calls that led to the last error on this thread. Another one looks up their names.
  static constexpr std::string_view kStackTrace = "\x1aStackTrace";

  // From any thread.
  void AddException(const std::exception& e, EA_TYPE eaType = EA_TYPE::All) { File(e.what(), eaType); }
  void AddException(std::string exceptionMessage) { File(std::move(exceptionMessage), EA_TYPE::All); }
  template <class First, class... Rest>
  void AddException(std::string_view format, const First& first, const Rest&... rest) {
    File(engine::Format(format, first, rest...), EA_TYPE::All);
  }

 private:
  void File(std::string message, EA_TYPE eaType);
  void Raise(std::string message, EA_TYPE eaType);
};
