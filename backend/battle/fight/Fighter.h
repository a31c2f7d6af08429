#pragma once

#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "backend/battle/fight/Arsenal.h"
#include "backend/battle/fight/MoveHistory.h"
#include "backend/battle/fight/Referee.h"
#include "backend/battle/kits/Dossier.h"
#include "backend/battle/results/Ledger.h"
#include "game/net/battle/MoveData.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/net/battle/state/Scores.h"

namespace backend {

// The source of a damage.
struct Cause {
  uint8_t attacker = 0;  // actor number; 0: no fighter
  battle::KillerType type = battle::KillerType::GameMode;
  WeaponType weaponType = WeaponType::NONE;
  BattleUnitType unitType = BattleUnitType::None;
  int weapon = 0;  // id of the weapon, grenade or killstreak
  PlayerHitZone zone = PlayerHitZone::BASE;
  engine::Vec3 direction;  // direction in which the victim's body is thrown
};

// The state of one life. It ends with the fighter's death.
struct Life {
  Vitals vitals;
  Arsenal arsenal;
  MoveHistory moveHistory;
  battle::MoveData move;  // the latest move
  int shieldUntil = 0;

  struct Impact {
    ImpactStats stats;
    Cause cause;
    int next = 0, until = 0;
    float pendingDamage = 0;  // damage of less than one point, carried over to the next update
  };
  std::vector<Impact> impacts;  // at most one of each kind

  struct Healing {
    Vitals gain;
    int at = 0;
  };
  std::vector<Healing> healings;

  struct Wound {
    Cause cause;
    int damage = 0, time = 0;
  };
  std::vector<Wound> wounds;
  std::optional<Vitals> suit;                      // maximum health and armour while he wears a killstreak's suit
  float suitSpeedFactor = 1, rushSpeedFactor = 1;  // speed factors; they multiply
  bool isOverwhelmed = false;         // bots took most of his health within a moment; see Fight::IsTooSudden
  std::optional<Cause> pendingDeath;  // set until the clients have been sent the damage that kills him

  int kills = 0;
  std::optional<uint8_t> lastSequence;  // sequence number of the latest move
  int lastMoveAt = 0;
  // The client has reported an impossible position: other fouls are not counted until it reports a possible one.
  bool hasImpossiblePosition = false;
  int nextPathSearchAt = 0;
  // A line that is known to be free of walls. The fighter is beside its start, and later moves along it need no new
  // test.
  engine::Vec3 lineFrom, lineTo;
  float speedFactor = 0;  // speed factor of the fastest weapon that he has held lately
  int speedFactorAt = 0;
  // When and at which height he lost the ground below him.
  int inAirSince = 0;
  float inAirFrom = 0;
  int nextGroundSearchAt = 0;
  int inDangerSince = 0;                 // the last time that he was outside of all death areas
  bool hasHealthChanged = false;         // since the last tick
  std::optional<Vitals> sentFullVitals;  // maximum health and armour that clients know
};

// A killstreak that is launched or active.
struct Killstreak {
  KillstreakStats stats;
  bool isActive = false;
  int activatedAt = 0;
  int endsAt = std::numeric_limits<int>::max();  // end of a killstreak without a unit
  int16_t unit = 0;                              // id of the killstreak's unit; 0: none
};

// A player or a bot, from joining to leaving the room.
struct Fighter {
  Fighter(uint8_t actor, Dossier dossier, BattleTeam team, const RewardTable& rewards, int now);

  bool IsBot() const { return dossier.profile.BotActorID.has_value(); }
  int UserID() const { return dossier.profile.AuthID; }
  // The bot's actor number, which responses to its client contain; empty for a player.
  std::optional<uint8_t> BotNumber() const { return dossier.profile.BotActorID; }
  bool IsShielded(int now) const { return life && now < life->shieldUntil; }
  Vitals FullVitals() const { return life && life->suit ? *life->suit : Vitals{gear.health, gear.armour}; }

  // Converts a client's timestamp to the time of an action: close to the server's time, and never before the previous
  // action, because messages bunch up after a packet loss.
  int TimeOfAction(int stamp, int now);
  // Counts an action that is forwarded to all clients, except shots, which the weapon limits. Throws WireError if such
  // actions arrive faster than any player could cause them.
  void LimitBroadcasts(int now);

  // --- Data in the form that clients receive
  battle::PlayerDataDataContract Record() const;  // includes the fighter's current kit
  battle::PlayerScoreDC ScoreRow() const;
  int Points() const { return modePoints.value_or(ledger.stats.Points); }

  const uint8_t actor;  // actor number, from 1
  Dossier dossier;
  BattleTeam team;
  uint8_t clientActor = 0;  // the client that controls him: his own or, for a bot, its owner's; 0: none
  const int joinedAt;
  int lastReceivedAt;  // time of the last request for him; also set when he joins, spawns, dies or gets another client
  bool isDisconnected = false;  // disconnected: he gets no place in the final ranking

  int kitNumber = 1;
  Gear gear;                   // equipment of the current life, or of the last one
  engine::Dictionary sentKit;  // the kit as clients know it; empty: the next spawn sends it again
  struct SpawnWish {
    int kit = 0;
    std::optional<uint8_t> slot;
  };
  std::optional<SpawnWish> spawnWish;  // waits until the mode allows a spawn
  int spawnsFrom = 0;
  std::optional<Life> life;

  // The grenade in his hand. It is thrown even if he dies meanwhile.
  std::optional<GrenadeStats> drawnGrenade;
  bool isDrawnGrenadeFound = false;  // whether that grenade was found in the battle
  struct Death {
    int at = 0;
    engine::Vec3 place;  // position of the feet
  };
  Death lastDeath;
  // Killstreaks launched in this life or an earlier one, until the server ends them.
  std::vector<Killstreak> killstreaks;
  std::map<int, int> killstreaksReadyAt;    // by killstreak id
  std::optional<KillstreakStats> gift;      // a killstreak outside of his kit, to be launched once
  std::optional<KillstreakStats> nextGift;  // waits until the current gift is launched

  Ledger ledger;
  int money = 0;                           // money for the mode's shop; his client calculates it from the same rewards
  std::optional<int> modePoints;           // the fighter's points, if the mode does not use those of the rewards
  std::map<uint8_t, int> unansweredKills;  // kills of each enemy since that enemy last killed him
  bool hasScoreChanged = false;            // since the last tick
  Conduct conduct;

  // Actions that arrived faster than the fighter can have done them, because the connection hung, or a cheat has saved
  // them up. Each waits until its time, and so do all actions that arrive after it.
  struct DelayedAction {
    int receivedAt = 0;
    std::function<void()> act;
  };
  std::vector<DelayedAction> delayedActions;
  // Rate limit for kills of bots: each kill that counts moves this time further ahead. See Fight::CountsKill.
  int botKillsUntil = 0;
  // Rate limit for lives in which bots take most of his health within a moment. See Fight::IsTooSudden.
  int overwhelmedUntil = 0;

 private:
  int _lastActionTime = 0;
  int _broadcastsUntil = 0;
};

}  // namespace backend
