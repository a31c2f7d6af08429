#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/storage/Asset.h"

namespace engine {

// What is wrong and where: "Models/Props/Barrel, line 3: a number is missing".
class ScriptError : public std::runtime_error {
 public:
  explicit ScriptError(const std::string& fault, std::string missingScript = {})
      : std::runtime_error(fault), missingScript(std::move(missingScript)) {}

  std::string missingScript;  // the path, if that is what is wrong
};

// The text of a model or of clips: lines of words, each with the lines that are indented below it.
class Script : public Asset {
 public:
  struct Line {
    int number = 0;
    std::vector<std::string> words;  // a comma is a word of its own
    std::vector<Line> block;
  };

  static constexpr int kMaxNesting = 100;  // of lines, pieces and files; a reader refuses what lies deeper

  explicit Script(std::string_view text);
  // A file .model or .clips, or null.
  static Script* Load(std::string_view path);

  const std::vector<Line>& Lines() const { return _lines; }

  // Unloads the scripts whose files have changed, so that references to them read as null, and then tells. While there
  // is a window, this happens by itself.
  static void ForgetChanged();
  static Event<> OnChanged;

 private:
  static const bool _isKnown;  // to Resources from the start, so that a folder of scripts can be listed

  std::vector<Line> _lines;
  std::string _file;
  int64_t _writtenAt = 0;
  bool _isWatched = false;
};

}  // namespace engine
