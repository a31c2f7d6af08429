#include "backend/battle/fight/BattleRules.h"

#include "backend/battle/fight/Fight.h"
#include "backend/battle/kits/Outfitter.h"
#include "game/core/types/GameModeState.h"
#include "game/core/types/GameModes.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/net/battle/state/GameState.h"

using namespace engine;

namespace backend {

namespace {

// Among his team, or among all where there are none; from 0. As on the scoreboard it goes by points.
int PlaceOf(const Fight& fight, const Fighter& fighter) {
  const int points = fighter.ledger.Sum(&RewardData::Point);
  return static_cast<int>(std::ranges::count_if(fight.Fighters(), [&](const Fighter& other) {
    const int others = other.ledger.Sum(&RewardData::Point);
    return other.team == fighter.team && (others > points || (others == points && other.actor < fighter.actor));
  }));
}

// The rewards of the places follow each other.
void AddPlaceReward(std::vector<RewardType>& rewards, RewardType first, int place, int places) {
  if (place < places) rewards.push_back(static_cast<RewardType>(static_cast<int>(first) + place));
}

// Two teams of one size; the first to reach the limit of points wins.
class TeamRules : public BattleRules {
 public:
  std::optional<BattleTeam> ChooseTeam(const Fight& fight, int players) const override {
    const int swat = fight.CountPlayers(BattleTeam::Swat), terror = fight.CountPlayers(BattleTeam::Terror);
    const int teamSize = (fight.Properties().MaxPlayers + 1) / 2;
    if (std::min(swat, terror) + players > teamSize) return std::nullopt;
    return terror < swat ? BattleTeam::Terror : BattleTeam::Swat;
  }
  BattleTeam ChooseBotsTeam(const Fight& fight) const override {
    const auto count = [&](BattleTeam team) { return std::ranges::count(fight.Fighters(), team, &Fighter::team); };
    return count(BattleTeam::Terror) < count(BattleTeam::Swat) ? BattleTeam::Terror : BattleTeam::Swat;
  }
  bool AreEnemies(const Fighter& one, const Fighter& other) const override { return one.team != other.team; }

  int LimitOf(int kills) const override {
    return kills * static_cast<int>(Tuning::Get().rewards.at(RewardType::Kill).TeamPoint);
  }
  bool IsDecided(const Fight& fight) const override {
    return std::ranges::any_of(fight.teamScores,
                               [&](const auto& team) { return team.second >= fight.Properties().FragLimit; });
  }
  Outcome OutcomeFor(const Fight& fight, const Fighter& fighter) const override {
    constexpr int kPlaces = 5;
    const int swatsLead = fight.teamScores.at(BattleTeam::Swat) - fight.teamScores.at(BattleTeam::Terror);
    const int lead = fighter.team == BattleTeam::Swat ? swatsLead : -swatsLead;
    Outcome outcome{.hasWon = lead > 0, .hasLost = lead < 0, .rewards = {RewardType::EndRoundTeam}};
    if (outcome.hasWon) outcome.rewards.push_back(RewardType::EndRoundWinTeam);
    const RewardType first = outcome.hasWon    ? RewardType::End1stTeamWin
                             : outcome.hasLost ? RewardType::End1stTeamLose
                                               : RewardType::End1stTeamDraw;
    AddPlaceReward(outcome.rewards, first, PlaceOf(fight, fighter), kPlaces);
    return outcome;
  }
};

// Everybody for himself, until one reaches the limit of kills.
class AllAgainstAllRules : public BattleRules {
 public:
  std::optional<BattleTeam> ChooseTeam(const Fight&, int) const override { return BattleTeam::None; }
  BattleTeam ChooseBotsTeam(const Fight&) const override { return BattleTeam::None; }
  bool AreEnemies(const Fighter& one, const Fighter& other) const override { return one.actor != other.actor; }

  bool IsDecided(const Fight& fight) const override {
    return std::ranges::any_of(fight.Fighters(), [&](const Fighter& fighter) {
      return fighter.ledger.deeds.kills >= fight.Properties().FragLimit;
    });
  }
  Outcome OutcomeFor(const Fight& fight, const Fighter& fighter) const override {
    constexpr int kPlaces = 8;
    const int place = PlaceOf(fight, fighter);
    Outcome outcome{.hasWon = place == 0, .hasLost = place > 0, .rewards = {RewardType::EndRoundDM}};
    AddPlaceReward(outcome.rewards, RewardType::End1stDM, place, kPlaces);
    return outcome;
  }
};

}  // namespace

std::unique_ptr<BattleRules> BattleRules::For(GameModeType mode) {
  const GameModeFacts& facts = GameModeFacts::Of(mode);
  if (!facts.IsPlayed()) return nullptr;
  if (facts.sides == GameModeFacts::Sides::Teams) return std::make_unique<TeamRules>();
  return std::make_unique<AllAgainstAllRules>();
}

MapPlace BattleRules::ChooseSpawn(const Fight& fight, const Fighter& fighter) const {
  // Metres. Beyond the first no enemy matters, and chance keeps anybody from knowing the place beforehand.
  constexpr float kSafeDistance = 35, kChance = 5, kElbowRoom = 1;
  constexpr float kSeenPenalty = 100, kTakenPenalty = 200;
  const auto meritOf = [&](const MapPlace& place) {
    float nearest = kSafeDistance;
    bool isSeen = false, isTaken = false;
    for (const Fighter& other : fight.Fighters()) {
      if (!other.life) continue;
      const float distance = Distance(other.life->trail.Place(), place.Position);
      isTaken |= distance < kElbowRoom;
      if (!AreEnemies(fighter, other)) continue;
      nearest = std::min(nearest, distance);
      isSeen = isSeen || Referee::Sees(fight.Walls(), other.life->trail.Place(), place.Position);
    }
    return nearest + Random::Range(0.f, kChance) - (isSeen ? kSeenPenalty : 0) - (isTaken ? kTakenPenalty : 0);
  };

  MapPlace best;
  float bestMerit = std::numeric_limits<float>::lowest();
  for (const MapPlace& place : fight.Places() ? fight.Places()->SpawnsOf(fighter.team) : std::vector<MapPlace>()) {
    const float merit = meritOf(place);
    if (merit <= bestMerit) continue;
    best = place;
    bestMerit = merit;
  }
  return best;
}

Gear BattleRules::KitFor(const Fighter& fighter, int kitNumber) const {
  return Outfitter::Equip(fighter.dossier.belongings, kitNumber, fighter.team, fighter.ledger.used);
}

void BattleRules::FillState(const Fight& fight, battle::BaseGameModeData& state) const {
  const GameModeState now = fight.IsWarmingUp() ? GameModeState::Warmup
                            : fight.HasBegun()  ? GameModeState::Round
                                                : GameModeState::None;
  state.GameModeStateData = WriteRecord(battle::ModeStateDataDC{now, fight.OnServersClock(fight.EndsAt())});
}

}  // namespace backend
