/*
 * Reads colours written as words and provides the theme that all callers share. ParseColor
 * separates an optional percentage, looks up the name among the theme's colours and otherwise
 * leaves the word to Color::Parse.
 */
#include "engine/ui/Theme.h"

#include <charconv>

namespace engine {

Event<std::string_view, const Component&> Theme::OnSound;

bool Theme::ParseColor(std::string_view words, Color& color) const {
  // The entries refer to the members, so a name gives the current colour of this theme.
  const std::pair<std::string_view, const Color&> named[] = {{"background", background},
                                                             {"panel", panel},
                                                             {"card", card},
                                                             {"button", button},
                                                             {"field", field},
                                                             {"accent", accent},
                                                             {"accentText", accentText},
                                                             {"good", good},
                                                             {"bad", bad},
                                                             {"text", text},
                                                             {"textSoft", textSoft},
                                                             {"info", info},
                                                             {"veil", veil},
                                                             {"focus", focus}};
  // Without a slash, this is the length, so the whole text is the name.
  const size_t slash = std::min(words.find('/'), words.size());
  int percent = 100;
  const char* const end = words.data() + words.size();
  // The number must reach the end of the text: "accent/40%" is refused. This happens before
  // `color` is written.
  if (slash < words.size() && std::from_chars(words.data() + slash + 1, end, percent).ptr != end) return false;
  const auto found = std::ranges::find(named, words.substr(0, slash), [](const auto& entry) { return entry.first; });
  if (found != std::end(named)) {
    color = found->second;
  } else if (!Color::Parse(words.substr(0, slash), color)) {
    return false;
  }
  // Scales the colour's own opacity: "veil/50" turns an alpha of 196 into 98.
  color.a *= static_cast<float>(percent) / 100;
  return true;
}

// Created on the first call. Changes made through the reference are visible to all callers.
Theme& Theme::Current() {
  static Theme theme;
  return theme;
}

}  // namespace engine
