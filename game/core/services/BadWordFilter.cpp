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

// A character in either case; a bar passes for every letter.
std::string EitherCase(char32_t character) {
  const std::string text = ToUtf8({&character, 1});
  if (text == "\\" || text == "^") return Format("[\\{0}|]", text);
  return Format("[{0}|{1}]", ToLower(text), ToUpper(text));
}

std::string ExpressionOf(std::u32string_view entry) {
  std::string expression = "(";
  int depth = 0;
  for (const char32_t character : entry) {
    if (character == '[') {
      expression += '(';
      ++depth;
    } else if (character == ']') {
      expression.pop_back();
      expression += ")[\\W]*";
      --depth;
    } else {
      expression += EitherCase(character) + (depth < 1 ? "[\\W]*" : "|");
    }
  }
  return expression + ")";
}

// A list with an entry whose brackets do not pair is refused whole.
std::vector<Regex> ReadList(const std::string& path) {
  std::vector<Regex> patterns;
  std::string text;
  Resources::ReadText(path, text);
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line);) {
    if (line.ends_with('\r')) line.pop_back();
    const std::u32string entry = ToCharacters(line);
    try {
      if (entry.size() >= kMinEntryLength) patterns.emplace_back(ExpressionOf(entry));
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
  // A language that is not listed keeps the words of the one before.
  if (language != std::end(kLanguages)) patterns = ReadList(Format("Languages/antimat{0}", language->code));
  return !patterns.empty();
}

std::string BadWordFilter::Check(const std::string& input, bool canCache) {
  BadWordFilter& filter = Instance();
  if (!OptionsManager::Censorship() || !filter._isInitedPatterns) return input;
  if (const auto known = filter._cache.find(input); canCache && known != filter._cache.end()) return known->second;
  std::string text = input;
  for (const Regex& pattern : filter._patterns) text = pattern.Replace(text, "#$!%");
  if (canCache && filter._cache.size() < kCacheSize) filter._cache.emplace(input, text);
  return text;
}
