/*
 * Extends the fight fixture with units, killstreaks and clients that keep their own books. The
 * overrides first let `ServerFightTest` record a message and then pass it to the clients it is
 * meant for. Both `Hear` and `Answer` update a client, since a client can learn of a blow or a
 * killstreak from an event or from the answer to its own request. `Meet` must run before `ann`,
 * `bob` or `clients` are used. The action helpers send their requests in the order that a client
 * would and read the latest answer after them.
 */
#pragma once

#include "backend/battle/kits/Bots.h"
#include "backend/battle/kits/GearBuilder.h"
#include "game/net/battle/events/KillstreakEvents.h"
#include "game/net/battle/events/UnitEvents.h"
#include "game/net/battle/events/WeaponEvents.h"
#include "game/net/battle/responses/UnitResponses.h"
#include "game/net/battle/responses/WeaponResponses.h"
#include "tests/game/backend/fight/ServerFightTest.h"

// A fight whose clients are simulated. `clients` stores what each client knows from the server's messages: units,
// active killstreaks and damage. A message that contradicts this fails the test.
class ServerUnitsTest : public ServerFightTest {
 public:
  struct Client {
    std::map<int16_t, BattleUnitType> units;
    std::set<std::pair<uint8_t, int>> killstreaks;  // the active ones, by actor and id
    std::map<int, int> damage;                      // total damage by victim; units have their negated id
    std::vector<engine::OperationResponse> answers;

    // Takes any list whose elements have these fields, because the events and answers use
    // different target types.
    void AddDamage(const auto& targets) {
      for (const auto& target : targets) {
        // Units and fighters have separate numbers that may coincide: unit 5 is booked under -5
        // and fighter 5 under 5.
        const int victim = target.TargetType == ShotTargetType::BATTLE_UNIT ? -target.TargetID : target.TargetID;
        damage[victim] += target.HealthDamage + target.EnergyDamage;
      }
    }
  };
  std::map<uint8_t, Client> clients;

  void SetUp() override { Open(); }
  // Spawns Ann and Bob as enemies `metres` apart, and removes all units.
  void Meet(float metres) {
    // With no clients registered, the messages about spawning and about the units removed below
    // reach nobody. Otherwise a client would hear of the end of units that it never knew, and fail
    // the test.
    clients.clear();
    auto [one, other] = Duel(metres);
    ann = &one;
    bob = &other;
    // Removes the death areas in the sea.
    while (!fight->GetUnits().All().empty()) fight->GetUnits().Remove(fight->GetUnits().All().front().ID());
    // Both start with empty knowledge, which is correct only because no unit is left at this
    // point.
    clients = {{ann->actor, {}}, {bob->actor, {}}};
  }

  // --- Actions of a client
  void GiveKillstreak(Fighter& fighter, int id) {
    backend::KillstreakStats killstreak = *backend::GearBuilder::KillstreakOf(id);
    // The requests in `UseKillstreak` name slot 0, so the killstreak has to be in it, whatever
    // slot the builder gave it.
    killstreak.slot = 0;
    fighter.gear.killstreaks = {killstreak};
    // Gives exactly the cost. The gear must be set before, so that the points meet the new
    // killstreak.
    fight->GetKillstreaks().GivePoints(fighter, killstreak.sent.Cost);
  }
  // Launches and activates a killstreak. Returns whether the server has allowed it.
  bool UseKillstreak(Fighter& fighter, int id) {
    GiveKillstreak(fighter, id);
    Send(fighter, battle::LaunchKillstreakRequest{0, fighter.BotNumber()});
    // A refused launch ends here, so the result read further down is always that of the
    // activation.
    if (!LastAnswer<battle::LaunchKillstreakResponse>().IsSuccessful) return false;
    const Vec3 place = fighter.life->moveHistory.Place() + Vec3{2, 0, 0};
    Send(fighter, battle::ActivateKillstreakRequest{0, place, {}, {}, fighter.BotNumber()});
    return LastAnswer<battle::ActivateKillstreakResponse>().IsSuccessful;
  }
  // Gives the fighter a grenade and throws it. Returns the unit, or null if the throw was refused.
  const backend::Unit* Throw(Fighter& fighter, int id, const Vec3& direction = Vec3::Forward()) {
    if (!fight->GetProjectiles().GiveGrenade(fighter, id)) return nullptr;
    const uint8_t slot = backend::GearBuilder::GrenadeOf(id)->slot;
    Send(fighter, battle::LaunchGrenadeBattleUnitRequest{slot, fighter.BotNumber()});
    const battle::BattleUnitThrowOriginData origin{clock.msec, fighter.life->moveHistory.Place() + Vec3{0, 1.5f, 0},
                                                   direction};
    Send(fighter, battle::ThrowGrenadeBattleUnitThrowTrajectoryRequest{static_cast<int16_t>(id), slot, origin,
                                                                       fighter.BotNumber()});
    const bool isThrown = LastAnswer<battle::ThrowGrenadeBattleUnitThrowTrajectoryResponse>().IsSuccessful;
    // Takes the last unit in the list, which relies on new units being appended and on the throw
    // adding no other after the grenade.
    return isThrown ? &fight->GetUnits().All().back() : nullptr;
  }
  battle::BattleUnitBlowRequest BlowAt(int16_t unit, const Fighter& victim, PlayerHitZone zone = PlayerHitZone::BASE) {
    return {.BlowPoint = victim.life->moveHistory.Place() + Vec3{0, 0.1f, 0},
            .UnitID = unit,
            .BlowTargets = {{victim.actor, ShotTargetType::PLAYER, zone}}};
  }
  battle::ShotRequest ShotAt(const Fighter& shooter, const backend::Unit& unit, const Vec3& place) const {
    // Aims the shooter at himself merely to get a request with the right time and weapon slot. The
    // point, the origin and the targets are replaced below.
    battle::ShotRequest shot = HonestShot(shooter, shooter);
    const Vec3 eye = shooter.life->moveHistory.Place() + Vec3{0, 1.6f, 0};
    shot.Position = place;
    shot.LookDir = place - eye;
    shot.ShotOrigin = eye;
    // Names a single target, even for a weapon with several pellets.
    shot.Targets = {{unit.ID(), ShotTargetType::BATTLE_UNIT, PlayerHitZone::BASE}};
    return shot;
  }
  battle::BattleUnitSpecialShotRequest SpecialShotAt(const Vec3& target, const Vec3& start, int flightMSec,
                                                     int16_t launcher) const {
    return {
        .ShotOrigin = start,
        .HitPoint = target,
        .Timestamp = clock.msec,
        .MoveTrajectory = std::vector<battle::Vector3Time>{{start, clock.msec}, {target, clock.After(flightMSec).msec}},
        .UnitID = launcher};
  }

  // --- Messages to the clients
  void SendToAll(const engine::EventData& event, battle::Delivery delivery) override {
    ServerFightTest::SendToAll(event, delivery);
    // Unreliable messages pass through here as well, but `Hear` ignores the types that it does not
    // look for.
    for (auto& [actor, client] : clients) Hear(client, event);
  }
  void SendToOthers(uint8_t spared, const engine::EventData& event, battle::Delivery delivery) override {
    ServerFightTest::SendToOthers(spared, event, delivery);
    for (auto& [actor, client] : clients) {
      // The spared client gets nothing, so its own books depend on the answer to its request.
      if (actor != spared) Hear(client, event);
    }
  }
  void SendTo(uint8_t actor, const engine::EventData& event) override {
    ServerFightTest::SendTo(actor, event);
    if (clients.contains(actor)) Hear(clients[actor], event);
  }
  void Answer(uint8_t actor, const engine::OperationResponse& response) override {
    ServerFightTest::Answer(actor, response);
    // The answer is already recorded by then, and it must not create an entry for an actor without
    // a client.
    if (!clients.contains(actor)) return;
    Client& client = clients[actor];
    client.answers.push_back(response);
    // A refused request changes nothing for the client, and its answer is not decoded.
    if (battle::ReturnCode{response.returnCode} != battle::ReturnCode::Ok) return;
    if (battle::OperationCode{response.code} == battle::OperationCode::BattleUnitBlow) {
      // The client that reported the blow books the damage here. If it received the
      // `BattleUnitBlowEvent` too, the same damage would be added twice.
      client.AddDamage(battle::DecodeResponse<battle::BattleUnitBlowResponse>(response).ShotTargets);
    }
    if (battle::OperationCode{response.code} == battle::OperationCode::ActivateKillstreak) {
      const auto active = battle::DecodeResponse<battle::ActivateKillstreakResponse>(response);
      // A client may act for a bot. The killstreak then belongs to the bot, and to the client's
      // own fighter if no bot is named.
      const uint8_t owner = active.BotActorID.value_or(actor);
      client.killstreaks.emplace(owner, KillstreakIn(owner, active.KillstreakSlotIndex));
    }
    if (battle::OperationCode{response.code} == battle::OperationCode::FinishKillstreak) {
      const auto over = battle::DecodeResponse<battle::FinishKillstreakResponse>(response);
      client.killstreaks.erase({over.BotActorID.value_or(actor), over.KillstreakID});
    }
  }

  Fighter *ann = nullptr, *bob = nullptr;

 private:
  // Activation messages name a slot, while those about the end name an id. Translating at once
  // lets both refer to the same entry. The actor must exist in the fight; a slot without a
  // killstreak gives 0.
  int KillstreakIn(uint8_t actor, uint8_t slot) {
    const Fighter& owner = *fight->Find(actor);
    for (const auto& killstreak : owner.killstreaks) {
      if (killstreak.stats.slot == slot) return killstreak.stats.sent.ID;
    }
    return 0;
  }
  // Returns nothing for an event of another type, so the chain in `Hear` decodes an event only as
  // the type that its code names.
  template <class Event>
  static std::optional<Event> As(const engine::EventData& event) {
    if (battle::EventCode{event.code} != Event::Code) return std::nullopt;
    return battle::Decode<Event>(event.parameters);
  }
  void Hear(Client& client, const engine::EventData& event) {
    using namespace battle;
    if (const auto added = As<BattleUnitAddedEvent>(event)) {
      // `emplace` refuses a number that is still known, so adding a unit again before its end
      // fails the test.
      EXPECT_TRUE(client.units.emplace(added->UnitID, added->Type).second) << "twice";
    } else if (const auto ended = As<BattleUnitDestroyedEvent>(event)) {
      // Being destroyed and being removed both end a unit. Whichever comes first erases it, and a
      // second ending finds nothing and fails.
      EXPECT_EQ(client.units.erase(ended->UnitID), 1u) << "unknown";
    } else if (const auto removed = As<BattleUnitRemovedEvent>(event)) {
      EXPECT_EQ(client.units.erase(removed->UnitID), 1u) << "unknown";
    } else if (const auto launched = As<ActivateKillstreakEvent>(event)) {
      client.killstreaks.emplace(launched->ActorID, KillstreakIn(launched->ActorID, launched->KillstreakSlotIndex));
    } else if (const auto finished = As<FinishKillstreakEvent>(event)) {
      // Unlike the answer to the client's own request, this event must match a killstreak that the
      // client knows to be active.
      EXPECT_EQ(client.killstreaks.erase({finished->ActorID, finished->KillstreakID}), 1u) << "not active";
    } else if (const auto shot = As<ShotEvent>(event)) {
      client.AddDamage(shot->Targets);
    } else if (const auto unitShot = As<BattleUnitShotEvent>(event)) {
      // The target is optional here, and is wrapped in a list so that `AddDamage` can book it.
      if (unitShot->ShotTarget) client.AddDamage(std::vector{*unitShot->ShotTarget});
    } else if (const auto blow = As<BattleUnitBlowEvent>(event)) {
      client.AddDamage(blow->ShotTargets);
    } else if (const auto impact = As<ImpactEvent>(event)) {
      // Booked under the plain id, without the negation for units. Either part of the damage may
      // be absent and then counts as 0.
      client.damage[impact->TargetId] += impact->HealthDamage.value_or(0) + impact->EnergyDamage.value_or(0);
    }
  }
};
