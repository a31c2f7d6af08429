#include "game/core/services/BadWordFilter.h"

#include <algorithm>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/storage/Resources.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/services/CustomLanguageManager.h"

using namespace engine;

namespace {

constexpr size_t kCacheSize = 200, kMinEntryLength = 3;

struct Language {
  std::string_view name, code;
};
constexpr Language kLanguages[] = {{"English", "EN"},
                                   {"Russian", "RU"},
                                   {"German", "DEU"},
                                   {"French", "FR"},
                                   {"Italian (Italy)", "IT"},
                                   {"Spanish", "ES"},
                                   {"Portuguese (Brazil)", "PT"},
                                   {"Polish", "PL"},
                                   {"Turkish", "TR"},
                                   {"Indonesian", "ID"},
                                   {"Thai", "TH"},
                                   {"Japanese", "JA"},
                                   {"Korean", "KO"},
                                   {"Chinese (Simplified)", "CHIS"},
                                   {"Chinese (Traditional)", "CHIT"}};

// Matches the letter in either case, or a bar, which may stand for any letter: "sh|t".
std::string ExpressionOf(char32_t letter) {
  return letter == '\\' ? "[|\\\\]" : Format("[|{0}]", ToUtf8({&letter, 1}));
}

// Splits an entry into one expression for each of its letters.
std::vector<std::string> LettersOf(std::u32string_view entry) {
  std::vector<std::string> letters;
  int depth = 0;
  for (const char32_t character : entry) {
    if (character == ']') {
      if (--depth < 0) throw std::invalid_argument("']' without '['");
      letters.back() += ')';
      continue;
    }
    if (depth == 0) letters.emplace_back();
    if (depth > 0 && !letters.back().ends_with('(')) letters.back() += '|';
    letters.back() += character == '[' ? "(" : ExpressionOf(character);
    if (character == '[') ++depth;
  }
  if (depth > 0) throw std::invalid_argument("'[' without ']'");
  return letters;
}

std::string Join(const std::vector<std::string>& letters, std::string_view separator) {
  std::string joined;
  for (const std::string& letter : letters) joined.append(joined.empty() ? "" : separator).append(letter);
  return joined;
}

// Returns the pattern that finds an entry in a text. Punctuation between the letters is ignored. Blanks are ignored,
// too, if the match consists of whole words: "f u c k" is hidden, but not a part of "wish it typed" or "he's hit".
// Punctuation after the word is also hidden, except for "]", which ends a clan's tag. The match must not begin or end
// with a bar, because players decorate their names with bars: "||Anna||".
Regex PatternOf(std::u32string_view entry) {
  const bool beginsWord = entry.starts_with(U'^');
  const std::vector<std::string> letters = LettersOf(entry.substr(beginsWord ? 1 : 0));
  return Regex(Format(R"((?!\|)({0}{1}|(?<![\w'’]){2}(?!\w))(?<!\|)[^\w\s\]]*)", beginsWord ? R"((?<!\w))" : "",
                      Join(letters, R"([^\w\s]*)"), Join(letters, R"(\W*)")),
               true);
}

// Reads the patterns of a word list. Returns none if the brackets of any entry do not pair.
std::vector<Regex> ReadList(const std::string& path) {
  std::vector<Regex> patterns;
  std::string text;
  Resources::ReadText(path, text);
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line);) {
    if (line.ends_with('\r')) line.pop_back();
    const std::u32string entry = ToCharacters(line);
    try {
      if (entry.size() >= kMinEntryLength) patterns.push_back(PatternOf(entry));
    } catch (const std::invalid_argument& error) {
      Log::Error("[BadWordFilter] {0} is damaged at '{1}': {2}", path, line, error.what());
      return {};
    }
  }
  return patterns;
}

}  // namespace

void BadWordFilter::Init() {
  OptionsManager::OnOptionChanged.RemoveReceiver(*this);
  OptionsManager::OnOptionChanged.Add(this, [this](OptionFieldType option, const OptionValue&) {
    if (option == OptionFieldType::Censor) Refresh();
  });
  CustomLanguageManager::OnCurrentLanguageCodeHasBeenChangedEvent.RemoveReceiver(*this);
  CustomLanguageManager::OnCurrentLanguageCodeHasBeenChangedEvent.Add(this, &BadWordFilter::Refresh);
  _isInitedPatterns = CheckPatterns();
}

void BadWordFilter::Refresh() {
  _isInitedPatterns = OptionsManager::Censorship() && CheckPatterns();
}

bool BadWordFilter::CheckPatterns() {
  std::vector<Regex>& patterns = Instance()._patterns;
  const auto language = std::ranges::find(kLanguages, CustomLanguageManager::CurrentLanguage(), &Language::name);
  // If the language has no list, the patterns of the previous language stay.
  if (language != std::end(kLanguages)) patterns = ReadList(Format("Languages/antimat{0}", language->code));
  return !patterns.empty();
}

std::string BadWordFilter::Check(const std::string& input, bool canCache) {
  BadWordFilter& filter = Instance();
  if (!OptionsManager::Censorship() || !filter._isInitedPatterns) return input;
  if (const auto known = filter._cache.find(input); canCache && known != filter._cache.end()) return known->second;
  // Symbols may stand for letters: "@$$". So a pattern can match a long row of them in countless ways, and a line from
  // another player could freeze the game for seconds. Only the first two and the last three of each row are checked.
  static const Regex kRowOfSymbols(R"(((?:[^\w\s]\s*+){2})(?:[^\w\s]\s*+(?=(?:[^\w\s]\s*+){3}))++)");
  const std::string shortened = kRowOfSymbols.Replace(input, "$1");
  std::string text = shortened;
  for (const Regex& pattern : filter._patterns) text = pattern.Replace(text, "#$!%");
  if (text == shortened) text = input;  // there is no bad word, so nothing is cut
  if (!canCache) return text;
  if (filter._cache.size() >= kCacheSize) ClearCache();
  return filter._cache[input] = text;
}
