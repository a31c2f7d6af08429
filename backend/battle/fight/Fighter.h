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

// The cause of damage or of a death: the attacker and his weapon.
struct Cause {
  uint8_t attacker = 0;  // actor number; 0: no fighter
  battle::KillerType type = battle::KillerType::GameMode;
  WeaponType weaponType = WeaponType::NONE;
  BattleUnitType unitType = BattleUnitType::None;
  int weapon = 0;               // id of the weapon, grenade or killstreak
  std::optional<int> launcher;  // id of the weapon that launched the grenade; only for display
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
    float pendingDamage = 0;  // damage below one point; it is added to the next damage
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
  float damageRest = 0;                            // left out by rounding, from -0.5 to 0.5; see DamageOf
  std::optional<Vitals> suit;                      // maximum health and armour while he wears a killstreak's suit
  float suitSpeedFactor = 1, rushSpeedFactor = 1;  // The fighter's speed is multiplied by both factors.
  bool isOverwhelmed = false;         // bots took most of his health within a moment; see Fight::IsTooSudden
  std::optional<Cause> pendingDeath;  // cause of his death; it is announced after the damage that kills him was sent

  int kills = 0;
  std::optional<uint8_t> lastSequence;  // sequence number of the latest move
  int lastMoveAt = 0;
  // Whether his client has reported an impossible position. Until it reports a possible one, his other fouls do not
  // count.
  bool hasImpossiblePosition = false;
  int nextPathSearchAt = 0;
  // A line that crosses no wall. The fighter is close to its start. Moves along this line need no collision test.
  engine::Vec3 lineFrom, lineTo;
  float speedFactor = 0;  // factor of the weapon in hand; a lower one only applies after a second
  int speedFactorAt = 0;
  // Since when he has had no ground below him, and his height at that time. `inAirSince` is 0 while he stands.
  int inAirSince = 0;
  float inAirFrom = 0;
  int nextGroundSearchAt = 0;
  int inDangerSince = 0;                 // when he was outside of all death areas for the last time
  bool hasHealthChanged = false;         // whether it has changed since the last tick
  std::optional<Vitals> sentFullVitals;  // the maximum health and armour that were sent to the clients
};

// A killstreak that is launched or active.
struct Killstreak {
  KillstreakStats stats;
  bool isActive = false;
  int activatedAt = 0;
  int endsAt = std::numeric_limits<int>::max();  // when it ends, if it has no unit
  int16_t unit = 0;                              // id of the killstreak's unit; 0: none
};

// A player or a bot, from joining to leaving the room.
struct Fighter {
  Fighter(uint8_t actor, Dossier dossier, BattleTeam team, const RewardTable& rewards, int now);

  bool IsBot() const { return dossier.profile.BotActorID.has_value(); }
  int UserID() const { return dossier.profile.AuthID; }
  // The bot's actor number, or nothing for a player. Responses about a bot must contain it, because one client can
  // control several bots.
  std::optional<uint8_t> BotNumber() const { return dossier.profile.BotActorID; }
  bool IsShielded(int now) const { return life && now < life->shieldUntil; }
  Vitals FullVitals() const { return life && life->suit ? *life->suit : Vitals{gear.health, gear.armour}; }

  // Converts a client's timestamp to the time of an action. The result is close to the server's time, because
  // timestamps can be false. It is never before the previous action, because several messages can arrive together after
  // a packet loss.
  int TimeOfAction(int stamp, int now);
  // Counts an action that is forwarded to all clients. Throws WireError if there are more than any player could cause.
  // Do not count shots: the weapon limits them.
  void LimitBroadcasts(int now);

  // --- Data in the form that clients receive
  battle::PlayerDataDataContract Record() const;  // includes the fighter's current kit
  battle::PlayerScoreDC ScoreRow() const;
  int Points() const { return modePoints.value_or(ledger.stats.Points); }

  const uint8_t actor;  // actor number, from 1
  Dossier dossier;
  BattleTeam team;
  uint8_t clientActor = 0;  // The client that controls him: his own or, for a bot, that of the bot's owner. 0: none.
  const int joinedAt;
  // Time of the last request of his client for him. Also set when he joins, spawns, dies or gets another client.
  int lastReceivedAt;
  bool isDisconnected = false;  // a disconnected fighter gets no place in the final ranking
  bool isAway = false;          // whether the player is disconnected, or still loading the battle

  int kitNumber = 1;
  Gear gear;                   // equipment of the current life, or of the last one
  engine::Dictionary sentKit;  // the kit that clients have received; if empty, it is sent again with the next spawn
  struct SpawnWish {
    int kit = 0;
    std::optional<uint8_t> slot;
  };
  std::optional<SpawnWish> spawnWish;  // waits until the mode allows a spawn
  int spawnsFrom = 0;
  std::optional<Life> life;

  // The grenade in his hand. If he dies before the throw, it is still thrown.
  std::optional<GrenadeStats> drawnGrenade;
  bool isDrawnGrenadeFound = false;  // whether that grenade was found in the battle
  struct Death {
    int at = 0;
    engine::Vec3 place;  // position of the feet
  };
  Death lastDeath;
  // Killstreaks that he has launched and the server has not ended yet. They can continue after his death.
  std::vector<Killstreak> killstreaks;
  std::map<int, int> killstreaksReadyAt;    // when each killstreak can be launched again, by its id
  std::optional<KillstreakStats> gift;      // a killstreak that he got as a present, and can launch once
  std::optional<KillstreakStats> nextGift;  // a second present, which he gets after launching the current one

  Ledger ledger;
  int money = 0;                  // money for the mode's shop; his client calculates the same amount from his rewards
  std::optional<int> modePoints;  // his points, in modes that do not count the points of rewards
  std::map<uint8_t, int> unansweredKills;  // how often he has killed each enemy since that enemy last killed him
  bool hasScoreChanged = false;            // whether his score has changed since the last tick
  int sentPoints = 0;                      // the points that the clients know
  int tieBreak = 0;                        // Among fighters with equal points, the one with the lowest value is ahead.
  Conduct conduct;

  // Actions that arrived sooner than the fighter can have done them. The connection may have been interrupted, or a
  // cheat has collected them. Each action waits until it is possible. To keep the order, all later ones wait, too.
  struct DelayedAction {
    int receivedAt = 0;
    std::function<void()> act;
  };
  std::vector<DelayedAction> delayedActions;
  // Rate limit for kills of bots: each kill moves this time further into the future. If it is too far ahead, kills do
  // not count. See Fight::CountsKill.
  int botKillsUntil = 0;
  // A similar rate limit for lives in which bots take most of his health within a moment. See Fight::IsTooSudden.
  int overwhelmedUntil = 0;

 private:
  int _lastActionTime = 0;
  int _broadcastsUntil = 0;
};

}  // namespace backend
