#include "backend/accounts/Names.h"

#include "engine/text/Unicode.h"

using namespace engine;

namespace backend {

bool IsValidName(const std::string& name) {
  static const Regex kValidName(
      R"(\A(?!.*  )(?! )(?!.*\p{Default_Ignorable_Code_Point}))"
      // Rejects a combining accent after a letter of an alphabet that has accented letters,
      // because it would be a second spelling of the same name.
      R"((?!.*[\p{Latin}\p{Greek}\p{Cyrillic}]\p{M}))"
      // Allows only one alphabet. In East Asian names, Latin letters may be mixed in.
      R"((?=(?:(*script_run:.+)|[\p{Latin}\p{Han}\p{Hiragana}\p{Katakana}\p{Hangul}0-9_. -]+)\z))"
      // Rejects ornamental letters and digits, which belong to no alphabet.
      R"((?:[0-9_. -]|(?!\p{Common})[\p{L}\p{Nd}]\p{M}{0,2})+(?<! )\z)");
  return ToUtf8(ToCharacters(name)) == name && kValidName.Matches(name);
}

std::string ConfusableFormOf(std::string_view name) {
  constexpr std::u32string_view kLetters = U"I10АВЕЅІЈКМНОРСТУХаеорсухіјѕһԁԛԝΑΒΕΖΗΙΚΜΝΟΡΤΥΧοιν",
                                kLookalikes = U"llOABESlJKMHOPCTYXaeopcyxijshdqwABEZHlKMNOPTYXoiv";
  static_assert(kLetters.size() == kLookalikes.size());
  constexpr char32_t kFirstWide = 0xff01, kLastWide = 0xff5e, kFirstNarrow = '!';
  std::u32string look = ToCharacters(name);
  for (char32_t& letter : look) {
    if (letter >= kFirstWide && letter <= kLastWide) letter = letter - kFirstWide + kFirstNarrow;
    if (const size_t at = kLetters.find(letter); at != std::u32string_view::npos) letter = kLookalikes[at];
  }
  return ToUtf8(look);
}

bool AreConfusable(std::string_view one, std::string_view other) {
  return ToLower(one) == ToLower(other) || ToLower(ConfusableFormOf(one)) == ToLower(ConfusableFormOf(other));
}

}  // namespace backend
