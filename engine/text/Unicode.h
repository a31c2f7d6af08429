#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Texts are UTF-8 everywhere; these are the operations that must see characters. A damaged byte counts as one
// character.
std::string ToUpper(std::string_view utf8);
std::string ToLower(std::string_view utf8);
// What the game's length limits count: a character outside the basic plane counts twice.
size_t CountUtf16(std::string_view utf8);
// The longest start with at most so many of these units.
std::string_view CutUtf16(std::string_view utf8, size_t maxUnits);

// Texts as single characters, for what must count or place them.
std::u32string ToCharacters(std::string_view utf8);
std::string ToUtf8(std::u32string_view characters);

// A compiled regular expression that knows Unicode letters, words and cases.
class Regex {
 public:
  // std::invalid_argument for a malformed expression.
  explicit Regex(std::string_view expression, bool ignoresCase = false);
  ~Regex();
  Regex(Regex&&) noexcept;

  struct Match {
    size_t position = 0;
    std::string text;
    std::vector<std::string> groups;  // from group 1 on
  };
  bool Matches(std::string_view text) const;  // anywhere in it
  std::vector<Match> FindAll(std::string_view text) const;
  // "$1" to "$9" stand for the groups that there are; every other "$" for itself.
  std::string Replace(std::string_view text, std::string_view replacement) const;

 private:
  struct Compiled;
  std::unique_ptr<Compiled> _compiled;
};

}  // namespace engine
