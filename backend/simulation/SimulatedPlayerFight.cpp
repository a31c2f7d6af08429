// What a simulated player does in a battle. Like a real client, it learns from damage messages who has lost health.

#include "backend/battle/fight/Fight.h"
#include "backend/simulation/SimulatedPlayer.h"
#include "engine/base/Time.h"
#include "game/net/battle/events/MoveEvents.h"
#include "game/net/battle/events/PlayerEvents.h"
#include "game/net/battle/events/WeaponEvents.h"

using namespace engine;
using namespace battle;

namespace backend {

// --- actions

void SimulatedPlayer::Spawn() {
  Send(SpawnRequest{});
}

void SimulatedPlayer::WalkTo(const Vec3& place) {
  _goal = place;
}

void SimulatedPlayer::Shoot(uint8_t actor, PlayerHitZone zone) {
  const Fighter& self = _battle.fighters.at(_battle.actor);
  const float height = zone == PlayerHitZone::HEAD ? Referee::kEyeHeight : Referee::kChestHeight;
  const Vec3 eye = self.position + Vec3::Up() * Referee::kEyeHeight;
  const Vec3 point = _battle.fighters.at(actor).position + Vec3::Up() * height;
  Send(ShotRequest{.Position = point,
                   .Timestamp = ServerTime(),
                   .Rotation = eye - point,
                   .WeaponSlotIndex = self.slot,
                   .LookDir = (point - eye).Normalized(),
                   .ShotOrigin = eye,
                   .ShotNumber = 0,
                   .PlayerMotionStateMask = 0,
                   .Targets = {{actor, ShotTargetType::PLAYER, zone}}});
}

void SimulatedPlayer::Reload() {
  const Fighter& self = _battle.fighters.at(_battle.actor);
  Send(ReloadWeaponRequest{FindInSlot(self.kit.Weapons.value(), self.slot)->WeaponID, ServerTime()});
}

bool SimulatedPlayer::Runs(uint8_t actor) const {
  return _battle.fighters.at(actor).owner.value_or(actor) == _battle.actor;
}

void SimulatedPlayer::Live() {
  constexpr double kMoveIntervalSeconds = 0.05, kSpawnRequestIntervalSeconds = 3;
  const double now = Time::RealSinceStart();
  if (now < _nextMove || _battle.worldState != WorldStateType::Play) return;
  _nextMove = std::max(_nextMove + kMoveIntervalSeconds, now - kMoveIntervalSeconds);
  ++_sequence;
  for (auto& [actor, fighter] : _battle.fighters) {
    if (!Runs(actor)) continue;
    if (fighter.isAlive) {
      Walk(actor, fighter, kMoveIntervalSeconds);
      _nextSpawns[actor] = now + kSpawnRequestIntervalSeconds;
    } else if ((fighter.owner || !isScripted) && now >= _nextSpawns[actor]) {
      Send(SpawnRequest{.BotActorID = fighter.owner ? std::optional(actor) : std::nullopt});
      _nextSpawns[actor] = now + kSpawnRequestIntervalSeconds;
    }
  }
}

void SimulatedPlayer::Walk(uint8_t actor, Fighter& fighter, float seconds) {
  // Metres a second, degrees a second, and the pitch in a move (0 to 255) that looks straight ahead.
  constexpr float kStrollSpeed = 1.2f, kTurnSpeed = 120, kLevelPitch = 128;
  Vec3 step;
  if (!fighter.owner && _goal) {
    step = MoveTowards(fighter.position, *_goal, fighter.kit.RunSpeed * seconds) - fighter.position;
  } else if (fighter.owner || !isScripted) {
    fighter.heading = Repeat(fighter.heading + kTurnSpeed * seconds, 360);
    step = Quat::Euler(0, fighter.heading, 0) * Vec3::Forward() * (kStrollSpeed * seconds);
  }
  if (step != Vec3()) fighter.heading = Repeat(std::atan2(step.x, step.z) * kRadToDeg, 360);
  fighter.position += step;
  MoveNewRequest move{
      .Sequence = _sequence,
      .Move = MoveData::FromPose(fighter.position, {kLevelPitch, fighter.heading, 0}, 0, Fight::kPlaceScale),
      .BotActorID = fighter.owner ? std::optional(actor) : std::nullopt};
  if (mimics && !fighter.owner) {
    move.Move.RotX = mimics->RotX;
    move.Move.AnimState = mimics->AnimState;
  }
  Send(move.Code, Encode(move), move.SentAs);
}

// --- received messages

void SimulatedPlayer::TakeSpawn(uint8_t actor, const SpawnDC& spawn) {
  Fighter& fighter = _battle.fighters.at(actor);
  if (spawn.UserKits) fighter.kit = *spawn.UserKits;
  fighter.isAlive = true;
  fighter.health = static_cast<int>(spawn.Health.value());
  fighter.armour = static_cast<int>(spawn.Energy.value());
  fighter.position = spawn.Transform.value().Position();
  fighter.heading = spawn.Transform->RotationY;
  fighter.slot = spawn.CurrentWeaponSlotIndex.value();
  // Null for a weapon that was bought in an earlier round, because the kit that was sent does not include it.
  const auto* const weapon = FindInSlot(fighter.kit.Weapons.value(), fighter.slot);
  fighter.loaded = weapon ? weapon->MaxLoadedAmmo : 0;
  if (actor == _battle.actor) _goal.reset();
}

void SimulatedPlayer::TakeScores(const ScoreDataDataContract& scores) {
  if (scores.TeamScores) _battle.teamScores = scores.TeamScores->Scores;
  for (const auto& [actor, row] : scores.PlayerScores) {
    _battle.fighters.at(actor).score = row;
    if (row.Spawn) TakeSpawn(actor, *row.Spawn);
  }
}

void SimulatedPlayer::OnFightEvent(const EventData& event) {
  const Dictionary& parameters = event.parameters;
  const auto hurt = [this](int actor, int health, int armour) {
    _battle.fighters.at(actor).health -= health;
    _battle.fighters.at(actor).armour -= armour;
  };
  const auto earn = [this](std::optional<int> actor, const auto& rewards) {
    if (actor != _battle.actor) return;
    for (const auto reward : rewards) _battle.rewards.push_back(RewardType{reward});
  };
  switch (EventCode{event.code}) {
    case EventCode::Snapshot: {
      const auto snapshot = Decode<SnapshotEvent>(parameters);
      ++_battle.snapshots;
      for (size_t i = 0; i < snapshot.ActorIDs.size(); ++i) {
        const auto fighter = _battle.fighters.find(snapshot.ActorIDs[i]);
        if (fighter == _battle.fighters.end()) continue;
        const MoveData& move = fighter->second.move.emplace(snapshot.MoveDatas[i]);
        if (Runs(fighter->first)) continue;
        fighter->second.position = Vec3{1.f * move.PosX, 1.f * move.PosY, 1.f * move.PosZ} / Fight::kPlaceScale;
      }
      return;
    }
    case EventCode::Spawn: {
      const auto spawn = Decode<SpawnEvent>(parameters);
      return TakeSpawn(spawn.ActorID, spawn.Data.value());
    }
    case EventCode::Shot: {
      const auto shot = Decode<ShotEvent>(parameters);
      Fighter& shooter = _battle.fighters.at(shot.ActorNr);
      if (shot.WpnSlotIndex == shooter.slot) --shooter.loaded;
      for (const ShotTarget& target : shot.Targets) {
        if (target.TargetType != ShotTargetType::PLAYER) continue;
        hurt(target.TargetID, target.HealthDamage, target.EnergyDamage);
      }
      return;
    }
    case EventCode::Impact: {
      const auto impact = Decode<ImpactEvent>(parameters);
      return hurt(impact.TargetId, impact.HealthDamage.value_or(0), impact.EnergyDamage.value_or(0));
    }
    case EventCode::UpdatePlayerEnergy: {
      const auto update = Decode<UpdatePlayerHealthEvent>(parameters);
      _battle.fighters.at(update.ActorNr).health = static_cast<int>(update.Health.value());
      _battle.fighters.at(update.ActorNr).armour = static_cast<int>(update.Energy.value());
      return;
    }
    case EventCode::SwitchWeapon: {
      const auto change = Decode<SwitchWeaponEvent>(parameters);
      _battle.fighters.at(change.ActorID).slot = change.WpnSlotIndexToSelect;
      return;
    }
    case EventCode::KillPlayer: {
      const auto kill = Decode<KillPlayerEvent>(parameters);
      _battle.fighters.at(kill.TargetID.value()).isAlive = false;
      earn(kill.ActorNr, kill.KillType);
      earn(kill.TargetID, kill.DeadType);
      return earn(kill.AssistActorID, kill.AssistType);
    }
    case EventCode::ApplyRewards: {
      const auto applied = Decode<ApplyRewardsEvent>(parameters);
      return earn(applied.BotActorID.value_or(_battle.actor), applied.RewardsTypes);
    }
    case EventCode::UpdateScore:
      return TakeScores(Decode<UpdateScoreEvent>(parameters));
    case EventCode::WorldState: {
      const auto world = Decode<WorldStateEvent>(parameters);
      _battle.worldState = world.WorldState.value_or(_battle.worldState);
      if (world.PlayerScores) earn(_battle.actor, world.PlayerScores->Scores.at(_userID).Rewards);
      return;
    }
    default:
      return;
  }
}

}  // namespace backend
