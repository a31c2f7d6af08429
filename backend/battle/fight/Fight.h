#pragma once

#include <list>
#include <map>
#include <memory>

#include "backend/battle/BattleSettings.h"
#include "backend/battle/BattleTime.h"
#include "backend/battle/fight/BattleClients.h"
#include "backend/battle/fight/BattleRules.h"
#include "backend/battle/fight/Fighter.h"
#include "backend/battle/units/DroppedWeapons.h"
#include "backend/battle/units/Killstreaks.h"
#include "backend/battle/units/Projectiles.h"
#include "backend/battle/units/Supplies.h"
#include "backend/battle/units/Units.h"
#include "game/net/battle/RoomRecords.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/state/GameState.h"

namespace backend {

// The fight of one room. Clients send requests and show results; this class decides spawns, damage, kills and scores.
// All damage goes through Hurt and all deaths through Kill. BattleRules decide what differs between modes.
//
// Clients subtract the damage that they receive, but a fighter with health 0 stays alive there until his death is
// announced. So the server sends, in this order: the event with the damage, each death, and at the end of the tick the
// current health and scores.
class Fight {
 public:
  static constexpr float kPlaceScale = 100;  // positions are sent in hundredths of a metre

  // The mode must be a playable one. The fight lasts `durationMSec`, unless the scores end it sooner.
  Fight(const battle::RoomProperties& properties, int durationMSec, const BattleSettings& settings,
        BattleClients& clients, BattleTime now);
  ~Fight();

  // --- Start, end and requests. Call SetClock before any of the others.
  void SetClock(BattleTime now) { _now = std::max(_now, now.SignedMSecSince(_opened)); }
  void Begin();  // starts the fight; the mode then waits for the first player
  // Handles an operation of a player's client, or of a spectator's (0). Returns false for operations that do not belong
  // to a fight. Throws WireError for nonsense.
  bool Serve(uint8_t client, const engine::OperationRequest& request);
  void Tick();
  // Gives the final rewards. All later requests are ignored. Custom games (`isRated` false) do not change trophies.
  void End(bool isRated = true);
  // Ends the fight early, because all players of the team `leavers` have left. The other team wins. None: the mode has
  // no teams, and only one player is left, or there were never any opponents.
  void Forfeit(BattleTeam leavers);

  int Now() const { return _now; }
  int OnServersClock(int time) const { return _opened.After(time).msec; }
  bool HasBegun() const { return _phase != Phase::Waiting; }

  // --- Fighters. References stay valid until the fighter is removed.
  Fighter& Add(uint8_t actor, Dossier dossier, BattleTeam team);
  // Ends the life of a fighter whose client has disconnected or is loading the battle again. This does not count as a
  // death, unless the fighter flees from an enemy who has just hurt him.
  void Retire(Fighter& fighter);
  void Remove(uint8_t actor);
  void HandOver(Fighter& bot, uint8_t clientActor);
  // Whether the fighter's client has sent nothing about him for so long that it seems to hang.
  bool IsOverdue(const Fighter& fighter) const;
  // Whether no move of this living fighter has arrived for some seconds. His connection may be lost, which the network
  // only reports after a minute.
  bool HasFallenSilent(const Fighter& fighter) const;
  // Whether the fighter floats in the air: he neither stands on anything nor falls.
  bool IsHovering(const Fighter& fighter) const;

  Fighter* Find(uint8_t actor);
  std::list<Fighter>& Fighters() { return _fighters; }
  const std::list<Fighter>& Fighters() const { return _fighters; }
  int CountPlayers(BattleTeam team) const;  // not counting bots
  // Returns the fighter's place in the ranking by points. 0 is the best. In modes with teams, only his team is ranked.
  int PlaceOf(const Fighter& fighter) const;
  // Counts an action of the fighter for the quests, events and achievements of his account.
  void CountAction(Fighter& fighter, PlayerAction action, int times = 1) const;
  // Returns all changes to the fighter's account, but only once. Later calls return nothing.
  std::optional<gamelogic::UserSaveData> CloseLedger(Fighter& fighter) const;
  // Returns the changes to the account until now, or nothing if there are none. CloseLedger returns them again.
  std::optional<gamelogic::UserSaveData> LedgerSoFar(const Fighter& fighter) const;

  // --- For clients that join, and for the results
  void FillState(battle::GameStateForSpectatorRequestDataContract& state, const Fighter* receiver) const;
  // Sends everybody's health with the next tick, because a client that joins mistakes the current health in the game
  // state for the maximum.
  void ResendHealth();
  // Sends the kit of each fighter again when he spawns next, because a client that has joined does not know it.
  void ResendKits();
  battle::WorldStateEvent Results() const;

  // --- For BattleRules
  const battle::RoomProperties& Properties() const { return _properties; }
  const BattleSettings& Settings() const { return _settings; }
  BattleRules& Rules() { return *_rules; }
  const BattleRules& Rules() const { return *_rules; }
  // Spawn points, bomb sites and other places of the map; null if it has none.
  const MapPlaces* Places() const { return _places.Get(); }
  const MapCollision& Collision() const { return _collision; }
  BattleClients& Clients() { return _clients; }
  Units& GetUnits() { return _units; }
  DroppedWeapons& GetDroppedWeapons() { return _droppedWeapons; }
  Supplies& GetSupplies() { return _supplies; }
  Killstreaks& GetKillstreaks() { return _killstreaks; }
  Projectiles& GetProjectiles() { return _projectiles; }
  template <class Event>
  void SendToAll(const Event& event) {
    _clients.SendToAll(battle::MessageOf(event));
  }
  // Returns the fighter for whom this client sends an operation: its own player, or its bot with this actor number.
  // Null if the client does not control such a fighter.
  Fighter* FindActing(uint8_t client, std::optional<uint8_t> bot);
  void Kill(Fighter& victim, const Cause& cause);  // the victim must be alive
  // Sends the fighter's speed factor to the client that moves him. He must be alive.
  void SendSpeedFactor(const Fighter& fighter);
  // Sends health, armour and points that have changed. Each tick does the same at its end.
  void SendChanges();
  // Kills all fighters without counting their deaths, and removes all units and dropped weapons. Called before each new
  // state of a mode, because clients request a spawn only for dead fighters.
  void KillAll();
  void ResetScores();
  // Gives a reward for something other than a kill, and notifies the fighter's client.
  void Reward(Fighter& fighter, RewardType reward);
  std::map<BattleTeam, int> teamScores;  // empty if the mode has no teams

 private:
  // These classes are parts of the fight. They deal damage through Hurt, and count fouls through Accept.
  friend class DroppedWeapons;
  friend class Killstreaks;
  friend class Supplies;
  friend class Projectiles;
  friend class Units;

  enum class Phase : uint8_t { Waiting, Fighting, Ended };
  using Handler = void (*)(Fight&, uint8_t client, const engine::OperationRequest&);
  template <class Request, void (Fight::*Handle)(Fighter&, const Request&)>
  static void Dispatch(Fight& fight, uint8_t client, const engine::OperationRequest& request);
  template <class Request, auto Part, auto Handle>  // example: DispatchTo<Request, &Fight::_units, &Units::Move>
  static void DispatchTo(Fight& fight, uint8_t client, const engine::OperationRequest& request);
  // Returns true if the verdict is Fair. If it is a foul, it is counted against the fighter.
  bool Accept(Fighter& fighter, Verdict verdict);
  // `time`: when the shot was fired, according to the client
  bool AcceptShot(Fighter& shooter, Verdict verdict, int time);
  int TimeOfAction(Fighter& fighter, int stamp);
  // When the current request arrived; a delayed one may have arrived some ticks earlier.
  int ReceivedAt() const { return _receivedAt.value_or(_now); }
  void DelayAction(Fighter& fighter, std::function<void()> act);
  void RunDelayedActions(Fighter& fighter);
  float ShareOfPlay(const Fighter& fighter) const;
  void SendSnapshot();

  // Defined in FightLives.cpp.
  void AskToSpawn(Fighter& fighter, const battle::SpawnRequest& request);
  void SpawnIfAllowed(Fighter& fighter);
  MapPlace ChooseSpawn(const Fighter& fighter) const;
  battle::SpawnDC SpawnOf(const Fighter& fighter) const;
  void EndShield(Fighter& fighter);
  void Move(Fighter& fighter, const battle::MoveNewRequest& request);
  Verdict JudgeStep(Life& life, const engine::Vec3& place) const;
  bool IsWayFree(Life& life, const engine::Vec3& place, float reach) const;
  void NoteGround(Life& life) const;
  void UseBooster(Fighter& fighter, const battle::ActivateBoosterRequest& request);
  void Heal(Fighter& fighter);

  // Defined in FightWeapons.cpp.
  void Shoot(Fighter& shooter, const battle::ShotRequest& request);
  std::vector<battle::ShotTarget> LandShot(Fighter& shooter, const Referee::Shot& shot,
                                           const std::vector<battle::ShotTarget>& claims);
  void LaunchBlade(Fighter& fighter, const battle::LaunchColdWeaponRequest& request);
  void Reload(Fighter& fighter, const battle::ReloadWeaponRequest& request);
  void SwitchWeapon(Fighter& fighter, const battle::SwitchWeaponRequest& request);

  // Defined in FightDamage.cpp. Hurt returns what the victim has lost. The caller sends it to the clients, and then
  // calls ApplyPendingDeaths.
  Vitals Hurt(Fighter& victim, const DamageFactors& factors, const Cause& cause);
  bool IsTooSudden(Fighter& victim, const Cause& cause);
  void ApplyPendingDeaths();
  void ApplyImpact(Fighter& victim, const ImpactStats& impact, const Cause& cause) const;
  void UpdateImpacts(Fighter& victim);
  void RecordDeath(Fighter& victim, Fighter& killer, const Cause& cause, battle::KillPlayerEvent& event);
  bool CountsKill(Fighter& killer, const Fighter& victim) const;
  std::vector<RewardType> RecordKill(Fighter& killer, Fighter& victim, const Cause& cause);
  Fighter* FindAssistant(const Fighter& victim, const Fighter& killer);
  std::vector<uint8_t> AddRewards(Fighter& fighter, const std::vector<RewardType>& rewards);
  void CountRewardActions(Fighter& fighter, RewardType reward) const;

  // Defined in FightRefusals.cpp. Returns false for an unknown operation.
  bool Refuse(uint8_t client, const engine::OperationRequest& request);

  const battle::RoomProperties _properties;
  const BattleSettings& _settings;
  BattleClients& _clients;
  const RewardTable& _rewards;  // without the bonus of a league; each fighter's ledger has the table of his own league
  const engine::Ref<const MapPlaces> _places;
  const MapCollision& _collision;
  const BattleTime _opened;
  const int _shieldMSec, _spreadSeed, _durationMSec;

  Phase _phase = Phase::Waiting;
  int _now = 0, _endedAt = std::numeric_limits<int>::max();
  std::optional<int> _receivedAt;
  uint16_t _tick = 0;  // number of the current tick; wraps around
  std::list<Fighter> _fighters;
  Units _units{*this};
  DroppedWeapons _droppedWeapons{*this};
  Supplies _supplies{*this};
  Killstreaks _killstreaks{*this};
  Projectiles _projectiles{*this};
  std::map<BattleTeam, int> _sentTeamScores;
  bool _hasHadFirstBlood = false, _isForfeited = false;
  const std::unique_ptr<BattleRules> _rules;  // last, because it may use all members above
};

}  // namespace backend
