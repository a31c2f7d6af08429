// Sends random operations of clients to a fight. It must continue, and the clients must be able to read all of its
// messages. An input is a mode and a sequence of Steps; the seeds were recorded in tests.
#include "backend/battle/fight/Fight.h"

#include <cstdlib>

#include "backend/accounts/Account.h"
#include "backend/battle/kits/Bots.h"
#include "backend/battle/kits/GearBuilder.h"
#include "engine/base/Log.h"
#include "engine/scene/FrameLoop.h"
#include "game/net/realtime/Authentication.h"
#include "tests/game/backend/fight/HarborRoom.h"
#include "tests/game/net/battle/RecordingListener.h"

using namespace engine;
using namespace backend;

// The linker needs this function of the game. It is not used here, because no client signs in.
Dictionary AuthenticationTable() {
  return {};
}

namespace {

// The kinds of steps in an input. Each is followed by the values that its comment lists.
enum class Step : uint8_t {
  Say,   // an operation: client, code, parameters
  Wait,  // time passes: number of ticks (uint16)
  Come,  // a fighter joins: team (128 or more: a bot run by actor 1's client), weapon (int16), position (three floats)
  Get,   // gear for a fighter: actor, kind of item, its id (int16)
  Leave  // a fighter leaves: actor
};

class Spectator : public BattleClients {
 public:
  void SendToAll(const EventData& event, battle::Delivery) override { Read(event); }
  void SendToOthers(uint8_t, const EventData& event, battle::Delivery) override { Read(event); }
  void SendToEach(const std::function<std::optional<EventData>(uint8_t)>& eventFor, battle::Delivery) override {
    if (const auto event = eventFor(1)) Read(*event);
  }
  void SendTo(uint8_t, const EventData& event) override { Read(event); }
  void Answer(uint8_t, const OperationResponse& response) override {
    Read(MakeMessage(MessageKind::Response, response.code, response.returnCode, Value(response.debugMessage),
                     Value(response.parameters)));
  }

 private:
  void Read(const EventData& event) { Read(MakeMessage(MessageKind::Event, event.code, Value(event.parameters))); }
  // noexcept, because a WireError in a message of the server is a fault, unlike one in a client's message.
  void Read(std::string_view bytes) noexcept {
    std::string message(bytes);
    RemoveChecksum(message);
    _client.Take(message);
    _client.heard.clear();
  }

  RecordingListener _client;
};

class Battle {
 public:
  explicit Battle(GameModeType mode) {
    _settings.choosesEquipment = false;
    _settings.spawnPlace = [this](int user) { return _places[user]; };
    _fight.emplace(HarborRoom(mode), 600'000, _settings, _spectator, _clock);
    _fight->Begin();
    _fight->Rules().Open(0);
  }
  ~Battle() {
    _fight->End();
    _spectator.SendTo(0, battle::MessageOf(_fight->Results()));
    for (Fighter& fighter : _fight->Fighters()) _fight->CloseLedger(fighter);
  }

  void Do(ByteReader& input) {
    switch (Step{static_cast<uint8_t>(input.Read<uint8_t>() % 5)}) {
      case Step::Say: {
        const auto client = input.Read<uint8_t>(), code = input.Read<uint8_t>();
        const OperationRequest request{code, WireEncoding::Read(input).As<Dictionary>()};
        try {
          _fight->Serve(client, request);
        } catch (const WireError&) {
        }
        break;
      }
      case Step::Wait:
        Pass(input.Read<uint16_t>());
        break;
      case Step::Come: {
        const auto team = input.Read<uint8_t>();
        const auto weapon = input.Read<int16_t>();
        const auto x = input.Read<float>(), y = input.Read<float>(), z = input.Read<float>();
        if (_fight->Fighters().size() < 10) Add(team, weapon, {x, y, z});
        break;
      }
      case Step::Get: {
        Fighter* const fighter = _fight->Find(input.Read<uint8_t>());
        const auto what = input.Read<uint8_t>();
        const auto id = input.Read<int16_t>();
        if (fighter && fighter->life) Give(*fighter, what, id);
        break;
      }
      case Step::Leave:
        if (const uint8_t actor = input.Read<uint8_t>(); _fight->Find(actor)) Remove(actor);
        break;
    }
  }

 private:
  void Pass(int ticks) {
    // After a long pause, a server only makes up for a few of the missed steps.
    constexpr int kMaxSteps = 20;
    for (int step = std::min(ticks, kMaxSteps); step > 0; --step) {
      _clock = _clock.After(BattleTime::kTickMSec * (step == 1 ? std::max(1, ticks - kMaxSteps) : 1));
      _fight->SetClock(_clock);
      if (!_fight->Rules().IsOver()) _fight->Tick();
    }
  }
  void Add(uint8_t team, int weapon, const Vec3& place) {
    const bool isBot = team >= 128 && _fight->Find(1);
    const uint8_t actor = ++_last;
    const bool areTeams = GameModeFacts::Of(_fight->Properties().GameMode).sides == GameModeFacts::Sides::Teams;
    const BattleTeam side = !areTeams ? BattleTeam::None : team % 2 == 1 ? BattleTeam::Swat : BattleTeam::Terror;
    Account account = Account::New(actor, "Someone");
    account.Give(CCItemType::WEAPON, weapon);
    account.kits[1].weapons[0] = weapon;
    _places[isBot ? -actor : actor] = {place.x, place.y, place.z};
    Fighter& fighter = _fight->Add(actor, isBot ? Bots::Make({.actor = actor}) : Dossier::Of(account, nullptr), side);
    if (isBot) _fight->HandOver(fighter, 1);
  }
  void Give(Fighter& fighter, uint8_t what, int id) {
    if (what % 4 == 0) {
      const auto killstreak = GearBuilder::KillstreakOf(id);
      if (!killstreak) return;
      fighter.gear.killstreaks = {*killstreak};
      fighter.gear.killstreaks[0].slot = 0;
      _fight->GetKillstreaks().GivePoints(fighter, killstreak->sent.Cost);
    } else if (what % 4 == 1) {
      _fight->GetProjectiles().GiveGrenade(fighter, id);
    } else if (what % 4 == 2) {
      _fight->GetKillstreaks().Give(fighter, id);
    } else if (const auto weapon = GearBuilder::WeaponOf(id)) {
      _fight->GetDroppedWeapons().Give(fighter, *weapon);
    }
  }
  void Remove(uint8_t actor) {
    _fight->Remove(actor);
    for (Fighter& fighter : _fight->Fighters()) {
      if (fighter.clientActor == actor) _fight->HandOver(fighter, 0);
    }
  }

  BattleTime _clock{0x7fffffff - 5000};  // wraps after five seconds
  BattleSettings _settings;
  std::map<int, std::optional<battle::SpawnTransform>> _places;  // where each player spawns, by user id
  Spectator _spectator;
  std::optional<Fight> _fight;
  uint8_t _last = 0;
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  Log::SetEnabled(false);
  Random::Seed(1);
  ByteReader input({data, size});
  try {
    const GameModeFacts& mode = GameModeFacts::All()[input.Read<uint8_t>() % GameModeFacts::All().size()];
    if (!mode.IsPlayed()) return 0;
    Battle battle(mode.mode);
    while (input.Left() > 0) battle.Do(input);
  } catch (const WireError&) {
  }
  FrameLoop::Step();  // runs queued tasks, which would otherwise pile up
  return 0;
}
