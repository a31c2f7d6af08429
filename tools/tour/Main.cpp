// Plays the real game automatically: tools/run tour. README.md lists the options.

#include <cstdio>

#include "engine/audio/Audio.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "engine/base/Usage.h"
#include "engine/device/App.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "game/core/GameIdentity.h"
#include "game/platform/SimulatedDevice.h"
#include "tools/tour/Tour.h"

using namespace engine;

int main(int argc, char** argv) {
  ReportCrashes();
  int monkey = 0, seed = 1, ownsAll = 0, level = 0, tellsSteps = 0, isInteractive = 0, isDrawn = 0, isFailing = 0,
      matrix = 0, hasStore = 1;
  const std::pair<std::string_view, int*> numbers[] = {{"--monkey", &monkey},    {"--seed", &seed},
                                                       {"--owns-all", &ownsAll}, {"--level", &level},
                                                       {"--steps", &tellsSteps}, {"--interactive", &isInteractive},
                                                       {"--drawn", &isDrawn},    {"--failing", &isFailing},
                                                       {"--matrix", &matrix},    {"--store", &hasStore}};
  std::string log, server, device;
  const std::pair<std::string_view, std::string*> words[] = {
      {"--log", &log}, {"--server", &server}, {"--device", &device}};
  for (int i = 1; i < argc; i += 2) {
    const auto named = std::ranges::find(words, argv[i], &std::pair<std::string_view, std::string*>::first);
    if (named != std::end(words) && i + 1 < argc) {
      *named->second = argv[i + 1];
      continue;
    }
    const auto known = std::ranges::find(numbers, argv[i], &std::pair<std::string_view, int*>::first);
    const std::optional<int> number = i + 1 < argc ? ParseNumber<int>(argv[i + 1]) : std::nullopt;
    if (known == std::end(numbers) || !number) {
      return ShowUsage(
          argc, argv,
          Format("Usage: {0} [--monkey SECONDS] [--seed 1] [--owns-all 1] [--level 12] [--steps 1]\n"
                 "       [--interactive 1] [--drawn 1] [--failing 1] [--matrix 1] [--store 0] [--log FILE]\n"
                 "       [--server HOST:PORT] [--device FILE]\n",
                 argv[0]));
    }
    *known->second = *number;
  }
  if (ownsAll) level = tour::TourPlayer::kTopLevel;
  if (level < 0 || level > tour::TourPlayer::kTopLevel) {
    std::fprintf(stderr, "Levels go from 1 to %d\n", tour::TourPlayer::kTopLevel);
    return 2;
  }
  App::Start(GameIdentity());
  if (!log.empty()) Log::SetFile(log);
  // Set the clock before the audio recorder opens, because the recorder uses it. A shared server needs the real time.
  server.empty() ? Time::UseManualClock() : Time::UseManualClock(Time::UtcMilliseconds());
  if ((isInteractive || isDrawn) && !Renderer::Open({.width = 1280, .height = 720, .isOffscreen = true}))
    return App::End(1);
  if (isInteractive && !Audio::OpenRecorder()) return App::End(1);
  // In the interactive tour, frames are only drawn for commands that need an image.
  if (isInteractive) FrameLoop::OnDraw.Remove(&Renderer::DrawFrame);
  // Uses the lowest quality. Nobody looks at these frames, and without a GPU, a frame of the best quality takes a
  // second.
  const auto drawPlainly = [] {
    if (Renderer::Quality() > 0) Renderer::SetQuality(0);
  };
  if (isDrawn && !isInteractive) FrameLoop::OnInput.Add(drawPlainly);
  tour::TourPlayer player(level, server, hasStore);
  if (!device.empty()) SimulatedDevice::Install(device, isInteractive && level == 0);
  if (isFailing) player.StartFaults();
  if (isInteractive && level == 0) {
    player.Start();
  } else if (!player.Enter()) {
    std::fprintf(stderr, "The game does not start\n");
    return 1;
  }
  const bool isWell = isInteractive ? tour::PlayInteractively(player)
                      : monkey > 0  ? tour::LetMonkeyPlay(player, static_cast<float>(monkey), seed)
                      : matrix > 0  ? tour::TryCombinations(player, matrix, tellsSteps)
                                    : tour::ShowEverything(player, tellsSteps);
  std::printf("%s\n", isWell ? "All is well" : "There were complaints");
  return isWell ? 0 : 1;
}
