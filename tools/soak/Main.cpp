// The soak test: many real clients play against one back end for a while, without windows, while connections break off
// and requests fail. Then the faults end, and the test checks that every client still works, and that nothing was lost.
// `tools/run soak` runs it; README.md has the details.

#include <unistd.h>

#include <cstdio>

#include "engine/base/Errors.h"
#include "engine/base/Parse.h"
#include "engine/base/Usage.h"
#include "engine/device/App.h"
#include "game/core/GameIdentity.h"
#include "tools/soak/Meeting.h"
#include "tools/soak/MeetingPlayer.h"
#include "tools/soak/Player.h"
#include "tools/soak/SoakRun.h"

using namespace engine;
using namespace soak;

namespace {

bool Take(SoakOptions& options, std::string_view option, std::string_view value) {
  const std::pair<std::string_view, int*> numbers[] = {{"--clients", &options.clients},
                                                       {"--seconds", &options.seconds},
                                                       {"--seed", &options.seed},
                                                       {"--pace", &options.pace},
                                                       {"--meeting", &options.battles}};
  for (const auto& [name, number] : numbers) {
    if (option == name) return (*number = ParseNumber<int>(value).value_or(0)) > 0;
  }
  if (option == "--folder") return !(options.folder = value).empty();
  if (option != "--spoil" || std::ranges::count(kClientFaults, value) == 0) return false;
  options.clientFaults.emplace_back(value);
  return true;
}

}  // namespace

int main(int argc, char** argv) {
  ReportCrashes();
  if (argc == 3 && std::string_view(argv[1]) == Player::kOption) return Player::Run({argv, argv + argc});
  if (argc == 3 && std::string_view(argv[1]) == MeetingPlayer::kOption) return MeetingPlayer::Run({argv, argv + argc});
  SoakOptions options{.folder = std::filesystem::temp_directory_path() / Format("soak-{0}", getpid())};
  for (int i = 1; i < argc; i += 2) {
    if (i + 1 < argc && Take(options, argv[i], argv[i + 1])) continue;
    return ShowUsage(argc, argv,
                     Format("Usage: {0} [--clients 200] [--seconds 600] [--seed 1] [--pace 1] [--folder NEW_FOLDER]\n"
                            "       [--spoil account|crash|error|hang|leak|secret]...\n"
                            "       {0} --meeting BATTLES [--folder NEW_FOLDER]\n",
                            argv[0]));
  }
  App::Start(GameIdentity());
  try {
    if (options.battles > 0) return Meeting(options.folder).Run(options.battles) ? 0 : 1;
    return SoakRun(options).Run() ? 0 : 1;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "The soak has broken off: %s\n", error.what());
    return 1;
  }
}
