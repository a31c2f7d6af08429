#include <cstdio>

#include "engine/base/Log.h"
#include "engine/base/Usage.h"
#include "engine/debug/Console.h"
#include "engine/device/App.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/text/Unicode.h"
#include "game/core/GameIdentity.h"
#include "game/core/types/GameModes.h"
#include "game/debug/StageRunner.h"
#include "tools/bots/BattleWatch.h"
#include "tools/bots/Duels.h"
#include "tools/bots/Film.h"
#include "tools/bots/Gifts.h"
#include "tools/bots/Monkey.h"
#include "tools/bots/Newcomer.h"
#include "tools/bots/Pictures.h"

using namespace engine;

namespace {

constexpr const char* kUsage =
    "Usage: bots MODE [--times BATTLES] [--seconds EACH] [--skill Easy|Normal|Hard] [--even] [--newcomer]\n"
    "            [--map NAME] [--pictures FILE.png] [--film FILE] [--gifts NAMES]\n"
    "            [--console LINE]\n"
    "       bots MODE --monkey SECONDS [--far]\n"
    "       bots duel [--times DUELS]\n"
    "       bots modes                 the names of all modes\n"
    "  and for both: [--seed NUMBER] [--fps FRAMES] [--log]\n";

struct Plan {
  std::optional<GameModeType> mode;  // the mode of the battles; empty: plays duels instead
  int times = 0, seconds = 0, seed = 1, fps = 60, monkeySeconds = 0;
  std::optional<backend::BotSkill> skill;
  bool hasEvenTeams = false, hasNewcomer = false, showsLog = false, isFar = false;
  std::string map, pictures, film, gifts, consoleLine;
};

std::optional<Plan> ReadPlan(std::span<char*> words) {
  if (words.empty()) return std::nullopt;
  Plan plan{StageRunner::FindMode(words[0])};
  if (!plan.mode && std::string_view(words[0]) != "duel") return std::nullopt;
  plan.times = plan.mode ? 1 : 200;
  const std::map<std::string_view, bool*> flags{{"--even", &plan.hasEvenTeams},
                                                {"--newcomer", &plan.hasNewcomer},
                                                {"--log", &plan.showsLog},
                                                {"--far", &plan.isFar}};
  const std::map<std::string_view, int*> numbers{{"--times", &plan.times},
                                                 {"--seconds", &plan.seconds},
                                                 {"--seed", &plan.seed},
                                                 {"--fps", &plan.fps},
                                                 {"--monkey", &plan.monkeySeconds}};
  for (size_t at = 1; at < words.size(); ++at) {
    const std::string_view option = words[at];
    if (flags.contains(option)) {
      *flags.at(option) = true;
      continue;
    }
    if (++at == words.size()) return std::nullopt;
    if (option == "--pictures") {
      plan.pictures = words[at];
    } else if (option == "--film") {
      plan.film = words[at];
    } else if (option == "--gifts") {
      plan.gifts = words[at];
    } else if (option == "--map") {
      plan.map = words[at];
    } else if (option == "--console") {
      plan.consoleLine = words[at];
    } else if (option == "--skill") {
      if (!(plan.skill = ParseEnum<backend::BotSkill>(words[at]))) return std::nullopt;
    } else if (!numbers.contains(option) || (*numbers.at(option) = std::atoi(words[at])) < 1) {
      return std::nullopt;
    }
  }
  return plan;
}

// Prints a list of problems. The target is an empty list.
void PrintLines(std::string_view what, const std::vector<std::string>& lines) {
  constexpr size_t kMaxShown = 20;
  PrintFigure(what, ToText(lines.size()), "none", lines.empty());
  for (const std::string& line : std::span(lines).first(std::min(lines.size(), kMaxShown)))
    std::printf("  %s\n", line.c_str());
}

void PlayBattles(HeadlessGame& game, const Plan& plan) {
  // A second idle player joins the other team, so that each team has four bots.
  std::optional<backend::SimulatedPlayer> other;
  if (plan.hasEvenTeams) other.emplace("http://web.inproc/", "idler");
  BattleWatch watch(game, !plan.hasNewcomer);
  std::optional<Newcomer> newcomer;
  if (plan.hasNewcomer) newcomer.emplace(game);
  std::optional<Film> film;
  constexpr float kSecondsApart = 7, kSecondsApartWithGifts = 4.3f;
  if (!plan.film.empty()) film.emplace(plan.film, plan.gifts.empty() ? kSecondsApart : kSecondsApartWithGifts);
  std::optional<Gifts> gifts;
  if (!plan.gifts.empty()) gifts.emplace(game, plan.gifts);
  for (int battle = 0; battle < plan.times; ++battle) {
    Random::Seed(plan.seed + battle);
    game.Enter(*plan.mode, plan.map, other ? &*other : nullptr);
    if (newcomer) newcomer->Begin();
    watch.WatchToItsEnd();
    if (newcomer) newcomer->CountResult();
    if (other) other->Leave();
    game.Leave();
  }
  watch.Print(*plan.mode, plan.hasEvenTeams);
  if (newcomer) newcomer->Print();
}

void LetMonkeyPlay(HeadlessGame& game, const Plan& plan) {
  Monkey player(game);
  game.Line() = plan.isFar ? NetworkFaults{.delay = 0.15, .loss = 0.1} : NetworkFaults{.delay = 0.075, .loss = 0.03};
  auto left = static_cast<float>(plan.monkeySeconds);
  for (int battle = 0; left > 0; ++battle) {
    Random::Seed(plan.seed + battle);
    game.Enter(*plan.mode, plan.map);
    left -= player.Play(left);
    game.Leave();
  }
  player.Print();
}

void Play(HeadlessGame& game, const Plan& plan) {
  Random::Seed(plan.seed);
  if (!plan.consoleLine.empty() && !Console::Run(plan.consoleLine)) {
    throw std::runtime_error("The console does not know that");
  }
  if (!plan.mode) return PlayDuels(game, plan.times);
  // Easy by default. Without a fixed skill, the bots adapt to the player's level, which rises from battle to battle.
  game.Settings().botSkill = plan.skill.value_or(backend::BotSkill::Easy);
  game.Settings().battleSeconds = plan.seconds;
  if (plan.monkeySeconds > 0) return LetMonkeyPlay(game, plan);
  if (plan.pictures.empty()) return PlayBattles(game, plan);
  game.Enter(*plan.mode, plan.map);
  if (!SaveBotPictures(game, plan.pictures)) throw std::runtime_error("The pictures cannot be saved");
}

}  // namespace

int main(int argc, char** argv) {
  if (argc == 2 && std::string_view(argv[1]) == "modes") {
    for (const GameModeFacts& facts : GameModeFacts::All()) {
      if (facts.IsPlayed()) std::printf("%s\n", ToLower(EnumText(facts.mode)).c_str());
    }
    return 0;
  }
  const std::optional<Plan> plan = ReadPlan({argv + 1, argv + argc});
  if (!plan) return ShowUsage(argc, argv, kUsage);
  Log::SetConsole(plan->showsLog);
  App::Start(GameIdentity());
  const bool isFilm = !plan->film.empty();
  if ((isFilm || !plan->pictures.empty()) &&
      !Renderer::Open({.width = isFilm ? 800 : 32, .height = isFilm ? 450 : 18, .isOffscreen = true})) {
    return App::End(1);
  }

  bool hasPassed = false;
  try {
    HeadlessGame game(plan->fps, plan->hasNewcomer ? backend::Account::kNewcomer : backend::Account::kTrained);
    try {
      Play(game, *plan);
      hasPassed = game.errors.empty() && (plan->monkeySeconds == 0 || game.fouls.empty());
    } catch (const std::exception& error) {
      std::printf("%s\n", error.what());
    }
    PrintLines("fouls", game.fouls);
    PrintLines("errors in the log", game.errors);
    FrameLoop::Quit();
    FrameLoop::Shutdown();
  } catch (const std::exception& error) {
    std::printf("%s\n", error.what());
  }
  Renderer::Close();
  return App::End(hasPassed ? 0 : 1);
}
