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

// Who or what has hurt somebody.
struct Cause {
  uint8_t attacker = 0;  // his actor number; 0: nobody
  battle::KillerType type = battle::KillerType::GameMode;
  WeaponType weaponType = WeaponType::NONE;
  BattleUnitType unitType = BattleUnitType::None;
  int weapon = 0;  // its id, or that of the grenade or the killstreak
  PlayerHitZone zone = PlayerHitZone::BASE;
  engine::Vec3 direction;  // in which it throws him
};

// All that ends with a fighter's death.
struct Life {
  Vitals vitals;
  Arsenal arsenal;
  MoveHistory moveHistory;
  battle::MoveData move;  // the last one
  int shieldUntil = 0;

  struct Impact {
    ImpactStats stats;
    Cause cause;
    int next = 0, until = 0;
    float owed = 0;  // damage that has not made a whole point yet
  };
  std::vector<Impact> impacts;  // one of a kind at most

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
  std::optional<Vitals> suit;                      // what he has at most while he wears a killstreak's
  float suitSpeedFactor = 1, rushSpeedFactor = 1;  // shares of his speed; both may count
  bool isOverwhelmed = false;                      // by bots
  std::optional<Cause> pendingDeath;               // he dies of it as soon as all have heard of the damage

  int kills = 0;
  std::optional<uint8_t> lastSequence;  // of his moves
  int lastMoveAt = 0;
  bool isLost = false;  // his client has shown him where he cannot have come by now: what he does there is in doubt
  int looksForWayFrom = 0;
  // The line on which he goes, as far as it is known to be free. He is beside its beginning.
  engine::Vec3 lineFrom, lineTo;
  float speedFactor = 0;  // of the fastest that he has held lately
  int pacedAt = 0;
  // Since when he has had no ground below him, and how high he was then.
  int inAirSince = 0;
  float inAirFrom = 0;
  int looksForGroundFrom = 0;
  int inDangerSince = 0;                 // or the last time that he was in no death area
  bool hasHealthChanged = false;         // since the last tick
  std::optional<Vitals> sentFullVitals;  // the most that he can have, as all know it
};

// A killstreak that is launched, or active.
struct Killstreak {
  KillstreakStats stats;
  bool isActive = false;
  int activatedAt = 0;
  int endsAt = std::numeric_limits<int>::max();  // of one that makes no unit
  int16_t unit = 0;                              // 0: it has none
};

// A player or a bot, from his coming to his leaving.
struct Fighter {
  Fighter(uint8_t actor, Dossier dossier, BattleTeam team, const RewardTable& rewards, int now);

  bool IsBot() const { return dossier.profile.BotActorID.has_value(); }
  int UserID() const { return dossier.profile.AuthID; }
  std::optional<uint8_t> BotNumber() const { return dossier.profile.BotActorID; }  // as answers repeat it
  bool IsShielded(int now) const { return life && now < life->shieldUntil; }
  Vitals FullVitals() const { return life && life->suit ? *life->suit : Vitals{gear.health, gear.armour}; }

  // The time of an act of his, by its stamp: near the clock, and never before his last. Arrivals bunch after a loss.
  int TimeOfAction(int stamp, int now);
  // The fighter does something that all hear of, and that no weapon's pace holds back. WireError when no hand is so
  // quick: each client would have to keep up with it.
  void LimitBroadcasts(int now);

  // --- As the clients are told
  battle::PlayerDataDataContract Record() const;  // with the kit that he has now
  battle::PlayerScoreDC ScoreRow() const;
  int Points() const { return modePoints.value_or(ledger.stats.Points); }

  const uint8_t actor;  // his number in the room, from 1
  Dossier dossier;
  BattleTeam team;
  uint8_t clientActor = 0;  // whose client controls him: his own or, for a bot, its owner's; 0: none
  const int cameAt;
  int lastReceivedAt;   // or when he came, spawned, died or got his client
  bool isAway = false;  // without a connection: he takes nobody's place in the end

  int kitNumber = 1;
  Gear gear;                   // of this life, or of the last
  engine::Dictionary sentKit;  // what the clients have of it; empty: his next spawn tells it in any case
  struct SpawnWish {
    int kit = 0;
    std::optional<uint8_t> slot;
  };
  std::optional<SpawnWish> spawnWish;  // it waits until the mode allows it
  int spawnsFrom = 0;
  std::optional<Life> life;

  // A grenade that is drawn still flies when he falls.
  std::optional<GrenadeStats> drawnGrenade;
  bool isDrawnGiven = false;  // he has found that one in the battle
  struct Death {
    int at = 0;
    engine::Vec3 place;  // of his feet
  };
  Death lastDeath;
  // Those that he has launched, in a life or in his last, until the server ends them.
  std::vector<Killstreak> killstreaks;
  std::map<int, int> killstreaksReadyAt;    // by id
  std::optional<KillstreakStats> gift;      // outside of his kit, to be launched once
  std::optional<KillstreakStats> nextGift;  // until he has done with the one that he is launching

  Ledger ledger;
  int money = 0;                           // of the mode's shop; his client counts it by the same rewards
  std::optional<int> modePoints;           // where the mode counts other points than those of his rewards
  std::map<uint8_t, int> unansweredKills;  // how often he has killed each since that one last killed him
  bool hasScoreChanged = false;            // since the last tick
  Conduct conduct;

  // What has come sooner than his hands can have done it, and all that has come after it. Either his line has hung, or
  // he has saved it up to do it all at once: so each waits for its time.
  struct DelayedAction {
    int receivedAt = 0;
    std::function<void()> act;
  };
  std::vector<DelayedAction> delayedActions;
  // Of the kills that may have cost him nothing, since a client leads the victims.
  int tameKillsUntil = 0;
  // Of the lives in which another client's bots have overwhelmed him.
  int overwhelmedUntil = 0;

 private:
  int _lastActionTime = 0;
  int _broadcastsUntil = 0;
};

}  // namespace backend
