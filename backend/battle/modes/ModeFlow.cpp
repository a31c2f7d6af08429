#include "backend/battle/modes/ModeFlow.h"

#include "backend/battle/fight/Fight.h"
#include "backend/battle/kits/GearBuilder.h"
#include "game/net/battle/state/GameState.h"

using namespace engine;
using namespace battle;

namespace backend {

// `_endsAt` changes when the first player is ready. If nobody ever is, the battle ends after its normal duration.
ModeFlow::ModeFlow(Fight& fight, int durationMSec)
    : _fight(fight), _teamRules(fight), _tuning(ModeTuning::Read<FlowTuning>(Type())), _endsAt(durationMSec) {}

GameModeType ModeFlow::Type() const {
  return _fight.Properties().GameMode;
}

// --- states

void ModeFlow::Open(int longestWarmupMSec) {
  if (_state != GameModeState::None) return;
  if (longestWarmupMSec > 0) return Enter(GameModeState::Warmup, longestWarmupMSec);
  _beganAt = _fight.Now();
  BeginPlay();
}

void ModeFlow::CutWarmupShort() {
  constexpr int kLastMSec = 4000;
  const int end = _fight.Now() + kLastMSec;
  if (!IsWarmingUp() || _endsAt <= end) return;
  _endsAt = end;
  _fight.SendToAll(UpdateWarmupTimeEvent{_fight.OnServersClock(end)});
}

void ModeFlow::Tick() {
  if (_isOver) return;
  if (_fight.Now() < _endsAt) {
    Watch();
  } else if (_state == GameModeState::None) {
    Finish();
  } else if (_state == GameModeState::Warmup) {
    Close();
    _fight.ResetScores();
    for (const auto& part : _parts) part->OnReset();
    _beganAt = _fight.Now();
    BeginPlay();
  } else {
    OnStateEnd();
  }
  for (const auto& part : _parts) part->Tick();
}

void ModeFlow::Close() {
  _isClosing = true;
  _fight.KillAll();
  _isClosing = false;
}

void ModeFlow::Enter(GameModeState state, int durationMSec) {
  // Dead players spawn automatically when a round starts. The first state of the battle is an exception: each player
  // decides himself when to spawn.
  const GameModeState before = std::exchange(_state, state);
  _stateBeganAt = _fight.Now();
  _endsAt = _stateBeganAt + durationMSec;
  const StateStart start{state, _fight.OnServersClock(_endsAt), before != GameModeState::None};
  std::optional<EventData> announcement;
  for (const auto& part : _parts) {
    if (!announcement) announcement = part->Announce(start);
  }
  _fight.Clients().SendToAll(announcement ? *announcement : Announcement(start));
  for (const auto& part : _parts) part->OnState(state);
}

EventData ModeFlow::Announcement(const StateStart& start) const {
  switch (start.state) {
    case GameModeState::EquipmentChoosing:
      return MessageOf(start.As<StartEquipmentChoosingStateEvent>());
    case GameModeState::Warmup:
      return MessageOf(start.As<StartWarmupStateEvent>());
    case GameModeState::EndRound:
      return MessageOf(start.As<StartEndRoundStateEvent>());
    case GameModeState::TeamSwapping:
      return MessageOf(start.As<StartTeamSwappingStateEvent>());
    default:
      return MessageOf(start.As<StartRoundStateEvent>());
  }
}

// --- lives

int ModeFlow::StoppedAt(const Fighter& fighter) const {
  if (!fighter.life) return fighter.lastDeath.at;
  return _state == GameModeState::EndRound ? _stateBeganAt : 0;
}

BattleTeam ModeFlow::BaseOf(BattleTeam team) const {
  if (!_tuning.exchangesBases || team == BattleTeam::None) return team;
  return team == BattleTeam::Swat ? BattleTeam::Terror : BattleTeam::Swat;
}

std::vector<MapPlace> ModeFlow::SpawnsOf(BattleTeam team) const {
  for (const auto& part : _parts) {
    if (std::vector<MapPlace> own = part->SpawnsOf(team); !own.empty()) return own;
  }
  return _fight.Places() ? _fight.Places()->SpawnsOf(BaseOf(team)) : std::vector<MapPlace>();
}

MapPlace ModeFlow::ChooseSpawn(const Fighter& fighter) const {
  // Metres. The best place is the one furthest from the nearest enemy, but distances above kSafeDistance count as
  // equal. A random bonus makes the choice unpredictable. Places that an enemy can see come after all others, and
  // places with a fighter closer than kMinSpacing come last.
  constexpr float kSafeDistance = 35, kMaxRandomBonus = 5, kMinSpacing = 1;
  constexpr float kSeenPenalty = 100, kTakenPenalty = 200;
  const auto meritOf = [&](const MapPlace& place) {
    float nearest = kSafeDistance;
    bool isSeen = false, isTaken = false;
    for (const Fighter& other : _fight.Fighters()) {
      if (!other.life) continue;
      const float distance = Distance(other.life->moveHistory.Place(), place.Position);
      isTaken |= distance < kMinSpacing;
      if (!AreEnemies(fighter, other)) continue;
      nearest = std::min(nearest, distance);
      isSeen = isSeen || Referee::Sees(_fight.Collision(), other.life->moveHistory.Place(), place.Position);
    }
    return nearest + Random::Range(0.f, kMaxRandomBonus) - (isSeen ? kSeenPenalty : 0) - (isTaken ? kTakenPenalty : 0);
  };

  MapPlace best;
  float bestMerit = std::numeric_limits<float>::lowest();
  for (const MapPlace& place : SpawnsOf(fighter.team)) {
    const float merit = meritOf(place);
    if (merit <= bestMerit) continue;
    best = place;
    bestMerit = merit;
  }
  return best;
}

Gear ModeFlow::GearFor(const Fighter& fighter, int kitNumber) const {
  Gear gear = GearBuilder::Equip(fighter.dossier.ownedGear, kitNumber, fighter.team, fighter.ledger.used);
  Restrict(gear);
  for (const auto& part : _parts) part->Equip(fighter, gear);
  return gear;
}

void ModeFlow::Restrict(Gear& gear) const {
  const auto takeDefaultWeapons = [&gear](const auto& isMeant) {
    for (const int id : backend::Tuning::Get().fighter.defaultWeapons) {
      if (auto weapon = GearBuilder::WeaponOf(id); weapon && isMeant(*weapon)) gear.Take(*weapon);
    }
  };
  if (_tuning.weapons == FlowTuning::KitWeapons::Blade) {
    const auto isBlade = [](const WeaponStats& weapon) { return weapon.kind.aim == Aim::Blade; };
    gear.KeepWeapons(isBlade);
    if (gear.weapons.empty()) takeDefaultWeapons(isBlade);  // the kit's slot for the blade is empty
  } else if (_tuning.weapons == FlowTuning::KitWeapons::Sidearms) {
    gear.KeepWeapons([](const WeaponStats&) { return false; });
    takeDefaultWeapons([](const WeaponStats& weapon) { return weapon.sent.WeaponSlot != 0; });  // 0: main weapons
  }
  const bool isAllowed[] = {_tuning.AllowedToUseFirstSlotGrenades, _tuning.AllowedToUseSecondSlotGrenades};
  const auto isForbidden = [&](uint8_t slot) { return slot < std::size(isAllowed) && !isAllowed[slot]; };
  std::erase_if(gear.grenades, [&](const GrenadeStats& grenade) { return isForbidden(grenade.slot); });
  if (gear.kit.Grenades) std::erase_if(*gear.kit.Grenades, [&](const auto& slot) { return isForbidden(slot.first); });
}

int ModeFlow::ShieldMSec(int usual) const {
  if (_tuning.shield < 0) return usual;
  return IsWarmingUp() ? 0 : _tuning.shield;
}

void ModeFlow::OnSpawn(Fighter& fighter) {
  // When a newcomer spawns for the first time, Greet sends him what he has missed while he was loading the battle.
  const bool isNewcomer = std::erase(_newcomers, fighter.actor) > 0;
  for (const auto& part : _parts) {
    if (isNewcomer) part->Greet(fighter);
    part->OnSpawn(fighter);
  }
}

void ModeFlow::OnDying(Fighter& fighter) {
  for (const auto& part : _parts) part->OnDying(fighter);
}

void ModeFlow::OnKill(Fighter& killer, Fighter& victim, const Cause& cause) {
  for (const auto& part : _parts) part->OnKill(killer, victim, cause);
}

void ModeFlow::OnLeaving(Fighter& fighter) {
  for (const auto& part : _parts) part->OnLeaving(fighter);
}

// --- messages

bool ModeFlow::Serve(uint8_t client, const OperationRequest& request) {
  return std::ranges::any_of(_parts, [&](const auto& part) { return part->Serve(client, request); });
}

MapWaypointsDataContract ModeFlow::Waypoints() const {
  MapWaypointsDataContract all = _fight.Places() ? _fight.Places()->Waypoints() : MapWaypointsDataContract();
  if (!_tuning.exchangesBases || !all.SwatCSPurchasingPoint || !all.TerrorPurchasingPoint) return all;
  std::swap(all.SwatCSPurchasingPoint, all.TerrorPurchasingPoint);
  std::swap(all.SwatCSPurchasingPoint->Team, all.TerrorPurchasingPoint->Team);
  return all;
}

void ModeFlow::OnGameStateSent(Fighter& newcomer) {
  _newcomers.push_back(newcomer.actor);
  for (const auto& part : _parts) part->OnArrival(newcomer);
}

void ModeFlow::FillState(BaseGameModeData& state, const Fighter* receiver) const {
  ModeStateDataDC now{_state, _fight.OnServersClock(_endsAt)};
  if (receiver && receiver->money > 0) now.Money = receiver->money;
  state.GameModeStateData = WriteRecord(now);
  for (const auto& part : _parts) {
    if (auto common = part->CommonData()) state.GameModeCommonData = std::move(*common);
    if (auto own = part->StateData(now)) state.GameModeStateData = std::move(*own);
  }
}

}  // namespace backend
