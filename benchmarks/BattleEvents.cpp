// Measures how long a client needs to decode the messages of one second of a battle with ten players, and to call the
// listener's handlers. The counter `battles` is the number of such battles that one core could process in real time.
#include <benchmark/benchmark.h>

#include "engine/net/Message.h"
#include "game/net/battle/BattleListener.h"
#include "game/net/battle/FightRecords.h"

using namespace engine;
using namespace battle;

namespace {

constexpr uint8_t kPlayers = 10;
constexpr int kTicks = 20;

enum class Moves { InSnapshots, OneByOne };

// Returns the messages of a busy second: all players send 20 moves and fire 5 shots, every third shot hits, and one
// fighter dies and another respawns.
std::vector<std::string> OneSecond(Moves moves) {
  std::vector<std::string> messages;
  const auto add = [&](const auto& record) {
    const EventData event = MessageOf(record);
    messages.emplace_back(MakeMessage(MessageKind::Event, event.code, event.parameters));
  };
  int shots = 0;
  for (int tick = 0; tick < kTicks; ++tick) {
    SnapshotEvent snapshot{.TickID = tick};
    for (uint8_t actor = 1; actor <= kPlayers; ++actor) {
      const Vec3 place{actor * 3.f, 0, tick * 0.2f}, look{5, actor * 30.f, 0};
      snapshot.ActorIDs.push_back(actor);
      snapshot.MoveDatas.push_back(MoveData::FromPose(place, look, 1, 50));
      if (moves == Moves::OneByOne) add(MoveEvent{actor, place, 600'000 + tick * 50, look});
      if ((tick + actor) % 4 != 0) continue;
      ShotEvent shot{.ActorNr = actor, .Position = place, .Rotation = look, .WpnSlotIndex = 1};
      const uint8_t victim = actor % kPlayers + 1;
      if (++shots % 3 == 0) shot.Targets = {{victim, ShotTargetType::PLAYER, PlayerHitZone::HEAD, 20, 8}};
      add(shot);
      if (!shot.Targets.empty()) add(UpdatePlayerHealthEvent{.ActorNr = victim, .Health = 60, .Energy = 20});
    }
    if (moves == Moves::InSnapshots) add(snapshot);
  }

  add(KillPlayerEvent::CreateForTutorial(1, 60, 20, 2, KillerType::Weapon, 4, 110));
  add(ApplyRewardsEvent{{RewardType::Kill, RewardType::KillCabine}});
  UpdateScoreEvent scores{{.TeamScores = TeamScoresDataContract{{{BattleTeam::Swat, 12}, {BattleTeam::Terror, 9}}}}};
  for (int actor = 1; actor <= kPlayers; ++actor) scores.PlayerScores[actor] = {{.Kills = 3, .Points = 30}};
  add(scores);
  add(SpawnEvent{3, SpawnDC::CreateOffline(BattleTeam::Terror, 100, 50, {10, 0, 20})});
  add(ReloadWeaponEvent{4, 110});
  return messages;
}

void FollowABattle(benchmark::State& state, Moves moves) {
  BattleListener listener(PeerProtocol::Udp);
  size_t heard = 0;
#define BATTLE_EVENT(Name, Record) listener.Name.Add(&listener, [&heard](const Record&) { ++heard; });
#define BATTLE_RESPONSE(Name, Record)
#include "game/net/battle/FightMessages.inl"

  const std::vector<std::string> second = OneSecond(moves);
  size_t bytes = 0;
  for (auto _ : state) {
    for (std::string message : second) {
      bytes += message.size();
      RemoveChecksum(message);
      MessageReader reader(message);
      reader.Number<MessageKind>();
      listener.OnEvent({reader.Number<uint8_t>(), reader.Parameters()});
    }
  }
  if (heard != second.size() * state.iterations()) state.SkipWithError("a message reached no handler");
  state.counters["events"] = second.size();
  state.counters["bytes"] = benchmark::Counter(bytes, benchmark::Counter::kAvgIterations);
  state.counters["battles"] = benchmark::Counter(state.iterations(), benchmark::Counter::kIsRate);
}
BENCHMARK_CAPTURE(FollowABattle, InSnapshots, Moves::InSnapshots);
BENCHMARK_CAPTURE(FollowABattle, OneByOne, Moves::OneByOne);

}  // namespace
