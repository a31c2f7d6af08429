#pragma once

#include <exception>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Format.h"

namespace engine {

ENGINE_ENUM(LogLevel, uint8_t, Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4);

struct LogLine {
  LogLevel level;
  std::string text;   // secrets already masked
  std::string stack;  // the call stack of a logged exception, one call on each line
};

// The game's log. It may be used on any thread. Listeners are called on the main thread, in order.
//
//   Log::Info("[Lobby] Opened by {0}", user);
//
// Secrets are masked here for all outputs: every text passed to MaskSecret, and the values of parameters and members
// named in SetSecretNames.
class Log {
 public:
  template <class... Args>
  static void Info(std::string_view pattern, const Args&... args) {
    WriteList(LogLevel::Log, pattern, {FormatArg(args)...});
  }
  template <class... Args>
  static void Warning(std::string_view pattern, const Args&... args) {
    WriteList(LogLevel::Warning, pattern, {FormatArg(args)...});
  }
  template <class... Args>
  static void Error(std::string_view pattern, const Args&... args) {
    WriteList(LogLevel::Error, pattern, {FormatArg(args)...});
  }
  // Logs a caught exception. `where` names the class or function that caught it. Call it inside the catch block.
  static void Exception(std::string_view where, const std::exception& error);
  // Runs the call. If it throws an exception, logs it and continues.
  template <class F>
  static void Guard(std::string_view where, const F& call) {
    try {
      call();
    } catch (const std::exception& error) {
      Exception(where, error);
    }
  }

  static void Write(LogLevel level, std::string text, std::string stack = {});

  // If disabled, no lines are written and OnLine is not raised.
  static bool IsEnabled();
  static void SetEnabled(bool enabled);
  // Sets whether lines are also written to the terminal.
  static void SetConsole(bool shown);
  // Also appends every line to this file.
  static void SetFile(const std::string& path);

  // From now on, this text is replaced by "***" in every line. Call it for every session key, token or signature.
  // Texts shorter than 4 bytes are ignored.
  static void MaskSecret(std::string_view secret);
  // The values after `name=` and `"name":` are replaced by "***". Call it before other threads start.
  static void SetSecretNames(std::vector<std::string> names);
  // Masks a text like the log does, for reports and overlays that are not part of the log.
  static std::string Masked(std::string_view text);

  // Raised on the main thread for every line.
  static Event<const LogLine&> OnLine;

 private:
  static void WriteList(LogLevel level, std::string_view pattern, std::initializer_list<FormatArg> args);
};

}  // namespace engine
