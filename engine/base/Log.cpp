/*
 * Masks secrets in log lines, writes the lines to the spdlog sinks and passes them on to
 * listeners. Log::Write is the common path: it masks the text, logs it at once, queues a non-empty
 * stack for a background thread, and then notifies the listeners, directly on the main thread or
 * through a posted task elsewhere. The readable call stack follows later from StackWriter, whose
 * thread starts on demand. The masking tables and the enabled flag are shared by the whole
 * process, so a secret has to be registered before the first line that contains it.
 */
#include "engine/base/Log.h"

#include <spdlog/sinks/basic_file_sink.h>
#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

#include <atomic>
#include <cstring>
#include <deque>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <vector>

#include "engine/base/Errors.h"
#include "engine/base/TaskQueue.h"

namespace engine {

constinit Event<const LogLine&> Log::OnLine;

namespace {

constexpr size_t kMinSecretLength = 4;

// Finds secrets by their first four bytes, so that thousands of them do not slow down the log.
class Secrets {
 public:
  // Needs at least kMinSecretLength bytes, because StartOf reads four without a check; MaskSecret
  // filters out shorter ones. A known secret is not stored twice.
  void Add(std::string_view secret) {
    const std::lock_guard lock(_mutex);
    auto& sameStart = _byStart[StartOf(secret.data())];
    for (const std::string& known : sameStart) {
      if (known == secret) return;
    }
    sameStart.emplace_back(secret);
  }

  void Mask(std::string& text) const {
    const std::lock_guard lock(_mutex);
    if (_byStart.empty()) return;
    for (size_t i = 0; i + kMinSecretLength <= text.size(); ++i) {
      const auto found = _byStart.find(StartOf(text.data() + i));
      if (found == _byStart.end()) continue;
      // The longest match wins. With "abcd" and "abcdef" both known, "abcdef" becomes "***",
      // whereas the shorter match would leave "ef" readable.
      size_t longest = 0;
      for (const std::string& secret : found->second) {
        if (secret.size() > longest && text.compare(i, secret.size(), secret) == 0) longest = secret.size();
      }
      if (longest > 0) text.replace(i, longest, "***");
    }
  }

 private:
  // Copies the bytes because the text may start at an unaligned address.
  static uint32_t StartOf(const char* text) {
    uint32_t start;
    std::memcpy(&start, text, sizeof start);
    return start;
  }

  mutable std::mutex _mutex;
  std::unordered_map<uint32_t, std::vector<std::string>> _byStart;
};

Secrets secrets;

// Names of members and parameters whose values are always masked.
auto& secretNames = *new std::vector<std::string>;

bool IsPartOfSecretName(char c) {
  return std::isalnum(static_cast<unsigned char>(c)) || c == '_';
}

// Masks the value after `"name":"` and `name=`.
void MaskNamedValues(std::string& text) {
  for (const std::string_view name : secretNames) {
    for (size_t at = text.find(name); at != std::string::npos; at = text.find(name, at + 1)) {
      // Skips a name that is the tail of a longer one, such as "did" in "candid=5". The encoded
      // bracket "%5B" ends in a letter, so it is exempted.
      if (at > 0 && IsPartOfSecretName(text[at - 1]) && !std::string_view(text).substr(0, at).ends_with("%5B"))
        continue;
      size_t begin = at + name.size();
      // Skips the bracket after a name in a form field such as "data[did]=5". The bracket may be percent-encoded.
      begin += text.compare(begin, 3, "%5D") == 0 ? 3 : text.compare(begin, 1, "]") == 0;
      size_t end = begin;
      if (begin < text.size() && text[begin] == '=') {
        ++begin;
        end = std::min(text.find_first_of("& ,;\"'\n)]}", begin), text.size());
      } else if (begin < text.size() && text[begin] == '"') {
        begin = text.find_first_not_of(" :", begin + 1);
        if (begin == std::string::npos || text[begin] != '"') continue;
        // A backslash also skips the character after it, so an escaped quote does not end the
        // value. If the text ends in a backslash, `end` passes the size by one, hence the limit
        // below.
        for (end = ++begin; end < text.size() && text[end] != '"'; ++end) {
          if (text[end] == '\\') ++end;
        }
        end = std::min(end, text.size());
      }
      if (end > begin) text.replace(begin, end - begin, "***");
    }
  }
}

std::atomic<bool> isEnabled = true;

// Created on first use, so logging also works during static initialisation. The terminal sink
// stays first in the list, which SetConsole relies on.
spdlog::logger& Sinks() {
  static spdlog::logger logger = [] {
    spdlog::logger made("game", std::make_shared<spdlog::sinks::stdout_color_sink_mt>());
    made.set_pattern("%H:%M:%S.%e %^%L%$ %v");
    return made;
  }();
  return logger;
}

spdlog::level::level_enum LevelOf(LogLevel level) {
  switch (level) {
    case LogLevel::Log:
      return spdlog::level::info;
    case LogLevel::Warning:
      return spdlog::level::warn;
    default:
      return spdlog::level::err;
  }
}

// Writes the call stacks of exceptions some time after their log line. The worker thread ends when there are none left.
class StackWriter {
 public:
  StackWriter() { Sinks(); }  // creates the log's outputs first, so that they are destroyed after this object
  ~StackWriter() { Finish(); }

  void Write(const LogLine& line) {
    const std::lock_guard lock(_mutex);
    _waiting.push_back(line);
    // The worker clears this flag under the same lock in which it finds the queue empty. A new
    // line is therefore either taken by the running worker or starts another one.
    if (std::exchange(_isWriting, true)) return;
    // The old worker has already given up the lock for good, so this wait is short and cannot
    // deadlock. Assigning to a thread that is still joinable would terminate the program.
    if (_thread.joinable()) _thread.join();
    _thread = std::thread([this] { WriteAll(); });
  }
  void Finish() {
    // Joins outside the lock, because the worker needs the lock to empty the queue.
    std::thread last;
    {
      const std::lock_guard lock(_mutex);
      last.swap(_thread);
    }
    if (last.joinable()) last.join();
  }

 private:
  void WriteAll() {
    while (true) {
      LogLine line;
      {
        const std::lock_guard lock(_mutex);
        _isWriting = !_waiting.empty();
        if (!_isWriting) return;
        line = std::move(_waiting.front());
        _waiting.pop_front();
      }
      Sinks().log(LevelOf(line.level), "The calls that led to \"{}\":\n{}", line.text, SymbolisedStack(line.stack));
    }
  }

  std::mutex _mutex;
  std::deque<LogLine> _waiting;
  std::thread _thread;
  bool _isWriting = false;
};

StackWriter& Stacks() {
  static StackWriter writer;
  return writer;
}
[[maybe_unused]] const bool areFinishedAtTheEnd = (TaskQueue::OnShutdown.Add(&FinishSymbolisingStacks), true);

// Lines that a listener writes are not sent to the listeners, to prevent endless recursion.
void NotifyListeners(const LogLine& line) {
  // A plain bool is enough, because Log::Write has this function run on the main thread.
  static bool isNotifying = false;
  if (std::exchange(isNotifying, true)) return;
  Log::OnLine(line);
  isNotifying = false;
}

}  // namespace

void FinishSymbolisingStacks() {
  Stacks().Finish();
}

void Log::Exception(std::string_view where, const std::exception& error) {
  Write(LogLevel::Exception, Format("[{0}] {1}", where, error.what()), StackOfLastError());
}

void Log::Write(LogLevel level, std::string text, std::string stack) {
  LogLine line{level, Masked(text), std::move(stack)};
  Sinks().log(LevelOf(level), line.text);
  // Has to come before the line is moved into the task below. StackWriter keeps its own copy.
  if (!line.stack.empty()) Stacks().Write(line);
  if (TaskQueue::IsMainThread()) {
    NotifyListeners(line);
  } else {
    TaskQueue::Post({kNoOwner, [line = std::move(line)] { NotifyListeners(line); }});
  }
}

void Log::WriteList(LogLevel level, std::string_view pattern, std::initializer_list<FormatArg> args) {
  if (IsEnabled()) Write(level, FormatList(pattern, args));
}

bool Log::IsEnabled() {
  return isEnabled;
}
void Log::SetEnabled(bool enabled) {
  isEnabled = enabled;
}

void Log::SetConsole(bool shown) {
  Sinks().sinks().front()->set_level(shown ? spdlog::level::trace : spdlog::level::off);
}

void Log::SetFile(const std::string& path) {
  auto file = std::make_shared<spdlog::sinks::basic_file_sink_mt>(path);
  file->set_pattern("%Y-%m-%d %H:%M:%S.%e %L %v");
  Sinks().sinks().push_back(std::move(file));
  // Flushes at warnings and above, so that these reach the file at once while ordinary lines may
  // stay buffered.
  Sinks().flush_on(spdlog::level::warn);
}

void Log::MaskSecret(std::string_view secret) {
  if (secret.size() >= kMinSecretLength) secrets.Add(secret);
}

void Log::SetSecretNames(std::vector<std::string> names) {
  secretNames = std::move(names);
}

std::string Log::Masked(std::string_view text) {
  std::string masked(text);
  secrets.Mask(masked);
  MaskNamedValues(masked);
  return masked;
}

}  // namespace engine
