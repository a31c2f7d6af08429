#include "game/progression/ladders/LeagueManager.h"

#include <algorithm>
#include <ranges>

#include "engine/base/Format.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;

std::string League::NameTerm() const {
  return Format("Leagues/name_{0}", Index);
}

std::string League::IconName() const {
  return Format("Leagues/{0}", Index);
}

void LeagueManager::Init(const JSON_LEAGUEVALUE& json) {
  const JSON_LeaguesSpan& spans = json.d;
  const std::vector<int>* const all[] = {&spans.v15, &spans.v14, &spans.v13, &spans.v12, &spans.v11,
                                         &spans.v10, &spans.v9,  &spans.v8,  &spans.v7,  &spans.v6,
                                         &spans.v5,  &spans.v4,  &spans.v3,  &spans.v2,  &spans.v1};
  _leaguesList.clear();
  int masterIndex = 15;
  for (const std::vector<int>* span : all) {
    if (span->size() == 2)
      _leaguesList.push_back({.Index = static_cast<int>(_leaguesList.size()) + 1,
                              .MasterIndex = masterIndex,
                              .MinTrophies = span->front(),
                              .MaxTrophies = span->back()});
    --masterIndex;
  }
}

const League* LeagueManager::CalculateLeague(int trophies) const {
  const auto holds = [trophies](const League& league) {
    return league.MinTrophies <= trophies && (trophies < league.MaxTrophies || league.MaxTrophies == 0);
  };
  const auto fromTop = _leaguesList | std::views::reverse;
  const auto found = std::ranges::find_if(fromTop, holds);
  return found == fromTop.end() ? nullptr : &*found;
}

const League* LeagueManager::GetLeagueByItsIndex(int index) const {
  return index > 0 && index <= std::ssize(_leaguesList) ? &_leaguesList[index - 1] : nullptr;
}
