#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// All strings are UTF-8. These functions work on whole characters. An invalid byte counts as one character.
std::string ToUpper(std::string_view utf8);
std::string ToLower(std::string_view utf8);
// Returns the length in UTF-16 code units, which the game's length limits refer to. Characters outside the basic
// multilingual plane count as two.
size_t CountUtf16(std::string_view utf8);
// The longest prefix of at most `maxUnits` UTF-16 code units.
std::string_view CutUtf16(std::string_view utf8, size_t maxUnits);

// Converts between UTF-8 and single characters.
std::u32string ToCharacters(std::string_view utf8);
std::string ToUtf8(std::u32string_view characters);

// A compiled regular expression with support for Unicode letters and upper and lower case.
class Regex {
 public:
  // Throws std::invalid_argument if the expression is invalid.
  explicit Regex(std::string_view expression, bool ignoresCase = false);
  ~Regex();
  Regex(Regex&&) noexcept;

  struct Match {
    size_t position = 0;
    std::string text;
    std::vector<std::string> groups;  // starting with group 1
  };
  bool Matches(std::string_view text) const;  // anywhere in the text
  std::vector<Match> FindAll(std::string_view text) const;
  // Replaces every match. "$1" to "$9" stand for the expression's groups. Any other "$" is kept.
  std::string Replace(std::string_view text, std::string_view replacement) const;

 private:
  struct CompiledPattern;
  std::unique_ptr<CompiledPattern> _compiled;
};

}  // namespace engine
