#include <array>
#include <random>

#include "backend/ProcessStats.h"
#include "engine/base/Time.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/contracts/IGameMode.h"
#include "game/battle/session/BattleManager.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/core/types/GameModes.h"
#include "game/core/types/WindowType.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "tools/tour/Tour.h"

using namespace engine;

namespace tour {

namespace {

constexpr std::string_view kKeys[] = {
    "w", "a",     "s",   "d",      "r",  "e",    "q",    "f",     "c",          "v",         "g",      "h",     "b",
    "n", "m",     "t",   "x",      "z",  "1",    "2",    "3",     "4",          "5",         "6",      "7",     "8",
    "9", "space", "tab", "return", "up", "down", "left", "right", "left shift", "left ctrl", "escape", "escape"};
constexpr std::array<std::pair<int, int>, 5> kSizes{{{1600, 900}, {1024, 768}, {2340, 1080}, {640, 360}, {900, 1600}}};

// Game time on one screen after which the player counts as stuck.
constexpr float kMaxStaySeconds = 240;
constexpr float kStatsIntervalSeconds = 600;

// The mode of the current battle, or else the window.
std::string ModeOrWindow(const TourPlayer& player) {
  if (BattleServerConnectionController::HasInstance()) {
    const BattleManager* const battle = BattleServerConnectionController::Instance().Battle();
    if (battle && battle->IsPlayed()) return EnumText(battle->GameMode().Type());
  }
  const std::string place = player.Place();
  return place.substr(0, place.find(" > "));
}

// Joins a battle of a random mode, because random clicks seldom get past the first modes of the list.
void LookForBattle(int lot) {
  std::vector<GameModeType> open;
  for (const GameModeFacts& facts : GameModeFacts::All()) {
    if (facts.IsPlayed() && AccessLimiter::IsGameModeAccessible(facts.mode, LocalUser::Level())) {
      open.push_back(facts.mode);
    }
  }
  if (!open.empty()) RoomConnectorsFactory::FastJoinRoom(open[lot % open.size()]);
}

}  // namespace

bool LetMonkeyPlay(TourPlayer& player, float seconds, int seed) {
  std::mt19937 lot(seed);
  const auto upTo = [&](int most) { return static_cast<int>(lot() % most); };
  const float end = Time::UnscaledNow() + seconds;
  float nextStatsAt = Time::UnscaledNow() + kStatsIntervalSeconds;
  std::string place;
  float since = 0;
  std::map<std::string, float> diary;
  float before = Time::UnscaledNow();
  while (Time::UnscaledNow() < end && !FrameLoop::IsQuitting()) {
    const int command = upTo(100);
    // The percentage of steps that press a control. It is low in battles, because a fight needs more keys.
    const int presses = CustomSceneManager::IsCurrentSceneIsGame() ? 10 : 55;
    if (TourPlayer::IsQuitPopupOpen()) {
      player.PressKey("escape");
    } else if (command < presses) {
      const auto controls = player.Controls();
      if (!controls.empty())
        player.Press(*std::next(controls.begin(), upTo(static_cast<int>(controls.size())))->second);
    } else if (command < 85) {
      player.PressKey(kKeys[upTo(std::size(kKeys))], static_cast<float>(upTo(8)) / 10);
    } else if (command < 95) {
      // Drags from one random point to another.
      const auto point = [&] { return Vec2(upTo(Renderer::Width()), upTo(Renderer::Height())); };
      Devices::SimulateMouse(point());
      Devices::SimulateMouseButton(MouseButton::Left, true);
      FrameLoop::Step();
      Devices::SimulateMouse(point());
      FrameLoop::Step();
      Devices::SimulateMouseButton(MouseButton::Left, false);
      FrameLoop::Step();
    } else if (command < 97) {
      const auto [width, height] = kSizes[upTo(kSizes.size())];
      Renderer::Resize(width, height);
    } else if (command < 98) {
      player.BreakConnections();
      player.SetRoundTrip(static_cast<float>(upTo(5)) / 10);
    } else if (player.Place() == EnumText(WindowType::Lobby)) {
      LookForBattle(upTo(1000));
    } else {
      player.Settle();
      if (!CustomSceneManager::IsCurrentSceneIsGame()) player.CompareAccounts();
    }
    player.Run(static_cast<float>(upTo(10)) / 10);
    diary[ModeOrWindow(player)] += Time::UnscaledNow() - std::exchange(before, Time::UnscaledNow());
    if (Time::UnscaledNow() > nextStatsAt) {
      nextStatsAt += kStatsIntervalSeconds;
      std::printf("after %.0f minutes: %s\n", Time::UnscaledNow() / 60,
                  backend::ProcessStats::Collect().ToString().c_str());
      std::fflush(stdout);
    }
    player.ReadScreen();
    if (const std::string now = player.Place(); now != place) {
      place = now;
      since = Time::UnscaledNow();
    } else if (Time::UnscaledNow() - since > kMaxStaySeconds) {
      player.Complain("There is no way out of here");
      since = Time::UnscaledNow();
    }
  }
  std::printf("Minutes in each place:");
  for (const auto& [where, spent] : diary) std::printf(" %s %.1f", where.c_str(), spent / 60);
  std::printf("\n");
  return player.Complaints().empty();
}

}  // namespace tour
