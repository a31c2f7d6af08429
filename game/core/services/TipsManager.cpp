#include "game/core/services/TipsManager.h"

#include <algorithm>
#include <map>

#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/text/Localisation.h"

using namespace engine;

namespace {

using Category = TipsManager::Category;

std::map<Category, int> CountTips() {
  std::map<Category, int> counts;
  const std::vector<std::string> terms = Localisation::Terms();
  for (int category = 1; category < static_cast<int>(Category::end); ++category) {
    const std::string start = TipsManager::TipByKey(EnumName(static_cast<Category>(category))) + "_";
    counts[static_cast<Category>(category)] = static_cast<int>(
        std::ranges::count_if(terms, [&](const std::string& term) { return term.starts_with(start); }));
  }
  return counts;
}

}  // namespace

std::string TipsManager::GetTip(Category category) {
  static const std::map<Category, int> counts = CountTips();
  if (category == Category::Any) category = static_cast<Category>(Random::Range(1, static_cast<int>(Category::end)));
  const int number = Random::Range(0, counts.at(category)) + 1;
  return TipByKey(Format("{0}_{1}", category, number));
}
