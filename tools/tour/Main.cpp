// Goes through the whole game by itself: tools/run tour. README.md has the rest.

#include <cstdio>

#include "engine/base/Errors.h"
#include "engine/base/Parse.h"
#include "engine/device/App.h"
#include "game/core/GameIdentity.h"
#include "tools/tour/Tour.h"

using namespace engine;

int main(int argc, char** argv) {
  ReportCrashes();
  int monkey = 0, seed = 1, isOldHand = 0, tellsSteps = 0;
  const std::pair<std::string_view, int*> numbers[] = {
      {"--monkey", &monkey}, {"--seed", &seed}, {"--old-hand", &isOldHand}, {"--steps", &tellsSteps}};
  for (int i = 1; i < argc; i += 2) {
    const auto known = std::ranges::find(numbers, argv[i], &std::pair<std::string_view, int*>::first);
    const std::optional<int> number = i + 1 < argc ? ParseNumber<int>(argv[i + 1]) : std::nullopt;
    if (known == std::end(numbers) || !number) {
      std::fprintf(stderr, "Usage: %s [--monkey SECONDS] [--seed 1] [--old-hand 1] [--steps 1]\n", argv[0]);
      return 2;
    }
    *known->second = *number;
  }
  App::Start(GameIdentity());
  tour::Visitor visitor(isOldHand);
  if (!visitor.Enter()) {
    std::fprintf(stderr, "The game does not start\n");
    return 1;
  }
  const bool isWell = monkey > 0 ? tour::LetMonkeyPlay(visitor, static_cast<float>(monkey), seed)
                                 : tour::ShowEverything(visitor, tellsSteps);
  std::printf("%s\n", isWell ? "All is well" : "There were complaints");
  return isWell ? 0 : 1;
}
