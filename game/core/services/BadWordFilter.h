#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/text/Unicode.h"
#include "game/core/singletons/Singleton.h"

// Hides offensive words in names and messages of other players, while the player's censorship option is on.
//
// assets/Languages/antimat<code>.txt lists the words of a language, one a line. "[a@4]" matches one of these three
// characters, and "^" at the start of a line excludes matches inside longer words. Upper and lower case are equal, and
// marks between the letters are ignored.
class BadWordFilter : public Singleton<BadWordFilter> {
 public:
  // Loads the list, and again whenever the option or the language changes.
  void Init();
  // Loads the list of the current language. Returns false if there is none.
  static bool CheckPatterns();

  // Returns the text with its offensive words replaced. Set `canCache` for texts that are shown often, such as names.
  static std::string Check(const std::string& input, bool canCache);
  static void ClearCache() { Instance()._cache.clear(); }

 private:
  void Refresh();

  std::vector<engine::Regex> _patterns;
  std::map<std::string, std::string> _cache;
  bool _isInitedPatterns = false;
};
