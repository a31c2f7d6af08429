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

// The fight of one room. Clients ask and show; spawns, damage, kills and scores are decided here. Whatever hurts goes
// through Hurt, and every death through Kill. What differs between the modes, it asks its rules.
//
// The clients subtract each damage that they hear of, and nobody dies there of health 0. So all hear, in this order:
// the event that carries the damage, each death, and at the tick's end the health and the scores as they stand.
class Fight {
 public:
  static constexpr float kPlaceScale = 100;  // places travel in hundredths of a metre

  // The mode is one that is played. It lasts so long, unless the scores end it sooner.
  Fight(const battle::RoomProperties& properties, int durationMSec, const BattleSettings& settings,
        BattleClients& clients, BattleTime now);
  ~Fight();

  // --- Its course. The clock is set before whatever is done.
  void SetClock(BattleTime now) { _now = std::max(_now, now.SignedMSecSince(_opened)); }
  void Begin();  // its mode waits for the first player
  // An operation of this player's client; of a spectator's, with 0. False for one that is not of the fight; WireError
  // for nonsense.
  bool Serve(uint8_t client, const engine::OperationRequest& request);
  void Tick();
  // Gives the last rewards. Nothing happens after this. A game of one's own does not count for the rating.
  void End(bool isRated = true);
  // This side has left, or all but one: the others have won.
  void Forfeit(BattleTeam leavers);

  int Now() const { return _now; }
  int OnServersClock(int time) const { return _opened.After(time).msec; }
  bool HasBegun() const { return _phase != Phase::Waiting; }

  // --- Who fights. A reference holds until he is removed.
  Fighter& Add(uint8_t actor, Dossier dossier, BattleTeam team);
  // Of one whose client is gone or begins anew: he dies. It counts for nothing, unless he flees from whoever has just
  // hurt him.
  void Retire(Fighter& fighter);
  void Remove(uint8_t actor);
  void HandOver(Fighter& bot, uint8_t clientActor);
  // Whether the fighter's client should have said something of him by now.
  bool IsOverdue(const Fighter& fighter) const;
  // The fighter lives, and no move of his has come for longer than any hitch lasts. A connection takes a minute to say
  // so.
  bool HasFallenSilent(const Fighter& fighter) const;
  // The fighter neither stands nor falls.
  bool IsHovering(const Fighter& fighter) const;

  Fighter* Find(uint8_t actor);
  std::list<Fighter>& Fighters() { return _fighters; }
  const std::list<Fighter>& Fighters() const { return _fighters; }
  int CountPlayers(BattleTeam team) const;  // without bots
  // What he has done; it may count for an event or an achievement.
  void CountAction(Fighter& fighter, PlayerAction action, int times = 1) const;
  // For his account; only the first call answers.
  std::optional<gamelogic::UserSaveData> CloseLedger(Fighter& fighter) const;
  std::optional<gamelogic::UserSaveData> LedgerSoFar(const Fighter& fighter) const;  // nothing while it would be empty

  // --- For those who come, and at the end
  void FillState(battle::GameStateForSpectatorRequestDataContract& state, const Fighter* receiver) const;
  // A client takes the health in the state for the most that each has. The next tick tells it better.
  void ResendHealth();
  void ResendKits();  // with each one's next spawn: somebody has come who does not know them
  battle::WorldStateEvent Results() const;

  // --- For the rules
  const battle::RoomProperties& Properties() const { return _properties; }
  const BattleSettings& Settings() const { return _settings; }
  BattleRules& Rules() { return *_rules; }
  const BattleRules& Rules() const { return *_rules; }
  const MapPlaces* Places() const { return _places.Get(); }  // null for a map that has none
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
  // Who acts in an operation: the client's own player, or a bot that it runs. Null for any other.
  Fighter* FindActing(uint8_t client, std::optional<uint8_t> bot);
  void Kill(Fighter& victim, const Cause& cause);  // of the living
  void SendSpeedFactor(const Fighter& fighter);    // the living's, to the client that moves him
  // A client asks to spawn only while it is dead. So whatever comes next begins with this, which counts for nothing,
  // and leaves nothing on the ground.
  void KillAll();
  void ResetScores();
  // For more than a kill. His client hears of it.
  void Reward(Fighter& fighter, RewardType reward);
  std::map<BattleTeam, int> teamScores;  // empty where there are no teams

 private:
  // The parts of a fight hurt through Hurt, and hold against a fighter what he does with them.
  friend class DroppedWeapons;
  friend class Killstreaks;
  friend class Supplies;
  friend class Projectiles;
  friend class Units;

  enum class Phase : uint8_t { Waiting, Fighting, Ended };
  using Handler = void (*)(Fight&, uint8_t client, const engine::OperationRequest&);
  template <class Request, void (Fight::*Handle)(Fighter&, const Request&)>
  static void Dispatch(Fight& fight, uint8_t client, const engine::OperationRequest& request);
  template <class Request, auto Part, auto Handle>  // &Fight::_units, &Units::Move
  static void DispatchTo(Fight& fight, uint8_t client, const engine::OperationRequest& request);
  // Counts a foul against the fighter. True when all was fair.
  bool Accept(Fighter& fighter, Verdict verdict);
  bool AcceptShot(Fighter& shooter, Verdict verdict, int time);  // time: when he says that he fired
  int TimeOfAction(Fighter& fighter, int stamp);
  int ReceivedAt() const { return _receivedAt.value_or(_now); }  // of what is being served
  void DelayAction(Fighter& fighter, std::function<void()> act);
  void RunDelayedActions(Fighter& fighter);
  float ShareOfPlay(const Fighter& fighter) const;
  void SendChanges();
  void SendSnapshot();

  // In FightLives.cpp.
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

  // In FightWeapons.cpp.
  void Shoot(Fighter& shooter, const battle::ShotRequest& request);
  std::vector<battle::ShotTarget> LandShot(Fighter& shooter, const Referee::Shot& shot,
                                           const std::vector<battle::ShotTarget>& claims);
  void LaunchBlade(Fighter& fighter, const battle::LaunchColdWeaponRequest& request);
  void Reload(Fighter& fighter, const battle::ReloadWeaponRequest& request);
  void SwitchWeapon(Fighter& fighter, const battle::SwitchWeaponRequest& request);

  // In FightHarm.cpp.
  // Returns what the victim has lost. The caller tells it, and then calls ApplyPendingDeaths.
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

  // In FightRefusals.cpp. False for an operation that it does not know.
  bool Refuse(uint8_t client, const engine::OperationRequest& request);

  const battle::RoomProperties _properties;
  const BattleSettings& _settings;
  BattleClients& _clients;
  const RewardTable& _rewards;
  const engine::Ref<const MapPlaces> _places;
  const MapCollision& _collision;
  const BattleTime _opened;
  const int _shieldMSec, _spreadSeed, _durationMSec;

  Phase _phase = Phase::Waiting;
  int _now = 0, _endedAt = std::numeric_limits<int>::max();
  std::optional<int> _receivedAt;
  uint16_t _tick = 0;  // it wraps
  std::list<Fighter> _fighters;
  Units _units{*this};
  DroppedWeapons _droppedWeapons{*this};
  Supplies _supplies{*this};
  Killstreaks _killstreaks{*this};
  Projectiles _projectiles{*this};
  std::map<BattleTeam, int> _sentTeamScores;
  bool _hasBloodFlowed = false, _isForfeited = false;
  const std::unique_ptr<BattleRules> _rules;  // it may look at all of the above
};

}  // namespace backend
