/*
 * Finds the wording of news items in the player's language, shortens it for lists, and remembers
 * which items have been read. The read marks live in the device's preferences as JSON and are
 * parsed again for each query, so there is no cached copy to keep in step. Init replaces the items
 * but leaves the marks alone.
 */
#include "game/social/news/NewsManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Localisation.h"
#include "engine/text/Unicode.h"

using namespace engine;

namespace {

constexpr const char* kSaveKey = "jNewsViewed";
// The default for a key that has not been saved yet. It is not JSON, so ReadMarks compares it
// before parsing.
constexpr const char* kNothing = "Empty";

struct Language {
  std::string_view name;
  std::string JSON_NEWS_ITEM::*title, JSON_NEWS_ITEM::*text;
};
using Item = JSON_NEWS_ITEM;
// Each name must equal the text of Localisation::CurrentLanguage() exactly. English is absent
// because WordsOf starts from it.
constexpr Language kLanguages[] = {{"German", &Item::tde, &Item::de},
                                   {"Russian", &Item::tru, &Item::ru},
                                   {"French", &Item::tfr, &Item::fr},
                                   {"Spanish", &Item::tes, &Item::es},
                                   {"Portuguese (Brazil)", &Item::tptBR, &Item::ptBR},
                                   {"Chinese (Simplified)", &Item::tzhCN, &Item::zhCN},
                                   {"Chinese (Traditional)", &Item::tzhTW, &Item::zhTW},
                                   {"Japanese", &Item::tja, &Item::ja},
                                   {"Korean", &Item::tko, &Item::ko},
                                   {"Thai", &Item::tth, &Item::th},
                                   {"Italian (Italy)", &Item::titIT, &Item::itIT},
                                   {"Turkish", &Item::ttr, &Item::tr},
                                   {"Polish", &Item::tpl, &Item::pl},
                                   {"Indonesian", &Item::tid, &Item::id}};

// Both fields form the mark, so an item that keeps its `i` but gets another `d` counts as unread
// again.
JSON_NEWS_ID ReadMarkOf(const JSON_NEWS_ITEM& item) {
  return {.i = item.i, .d = item.d};
}

// Cuts the text at `maxUnits` UTF-16 units, or before the mark, such as "<link=...>", that the cut would split.
std::string CutOutsideMarks(std::string_view text, size_t maxUnits) {
  const std::string_view start = CutUtf16(text, maxUnits);
  const size_t mark = start.rfind('<');
  // If the cut leaves "See <link=ab", the last '<' is at 4 with no '>' after it, and "See " is
  // returned. A text that was not cut keeps a lone '<'.
  const bool isSplit = start.size() < text.size() && mark != std::string::npos && start.find('>', mark) == start.npos;
  return std::string(isSplit ? start.substr(0, mark) : start);
}

}  // namespace

JSON_NEWS_VIEWED NewsManager::ReadMarks() {
  const std::string stored = Preferences::GetString(kSaveKey, kNothing);
  if (stored == kNothing) return {};
  try {
    return FromJson<JSON_NEWS_VIEWED>(stored);
  } catch (const JsonError& error) {
    Log::Warning("[NewsManager] The marks cannot be read: {0}", error.what());
    // Unreadable marks count as none, and the next MarkAsRead overwrites them.
    return {};
  }
}

bool NewsManager::IsRead(const JSON_NEWS_ITEM& item) const {
  const JSON_NEWS_VIEWED marks = ReadMarks();
  return std::ranges::count(marks.go, ReadMarkOf(item)) > 0;
}

int NewsManager::GetUnreadNews() const {
  // Read once for the whole count; calling IsRead would parse the marks again for each item.
  const JSON_NEWS_VIEWED marks = ReadMarks();
  return static_cast<int>(std::ranges::count_if(
      _items, [&](const JSON_NEWS_ITEM& item) { return std::ranges::count(marks.go, ReadMarkOf(item)) == 0; }));
}

void NewsManager::MarkAsRead(const JSON_NEWS_ITEM& item) {
  JSON_NEWS_VIEWED marks = ReadMarks();
  if (std::ranges::count(marks.go, ReadMarkOf(item)) > 0) return;
  marks.go.push_back(ReadMarkOf(item));
  Preferences::SetString(kSaveKey, ToJson(marks));
  // Raised after saving, so that handlers calling GetUnreadNews get the new count. Marking an item
  // twice raises nothing.
  OnRead();
}

NewsManager::Words NewsManager::WordsOf(const JSON_NEWS_ITEM& item) {
  Words words{item.ten, item.en};
  const auto own = std::ranges::find(kLanguages, Localisation::CurrentLanguage(), &Language::name);
  if (own == std::end(kLanguages)) return words;
  // The title and the text fall back separately, so a translated title can stand above an English
  // text.
  if (!(item.*own->title).empty()) words.title = item.*own->title;
  if (!(item.*own->text).empty()) words.text = item.*own->text;
  return words;
}

std::string NewsManager::GetShortDescription(const std::string& text) {
  constexpr size_t kMaxLength = 120, kMaxSecondLineLength = 50;
  const std::string shortened = CountUtf16(text) > kMaxLength ? CutOutsideMarks(text, kMaxLength) + "..." : text;
  const size_t first = shortened.find('\n');
  const size_t second = first == std::string::npos ? first : shortened.find('\n', first + 1);
  // With fewer than two line breaks the text returns here, and the limit for the second line does
  // not apply.
  if (second == std::string::npos) return shortened;
  // For "A\nBB\nCC" the breaks are at 1 and 4, so the line is the 2 characters from 2, and the
  // result is "A\nBB...".
  const std::string line = shortened.substr(first + 1, second - first - 1);
  return shortened.substr(0, first + 1) + CutOutsideMarks(line, kMaxSecondLineLength) + "...";
}
