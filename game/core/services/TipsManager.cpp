/*
 * Builds numbered localisation terms for a category and picks one at random.
 */
#include "game/core/services/TipsManager.h"

#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/text/Localisation.h"

using namespace engine;

std::string TipsManager::GetTip(Category category) {
  if (category == Category::Any) category = static_cast<Category>(Random::Range(1, static_cast<int>(Category::end)));
  const auto tip = [category](int number) { return TipByKey(Format("{0}_{1}", category, number)); };
  // Stops at the first missing number: with terms 1, 2 and 4 the count is 2, so term 4 is not
  // reached.
  int count = 0;
  while (Localisation::HasTerm(tip(count + 1))) ++count;
  return tip(Random::Range(0, count) + 1);
}
