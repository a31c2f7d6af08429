// Measures what a battle of ten players costs the client, the server and the network: a busy fight against players and
// against bots, a quiet phase, the HUD, a player who joins, and many battles in a row. The last benchmarks also draw,
// at the lowest quality. All times are processor times. The limits:
//
//   the client, not drawing   0.6 ms a frame and 150 MB; no frame over 8 ms; no allocation in a frame without messages
//   with ten grenades and
//   four killstreaks          1 ms a frame
//   its idle HUD              0.08 ms a frame; the scores and the respawn popup open within a frame
//   the server                5 ms a second for the room; 5 KB a second to each client
//   twenty battles            the heap does not grow after the second one
//   drawn in software         60 ms a frame
//
// Runs the real game, with the servers and the other players in the same process and real sockets between them.

#include <benchmark/benchmark.h>

#include <ctime>
#include <thread>

#include "backend/Backend.h"
#include "backend/battle/BattleServer.h"
#include "backend/simulation/SimulatedPlayer.h"
#include "benchmarks/Allocations.h"
#include "benchmarks/Traffic.h"
#include "engine/base/Time.h"
#include "engine/debug/Console.h"
#include "engine/device/App.h"
#include "engine/device/LocalNetwork.h"
#include "engine/input/Devices.h"
#include "engine/render/Renderer.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "engine/storage/Preferences.h"
#include "engine/web/Http.h"
#include "game/assets/effects/BattleUnitEffects.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/ILookController.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/session/BattleManager.h"
#include "game/core/GameIdentity.h"
#include "game/core/SceneNames.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/maps/MapPlaces.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/startup/ConnectionManager.h"
#include "game/startup/scenes/FirstLoadingPerfomanceManager.h"
#include "game/ui/battle/BattleUIManager.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;
using backend::SimulatedPlayer;

namespace {

constexpr int kFrameRate = 60;

double ThreadMilliseconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

struct Cost {
  double milliseconds = 0;
  int64_t allocations = 0, sent = 0, received = 0;

  static Cost SoFar() { return {ThreadMilliseconds(), ::allocations, bytesSent, bytesReceived}; }
  Cost operator+(const Cost& other) const {
    return {milliseconds + other.milliseconds, allocations + other.allocations, sent + other.sent,
            received + other.received};
  }
  Cost operator-(const Cost& other) const {
    return {milliseconds - other.milliseconds, allocations - other.allocations, sent - other.sent,
            received - other.received};
  }
};

// The costs of a sequence of frames.
struct FrameCosts {
  int frames = 0;
  Cost client, servers;
  double worst = 0;     // duration of the client's longest frame
  int quietFrames = 0;  // frames without network messages
  int64_t allocationsInQuietFrames = 0;

  double MillisecondsAFrame() const { return client.milliseconds / frames; }
  double ASecond(double amount) const { return amount / frames * kFrameRate; }
};

// The real game with nine simulated players. It starts in the menu. There is one instance for the whole program.
class BenchmarkGame : public Object {
 public:
  struct Setup {
    int players = 9;  // in addition to the client's player
    bool hasBots = false;
    std::optional<battle::SpawnTransform> ownPlace;  // where the client's player spawns; empty: on the map's square
  };

  static BenchmarkGame& Instance() {
    static BenchmarkGame& game = *new BenchmarkGame;
    return game;
  }
  static BattleManager& Battle() { return *Ref(Connection().Battle()); }

  // Runs from the menu until the battle has started and the player has requested the first spawn.
  void Enter(const Setup& setup) {
    _setup = setup;
    _servers.Battles(0).settings.bots = setup.hasBots ? BattleAIMode::MultiPlayerAI : BattleAIMode::None;
    RoomConnectorsFactory::FastJoinRoom(GameModeType::TEAM_DEATHMATCH);
    for (_playing = 0; _playing < setup.players;) LetOneJoin();
    if (!FrameLoop::RunUntil([] { return Connection().Battle() && Battle().IsPlayed(); })) {
      throw std::runtime_error("no battle has begun");
    }
    FrameLoop::Run(0.5f);
    Battle().GameMode().SendSpawnRequest();
  }
  // Enters a battle, and waits until all players have spawned and lost their spawn shields.
  void EnterAndSettle(const Setup& setup) {
    Enter(setup);
    FrameLoop::Run(5);
  }
  SimulatedPlayer& LetOneJoin() {
    SimulatedPlayer& other = *_others.at(_playing++);
    other.Search(GameModeType::TEAM_DEATHMATCH);
    return other;
  }
  // Gives the player who joins next a weapon and clothes that no other player has. Returns his previous account for
  // Restore.
  backend::Account OutfitNext() {
    SimulatedPlayer& other = *_others.at(_playing);
    if (other.UserID() == 0) other.SignIn();
    FrameLoop::RunUntil([&] { return other.UserID() != 0; });
    backend::Account& account = *_servers.accounts.Find(other.UserID());
    const backend::Account before = account;
    Loadout& kit = account.kits.begin()->second;
    const ShopManager& shop = ShopManager::Instance();
    std::vector<int> guns;
    for (const auto& weapon : shop.Weapons) {
      if (weapon->Slot == 1) guns.push_back(weapon->ItemID);
    }
    account.Give(CCItemType::WEAPON, kit.weapons[0] = guns.at(_playing % guns.size()));
    for (const CCWearType type : CCWearTypeIEnumerable) {
      const std::vector<Wear*> wears = shop.GetWearsListByType(type);
      int& worn = kit.wears.at(static_cast<int>(type) - static_cast<int>(CCWearType::Hats));
      if (!wears.empty()) account.Give(CCItemType::WEAR, worn = wears[_playing % wears.size()]->ItemID);
    }
    return before;
  }
  void Restore(const backend::Account& account) { _servers.accounts.Find(account.Id())->kits = account.kits; }
  // Makes each of the other players throw this grenade, even if they do not own it.
  void ThrowAll(const std::string& grenade) {
    const Grenade& item = **std::ranges::find(ShopManager::Instance().Grenades, grenade,
                                              [](const auto& known) { return known->SystemName; });
    Console::Run("Grenade = " + grenade);
    FrameLoop::Run(0.2f);
    for (int index = 0; index < _playing; ++index) {
      SimulatedPlayer& other = *_others[index];
      const SimulatedPlayer::Fighter& self = other.Room().fighters.at(other.Room().actor);
      const uint8_t slot = static_cast<uint8_t>(static_cast<int>(item.Slot) - 1);
      const Vec3 direction = Quat::Euler(-20, self.heading, 0) * Vec3::Forward();
      other.Send(battle::LaunchGrenadeBattleUnitRequest{slot});
      other.Send(battle::ThrowGrenadeBattleUnitThrowTrajectoryRequest{
          static_cast<int16_t>(item.ItemID), slot, {other.ServerTime(), self.position + Vec3{0, 1.5f, 0}, direction}});
    }
  }
  void Leave() {
    Devices::SimulateMouseButton(MouseButton::Left, false);
    for (int index = 0; index < _playing; ++index) _others[index]->Leave();
    Connection().LeaveRoomByUser();
    FrameLoop::Run(3);
  }

  // Controls the players in each frame of a fight: all fire five times per second, and the client's player respawns
  // soon after each death.
  void Fight() {
    const int frame = Time::FrameCount();
    for (int index = 0; index < _playing; ++index) {
      if ((frame + index) % 12 == 0) Attack(*_others[index]);
    }
    const bool isDead = Battle().LocalPlayer()->IsDead();
    Devices::SimulateMouseButton(MouseButton::Left, frame % 12 < 3 && !isDead);
    Devices::SimulateKey("space", frame % 120 < 3 && isDead);
  }

  // Runs one frame, and adds its costs to `totals`. Returns the client's processor time in milliseconds.
  double Step(FrameCosts& totals) {
    const Cost before = Cost::SoFar();
    FrameLoop::Step(1.0f / kFrameRate);
    const Cost client = Cost::SoFar() - before - _serversCost - _othersCost;
    ++totals.frames;
    totals.client = totals.client + client;
    totals.servers = totals.servers + _serversCost;
    totals.worst = std::max(totals.worst, client.milliseconds);
    if (client.sent + client.received == 0) {
      ++totals.quietFrames;
      totals.allocationsInQuietFrames += client.allocations;
    }
    return client.milliseconds;
  }
  FrameCosts Run(float seconds) {
    FrameCosts totals;
    while (totals.frames < seconds * kFrameRate) Step(totals);
    return totals;
  }

 private:
  BenchmarkGame() {
    Log::SetConsole(false);
    App::Start(GameIdentity());
    Time::UseManualClock();
    Preferences::Open(":memory:");
    Credentials::Open(":memory:");
    Network::Install(std::make_unique<LocalNetwork>());
    StartServers();
    FirstLoadingPerfomanceManager::UseDefaultAnswers();
    CustomSceneManager::LoadScene(SceneNames::FirstLoadingPerfomance);
    if (!FrameLoop::RunUntil(&ConnectionManager::IsOnline)) throw std::runtime_error("the game does not start");
    // Measures the cost of the other players. They are updated by handlers of OnInput, too. Handlers are called in the
    // order in which they are added, so this one is called before the other players' handlers, and the one below after
    // them.
    FrameLoop::OnInput.Add(this, [this] { _othersCost = Cost::SoFar(); });
    while (_others.size() < 9) {
      _others.push_back(std::make_unique<SimulatedPlayer>("http://web.inproc/", Format("phone {0}", _others.size())));
    }
    FrameLoop::OnInput.Add(this, [this] { _othersCost = Cost::SoFar() - _othersCost; });
  }

  void StartServers() {
    _servers.accounts.beginning = backend::Account::kTrained;
    if (_servers.Listen(0) == 0) throw std::runtime_error("the servers do not start");
    // Calls the web server directly instead of over a socket, because the simulated clock would run ahead while the
    // client waits for a socket.
    Http::SetLocalHandler([this](const std::string&, const std::string& url, const std::string& body) {
      return _servers.web.Answer(url.substr(std::min(url.find('/', url.find("://") + 3), url.size())), body);
    });
    FrameLoop::OnInput.Add(this, [this] {
      const Cost before = Cost::SoFar();
      _servers.Service();
      _serversCost = Cost::SoFar() - before;
    });
    backend::BattleSettings& settings = _servers.Battles(0).settings;
    settings.map = "Harbor";
    settings.warmupMSec = 0;
    settings.choosesEquipment = false;
    settings.battleKills = 10'000;
    settings.spawnPlace = [this](int userID) {
      if (_setup.ownPlace && userID == LocalUser::UserID()) return *_setup.ownPlace;
      const float heading = 36.0f * static_cast<float>(userID);
      const Vec3 place = Vec3{0, 0, -5} - Quat::Euler(0, heading, 0) * Vec3{0, 0, 2.5f};
      return battle::SpawnTransform{.X = place.x, .Z = place.z, .RotationY = heading};
    };
  }

  static BattleServerConnectionController& Connection() { return BattleServerConnectionController::Instance(); }
  static void Attack(SimulatedPlayer& player) {
    if (player.GetState() != SimulatedPlayer::State::InBattle) return;
    const SimulatedPlayer::BattleRoom& room = player.Room();
    const SimulatedPlayer::Fighter& self = room.fighters.at(room.actor);
    if (!self.isAlive) return;
    if (self.loaded == 0) return player.Reload();
    for (const auto& [actor, other] : room.fighters) {
      if (other.isAlive && other.team != self.team) return player.Shoot(actor);
    }
  }

  backend::Backend _servers;
  std::vector<std::unique_ptr<SimulatedPlayer>> _others;
  int _playing = 0;  // the first `_playing` entries of `_others` take part in the battle
  Setup _setup;
  Cost _serversCost, _othersCost;  // costs in the last frame
};

// Measures a fight in which all players shoot. The measurement begins before the first spawn, so the longest frame also
// includes loading what the fight needs. Run this benchmark alone to measure that. Otherwise earlier benchmarks have
// already loaded everything.
void HotFight(benchmark::State& state, bool isAgainstBots, bool isPaced = false) {
  BenchmarkGame& game = BenchmarkGame::Instance();
  const FrameCosts empty = game.Run(5);
  game.Enter({.players = isAgainstBots ? 0 : 9, .hasBots = isAgainstBots});
  int deaths = 0, ownDeaths = 0;
  BenchmarkGame::Battle().OnPlayerKilled.Add(&game, [&](auto&&...) { ++deaths; });
  FrameCosts totals;
  for (auto _ : state) {
    const bool wasDead = BenchmarkGame::Battle().LocalPlayer()->IsDead();
    game.Fight();
    state.SetIterationTime(game.Step(totals) / 1e3);
    // Sleeps between two frames. During this time, other programs replace the game's data in the processor's caches, as
    // on a player's computer.
    if (isPaced) std::this_thread::sleep_for(std::chrono::milliseconds(1000 / kFrameRate));
    ownDeaths += BenchmarkGame::Battle().LocalPlayer()->IsDead() && !wasDead;
  }
  state.counters["worst_ms"] = totals.worst;
  state.counters["deaths"] = deaths;
  state.counters["own_deaths"] = ownDeaths;
  state.counters["MB"] = App::Memory().resident / 1e6;  // includes the servers and the other players
  state.counters["KB/s_down"] = totals.ASecond(totals.client.received) / 1e3;
  state.counters["KB/s_up"] = totals.ASecond(totals.client.sent) / 1e3;
  // The cost of the room: what the servers cost during the fight, minus what they cost without a room.
  state.counters["room_ms/s"] = totals.ASecond(totals.servers.milliseconds) - empty.ASecond(empty.servers.milliseconds);
  game.Leave();
}
BENCHMARK_CAPTURE(HotFight, players, false)->Iterations(3600)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(HotFight, bots, true)->Iterations(3600)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(HotFight, paced_bots, true, true)->Iterations(3600)->UseManualTime()->Unit(benchmark::kMillisecond);

// Measures a quiet phase: the other players walk, and nobody shoots.
void QuietPhase(benchmark::State& state) {
  BenchmarkGame& game = BenchmarkGame::Instance();
  game.EnterAndSettle({});
  FrameLoop::Run(10);  // lets all containers grow to their final size first, because growing allocates memory
  FrameCosts totals;
  for (auto _ : state) state.SetIterationTime(game.Step(totals) / 1e3);
  state.counters["allocations"] = benchmark::Counter(totals.client.allocations, benchmark::Counter::kAvgIterations);
  state.counters["quiet_frames"] = totals.quietFrames;
  state.counters["quiet_allocations"] = totals.allocationsInQuietFrames;
  game.Leave();
}
BENCHMARK(QuietPhase)->Iterations(1200)->UseManualTime()->Unit(benchmark::kMillisecond);

// Measures a fight in which the player's killstreaks attack the others, who throw grenades with lasting effects.
void GrenadesAndKillstreaks(benchmark::State& state) {
  BenchmarkGame& game = BenchmarkGame::Instance();
  game.EnterAndSettle({});
  for (const char* killstreak : {"Turret", "MiasTurret", "Copter", "HelicopterTurret"}) {
    Console::Run(Format("Killstreak = {0}", killstreak));
    FrameLoop::Run(2.5f);
    Devices::SimulateKey("t", true);
    FrameLoop::Run(0.1f);
    Devices::SimulateKey("t", false);
    FrameLoop::Run(1);
  }
  FrameCosts totals;
  double units = 0;
  for (auto _ : state) {
    if (totals.frames % 300 == 0) game.ThrowAll(totals.frames % 600 == 0 ? "Smoke" : "Fire");
    state.SetIterationTime(game.Step(totals) / 1e3);
    units += static_cast<double>(BenchmarkGame::Battle().BattleUnits().size());
  }
  state.counters["units"] = benchmark::Counter(units, benchmark::Counter::kAvgIterations);
  state.counters["worst_ms"] = totals.worst;
  game.Leave();
}
BENCHMARK(GrenadesAndKillstreaks)->Iterations(1200)->UseManualTime()->Unit(benchmark::kMillisecond);

// Measures the cost of the idle HUD: the difference between quiet frames with and without it.
void HudAtRest(benchmark::State& state) {
  BenchmarkGame& game = BenchmarkGame::Instance();
  double allocations = 0;
  for (auto _ : state) {
    game.EnterAndSettle({});
    const FrameCosts with = game.Run(10);
    BattleUIManager::Instance()->Clean();
    game.Run(1);
    const FrameCosts without = game.Run(10);
    state.SetIterationTime((with.MillisecondsAFrame() - without.MillisecondsAFrame()) / 1e3);
    allocations += static_cast<double>(with.client.allocations - without.client.allocations) / with.frames;
    game.Leave();
  }
  state.counters["allocations"] = benchmark::Counter(allocations, benchmark::Counter::kAvgIterations);
}
BENCHMARK(HudAtRest)->Iterations(8)->UseManualTime()->Unit(benchmark::kMillisecond);

// Measures the longest frame after the key press that opens the scores. The frames that open the respawn popup are part
// of HotFight.
void OpeningScores(benchmark::State& state) {
  BenchmarkGame& game = BenchmarkGame::Instance();
  game.EnterAndSettle({});
  const auto tap = [&] {
    Devices::SimulateKey("tab", true);
    const double pressed = game.Run(0.05f).worst;
    Devices::SimulateKey("tab", false);
    return std::max(pressed, game.Run(0.5f).worst);
  };
  double worst = 0;
  for (auto _ : state) {
    const double opening = tap();
    if (!PopupManagerV2::Instance().HaveAnyOpenedPopup()) state.SkipWithError("the scores do not open");
    state.SetIterationTime(opening / 1e3);
    worst = std::max({worst, opening, tap()});
  }
  state.counters["worst_ms"] = worst;
  game.Leave();
}
BENCHMARK(OpeningScores)->Iterations(10)->UseManualTime()->Unit(benchmark::kMillisecond);

// Measures the longest frame while another player joins and spawns with a weapon and clothes that are not loaded yet.
void Newcomer(benchmark::State& state) {
  BenchmarkGame& game = BenchmarkGame::Instance();
  game.EnterAndSettle({.players = 1});
  double worst = 0;
  for (auto _ : state) {
    const backend::Account before = game.OutfitNext();
    SimulatedPlayer& other = game.LetOneJoin();
    const double joining = game.Run(3).worst;
    if (!BenchmarkGame::Battle().FindThirdLookPlayer(other.Room().actor)) state.SkipWithError("nobody has come");
    state.SetIterationTime(joining / 1e3);
    worst = std::max(worst, joining);
    game.Restore(before);
  }
  state.counters["worst_ms"] = worst;
  game.Leave();
}
BENCHMARK(Newcomer)->Iterations(8)->UseManualTime()->Unit(benchmark::kMillisecond);

// Measures how much the heap, including that of the servers, grows from the second battle to the last. Some growth is
// normal: bots choose their kits at random, and painted weapons and item icons stay cached.
void BattleAfterBattle(benchmark::State& state, bool hasBots) {
  BenchmarkGame& game = BenchmarkGame::Instance();
  std::vector<double> heaps;
  for (auto _ : state) {
    game.EnterAndSettle({.players = hasBots ? 4 : 9, .hasBots = hasBots});
    for (int frame = 0; frame < 600; ++frame) {
      game.Fight();
      FrameLoop::Step();
    }
    game.Leave();
    heaps.push_back(static_cast<double>(App::Memory().heapUsed));
  }
  state.counters["grown_KB"] = (heaps.back() - heaps.at(1)) / 1e3;
  state.counters["in_last_ten_KB"] = (heaps.back() - heaps.at(heaps.size() - 11)) / 1e3;
}
BENCHMARK_CAPTURE(BattleAfterBattle, players, false)->Iterations(20)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(BattleAfterBattle, bots, true)->Iterations(20)->Unit(benchmark::kMillisecond);

// --- with rendering

IFirstLookBattlePlayer& EnterAtView(int index) {
  const MapView& view = MapPlaces::Of("Harbor")->Views.at(index);
  BenchmarkGame::Instance().EnterAndSettle(
      {.ownPlace = {{.X = view.Eye.x, .Y = view.Eye.y - 1.65f, .Z = view.Eye.z, .RotationY = view.Heading}}});
  IFirstLookBattlePlayer& player = *BenchmarkGame::Battle().LocalPlayer();
  player.SoldierController()->LookController()->Spawn({view.Pitch, view.Heading, 0});
  return player;
}

// Measures drawing at 1280 x 720, and then leaves the battle. The processor time includes all threads of a software
// driver.
void DrawFramesAndLeave(
    benchmark::State& state, const std::function<void()>& beforeFrame = [] {}) {
  Renderer::SetQuality(0);
  if (Renderer::Open({.width = 1280, .height = 720, .isOffscreen = true})) {
    const auto drawFrame = [&] {
      beforeFrame();
      FrameLoop::Step();
      Renderer::Capture();  // waits until the image is finished, as displaying it would
    };
    for (int frame = 0; frame < 20; ++frame) drawFrame();  // not measured: the driver still compiles its shaders
    const double before = ThreadMilliseconds();
    for (auto _ : state) drawFrame();
    // The processor time of the main thread for each frame. More processor cores would not reduce it.
    state.counters["main_ms"] = (ThreadMilliseconds() - before) / state.iterations();
    state.counters["triangles"] = Renderer::LastFrame().triangles;
    state.counters["calls"] = Renderer::LastFrame().drawCalls;
    Renderer::Close();
  } else {
    state.SkipWithError("no graphics driver");
  }
  BenchmarkGame::Instance().Leave();
}

void DrawnFight(benchmark::State& state) {
  BenchmarkGame::Instance().EnterAndSettle({});
  DrawFramesAndLeave(state, [] { BenchmarkGame::Instance().Fight(); });
}
BENCHMARK(DrawnFight)->Iterations(240)->UseRealTime()->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);

// Measures drawing the view from one of the map's viewpoints.
void DrawBattle(benchmark::State& state) {
  EnterAtView(state.range(0));
  DrawFramesAndLeave(state);
}
BENCHMARK(DrawBattle)
    ->DenseRange(0, 9)
    ->Iterations(60)
    ->UseRealTime()
    ->MeasureProcessCPUTime()
    ->Unit(benchmark::kMillisecond);

// Measures drawing while the player fires into a smoke cloud that is `state.range(0)` metres ahead.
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
