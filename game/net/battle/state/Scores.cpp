/*
 * Reads and writes the scores during a battle and the results at its end. Both kinds of line hold
 * the counters of ScoreStats, but each describes them itself, with its own number types. Results
 * and team scores use the user id or the team as the key in the table, so their ReadRest and
 * WriteRest walk over the entries instead of looking up fixed keys.
 */
#include "game/net/battle/state/Scores.h"

#include "engine/base/Log.h"

using namespace engine;

namespace battle {

// Describes no fields, because the records below send the same fields with different types. A new field that has the
// same type in all of them can be described here, with a key that SpawnDC does not use.
ENGINE_DESCRIBE(ScoreStats) {}

ENGINE_DESCRIBE(PlayerScoreDC) {
  is.Base<ScoreStats>();
  is.Table();
  is.OptionalKey<&PlayerScoreDC::Team>(239);
  is.OptionalKey<&PlayerScoreDC::Kills>(69).TravelsAs<int16_t>().TakesAnyNumber();
  is.OptionalKey<&PlayerScoreDC::Deaths>(68).TravelsAs<int16_t>().TakesAnyNumber();
  is.OptionalKey<&PlayerScoreDC::Assists>(33).TravelsAs<int16_t>().TakesAnyNumber();
  is.OptionalKey<&PlayerScoreDC::Points>(67).TakesAnyNumber();
  is.OptionalKey<&PlayerScoreDC::Exp>(102).TakesAnyNumber();
  is.OptionalKey<&PlayerScoreDC::Trophies>(115).TakesAnyNumber();
  is.OptionalKey<&PlayerScoreDC::Dominations>(32).TakesAnyNumber();
  is.Fields<&PlayerScoreDC::Spawn>();
}

constexpr uint8_t kIsAliveKey = 101;

void PlayerScoreDC::ReadRest(const Dictionary& table) {
  // Only the presence of the key counts, not its value. Without it Spawn stays empty, even if the
  // table has a team, which SpawnDC would read under the same key 239.
  if (table.Has(kIsAliveKey)) Spawn = ReadRecord<SpawnDC>(table);
}
void PlayerScoreDC::WriteRest(Dictionary& table) const {
  if (!Spawn) return;
  table.Set(kIsAliveKey, true);
  AddEntries(table, WriteRecord(*Spawn));
}

ENGINE_DESCRIBE(PlayerBattleResultsData) {
  using Self = PlayerBattleResultsData;
  is.Base<ScoreStats>();
  is.Table();
  is.Fields<&Self::UserID>();
  is.Key<&Self::Kills>(69).TravelsAs<int16_t>();
  is.Key<&Self::Deaths>(68).TravelsAs<int16_t>();
  is.Key<&Self::Points>(67).TravelsAs<float>();
  is.Key<&Self::Assists>(33).TravelsAs<int16_t>();
  is.Key<&Self::Exp>(102).TravelsAs<float>();
  is.Key<&Self::Trophies>(115).TravelsAs<float>();
  is.Key<&Self::Dominations>(32);
  is.OptionalKey<&Self::Rewards>(66);
}

ENGINE_DESCRIBE(PlayersScoresDataContract) {
  is.Table();
  is.Fields<&PlayersScoresDataContract::Scores>();
}

void PlayersScoresDataContract::ReadRest(const Dictionary& table) {
  for (const auto& [key, value] : table) {
    const int id = key.Number<int>();
    // A line that cannot be read is left out, and the others are still taken.
    std::optional<PlayerBattleResultsData> line = ReadOrSkip<PlayerBattleResultsData>(value);
    if (!line) continue;
    line->UserID = id;
    Scores[id] = std::move(*line);
  }
}
// The id comes from the map, not from UserID: a line stored under 7 whose UserID is 9 is sent
// under 7, and has UserID 7 when it is read back.
void PlayersScoresDataContract::WriteRest(Dictionary& table) const {
  for (const auto& [id, score] : Scores) table.Set(Value(id), score);
}

ENGINE_DESCRIBE(TeamScoresDataContract) {
  is.Table();
  is.Fields<&TeamScoresDataContract::Scores>();
}

constexpr uint8_t kScorePointKey = 67;

// The points of a team are wrapped in a table of their own: {team: {67: 12}} gives that team 12
// points. A team without the entry is logged and gets no score, which differs from a score of 0.
void TeamScoresDataContract::ReadRest(const Dictionary& table) {
  for (const auto& [team, value] : table) {
    if (const auto points = value.As<Table>().GetOptional<int>(kScorePointKey)) {
      Scores[team.Number<BattleTeam>()] = *points;
    } else {
      Log::Error("[TeamScoresDataContract.ctor] Can't find key ScorePoint({0}) for team {1}", kScorePointKey, team);
    }
  }
}
void TeamScoresDataContract::WriteRest(Dictionary& table) const {
  for (const auto& [team, points] : Scores) table.Set(team, Table{{kScorePointKey, points}});
}

ENGINE_DESCRIBE(ScoreDataDataContract) {
  is.Table();
  is.OptionalKey<&ScoreDataDataContract::PlayerScores>(88).TravelsAs<Table>();
  is.OptionalKey<&ScoreDataDataContract::TeamScores>(87);
}

ENGINE_DESCRIBE(UpdateScoreEvent) {
  is.Base<ScoreDataDataContract>();
}

}  // namespace battle
