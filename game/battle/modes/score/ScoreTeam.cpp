/*
 * Keeps one team's scoreboard entries and their ranking. Two lists share the same entries: one
 * holds the current players sorted by points, the other also keeps those who have left. Adding or
 * removing a player sorts the first list and renumbers the positions. Changing an entry's points
 * does not, so SortPlayersList has to run afterwards before positions are read.
 */
#include "game/battle/modes/score/ScoreTeam.h"

#include "engine/base/Format.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

namespace {

auto FindEntry(const ScoreTeam::Entries& entries, UserId userID) {
  return std::ranges::find_if(entries, [&](const auto& entry) { return entry->UserID == userID; });
}

}  // namespace

ScorePlayer::ScorePlayer(const PlayerProfile& profile, BattleTeam team)
    : ActorID(profile.ActorID),
      UserID(profile.UserID),
      UserName(NameWithClan(profile.ClanTag, profile.UserName)),
      ClanTag(profile.ClanTag),
      CodeID(Utils::GetUserCode(profile.UserID)),
      CardID(profile.CardId),
      LogoID(profile.LogoId),
      ClanLogoID(profile.ClanLogoId),
      League(profile.League),
      Level(profile.Level),
      Team(team) {}

// Replaces only the ScoreStats part, so ping, position and the death flag stay. Equal points leave
// PrevPointValue alone: updates with 3, 5 and 5 points end with a previous value of 3.
void ScorePlayer::Update(const battle::ScoreStats& stats) {
  if (stats.Points != Points) PrevPointValue = Points;
  static_cast<battle::ScoreStats&>(*this) = stats;
}

void ScorePlayer::Reset() {
  Update({.Assists = Assists, .Trophies = Trophies});
  IsDead = true;
  Victim = Nemesis = false;
}

std::string ScorePlayer::ToString() const {
  return Format("[ScorePlayer] ActorID={0}, UserID={1}, UserName={2}, TeamNum={3}", ActorID, UserID, UserName, Team);
}

ScorePlayer* ScoreTeam::GetPlayer(UserId userID) const {
  const auto found = FindEntry(_players, userID);
  return found != _players.end() ? found->get() : nullptr;
}

// The result is a view into _players, so adding, removing or sorting players makes it stale. A
// count above the team size is cut down to that size.
std::span<const std::shared_ptr<ScorePlayer>> ScoreTeam::GetBestPlayers(size_t count) const {
  return std::span(_players).first(std::min(count, _players.size()));
}

ScorePlayer* ScoreTeam::LocalPlayerScore() const {
  return GetPlayer(LocalUser::UserID());
}

int ScoreTeam::GetLocalPlayerPlaceInTeam() const {
  const ScorePlayer* const own = LocalPlayerScore();
  return own ? own->Position : -1;
}

void ScoreTeam::AddPlayer(std::shared_ptr<ScorePlayer> player) {
  // A player who rejoins gets a new entry, which replaces the old one.
  const auto earlier = FindEntry(_allPlayers, player->UserID);
  if (earlier != _allPlayers.end()) _allPlayers.erase(earlier);
  _allPlayers.push_back(player);
  _players.push_back(std::move(player));
  SortPlayersList();
}

std::shared_ptr<ScorePlayer> ScoreTeam::RemovePlayer(UserId userID) {
  const auto found = FindEntry(_players, userID);
  if (found == _players.end()) return nullptr;
  // This copy must come before the erase, which destroys the list's own pointer and invalidates
  // the iterator.
  std::shared_ptr<ScorePlayer> player = *found;
  _players.erase(found);
  SortPlayersList();
  return player;
}

// Points of 5, 9 and 5 give positions 2, 1 and 3, because the stable sort keeps the earlier of two
// equal players ahead.
void ScoreTeam::SortPlayersList() {
  std::ranges::stable_sort(_players, std::greater<>(), [](const auto& player) { return player->Points; });
  int position = 0;
  for (const auto& player : _players) player->Position = ++position;
}
