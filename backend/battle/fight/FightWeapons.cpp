// Shots, strokes, reloads and weapon changes.

#include "backend/battle/fight/Fight.h"
#include "game/net/battle/events/WeaponEvents.h"
#include "game/net/battle/responses/WeaponResponses.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

// Whether a client claims more targets than one shot can hit. A bullet or pellet can hit one target. A blade or spray
// may hit each fighter once.
bool HasTooManyTargets(const WeaponTuning& kind, const std::vector<ShotTarget>& claims) {
  constexpr size_t kMaxTargets = 64;
  if (kind.aim == Aim::Bullet || kind.aim == Aim::Pellets) return std::ssize(claims) > kind.pellets;
  return claims.size() > kMaxTargets || std::ranges::any_of(claims, [&](const ShotTarget& one) {
           return std::ranges::count_if(claims, [&](const ShotTarget& other) {
                    return other.TargetID == one.TargetID && other.TargetType == one.TargetType;
                  }) > 1;
         });
}

// Whether the weapon fires projectiles. Clients report its shots by a SpecialShotRequest.
bool IsLauncher(WeaponType type) {
  using enum WeaponType;
  return type == ROCKET_LAUNCHER || type == ROCKET_HOMING_LAUNCHER || type == GRENADE_LAUNCHER;
}

}  // namespace

// Handles a shot that the client reports. The event also goes to the shooter, because his client subtracts the round
// from its magazine only when it receives the event.
void Fight::Shoot(Fighter& shooter, const ShotRequest& request) {
  if (!shooter.life) return;
  const bool isFinite =
      Referee::IsValidPosition(request.Position) && Referee::IsValidPosition(request.ShotOrigin.value_or(Vec3()));
  if (!Accept(shooter, isFinite ? Verdict::Fair : Verdict::NotFinite)) return;
  Arsenal& arsenal = shooter.life->arsenal;
  const Arsenal::Weapon* const held = arsenal.InSlot(request.WeaponSlotIndex);
  const bool isGun = held && held->stats.kind.aim != Aim::Blade;
  if (arsenal.IsReceivedTooSoon(request.WeaponSlotIndex, _now)) {
    return DelayAction(shooter, [=, this, &shooter] { Shoot(shooter, request); });
  }
  const int time = TimeOfAction(shooter, request.Timestamp);
  const bool isLauncher = held && IsLauncher(held->stats.sent.Type);
  const Verdict verdict = isLauncher ? Verdict::NotInHand : arsenal.Fire(request.WeaponSlotIndex, time);
  if (!AcceptShot(shooter, verdict, time)) return;
  if (isGun) arsenal.NoteShot(_now, time);
  EndShield(shooter);

  const Referee::Shot shot{held->stats,  shooter.life->moveHistory, _collision,       time,
                           ReceivedAt(), request.ShotOrigin,        request.Position, request.Rotation.Vector()};
  ShotEvent echo{.ActorNr = shooter.actor,
                 .Position = request.Position,
                 .Rotation = request.Rotation,
                 .WpnSlotIndex = request.WeaponSlotIndex,
                 .Targets = LandShot(shooter, shot, request.Targets)};
  if (std::ranges::count(echo.Targets, PlayerHitZone::HEAD, &ShotTarget::HitZone) > 0) echo.Crit = true;
  Ledger::WeaponUse& use = shooter.ledger.weapons[held->stats.sent.WeaponID];
  ++use.shots;
  use.hits += !echo.Targets.empty();
  _clients.SendToAll(MessageOf(echo));
  ApplyPendingDeaths();
  _killstreaks.OnShot(shooter);
}

// Returns those of the reported hits that the server accepts, with the damage done. Doubtful ones are removed.
std::vector<ShotTarget> Fight::LandShot(Fighter& shooter, const Referee::Shot& shot,
                                        const std::vector<ShotTarget>& claims) {
  std::vector<ShotTarget> hits;
  const WeaponStats& weapon = shot.weapon;
  if (claims.empty()) return hits;
  if (!AcceptShot(shooter, HasTooManyTargets(weapon.kind, claims) ? Verdict::TooManyTargets : Verdict::Fair, shot.now))
    return hits;
  if (!AcceptShot(shooter, Referee::JudgeOrigin(shot), shot.time)) return hits;
  Verdict worst = Verdict::Fair;  // several doubtful pellets count as one foul
  std::map<const Fighter*, Referee::Finding> findings;
  for (const ShotTarget& claim : claims) {
    if (claim.TargetType == ShotTargetType::BATTLE_UNIT) {
      if (const auto hit = _units.TakeShot(shooter, shot, claim)) hits.push_back(*hit);
      continue;
    }
    Fighter* const victim =
        claim.TargetType == ShotTargetType::PLAYER ? Find(static_cast<uint8_t>(claim.TargetID)) : nullptr;
    if (!victim || !victim->life || !_rules->AreEnemies(shooter, *victim)) continue;
    // Replaces unknown hit zones, because the other clients could not handle them.
    const PlayerHitZone zone = EnumName(claim.HitZone).empty() ? PlayerHitZone::BASE : claim.HitZone;
    const auto [known, isFirst] = findings.try_emplace(victim);
    Referee::Finding& finding = known->second;
    if (isFirst)
      finding = Referee::JudgeHit(shot, victim->life->moveHistory, zone, victim->clientActor == shooter.clientActor);
    if (weapon.kind.aim == Aim::Pellets) finding.zone = zone;
    worst = std::max(worst, finding.verdict);
    if (finding.verdict != Verdict::Fair) continue;

    const Cause cause{.attacker = shooter.actor,
                      .type = KillerType::Weapon,
                      .weaponType = weapon.sent.Type,
                      .weapon = weapon.sent.WeaponID,
                      .zone = finding.zone,
                      .direction = (victim->life->moveHistory.Place() - shot.shooter.Place()).Normalized()};
    const Vitals lost =
        Hurt(*victim, DamageFactorsOf(weapon, finding.distance, finding.zone, victim->gear.protection), cause);
    if (lost.Total() == 0) continue;
    hits.push_back({victim->actor, ShotTargetType::PLAYER, finding.zone, lost.health, lost.armour});
    if (weapon.impact) ApplyImpact(*victim, *weapon.impact, cause);
  }
  AcceptShot(shooter, worst, shot.time);
  return hits;
}

// Allows a stroke with the blade. A living fighter always gets a response, because his client allows no further stroke
// without it. The client reports a shot later, but only if the stroke has hit somebody.
void Fight::LaunchBlade(Fighter& fighter, const LaunchColdWeaponRequest& request) {
  if (!fighter.life && !fighter.IsBot()) return;
  LaunchColdWeaponResponse response;
  response.BotActorNr = fighter.BotNumber();
  response.IsQuickShot = request.IsQuickShot;
  if (fighter.life && Accept(fighter, fighter.life->arsenal.LaunchBlade(request.IsQuickShot, _now))) {
    EndShield(fighter);
    return _clients.Confirm(fighter.clientActor, response, LaunchColdWeaponEvent{fighter.actor, request.IsQuickShot});
  }
  // A client ignores the parameters of a refusal, including the bot's number, and applies it to its own player. So a
  // request for a bot is always accepted, but has no effect if it was not allowed.
  _clients.Answer(fighter.clientActor,
                  ResponseOf(response, fighter.IsBot() ? ReturnCode::Ok : ReturnCode::InvalidOperation));
}

// Reloads the fighter's weapon. The client ignores a response that does not contain all three values: the finishing
// time, and the numbers of loaded and reserved rounds. So they are also sent if nothing was loaded. They then correct
// wrong numbers on the client.
void Fight::Reload(Fighter& fighter, const ReloadWeaponRequest& request) {
  ReloadWeaponResponse response;
  response.WeaponID = request.WpnID;
  response.BotActorID = fighter.BotNumber();
  const Arsenal::Weapon* const weapon = fighter.life ? fighter.life->arsenal.WithID(request.WpnID) : nullptr;
  if (!weapon) {
    if (fighter.life && !fighter.life->arsenal.WasJustRemoved(request.WpnID)) Accept(fighter, Verdict::NotInHand);
    return _clients.Answer(fighter.clientActor, ResponseOf(response));
  }
  Arsenal& arsenal = fighter.life->arsenal;
  const int time = TimeOfAction(fighter, request.TimeWhenReloadingWasStarted);
  const std::optional<int> until = weapon == &arsenal.InHand() ? arsenal.Reload(time) : std::nullopt;
  response.TimeWhenReloadingWillBeFinished = OnServersClock(until.value_or(time));
  response.LoadedAmmo = weapon->Rounds().LoadedAmmo;
  response.ReservedAmmo = weapon->Rounds().ReservedAmmo;
  if (!until) return _clients.Answer(fighter.clientActor, ResponseOf(response));
  _clients.Confirm(fighter.clientActor, response, ReloadWeaponEvent{fighter.actor, request.WpnID});
}

// Changes the weapon in hand. The client has already changed it. If the server refuses the change, its response names
// the slot to which the client must return.
void Fight::SwitchWeapon(Fighter& fighter, const SwitchWeaponRequest& request) {
  SwitchWeaponResponse response;
  response.WpnSlotIndexToSelect = request.WpnSlotIndexToSelect;
  response.BotActorID = fighter.BotNumber();
  // A dead fighter needs no correction, because his next spawn determines the selected weapon.
  if (!fighter.life) return _clients.Answer(fighter.clientActor, ResponseOf(response));

  Arsenal& arsenal = fighter.life->arsenal;
  // While a fighter holds the weapon of a killstreak, he cannot switch. Only a forced switch (IgnoreTimeDiff) is
  // possible. The client sends it when the killstreak ends, for example.
  const bool isHeld = arsenal.InHand().killstreak != 0 && !request.IgnoreTimeDiff.value_or(false);
  const int time = TimeOfAction(fighter, request.WhenSwitchingWasStarted);
  const auto done = !isHeld ? arsenal.SwitchTo(request.WpnSlotIndexToSelect, time, _now) : std::nullopt;
  // The server has just removed the requested weapon. The client selects another one as soon as it is notified.
  if (!done && !isHeld && arsenal.WasSlotJustChanged(request.WpnSlotIndexToSelect)) {
    return _clients.Answer(fighter.clientActor, ResponseOf(response));
  }
  if (!done) {
    response.WpnSlotIndexToSelect = arsenal.InHand().Slot();
    response.WpnIDToRevert = arsenal.InHand().stats.sent.WeaponID;
    const ReturnCode why = isHeld ? ReturnCode::CantSwitchWpnDueToPlayerState : ReturnCode::CantFindWeaponInSlots;
    return _clients.Answer(fighter.clientActor, ResponseOf(response, why));
  }
  response.WhenSwitchingWillFinish = OnServersClock(done->readyAt);
  response.InterruptedReloadingWpnData = done->undoneReload;
  _clients.Confirm(fighter.clientActor, response,
                   SwitchWeaponEvent{fighter.actor, request.WpnSlotIndexToSelect, response.WhenSwitchingWillFinish,
                                     done->undoneReload});
}

}  // namespace backend
