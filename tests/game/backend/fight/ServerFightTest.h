/*
 * Runs a `Fight` whose clients are the fixture itself: as `BattleClients` it receives whatever the
 * fight sends and keeps it in `sent`, `answers` or `snapshot`. `Send` encodes a request and has
 * the fight serve it at once, while `Pass` moves the clock and runs the ticks. `Join` opens a
 * fight if there is none, and `Duel` builds on it to give two living enemies and empty records.
 * `HonestShot` takes its values from the server's own state, so that a test can falsify a single
 * field.
 */
#pragma once

#include <gmock/gmock.h>

#include "backend/accounts/Account.h"
#include "backend/battle/fight/Fight.h"
#include "game/net/battle/FightRecords.h"
#include "tests/game/backend/fight/HarborRoom.h"
#include "tests/game/backend/fight/PrintVitals.h"

// A fight without a room. The test sends the clients' requests, advances the clock and reads what they are sent. The
// fighters stand high above Harbor, without obstacles, unless the test moves them.
class ServerFightTest : public testing::Test, public backend::BattleClients {
 public:
  using Vec3 = engine::Vec3;
  using Fighter = backend::Fighter;
  static constexpr int kBadger = 110, kBoar = 160, kOsprey = 180, kSalamander = 210, kSparrow = 310, kFang = 410;
  static constexpr uint8_t kMainSlot = 0, kPistolSlot = 1, kBladeSlot = 2;
  static constexpr Vec3 kSky{0, 100, 0};

  void Open(GameModeType mode = GameModeType::TEAM_DEATHMATCH) {
    settings.choosesEquipment = false;
    // Looks into `places` at the time of the call, so fighters who join after `Open` are found
    // too.
    settings.spawnPlace = [this](int user) -> std::optional<battle::SpawnTransform> {
      if (!places.contains(user)) return std::nullopt;
      return battle::SpawnTransform{places[user].x, places[user].y, places[user].z};
    };
    fight.emplace(HarborRoom(mode), 600'000, settings, *this, clock);
    fight->Begin();
    fight->Rules().Open(0);
  }
  // Adds a fighter with this main weapon, who has not spawned yet. His user id is his actor number.
  Fighter& Join(BattleTeam team, std::optional<Vec3> place, int weapon = kBadger) {
    if (!fight) Open();
    // Numbers start at 1, which leaves 0 free for `SendToEach` below.
    const auto actor = static_cast<uint8_t>(fight->Fighters().size() + 1);
    backend::Account account = backend::Account::New(actor, "Someone");
    account.Give(CCItemType::WEAPON, weapon);
    account.kits[1].weapons[0] = weapon;
    if (place) places[actor] = *place;
    return fight->Add(actor, backend::Dossier::Of(account, nullptr), team);
  }
  // Spawns two enemies `metres` apart, ends their spawn protection, and clears the recorded messages.
  std::pair<Fighter&, Fighter&> Duel(float metres, int weapon = kBadger) {
    // Keeps the reference to the first fighter while the second is added, so `Add` must not move
    // existing fighters. Both references end with `fight.reset()`.
    Fighter &one = Join(BattleTeam::Swat, kSky, weapon), &other = Join(BattleTeam::Terror, kSky + Vec3{0, 0, metres});
    Revive({&one, &other});
    return {one, other};
  }
  void Revive(std::initializer_list<Fighter*> fighters) {
    for (Fighter* fighter : fighters) Send(*fighter, battle::SpawnRequest{.BotActorID = fighter->BotNumber()});
    // Waits out the spawn protection before the records are cleared, so that messages from this
    // time are dropped as well.
    Pass(4000);
    sent.clear();
    answers.clear();
  }

  void Pass(int milliseconds) {
    // The last slice may be shorter than a tick, so `Pass(1)` runs one tick of 1 ms. Zero or a
    // negative time does nothing.
    for (; milliseconds > 0; milliseconds -= backend::BattleTime::kTickMSec) {
      clock = clock.After(std::min(milliseconds, backend::BattleTime::kTickMSec));
      fight->SetClock(clock);
      fight->Tick();
    }
  }
  template <class Request>
  void Send(const Fighter& sender, const Request& request) {
    // Only checks that the fight could serve the request. Whether it was granted shows in the
    // answers, the events or the fighters' state.
    EXPECT_TRUE(fight->Serve(sender.clientActor, {static_cast<uint8_t>(Request::Code), battle::Encode(request)}));
  }
  void MoveTo(const Fighter& fighter, const Vec3& place) {
    // The counter is shared by all fighters and wraps from 255 to 0, so a single fighter's numbers
    // can have gaps.
    Send(fighter, battle::MoveNewRequest{++sequence, battle::MoveData::FromPose(place, {}, 0, 100)});
  }
  battle::ShotRequest HonestShot(const Fighter& shooter, const Fighter& target,
                                 PlayerHitZone zone = PlayerHitZone::BASE) const {
    // Both fighters must be alive. On level ground at 10 metres a body shot runs from height 1.6
    // to 1.2, so its direction is (0, -0.4, 10), which is not normalised.
    const Vec3 eye = shooter.life->moveHistory.Place() + Vec3{0, 1.6f, 0};
    const Vec3 point = target.life->moveHistory.Place() + Vec3{0, zone == PlayerHitZone::HEAD ? 1.6f : 1.2f, 0};
    const backend::Arsenal::Weapon& weapon = shooter.life->arsenal.InHand();
    return {point,
            clock.msec,
            point - eye,
            weapon.Slot(),
            point - eye,
            eye,
            0,
            0,
            std::vector(weapon.stats.kind.pellets, battle::ShotTarget{target.actor, ShotTargetType::PLAYER, zone})};
  }
  // Fires until the target is dead. Returns the number of shots.
  int ShootDead(const Fighter& shooter, const Fighter& target, PlayerHitZone zone = PlayerHitZone::BASE) {
    int shots = 0;
    // The limit of 50 ends the loop when the shots do no harm.
    for (; target.life && shots < 50; ++shots) {
      Send(shooter, HonestShot(shooter, target, zone));
      Pass(shooter.life->arsenal.InHand().stats.sent.ShotInterval);
    }
    return shots;
  }

  template <class Event>
  std::vector<Event> Sent() const {
    std::vector<Event> events;
    for (const engine::EventData& event : sent) {
      if (battle::EventCode{event.code} == Event::Code) events.push_back(battle::Decode<Event>(event.parameters));
    }
    return events;
  }
  std::vector<battle::EventCode> SentCodes() const {
    std::vector<battle::EventCode> codes;
    for (const engine::EventData& event : sent) codes.push_back(battle::EventCode{event.code});
    return codes;
  }
  template <class Response>
  Response LastAnswer() const {
    // With no answers the index wraps around and `at` throws, which fails the test.
    return battle::DecodeResponse<Response>(answers.at(answers.size() - 1));
  }

  void SendToAll(const engine::EventData& event, battle::Delivery delivery) override {
    // Unreliable messages are taken to be snapshots. Only the latest is kept, and it never appears
    // in `sent`.
    if (delivery.isReliable) return sent.push_back(event);
    snapshot = battle::Decode<battle::SnapshotEvent>(event.parameters);
  }
  void SendToOthers(uint8_t, const engine::EventData& event, battle::Delivery) override { sent.push_back(event); }
  void SendToEach(const std::function<std::optional<engine::EventData>(uint8_t)>& eventFor,
                  battle::Delivery delivery) override {
    // Asks for the version meant for actor 0, a number that `Join` never gives out. `SendToAll` is
    // virtual, so the clients of a derived fixture hear it too.
    if (const auto event = eventFor(0)) SendToAll(*event, delivery);
  }
  void SendTo(uint8_t, const engine::EventData& event) override { sent.push_back(event); }
  void Answer(uint8_t, const engine::OperationResponse& response) override {
    // GameLogicError makes clients leave the battle.
    EXPECT_NE(battle::ReturnCode{response.returnCode}, battle::ReturnCode::GameLogicError);
    answers.push_back(response);
  }

  backend::BattleTime clock{0x7fffffff - 5000};  // five seconds before the overflow, so that the tests include it
  backend::BattleSettings settings;
  std::map<int, Vec3> places;
  std::optional<backend::Fight> fight;
  std::vector<engine::EventData> sent;
  std::vector<engine::OperationResponse> answers;
  battle::SnapshotEvent snapshot;
  uint8_t sequence = 0;
};
