// What a battle of ten costs the client: a hot fight on the square, also drawn, a lull, and battle after battle.
// Then the same with a picture, at the lowest quality.
// The real game against the local back end in this process. The servers and the nine others work while the frame takes
// its input, so only what follows that is counted.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <ctime>

#include "backend/Backend.h"
#include "backend/battle/BattleServer.h"
#include "backend/simulation/SimulatedPlayer.h"
#include "benchmarks/Allocations.h"
#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/device/LocalNetwork.h"
#include "engine/input/Devices.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "engine/storage/Preferences.h"
#include "game/assets/effects/BattleUnitEffects.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/ILookController.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/session/BattleManager.h"
#include "game/core/GameIdentity.h"
#include "game/core/SceneNames.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/maps/MapPlaces.h"
#include "game/net/battle/BattleServerConnectionController.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/startup/ConnectionManager.h"
#include "game/startup/scenes/FirstLoadingPerfomanceManager.h"

using namespace engine;
using backend::SimulatedPlayer;

namespace {

double ThreadMilliseconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

// The game in its menu, and its company. There is one for the whole program.
class Arena : public Object {
 public:
  static Arena& Instance() {
    static Arena& arena = *new Arena;
    return arena;
  }

  // From the menu until all ten stand on the square, or the player somewhere else.
  void Enter(std::optional<battle::SpawnTransform> ownPlace = {}) {
    _ownPlace = ownPlace;
    RoomConnectorsFactory::FastJoinRoom(GameModeType::TEAM_DEATHMATCH);
    for (const auto& other : _others) other->Search(GameModeType::TEAM_DEATHMATCH);
    if (!FrameLoop::RunUntil([] { return Connection().Battle() && Connection().Battle()->IsPlayed(); })) {
      throw std::runtime_error("no battle has begun");
    }
    Connection().Battle()->GameMode().SendSpawnRequest();
    FrameLoop::Run(5);
  }
  void Leave() {
    Devices::SimulateMouseButton(MouseButton::Left, false);
    for (const auto& other : _others) other->Leave();
    Connection().LeaveRoomByUser();
    FrameLoop::Run(3);
  }

  // Before each frame of a fight: each of the others fires five times a second, and so does the player, who comes back
  // soon after each death.
  void Fight() {
    const int frame = Time::FrameCount();
    for (size_t index = 0; index < _others.size(); ++index) {
      if ((frame + index) % 12 == 0) Attack(*_others[index]);
    }
    Devices::SimulateMouseButton(MouseButton::Left, frame % 12 < 3);
    const BattleManager& battle = *Connection().Battle();
    if (frame % 120 == 0 && battle.LocalPlayer()->IsDead()) battle.GameMode().SendSpawnRequest();
  }

  struct Cost {
    double milliseconds = 0;
    int64_t allocations = 0;
  };
  Cost Step() {
    FrameLoop::Step();
    return {ThreadMilliseconds() - _began.milliseconds, allocations - _began.allocations};
  }

 private:
  Arena() {
    Log::SetConsole(false);
    App::Start(GameIdentity());
    Time::UseManualClock();
    Preferences::Open(":memory:");
    Credentials::Open(":memory:");
    Network::Install(std::make_unique<LocalNetwork>());
    _servers.ServeInProcess();
    for (int index = 1; index < 3; ++index) _servers.Battles(index).settings.isOpen = false;
    backend::BattleSettings& settings = _servers.Battles(0).settings;
    settings.battleKills = 10'000;
    settings.spawnPlace = [this](int userID) {
      if (_ownPlace && userID == LocalUser::UserID()) return *_ownPlace;
      const float heading = 36.0f * static_cast<float>(userID);
      const Vec3 place = Vec3{0, 0, -5} - Quat::Euler(0, heading, 0) * Vec3{0, 0, 2.5f};
      return battle::SpawnTransform{.X = place.x, .Z = place.z, .RotationY = heading};
    };
    FirstLoadingPerfomanceManager::AnswerUnattended();
    CustomSceneManager::LoadScene(SceneNames::FirstLoadingPerfomance);
    if (!FrameLoop::RunUntil(&ConnectionManager::IsOnline)) throw std::runtime_error("the game does not start");
    while (_others.size() < 9) {
      _others.push_back(std::make_unique<SimulatedPlayer>("http://web.inproc/", Format("phone {0}", _others.size())));
    }
    FrameLoop::OnInput.Add(this, [this] { _began = {ThreadMilliseconds(), allocations}; });
  }

  static BattleServerConnectionController& Connection() { return BattleServerConnectionController::Instance(); }
  static void Attack(SimulatedPlayer& player) {
    const SimulatedPlayer::Battle& room = player.Room();
    const SimulatedPlayer::Fighter& self = room.fighters.at(room.actor);
    if (!self.isAlive) return;
    if (self.loaded == 0) return player.Reload();
    for (const auto& [actor, other] : room.fighters) {
      if (other.isAlive && other.team != self.team) return player.Shoot(actor);
    }
  }

  backend::Backend _servers;
  std::vector<std::unique_ptr<SimulatedPlayer>> _others;
  std::optional<battle::SpawnTransform> _ownPlace;
  Cost _began;
};

// It begins with the first shot, so that the worst frame tells of what is loaded too late.
void HotFight(benchmark::State& state) {
  Arena& arena = Arena::Instance();
  arena.Enter();
  int deaths = 0;
  BattleServerConnectionController::Instance().Battle()->OnPlayerKilled.Add(&arena, [&](auto&&...) { ++deaths; });
  double worst = 0;
  for (auto _ : state) {
    arena.Fight();
    const Arena::Cost cost = arena.Step();
    state.SetIterationTime(cost.milliseconds / 1e3);
    worst = std::max(worst, cost.milliseconds);
  }
  state.counters["worst_ms"] = worst;
  state.counters["deaths"] = deaths;
  state.counters["MB"] = App::Memory().resident / 1e6;
  arena.Leave();
}
BENCHMARK(HotFight)->Iterations(3600)->UseManualTime()->Unit(benchmark::kMillisecond);

// The same at 1280 x 720 and the lowest quality. Its processor time is that of all threads of a driver without a card.
void DrawnFight(benchmark::State& state) {
  Arena& arena = Arena::Instance();
  arena.Enter();
  Renderer::SetQuality(0);
  if (!Renderer::Open({.width = 1280, .height = 720, .isOffscreen = true})) {
    arena.Leave();
    return state.SkipWithError("no graphics driver");
  }
  const auto drawFrame = [&] {
    arena.Fight();
    arena.Step();
    Renderer::Capture();  // waits for the picture, as showing it does
  };
  for (int frame = 0; frame < 20; ++frame) drawFrame();  // the driver translates its programs
  for (auto _ : state) drawFrame();
  state.counters["triangles"] = Renderer::LastFrame().triangles;
  state.counters["calls"] = Renderer::LastFrame().drawCalls;
  Renderer::Close();
  arena.Leave();
}
BENCHMARK(DrawnFight)->Iterations(240)->UseRealTime()->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);

// The others walk, and nobody shoots. A frame in which no message comes or goes must not allocate.
void Lull(benchmark::State& state) {
  Arena& arena = Arena::Instance();
  arena.Enter();
  FrameLoop::Run(10);  // until every list has grown to its size
  int64_t made = 0, cleanFrames = 0;
  for (auto _ : state) {
    const Arena::Cost cost = arena.Step();
    state.SetIterationTime(cost.milliseconds / 1e3);
    made += cost.allocations;
    cleanFrames += cost.allocations == 0;
  }
  state.counters["allocations"] = benchmark::Counter(made, benchmark::Counter::kAvgIterations);
  state.counters["frames_without"] = benchmark::Counter(cleanFrames, benchmark::Counter::kAvgIterations);
  if (cleanFrames == 0) state.SkipWithError("every frame allocates");
  arena.Leave();
}
BENCHMARK(Lull)->Iterations(1200)->UseManualTime()->Unit(benchmark::kMillisecond);

// How much more the heap holds after the last than after the second; the servers' own is among it.
void BattleAfterBattle(benchmark::State& state) {
  Arena& arena = Arena::Instance();
  std::vector<double> heaps;
  for (auto _ : state) {
    arena.Enter();
    for (int frame = 0; frame < 300; ++frame) {
      arena.Fight();
      arena.Step();
    }
    arena.Leave();
    heaps.push_back(static_cast<double>(mallinfo2().uordblks));
  }
  state.counters["grown_KB"] = (heaps.back() - heaps.at(1)) / 1e3;
}
BENCHMARK(BattleAfterBattle)->Iterations(20)->Unit(benchmark::kMillisecond);

// --- with a picture

IFirstLookBattlePlayer& EnterAtView(int index) {
  const MapView& view = MapPlaces::Of("Harbor")->Views.at(index);
  Arena::Instance().Enter({{.X = view.Eye.x, .Y = view.Eye.y - 1.65f, .Z = view.Eye.z, .RotationY = view.Heading}});
  IFirstLookBattlePlayer& player = *BattleServerConnectionController::Instance().Battle()->LocalPlayer();
  player.SoldierController()->LookController()->Spawn({view.Pitch, view.Heading, 0});
  return player;
}

void DrawFramesAndLeave(benchmark::State& state) {
  Renderer::SetQuality(0);
  if (Renderer::Open({.width = 1280, .height = 720, .isOffscreen = true})) {
    FrameLoop::Run(0.1f);
    Renderer::Capture();
    const double before = ThreadMilliseconds();
    for (auto _ : state) {
      FrameLoop::Step();
      Renderer::Capture();  // waits for the picture, as showing it does
    }
    // What more cores do not shorten.
    state.counters["main_ms"] = (ThreadMilliseconds() - before) / state.iterations();
    state.counters["triangles"] = Renderer::LastFrame().triangles;
    state.counters["calls"] = Renderer::LastFrame().drawCalls;
    Renderer::Close();
  } else {
    state.SkipWithError("no graphics driver");
  }
  Arena::Instance().Leave();
}

// From one of the map's views.
void Drawn(benchmark::State& state) {
  EnterAtView(state.range(0));
  DrawFramesAndLeave(state);
}
BENCHMARK(Drawn)->DenseRange(0, 9)->Iterations(60)->UseRealTime()->MeasureProcessCPUTime()->Unit(
    benchmark::kMillisecond);

// Into a cloud that stands so many metres ahead.
void FiringIntoSmoke(benchmark::State& state) {
  const IFirstLookBattlePlayer& player = EnterAtView(0);
  const Vec3 ahead = Quat::Euler(0, MapPlaces::Of("Harbor")->Views[0].Heading, 0) * Vec3::Forward();
  SceneObject& smoke = *Templates::Instantiate("Effects/Smoke");
  smoke.SetPosition(player.WorldPosition() + ahead * state.range(0));
  smoke.GetComponent<SmokeParticleEffect>()->Play({});
  FrameLoop::Run(4);
  Devices::SimulateMouseButton(MouseButton::Left, true);
  FrameLoop::Run(0.5f);
  DrawFramesAndLeave(state);
}
BENCHMARK(FiringIntoSmoke)
    ->Arg(1)
    ->Arg(7)
    ->Arg(500)
    ->Iterations(60)
    ->UseRealTime()
    ->MeasureProcessCPUTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
