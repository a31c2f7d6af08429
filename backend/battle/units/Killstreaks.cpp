#include "backend/battle/units/Killstreaks.h"

#include "backend/battle/fight/Fight.h"
#include "backend/battle/kits/GearBuilder.h"
#include "game/core/types/GameModes.h"
#include "game/core/types/KillstreakUsage.h"
#include "game/net/battle/events/KillstreakEvents.h"
#include "game/net/battle/events/MoveEvents.h"
#include "game/net/battle/responses/UnitResponses.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

constexpr uint8_t kGiftSlot = 255;

const KillstreakStats* FindLaunchable(const Fighter& fighter, uint8_t slot) {
  if (slot == kGiftSlot) return fighter.gift ? &*fighter.gift : nullptr;
  const auto& killstreaks = fighter.gear.killstreaks;
  const auto found = std::ranges::find(killstreaks, slot, &KillstreakStats::slot);
  return found != killstreaks.end() ? &*found : nullptr;
}

bool IsLaunchingGift(const Fighter& fighter) {
  return std::ranges::any_of(fighter.killstreaks, [](const Killstreak& killstreak) {
    return !killstreak.isActive && killstreak.stats.slot == kGiftSlot;
  });
}

auto FindActive(Fighter& owner, int id) {
  return std::ranges::find_if(owner.killstreaks, [id](const Killstreak& killstreak) {
    return killstreak.isActive && killstreak.stats.sent.ID == id;
  });
}

// Returns the route for the fighter's team, or any route if the mode has no teams.
template <class Route>
const Route* RouteOf(const std::vector<Route>& routes, BattleTeam team) {
  const auto his = std::ranges::find(routes, team, &Route::Team);
  return his != routes.end() ? &*his : routes.empty() ? nullptr : &routes.front();
}

}  // namespace

bool Killstreaks::Give(Fighter& fighter, int id) {
  std::optional<KillstreakStats> gift = GearBuilder::KillstreakOf(id);
  if (!gift) return false;
  gift->slot = kGiftSlot;
  gift->sent.Cost = 0;
  gift->sent.IsTempKillstreak = true;
  fighter.nextGift = std::move(gift);
  HandOverGift(fighter);
  return true;
}

// Gives the fighter his next gift, unless he is launching the current one. His client identifies a gift only by its
// slot, which is the same for all gifts.
void Killstreaks::HandOverGift(Fighter& fighter) const {
  if (!fighter.nextGift || IsLaunchingGift(fighter)) return;
  fighter.gift = std::exchange(fighter.nextGift, std::nullopt);
  // The fighter's client needs the killstreak to launch it, and all other clients to show it.
  _fight._clients.SendToAll(MessageOf(SetTempKillstreakEvent{fighter.actor, WriteRecord(fighter.gift->sent)}));
}

void Killstreaks::GivePoints(Fighter& fighter, int16_t points) {
  fighter.ledger.killstreakPointsSpent -= points;
  _fight._clients.SendTo(fighter.clientActor, MessageOf(IncreaseKillstreakScoresEvent{points, fighter.actor}));
}

void Killstreaks::SendPoints(const Fighter& bot) const {
  const int points = std::min<int>(bot.ledger.KillstreakPoints(), std::numeric_limits<int16_t>::max());
  _fight._clients.SendTo(bot.clientActor,
                         MessageOf(IncreaseKillstreakScoresEvent{static_cast<int16_t>(points), bot.actor}));
}

// --- requests

ReturnCode Killstreaks::JudgeLaunch(const Fighter& fighter, const KillstreakStats* killstreak) const {
  if (!fighter.life) return ReturnCode::PlayerIsDead;
  if (!killstreak || !_fight._rules->AllowsKillstreaks()) return ReturnCode::InvalidOperation;
  const KillstreakDC& wanted = killstreak->sent;
  const auto ready = fighter.killstreaksReadyAt.find(wanted.ID);
  const bool isReady = killstreak->slot == kGiftSlot || ready == fighter.killstreaksReadyAt.end() ||
                       _fight._now >= ready->second - BattleTime::kEarlyToleranceMSec;
  const bool isFree = std::ranges::all_of(fighter.killstreaks, [&](const Killstreak& other) {
    return !other.isActive || CanUseTogether(other.stats.sent.Type, wanted.Type);
  });
  const bool canPay = fighter.ledger.KillstreakPoints() >= wanted.Cost;
  return canPay && isReady && isFree && !IsLimitReached(fighter, *killstreak) ? ReturnCode::Ok
                                                                              : ReturnCode::InvalidOperation;
}

bool Killstreaks::IsLimitReached(const Fighter& fighter, const KillstreakStats& killstreak) const {
  const bool hasTeams = GameModeFacts::Of(_fight._properties.GameMode).sides == GameModeFacts::Sides::Teams;
  if (!hasTeams || killstreak.kind.teamLimit == 0) return false;
  int count = 0;
  for (const Fighter& other : _fight._fighters) {
    if (other.team != fighter.team) continue;
    for (const Killstreak& launched : other.killstreaks) count += launched.stats.nameHash == killstreak.nameHash;
  }
  return count >= killstreak.kind.teamLimit;
}

void Killstreaks::Launch(Fighter& fighter, const LaunchKillstreakRequest& request) {
  LaunchKillstreakResponse response;
  response.KillstreakSlotIndex = request.Index;
  response.BotActorID = fighter.BotNumber();
  const KillstreakStats* const killstreak = FindLaunchable(fighter, request.Index);
  if (fighter.life && !killstreak) _fight.Accept(fighter, Verdict::NotInHand);
  if (const ReturnCode why = JudgeLaunch(fighter, killstreak); why != ReturnCode::Ok) {
    return _fight._clients.Answer(fighter.clientActor, ResponseOf(response, why));
  }
  // A client repeats the request if the reply is late, and then subtracts the cost for both replies. So the second cost
  // is given back below.
  const bool isRepeated = std::ranges::any_of(fighter.killstreaks, [&](const Killstreak& other) {
    return !other.isActive && other.stats.slot == request.Index;
  });
  // Forgets launches that were never activated, because the client does not report that it has cancelled one.
  std::erase_if(fighter.killstreaks, [](const Killstreak& other) { return !other.isActive; });
  // A client can show only one active killstreak with the same id. So the fighter's previous one ends, but its unit
  // stays.
  if (const auto last = FindActive(fighter, killstreak->sent.ID); last != fighter.killstreaks.end()) {
    fighter.killstreaks.erase(last);
    _fight._clients.SendToAll(MessageOf(FinishKillstreakEvent{fighter.actor, killstreak->sent.ID}));
  }
  fighter.ledger.killstreakPointsSpent += killstreak->sent.Cost;
  fighter.killstreaks.push_back({*killstreak});
  _fight._clients.Confirm(fighter.clientActor, response, LaunchKillstreakEvent{fighter.actor, request.Index});
  if (isRepeated) GivePoints(fighter, killstreak->sent.Cost);
}

// Starts a killstreak that the fighter has launched. This is never refused to a living fighter, because he has already
// paid for the launch.
void Killstreaks::Activate(Fighter& fighter, const ActivateKillstreakRequest& request) {
  ActivateKillstreakResponse response;
  response.KillstreakSlotIndex = request.Index;
  response.BotActorID = fighter.BotNumber();
  if (!fighter.life) return _fight._clients.Answer(fighter.clientActor, ResponseOf(response, ReturnCode::PlayerIsDead));
  const auto launched = std::ranges::find_if(fighter.killstreaks, [&](const Killstreak& killstreak) {
    return !killstreak.isActive && killstreak.stats.slot == request.Index;
  });
  if (launched == fighter.killstreaks.end()) {
    _fight.Accept(fighter, Verdict::NotInHand);
    return _fight._clients.Answer(fighter.clientActor, ResponseOf(response, ReturnCode::InvalidOperation));
  }
  launched->isActive = true;
  launched->activatedAt = _fight._now;
  const KillstreakStats killstreak = launched->stats;
  const int id = killstreak.sent.ID;
  // A gift has no cooldown, and does not start that of the same killstreak in the kit. The client has the same rule.
  if (request.Index == kGiftSlot) {
    fighter.gift.reset();
  } else {
    fighter.killstreaksReadyAt[id] = _fight._now + killstreak.sent.CoolDown;
  }

  const std::optional<int> duration = killstreak.sent.DurationMSec;
  if (duration) response.TimeOfFinishing = _fight.OnServersClock(_fight._now + *duration);
  response.Rewards = _fight.AddRewards(fighter, {RewardType::UseKillstrike});
  _fight.CountAction(fighter, {.Type = QuestType::Use, .ItemType = CCItemType::KILLSTREAK, .ItemID = id});
  _fight._clients.Confirm(fighter.clientActor, response,
                          ActivateKillstreakEvent{fighter.actor, request.Index, response.TimeOfFinishing});

  if (killstreak.kind.gun) TakeInHand(fighter, killstreak);
  const std::optional<BattleUnitType> unit = killstreak.kind.unit;
  if (unit && (!killstreak.kind.gun || UnitKind::Of(*unit).isWorn)) {
    launched->unit = PlaceUnit(fighter, killstreak, request);
  } else if (duration || !killstreak.kind.gun) {  // a weapon without a duration ends with its last round instead
    launched->endsAt = _fight._now + duration.value_or(0);
  }
  HandOverGift(fighter);
}

void Killstreaks::Finish(Fighter& fighter, const FinishKillstreakRequest& request) {
  FinishKillstreakResponse response;
  response.KillstreakID = request.ID;
  response.BotActorID = fighter.BotNumber();
  const std::optional<Killstreak> over = Take(fighter, request.ID);
  // The killstreak may have ended while the request was in transit.
  if (!over) return _fight._clients.Answer(fighter.clientActor, ResponseOf(response, ReturnCode::InvalidOperation));
  _fight._clients.Confirm(fighter.clientActor, response, FinishKillstreakEvent{fighter.actor, request.ID});
  _fight._units.End(over->unit, DestroyReason::KillstreakFinish);
}

// --- effects

void Killstreaks::TakeInHand(Fighter& fighter, const KillstreakStats& killstreak) const {
  const WeaponDC& gun = killstreak.gun->sent;
  const int loaded = std::min(gun.MaxLoadedAmmo, gun.MaxReservedAmmo);
  Life& life = *fighter.life;
  life.arsenal.Take({.stats = *killstreak.gun,
                     .loaded = loaded,
                     .reserve = gun.MaxReservedAmmo - loaded,
                     .killstreak = killstreak.sent.ID},
                    _fight._now);
  const bool isSuit = killstreak.health > 0 && !killstreak.kind.unit;
  if (!isSuit) return;
  life.suit = life.vitals = {killstreak.health, killstreak.armour};
  life.hasHealthChanged = true;
  life.suitSpeedFactor = 0.85f;
  _fight.SendSpeedFactor(fighter);
}

int16_t Killstreaks::PlaceUnit(Fighter& fighter, const KillstreakStats& killstreak,
                               const ActivateKillstreakRequest& request) {
  const KillstreakTuning& tuning = killstreak.kind;
  Unit unit{.kind = &UnitKind::Of(*tuning.unit), .blast = killstreak.blast, .gun = killstreak.gun};
  if (tuning.gun) unit.gun.reset();  // this gun is in the fighter's hands, not the unit's
  unit.rounds = unit.gun ? unit.gun->sent.MaxLoadedAmmo : 0;
  unit.shotsLeft = killstreak.shots;

  const auto some = [](auto value) { return value > 0 ? std::optional(value) : std::nullopt; };
  const auto points = [](int value) { return value > 0 ? std::optional(static_cast<int16_t>(value)) : std::nullopt; };
  BattleUnitDataContract& record = unit.record;
  record.Type = *tuning.unit;
  record.KillstreakID = killstreak.sent.ID;
  record.Health = record.MaxHealth = points(killstreak.health);
  record.Armor = record.MaxArmor = points(killstreak.armour);
  record.MoveSpeed = some(tuning.moveSpeed);
  record.RotationSpeed = some(tuning.turnSpeed);
  record.AimSpeed = some(tuning.aimSpeed);
  record.BlowRadius = some(killstreak.blast.radius);
  record.Distance = some(tuning.reach);
  record.RapidityMSec = some(tuning.intervalMSec);
  record.CustomProjectileSpeed = some(tuning.projectileSpeed);
  record.CustomAmmoTotal = points(killstreak.shots);
  record.DurationMSec = killstreak.sent.DurationMSec;
  if (tuning.unitGun) record.WeaponData = killstreak.gun->sent.ToDictionary();
  if (!unit.kind->isWorn) {
    const SpawnTransform place = ChoosePlace(fighter, record.Type, request);
    record.Position = place.Position();
    record.Rotation = PackedAngles({place.RotationX, place.RotationY, 0});
    record.WaypointsID = request.AdditionalByteValue;
  }
  if (record.DurationMSec) unit.endsAt = _fight._now + *record.DurationMSec;
  return _fight._units.Launch(fighter, std::move(unit)).ID();
}

// Returns the position that the client has chosen for the unit. If it is impossible, returns the fighter's own one.
SpawnTransform Killstreaks::ChoosePlace(const Fighter& fighter, BattleUnitType type,
                                        const ActivateKillstreakRequest& request) const {
  constexpr float kMaxDistance = 12;  // metres from the fighter, or from where dogs appear
  const Vec3 feet = fighter.life->moveHistory.Place();
  const auto at = [&](const Vec3& place) {
    const Vec3 turn = request.Rotation ? request.Rotation->Degrees() : Vec3();
    return SpawnTransform{place.x, place.y, place.z, turn.x, turn.y};
  };
  const Vec3 wanted = request.Position && Referee::IsValidPosition(*request.Position) ? *request.Position : feet;
  const MapPlaces* const map = _fight.Places();
  if (map && type == BattleUnitType::MGPlane) {
    if (const auto* const route = RouteOf(map->MGPlanes, fighter.team)) return at(route->StartPoint);
  }
  if (map && type == BattleUnitType::RocketArtilleryLauncher) {
    if (const auto* const route = RouteOf(map->RocketArtillery, fighter.team)) return at(route->StartPoint);
  }
  if (map && type == BattleUnitType::PlaneBombingLine) {
    // Each team has a bombing line with id 0, one with id 1 and so on. Of two lines with the requested id, take the one
    // closer to the requested position.
    const auto his = std::ranges::min_element(map->BombingLines, {}, [&](const PlaneBombingLineWaypoints& line) {
      return std::pair(line.WaypointsID != request.AdditionalByteValue, Distance(line.StartPoint, wanted));
    });
    if (his != map->BombingLines.end()) return at(his->StartPoint);
  }
  if (map && type == BattleUnitType::Dog) {
    for (const MapPlace& place : map->DogSpawns) {
      if (Distance(place.Position, wanted) <= kMaxDistance) return at(wanted);
    }
  }
  constexpr float kMaxHeightDifference = 4;  // metres above or below the fighter
  const bool isNear = Distance(wanted, feet) <= kMaxDistance && std::abs(wanted.y - feet.y) <= kMaxHeightDifference;
  return at(isNear && Referee::Reaches(_fight._collision, wanted, feet) ? wanted : feet);
}

// --- the end of a killstreak

std::optional<Killstreak> Killstreaks::Take(Fighter& owner, int id) {
  const auto found = FindActive(owner, id);
  if (found == owner.killstreaks.end()) return std::nullopt;
  Killstreak over = std::move(*found);
  owner.killstreaks.erase(found);
  if (!owner.life || !over.stats.kind.gun) return over;
  Life& life = *owner.life;
  const auto& weapons = life.arsenal.Weapons();
  const auto weapon = std::ranges::find(weapons, id, &Arsenal::Weapon::killstreak);
  if (weapon != weapons.end()) life.arsenal.Remove(weapon->Slot(), _fight._now);
  if (std::exchange(life.suit, std::nullopt)) {
    const Vitals full = owner.FullVitals();
    life.vitals = {std::min(life.vitals.health, full.health), std::min(life.vitals.armour, full.armour)};
    life.hasHealthChanged = true;
    life.suitSpeedFactor = 1;
    _fight.SendSpeedFactor(owner);
  }
  return over;
}

void Killstreaks::End(Fighter& owner, int id, DestroyReason reason) {
  const std::optional<Killstreak> over = Take(owner, id);
  if (!over) return;
  _fight._clients.SendToAll(MessageOf(FinishKillstreakEvent{owner.actor, id}));
  _fight._units.End(over->unit, reason);
}

void Killstreaks::Tick() {
  for (Fighter& fighter : _fight._fighters) {
    std::vector<int> over;
    for (const Killstreak& killstreak : fighter.killstreaks) {
      if (killstreak.isActive && _fight._now >= killstreak.endsAt) over.push_back(killstreak.stats.sent.ID);
    }
    for (const int id : over) End(fighter, id, DestroyReason::Timeout);
  }
}

void Killstreaks::OnShot(Fighter& shooter) {
  if (!shooter.life) return;
  const Arsenal::Weapon& weapon = shooter.life->arsenal.InHand();
  if (weapon.killstreak != 0 && weapon.loaded + weapon.reserve <= 0) {
    End(shooter, weapon.killstreak, DestroyReason::HasNoAmmo);
  }
}

void Killstreaks::OnDeath(Fighter& owner) {
  if (IsLaunchingGift(owner)) owner.gift.reset();
  std::erase_if(owner.killstreaks, [](const Killstreak& killstreak) { return !killstreak.isActive; });
  HandOverGift(owner);
  std::vector<int> over;
  for (const Killstreak& killstreak : owner.killstreaks) {
    if (killstreak.stats.kind.endsWithOwner) over.push_back(killstreak.stats.sent.ID);
  }
  for (const int id : over) End(owner, id, DestroyReason::KillstreakFinish);
}

void Killstreaks::OnLeaving(Fighter& owner) {
  std::erase_if(owner.killstreaks, [](const Killstreak& killstreak) { return !killstreak.isActive; });
  while (!owner.killstreaks.empty()) {
    End(owner, owner.killstreaks.front().stats.sent.ID, DestroyReason::KillstreakFinish);
  }
}

void Killstreaks::OnUnitEnded(int16_t unit) {
  for (Fighter& fighter : _fight._fighters) {
    const auto found = std::ranges::find(fighter.killstreaks, unit, &Killstreak::unit);
    if (found == fighter.killstreaks.end()) continue;
    found->unit = 0;
    return End(fighter, found->stats.sent.ID, DestroyReason::KillstreakFinish);
  }
}

Dictionary Killstreaks::ToDictionary() const {
  constexpr uint8_t kFinishKey = 20;
  Dictionary table;
  for (const Fighter& fighter : _fight._fighters) {
    std::map<int, Dictionary> active;
    for (const Killstreak& killstreak : fighter.killstreaks) {
      if (!killstreak.isActive) continue;
      Dictionary& record = active[killstreak.stats.sent.ID] = WriteRecord(killstreak.stats.sent);
      if (!killstreak.stats.sent.DurationMSec) continue;
      record.Set(kFinishKey, _fight.OnServersClock(killstreak.activatedAt + *killstreak.stats.sent.DurationMSec));
    }
    if (!active.empty()) table.Set(fighter.actor, active);
  }
  return table;
}

}  // namespace backend
