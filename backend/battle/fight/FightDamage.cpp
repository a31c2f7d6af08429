// Damage, deaths, and what a kill earns. All damage goes through Hurt, and all deaths through Kill.

#include "backend/battle/fight/Fight.h"
#include "backend/rules/Catalogue.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

// Returns the reward for this number of kills in one life. Only certain numbers have one.
std::optional<RewardType> RewardOfSeries(int kills) {
  using enum RewardType;
  constexpr std::pair<int, RewardType> kSeries[] = {{2, KillX2},   {3, KillX3},   {4, KillX4},   {5, KillX5},
                                                    {10, KillX10}, {15, KillX15}, {20, KillX20}, {25, KillX25}};
  for (const auto& [count, reward] : kSeries) {
    if (kills == count) return reward;
  }
  return kills > std::rbegin(kSeries)->first ? std::optional(KillX25More) : std::nullopt;
}

// Returns the map's id in the catalogue, or 0 if the catalogue does not contain it.
int MapIdOf(const std::string& systemName) {
  const std::vector<Json>& maps = ItemRecords(CRCType::MAP);
  const auto found = std::ranges::find(maps, systemName, [](const Json& map) { return map["n"].Text(); });
  return found == maps.end() ? 0 : (*found)["i"].Int();
}

// Whether the grenade kills by its explosion, not by fire or gas.
bool IsExplosive(int grenade) {
  const auto type = static_cast<GrenadeType>(ItemRecord(CRCType::GRENADES, grenade)["gt"].Int());
  return type != GrenadeType::Fire && type != GrenadeType::Toxic;
}

}  // namespace

Vitals Fight::Hurt(Fighter& victim, const DamageFactors& factors, const Cause& cause) {
  Life& life = *victim.life;
  if (life.pendingDeath || victim.IsShielded(_now)) return {};
  float rest = life.damageRest;
  const Vitals lost = DamageOf(factors, life.vitals, rest);
  if (lost.Total() == 0) return lost;
  if (IsTooSudden(victim, cause)) return {};
  life.damageRest = rest;
  life.vitals.health -= lost.health;
  life.vitals.armour -= lost.armour;
  life.hasHealthChanged = true;
  life.wounds.push_back({cause, lost.Total(), _now});
  if (life.vitals.health == 0) life.pendingDeath = cause;
  return lost;
}

// Whether to ignore the damage of a bot because of a possible cheat: a manipulated client could let all its bots shoot
// at one player. This is assumed if bots have taken most of the player's health within half a second, and if this has
// happened in too many of his recent lives. With honest bots, it happens in one life of nine, but never in many lives
// in a row.
bool Fight::IsTooSudden(Fighter& victim, const Cause& cause) {
  constexpr int kLatelyMSec = 500, kMaxLives = 4, kMSecPerLife = 30'000;
  constexpr float kMinShareOfHisLife = 0.7f;
  Life& life = *victim.life;
  if (victim.IsBot() || life.isOverwhelmed || cause.unitType == BattleUnitType::BombInBombGameMode) return false;
  const auto attackingBot = [&](const Cause& harm) {
    Fighter* const attacker = Find(harm.attacker);
    return attacker && attacker->IsBot() && attacker->clientActor != victim.clientActor ? attacker : nullptr;
  };
  Fighter* const bot = attackingBot(cause);
  if (!bot) return false;
  int recentDamage = 0;
  for (const Life::Wound& wound : life.wounds) {
    const bool isOfThisShot = wound.cause.attacker == cause.attacker && wound.time == _now;
    if (!isOfThisShot && _now - wound.time < kLatelyMSec && attackingBot(wound.cause)) recentDamage += wound.damage;
  }
  if (static_cast<float>(recentDamage) < kMinShareOfHisLife * static_cast<float>(victim.FullVitals().Total()))
    return false;
  int& until = victim.overwhelmedUntil;
  until = std::max(until, _now);
  if (!Accept(*bot, until - _now <= (kMaxLives - 1) * kMSecPerLife ? Verdict::Fair : Verdict::TooSudden)) return true;
  until += kMSecPerLife;
  life.isOverwhelmed = true;
  return false;
}

void Fight::ApplyPendingDeaths() {
  for (Fighter& fighter : _fighters) {
    if (fighter.life && fighter.life->pendingDeath) Kill(fighter, Cause(*fighter.life->pendingDeath));
  }
  _units.ApplyPendingDestruction();
}

void Fight::Kill(Fighter& victim, const Cause& cause) {
  _rules->OnDying(victim);
  if (cause.type != KillerType::GameMode) _droppedWeapons.OnDying(victim);
  // The impulse on the body. Clients apply a twentieth of it to the bone that was hit.
  constexpr float kThrowNewtonSeconds = 1200;
  // If the killer has left the room, the victim counts as his own killer, because clients ignore a death whose killer
  // they do not know.
  Fighter* const attacker = Find(cause.attacker);
  Fighter& killer = attacker ? *attacker : victim;
  const Vitals killersVitals = killer.life && &killer != &victim ? killer.life->vitals : Vitals();
  KillPlayerEvent event{.ActorNr = killer.actor,
                        .CharacterThrowingDir = cause.direction * kThrowNewtonSeconds,
                        .HitZone = cause.zone,
                        .KillerHealth = killersVitals.health,
                        .KillerEnergy = killersVitals.armour,
                        .PlayerLevel = killer.dossier.profile.ActorInfo->Level,
                        .TargetID = victim.actor,
                        .KillerType = cause.type};
  if (cause.type == KillerType::Weapon) {
    event.KillerDamageSourceInnerType = static_cast<uint8_t>(cause.weaponType);
    event.KillerDamageSourceDataBaseID = cause.weapon;
  } else if (cause.type == KillerType::BattleUnit) {
    event.KillerDamageSourceInnerType = static_cast<uint8_t>(cause.unitType);
    event.KillerDamageSourceDataBaseID = cause.weapon;
    event.LauncherID = cause.launcher;
  }
  if (cause.type != KillerType::GameMode) RecordDeath(victim, killer, cause, event);
  victim.lastDeath = {_now, victim.life->moveHistory.Place()};
  if (cause.type == KillerType::GameMode) victim.drawnGrenade.reset();
  victim.life.reset();
  victim.lastReceivedAt = _now;
  if (killer.life && !killer.life->pendingDeath && killer.gear.healthForKill > 0) {
    Vitals& left = killer.life->vitals;
    left.health = std::max(left.health, std::min(left.health + killer.gear.healthForKill, killer.FullVitals().health));
    killer.life->hasHealthChanged = true;
  }
  _clients.SendToAll(MessageOf(event));
  _killstreaks.OnDeath(victim);
  _rules->OnKill(killer, victim, cause);
}

// --- impacts

// Starts a lasting effect, such as burning. It replaces an effect of the same type, so two of them do not add up. But a
// weak flash does not shorten the blindness that a stronger one has caused.
void Fight::ApplyImpact(Fighter& victim, const ImpactStats& impact, const Cause& cause) const {
  std::vector<Life::Impact>& impacts = victim.life->impacts;
  const int until = _now + impact.durationMSec;
  auto held = std::ranges::find(impacts, impact.type, [](const Life::Impact& other) { return other.stats.type; });
  if (held != impacts.end() && impact.strength < held->stats.strength && until < held->until) return;
  if (held == impacts.end()) held = impacts.insert(held, {.next = _now});
  held->stats = impact;
  // The kill feed has no icon for burning, so the death counts for the weapon that set him on fire.
  held->cause = {.attacker = cause.attacker,
                 .type = cause.type,
                 .weaponType = cause.weaponType,
                 .unitType = cause.unitType,
                 .weapon = cause.weapon,
                 .launcher = cause.launcher};
  held->until = until;
}

void Fight::UpdateImpacts(Fighter& victim) {
  constexpr int kIntervalMSec = 500;  // clients end an effect if they receive no update for 700 ms
  for (Life::Impact& impact : victim.life->impacts) {
    if (_now < impact.next || victim.life->pendingDeath) continue;
    impact.next += kIntervalMSec;
    impact.pendingDamage += impact.stats.damagePerSecond * kIntervalMSec / 1000;
    const float whole = std::floor(impact.pendingDamage);
    impact.pendingDamage -= whole;
    const Vitals lost = Hurt(victim, {.base = whole, .penetration = 1}, impact.cause);
    ImpactEvent event{victim.actor, impact.stats.type, lost.health, lost.armour};
    if (impact.stats.strength != 0) event.ImpactValue = impact.stats.strength;
    _clients.SendToAll(MessageOf(event));
  }
  std::erase_if(victim.life->impacts, [](const Life::Impact& impact) { return impact.next >= impact.until; });
  ApplyPendingDeaths();
}

// --- rewards

void Fight::RecordDeath(Fighter& victim, Fighter& killer, const Cause& cause, KillPlayerEvent& event) {
  const bool isSuicide = &killer == &victim;
  Ledger::FighterStats& stats = victim.ledger.stats;
  ++stats.Deaths;
  stats.suicides += isSuicide;
  stats.headDeaths += cause.zone == PlayerHitZone::HEAD;
  stats.nutsDeaths += cause.zone == PlayerHitZone::NUTS;
  event.DeadType = AddRewards(victim, {isSuicide ? RewardType::Suicide : RewardType::Dead});
  if (!isSuicide && CountsKill(killer, victim)) event.KillType = AddRewards(killer, RecordKill(killer, victim, cause));

  Fighter* const assistant = FindAssistant(victim, killer);
  if (!assistant) return;
  ++assistant->ledger.stats.Assists;
  event.AssistActorID = assistant->actor;
  event.AssistType = AddRewards(*assistant, {RewardType::KillAssist});
}

// Whether the kill counts. A player's kills of bots are limited to the rate that a good player achieves, because a
// manipulated client could move its bots in front of its player's gun, or a friend's. The limit is lower for a player
// who has just joined, so that changing rooms gains nothing.
bool Fight::CountsKill(Fighter& killer, const Fighter& victim) const {
  constexpr int kMSecPerKill = 4000, kMaxAtOnce = 12, kMaxAtFirst = 5;
  if (!victim.IsBot() || killer.IsBot()) return true;
  int& until = killer.botKillsUntil;
  until = std::max({until, _now, killer.joinedAt + kMSecPerKill * (kMaxAtOnce - kMaxAtFirst)});
  if (until - _now > kMSecPerKill * (kMaxAtOnce - 1)) return false;
  until += kMSecPerKill;
  return true;
}

// Counts the kill and returns its rewards.
std::vector<RewardType> Fight::RecordKill(Fighter& killer, Fighter& victim, const Cause& cause) {
  constexpr int kDominatingKills = 3;
  const bool isHead = cause.zone == PlayerHitZone::HEAD, isNuts = cause.zone == PlayerHitZone::NUTS;
  const bool isRevenge = std::exchange(victim.unansweredKills[killer.actor], 0) >= kDominatingKills;
  const bool isDomination = ++killer.unansweredKills[victim.actor] == kDominatingKills;
  const bool isBlade = WeaponTypeHelper::IsCloseCombatWeapon(cause.weaponType);

  Ledger::FighterStats& stats = killer.ledger.stats;
  ++stats.Kills;
  stats.headKills += isHead;
  stats.nutsKills += isNuts;
  stats.revenges += isRevenge;
  stats.Dominations += isDomination;
  if (cause.type == KillerType::Weapon) {
    Ledger::WeaponUse& weapon = killer.ledger.weapons[cause.weapon];
    ++weapon.kills;
    weapon.headKills += isHead;
    weapon.nutsKills += isNuts;
  }
  const bool isGrenade = cause.type == KillerType::BattleUnit && cause.unitType == BattleUnitType::Grenade;
  if (isGrenade || cause.type == KillerType::Weapon) {
    CountAction(killer, {.Type = QuestType::Kill,
                         .WeaponType = isGrenade ? WeaponType::GRENADE : cause.weaponType,
                         .WeaponIDs = {cause.weapon},
                         .MapID = MapIdOf(_properties.MapSystemName),
                         .EnemyBodyPart = cause.zone});
  }

  std::vector<RewardType> rewards;
  for (const auto& [isDeserved, reward] : {std::pair{true, RewardType::Kill},
                                           {isHead, RewardType::KillCabine},
                                           {isNuts, RewardType::KillEngine},
                                           {isGrenade && IsExplosive(cause.weapon), RewardType::KillGrenade},
                                           {isBlade, RewardType::KillWithKnife},
                                           {!std::exchange(_hasHadFirstBlood, true), RewardType::KillFirstBlood},
                                           {isRevenge, RewardType::KillRevenge},
                                           {isDomination, RewardType::KillDomination}}) {
    if (isDeserved) rewards.push_back(reward);
  }
  if (const auto series = killer.life ? RewardOfSeries(++killer.life->kills) : std::nullopt) rewards.push_back(*series);
  return rewards;
}

// Returns the fighter who gets the reward for an assist: besides the killer, he has recently done the most damage to
// the victim. Null if nobody has done enough.
Fighter* Fight::FindAssistant(const Fighter& victim, const Fighter& killer) {
  constexpr int kLatelyMSec = 10'000, kMinDamage = 30;
  Fighter* assistant = nullptr;
  int mostDamage = kMinDamage - 1;
  for (Fighter& other : _fighters) {
    if (&other == &killer || &other == &victim) continue;
    int damage = 0;
    for (const Life::Wound& wound : victim.life->wounds) {
      if (wound.cause.attacker == other.actor && _now - wound.time <= kLatelyMSec) damage += wound.damage;
    }
    if (damage <= mostDamage) continue;
    assistant = &other;
    mostDamage = damage;
  }
  return assistant;
}

void Fight::Reward(Fighter& fighter, RewardType reward) {
  if (AddRewards(fighter, {reward}).empty()) return;
  _clients.SendTo(fighter.clientActor, MessageOf(ApplyRewardsEvent{{reward}, fighter.BotNumber()}));
}

// Counts the reward as actions for quests and events. All medals count. In the modes with flags or control points, each
// reward also counts as often as it brings points.
void Fight::CountRewardActions(Fighter& fighter, RewardType reward) const {
  // rewards with lower numbers are medals; an action's code has only two digits for them
  constexpr int kMedals = 100;
  const int number = static_cast<int>(reward);
  using Action = QuestGameActionType;
  if (number < kMedals) {
    CountAction(fighter, {.Type = QuestType::GameAction,
                          .GameActionType = Action::AchieveBattleMedalReward,
                          .GameActionAdditionalValue = number});
  }
  const GameModeType mode = _properties.GameMode;
  const auto points = static_cast<int>(_rewards.at(reward).Point);
  if (points <= 0 || (mode != GameModeType::CAPTURE_THE_FLAG && mode != GameModeType::CONTROL_POINTS)) return;
  const Action action = mode == GameModeType::CAPTURE_THE_FLAG ? Action::CatchFlag : Action::ControllPoint;
  CountAction(fighter, {.Type = QuestType::GameAction, .GameActionType = action}, points);
}

// Gives the fighter those of the rewards that exist in this mode. Returns them in the form that events contain. Clients
// add up the killstreak points from these events.
std::vector<uint8_t> Fight::AddRewards(Fighter& fighter, const std::vector<RewardType>& rewards) {
  std::vector<uint8_t> earned;
  fighter.hasScoreChanged = true;
  for (const RewardType reward : rewards) {
    if (!fighter.ledger.Earn(reward)) continue;
    earned.push_back(static_cast<uint8_t>(reward));
    CountRewardActions(fighter, reward);
    fighter.money += static_cast<int>(_rewards.at(reward).GMMoney);
    const auto team = teamScores.find(fighter.team);
    if (team != teamScores.end()) team->second += static_cast<int>(_rewards.at(reward).TeamPoint);
  }
  return earned;
}

}  // namespace backend
