#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "game/core/singletons/Singleton.h"

// Reports exceptions that the game has caught and can survive. Each is thrown again later, one per frame and category,
// from a component named after the category, so the log and its subscribers see it as an uncaught error.
//
//   catch (const std::exception& error) {
//     ExceptionAnalytic::Instance().AddException(error, ExceptionAnalytic::EA_TYPE::IAP);
//   }
class ExceptionAnalytic : public Singleton<ExceptionAnalytic> {
 public:
  ENGINE_NESTED_ENUM(EA_TYPE, uint8_t, All, FindBattle, IAP, RegionManager, GPU);

  // Placeholder for the stack trace of this thread's last error, for use in a message for AddException. A background
  // thread replaces it with the trace, because looking up the function names takes time.
  static constexpr std::string_view kStackTrace = "\x1aStackTrace";

  // Can be called from any thread.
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
