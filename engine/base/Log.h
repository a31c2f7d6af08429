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
  std::string stack;  // of an exception: the calls that led to it, one a line
};

// The game's log. Lines may come from any thread; listeners are called on the main thread, in order.
//
//   Log::Info("[Lobby] Opened by {0}", user);
//
// Secrets are masked here, once, for every sink: whatever was named with MaskSecret, and the values of the parameters
// and members that were named with SetSecretNames.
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
  // Something was thrown: `where` names the class or method that stopped it. For use inside the catch.
  static void Exception(std::string_view where, const std::exception& error);
  // Runs the call; an error that leaves it is logged so, and the caller goes on.
  template <class F>
  static void Guard(std::string_view where, const F& call) {
    try {
      call();
    } catch (const std::exception& error) {
      Exception(where, error);
    }
  }

  static void Write(LogLevel level, std::string text, std::string stack = {});

  // Off: no line is written or raised.
  static bool IsEnabled();
  static void SetEnabled(bool enabled);
  // Whether lines also go to the terminal.
  static void SetConsole(bool shown);
  // Also appends every line to this file.
  static void SetFile(const std::string& path);

  // From now on this text reads "***" in every line. Call it wherever a session key, token or signature arrives.
  // Texts shorter than 4 bytes are ignored.
  static void MaskSecret(std::string_view secret);
  // The values after `name=` and `"name":` read "***". Before any other thread runs.
  static void SetSecretNames(std::vector<std::string> names);
  // The text as the log would show it; for reports and overlays that do not pass through the log.
  static std::string Masked(std::string_view text);

  // Raised on the main thread for every line.
  static Event<const LogLine&> OnLine;

 private:
  static void WriteList(LogLevel level, std::string_view pattern, std::initializer_list<FormatArg> args);
};

}  // namespace engine
