#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/text/Unicode.h"
#include "game/core/singletons/Singleton.h"

// Hides offensive words in what other players wrote, while the player's censorship option is on.
//
// The words of a language stand in assets/Languages/antimat<code>.txt, one a line. They are found in either case and
// with any marks between their letters; "[a@4]" stands for one of these three.
class BadWordFilter : public Singleton<BadWordFilter> {
 public:
  // From now on the filter follows the option and the language.
  void Init();
  // Loads the list of the current language; false when no words are known.
  static bool CheckPatterns();

  // Names, which come again and again, are worth caching; chat lines are not.
  static std::string Check(const std::string& input, bool canCache);
  static void ClearCache() { Instance()._cache.clear(); }

 private:
  void Refresh();

  std::vector<engine::Regex> _patterns;
  std::map<std::string, std::string> _cache;
  bool _isInitedPatterns = false;
};
