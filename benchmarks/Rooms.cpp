// How many rooms of ten players a battle server can run on one core. The players are real connections over loopback
// UDP; each sends twenty moves per second and receives as many snapshots. Only the server's processor time is counted,
// including its system calls.

#include <benchmark/benchmark.h>
#include <unistd.h>

#include <ctime>

#include "backend/Backend.h"
#include "backend/battle/BattleServer.h"
#include "backend/simulation/SimulatedPlayer.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/FrameLoop.h"

using namespace engine;
using backend::SimulatedPlayer;

namespace {

constexpr float kStep = 0.01f;  // seconds between two updates of the server's socket

double ProcessorSeconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return time.tv_sec + time.tv_nsec * 1e-9;
}

// Each iteration simulates one second of all battles.
void RoomsOfTen(benchmark::State& state) {
  Log::SetConsole(false);
  Time::UseManualClock();
  backend::Backend servers;
  const std::string web = Format("http://127.0.0.1:{0}/", servers.Listen(0));
  const int rooms = static_cast<int>(state.range(0));

  std::vector<std::unique_ptr<SimulatedPlayer>> players;
  const auto isInBattle = [](const auto& player) { return player->GetState() == SimulatedPlayer::State::InBattle; };
  servers.Battles(0).settings.roomWaitMSec = 20'000;
  servers.Battles(0).settings.searchMSec = 0;
  for (int room = 0; room < rooms; ++room) {
    for (int place = 0; place < 10; ++place) {
      players.push_back(std::make_unique<SimulatedPlayer>(web, Format("phone {0}", players.size())));
      players.back()->Search(GameModeType::TEAM_DEATHMATCH);
    }
    for (int step = 0; !std::ranges::all_of(players, isInBattle); ++step, usleep(200)) {
      if (step > 3000) return state.SkipWithError("the players do not get into their rooms");
      FrameLoop::Step(kStep);
      servers.Service();
    }
  }

  const auto countSnapshots = [&] {
    double count = 0;
    for (const auto& player : players) count += player->Room().snapshots;
    return count;
  };
  const double snapshotsBefore = countSnapshots();
  double spent = 0;
  for (auto _ : state) {
    const double before = spent;
    for (int step = 0; step < 1 / kStep; ++step) {
      FrameLoop::Step(kStep);
      const double start = ProcessorSeconds();
      servers.Service();
      spent += ProcessorSeconds() - start;
    }
    state.SetIterationTime(spent - before);
  }
  const double seconds = static_cast<double>(state.iterations());
  state.counters["rooms"] = static_cast<double>(servers.Battles(0).AllRooms().All().size());
  state.counters["snapshots a player and second"] = (countSnapshots() - snapshotsBefore) / players.size() / seconds;
  state.counters["rooms a core"] = rooms * seconds / spent;
}
BENCHMARK(RoomsOfTen)->Arg(10)->Arg(80)->UseManualTime()->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace
