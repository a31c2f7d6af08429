#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/storage/Asset.h"

namespace engine {

// An error in a script, with its position: "Models/Props/Barrel, line 3: a number is missing".
class ScriptError : public std::runtime_error {
 public:
  explicit ScriptError(const std::string& fault, std::string missingScript = {})
      : std::runtime_error(fault), missingScript(std::move(missingScript)) {}

  std::string missingScript;  // the path of a missing script, if that is the error
};

// The text of a model or of animation clips: lines of words, each with the lines that are indented below it.
class Script : public Asset {
 public:
  struct Line {
    int number = 0;
    std::vector<std::string> words;  // a comma is a word of its own
    std::vector<Line> block;
  };

  static constexpr int kMaxNesting = 100;  // nesting limit for indented lines, inserted pieces and included files

  explicit Script(std::string_view text);
  // Loads a .model or .clips file. Null if there is none.
  static Script* Load(std::string_view path);

  const std::vector<Line>& Lines() const { return _lines; }

  // Unloads the scripts whose files have changed, so that references to them become null, and then raises OnChanged.
  // Called automatically while there is a window.
  static void ForgetChanged();
  static Event<> OnChanged;

 private:
  static const bool _isKnown;  // its initialiser registers .model and .clips files, so that Resources can list them

  std::vector<Line> _lines;
  std::string _file;
  int64_t _writtenAt = 0;
  bool _isWatched = false;
};

}  // namespace engine
