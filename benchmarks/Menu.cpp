// The processor time of the menu: the idle lobby, and the two frames in which a window opens. The local back end runs
// in the same process, so its work is included.

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <thread>

#include "backend/Backend.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/LocalNetwork.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/ScrollView.h"
#include "game/core/SceneNames.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/rooms/loading/LoadingBattleWindowV2.h"
#include "game/social/ClanExtended.h"
#include "game/social/LocalUserClan.h"
#include "game/startup/ConnectionManager.h"
#include "game/startup/scenes/FirstLoadingPerfomanceManager.h"
#include "game/ui/menu/armory/WeaponsWindowV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

// Starts the game once and shares it among all benchmarks here. Whatever one of them opens or
// loads stays for the next, so the order of registration matters: those that measure a first time
// must come before those that repeat the same work.
class Menu : public benchmark::Fixture {
 public:
  // Runs before each benchmark and each of its arguments, outside the timed loop. Only the first
  // call starts the game; later ones find it running.
  void SetUp(benchmark::State& state) override {
    backend::Backend& servers = Servers();
    if (!FrameLoop::RunUntil(&ConnectionManager::IsOnline) || !servers.accounts.Problem().empty()) {
      state.SkipWithError("the game does not start");
    }
    FrameLoop::Run(1);
  }

 protected:
  // Opens a window and runs two frames, because some windows fill themselves only in the second one.
  static void Open(WindowType type) {
    WindowsManagerV2::Instance()->ShowInstantlyWithoutAddingToStack(type);
    FrameLoop::Step();
    FrameLoop::Step();
  }
  // Opens the renderer with a driver that draws nothing, because drawing in software would distort the result. Returns
  // false if it cannot be opened.
  static bool StartDrawing() {
    // Must be set before `Renderer::Open`, because the driver reads it when it is created.
    setenv("GALLIUM_NOOP", "1", 1);
    // An earlier benchmark may have opened the renderer already. It then stays open until the
    // process exits, and the menu is not loaded again.
    if (Renderer::IsOpen()) return true;
    if (!Renderer::Open({.width = 2340, .height = 1080, .isOffscreen = true})) return false;
    CustomSceneManager::LoadScene(SceneNames::Menu);  // loads the menu again, this time with a renderer
    FrameLoop::Run(1);
    return true;
  }

  // The static reference makes `Start` run exactly once, on the first call.
  static backend::Backend& Servers() {
    static backend::Backend& servers = Start();
    return servers;
  }

 private:
  // The order matters: storage, network and server must be in place before the last step loads the
  // scene with which the client starts.
  static backend::Backend& Start() {
    Log::SetConsole(false);
    Time::UseManualClock();
    Preferences::Open(":memory:");
    Credentials::Open(":memory:");
    Network::Install(std::make_unique<LocalNetwork>());
    static backend::Backend servers;
    servers.accounts.beginning = backend::Account::kTrained;
    servers.ServeInProcess();
    FirstLoadingPerfomanceManager::UseDefaultAnswers();
    CustomSceneManager::LoadScene(SceneNames::FirstLoadingPerfomance);
    // Registered after `servers` is constructed, so it runs before `servers` is destroyed. The
    // frame loop and the renderer are thus shut down while the back end still exists.
    std::atexit([] {
      FrameLoop::Shutdown();
      Renderer::Close();
    });
    return servers;
  }
};

// Registers one run per window. The enumerator travels as an integer argument, and the benchmark
// casts `state.range(0)` back to `WindowType`.
void EachWindow(benchmark::internal::Benchmark* benchmark) {
  using enum WindowType;
  for (const WindowType type :
       {Lobby, BattleModes, Equipment, Weapons, KillStreaks, GrenadesAndBoostersWindow, WearsWindow, Shop, Subscription,
        BlackMarket, GameEventsWindow, SeasonPass, WayToGlory, AbilityWindow, GachimuchiWindow, LevelInfoWindow,
        RatingSelection, Leadersboard, BattleRewards}) {
    benchmark->Arg(static_cast<int>(type));
  }
}

// Puts the player into a clan with fifty members and a hundred lines of chat.
void EnterLargeClan() {
  constexpr int kMembers = 50, kLines = 100;
  JSON_ClanExtended json{.i = {.cid = 3, .mcnt = kMembers, .macnt = kMembers, .n = "Harbour Owls", .t = "OWL"}};
  for (int member = 1; member <= kMembers; ++member) {
    // Levels cycle through 3, 4 and 2, and the ratings run from 100 to 5,000, so the rows differ
    // from each other.
    json.m.push_back(
        {.uid = member, .mlvl = 2 + member % 3, .n = Format("Member_{0}", member), .utr = 100 * member, .ul = member});
  }
  LocalUserClan::SetClan(std::make_shared<ClanExtended>(json), false);
  const int64_t now = Time::UtcMilliseconds() / 1000;
  for (int line = 0; line < kLines; ++line) {
    LocalUserClan::Clan()->ProcessChatMessage(
        {{1 + line % kMembers, now - kLines + line}, Format("Who is in for round {0} at the harbour tonight?", line)});
  }
}

// Lists the weapons and their paints repeatedly until the list has `count` items. Returns the list.
ScrollView& ListItems(int64_t count) {
  auto& window = dynamic_cast<WeaponsWindowV2&>(
      *WindowsManagerV2::Instance()->ShowInstantlyWithoutAddingToStack(WindowType::Weapons));
  std::vector<CCItem*> items;
  // `i` runs past the end of the catalogue and wraps around, so the same weapon can be listed
  // several times. With 40 suitable weapons, 200 items take five rounds. At least one weapon must
  // be enabled and not yet bought, or the loop would not end.
  for (size_t i = 0; std::ssize(items) < count; ++i) {
    const auto& weapons = ShopManager::Instance().Weapons;
    Weapon& weapon = *weapons[i % weapons.size()];
    if (weapon.IsEnabled && !weapon.IsBuyed) items.push_back(&weapon);
  }
  window.FillItemsList(items, {});
  return *window.Owner().GetComponentInChildren<ScrollView>();
}

// Must be registered before the benchmarks that call `StartDrawing`, because the renderer stays
// open after them and the lobby would then be drawn too.
BENCHMARK_DEFINE_F(Menu, LobbyAtRestWithoutDrawing)(benchmark::State& state) {
  for (auto _ : state) FrameLoop::Step();
}
BENCHMARK_REGISTER_F(Menu, LobbyAtRestWithoutDrawing)->Unit(benchmark::kMicrosecond);

// Measures opening a window for the first time, when its glyphs and sprites have not been rendered yet.
BENCHMARK_DEFINE_F(Menu, WindowOpensForTheFirstTime)(benchmark::State& state) {
  if (!StartDrawing()) return state.SkipWithError("no graphics driver");
  const auto type = static_cast<WindowType>(state.range(0));
  state.SetLabel(EnumText(type));
  for (auto _ : state) Open(type);
}
// One iteration only: a second one would find the glyphs and sprites ready and lower the average.
BENCHMARK_REGISTER_F(Menu, WindowOpensForTheFirstTime)
    ->Apply(&EachWindow)
    ->Iterations(1)
    ->Unit(benchmark::kMicrosecond);

BENCHMARK_DEFINE_F(Menu, APopupOpensForTheFirstTime)(benchmark::State& state) {
  if (!StartDrawing()) return state.SkipWithError("no graphics driver");
  for (auto _ : state) {
    PopupManagerV2::Instance().ShowPopup(PopupType::RateUsPopup);
    FrameLoop::Step();
    FrameLoop::Step();
  }
  // Done after the loop, so closing is not timed and the popup does not lie over the windows of
  // later benchmarks.
  PopupManagerV2::Instance().DestroyAllPopupsInAllLayers();
}
BENCHMARK_REGISTER_F(Menu, APopupOpensForTheFirstTime)->Iterations(1)->Unit(benchmark::kMicrosecond);

// Relies on `WindowOpensForTheFirstTime` having run before it. If a filter leaves that one out,
// the first iteration here includes the first-time work.
BENCHMARK_DEFINE_F(Menu, WindowOpensAgain)(benchmark::State& state) {
  if (!StartDrawing()) return state.SkipWithError("no graphics driver");
  const auto type = static_cast<WindowType>(state.range(0));
  state.SetLabel(EnumText(type));
  for (auto _ : state) Open(type);
}
BENCHMARK_REGISTER_F(Menu, WindowOpensAgain)->Apply(&EachWindow)->Unit(benchmark::kMicrosecond);

// Takes `open` as a pointer because `Menu::Open` is protected: this free function cannot name it,
// but the benchmarks derived from `Menu` can. The clan is built before the loop and is not timed.
void OpenLargeClan(benchmark::State& state, void (*open)(WindowType)) {
  EnterLargeClan();
  for (auto _ : state) open(WindowType::ClanMenu);
}

BENCHMARK_DEFINE_F(Menu, ALargeClanOpensForTheFirstTime)(benchmark::State& state) {
  if (!StartDrawing()) return state.SkipWithError("no graphics driver");
  OpenLargeClan(state, &Open);
}
BENCHMARK_REGISTER_F(Menu, ALargeClanOpensForTheFirstTime)->Iterations(1)->Unit(benchmark::kMicrosecond);

// Enters a newly built clan in place of the previous one, so the hundred lines of chat do not add
// up between runs.
BENCHMARK_DEFINE_F(Menu, ALargeClanOpensAgain)(benchmark::State& state) {
  if (!StartDrawing()) return state.SkipWithError("no graphics driver");
  OpenLargeClan(state, &Open);
}
BENCHMARK_REGISTER_F(Menu, ALargeClanOpensAgain)->Unit(benchmark::kMicrosecond);

// Measures opening a window with `state.range(0)` items, and drawing its first frame.
BENCHMARK_DEFINE_F(Menu, AListIsFilled)(benchmark::State& state) {
  if (!StartDrawing()) return state.SkipWithError("no graphics driver");
  for (auto _ : state) {
    // The time includes showing the window and collecting the items, not only filling the list.
    ListItems(state.range(0));
    FrameLoop::Step();
  }
}
BENCHMARK_REGISTER_F(Menu, AListIsFilled)->Arg(200)->Unit(benchmark::kMicrosecond);

// Moves the list by a hundredth of its range per frame and jumps back to 0 after the end, so a
// sweep takes about a hundred frames. Rounding can carry the last step slightly beyond 1.
static void Scroll(ScrollView& list, benchmark::State& state) {
  float place = 0;
  for (auto _ : state) {
    place = place < 1 ? place + 0.01f : 0;
    list.SetVerticalPosition(place);
    FrameLoop::Step();
  }
}

BENCHMARK_DEFINE_F(Menu, AListScrolls)(benchmark::State& state) {
  if (!StartDrawing()) return state.SkipWithError("no graphics driver");
  ScrollView& list = ListItems(state.range(0));
  // Runs the first frame after filling outside the loop, so that only scrolling is timed.
  FrameLoop::Step();
  Scroll(list, state);
}
BENCHMARK_REGISTER_F(Menu, AListScrolls)->Arg(200)->Unit(benchmark::kMicrosecond);

BENCHMARK_DEFINE_F(Menu, ALeagueScrolls)(benchmark::State& state) {
  if (!StartDrawing()) return state.SkipWithError("no graphics driver");
  // The accounts must exist before the window opens, as they are to appear in its ranking.
  for (int64_t i = 0; i < state.range(0); ++i) Servers().accounts.Create(Format("Ranked_{0}", i));
  WindowsManagerV2::Instance()->ShowInstantlyWithoutAddingToStack(WindowType::Leadersboard);
  FrameLoop::Run(1);
  // Selects the longest of the window's lists.
  const auto lists = WindowsManagerV2::Instance()->ActiveWindow()->Owner().GetComponentsInChildren<ScrollView>();
  // Compares the lists by the number of their rows, so they must be filled by now. The window must
  // contain at least one list, because the result is dereferenced without a check.
  ScrollView& players = **std::ranges::max_element(
      lists, {}, [](const ScrollView* list) { return list->Content()->Owner().ChildCount(); });
  // Shows the number of rows actually present, which need not equal the argument.
  state.SetLabel(Format("{0} rows", players.Content()->Owner().ChildCount()));
  Scroll(players, state);
}
BENCHMARK_REGISTER_F(Menu, ALeagueScrolls)->Arg(100)->Unit(benchmark::kMicrosecond);

// Must be the last benchmark, because it unloads the menu's scene.
BENCHMARK_DEFINE_F(Menu, TheSearchOpensForTheFirstTime)(benchmark::State& state) {
  if (!StartDrawing()) return state.SkipWithError("no graphics driver");
  for (auto _ : state) {
    Scenes::Load(SceneNames::LoadingBattle);
    Scenes::FindComponent<LoadingBattleWindowV2>()->OnSearchingForRoom();
    FrameLoop::Step();
  }
}
BENCHMARK_REGISTER_F(Menu, TheSearchOpensForTheFirstTime)->Iterations(1)->Unit(benchmark::kMicrosecond);

// Measures the longest of the frames in which the map appears and its poster is loaded.
BENCHMARK_DEFINE_F(Menu, TheMapShowsForTheFirstTime)(benchmark::State& state) {
  // Uses the window that `TheSearchOpensForTheFirstTime` left in the scene. There is none if that
  // benchmark was filtered out, and this one is then skipped.
  auto* const window = Scenes::FindComponent<LoadingBattleWindowV2>();
  if (!window) return state.SkipWithError("it follows the search");
  // Returns the processor time of this thread in seconds. Sleeping does not count, and neither
  // does work on other threads.
  const auto now = [] {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
  };
  for (auto _ : state) {
    // Taken before the two calls below, so their cost is part of the first frame.
    double last = now(), longest = 0;
    window->FillMapInfo("Harbor", "Maps/map_Harbor_name", "Modes/title_BOMB");
    window->OnWaitingForPlayers();
    for (int frame = 0; frame < 30; ++frame) {
      FrameLoop::Step();
      longest = std::max(longest, now() - last);
      // Spaces the frames at about 60 a second, which gives work on other threads real time to
      // finish. `last` is read again afterwards, so that the next frame starts from there.
      std::this_thread::sleep_for(std::chrono::milliseconds(16));
      last = now();
    }
    // Reports the worst frame and not the sum: frames of 2, 9 and 3 ms give 9 ms. `UseManualTime`
    // below makes the library use this value instead of its own clock.
    state.SetIterationTime(longest);
  }
}
BENCHMARK_REGISTER_F(Menu, TheMapShowsForTheFirstTime)->Iterations(1)->UseManualTime()->Unit(benchmark::kMicrosecond);

}  // namespace
