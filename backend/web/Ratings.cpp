// Lists of the best players.

#include <algorithm>

#include "backend/Backend.h"
#include "backend/rules/Documents.h"
#include "backend/web/Endpoint.h"
#include "game/records/JsonRatings.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;

namespace backend::web {

namespace {

JSON_UserRating RowOf(const Request& request, const Account& player) {
  const auto count = [&](const char* key) {
    const auto found = player.statistics.find(key);
    return found == player.statistics.end() ? 0 : found->second;
  };
  JSON_UserRating row{.i = player.Id(), .n = player.info.un, .l = player.info.lvl, .tr = player.info.trop};
  row.kd = count("k") * 1000 / std::max(count("d"), 1);
  if (const Clan* const clan = request.backend.accounts.FindClan(player.clan)) {
    row.cid = player.clan;
    row.ct = clan->tag;
  }
  return row;
}

struct LeagueRow {
  std::string rangeKey;  // name of the league in the document that has its range of trophies
  std::vector<JSON_UserRating> JSON_Leagues::*players;
  int JSON_Leagues::*count;
};
using R = JSON_Leagues;
const LeagueRow kLeagues[] = {{"v1", &R::l1, &R::c1},    {"v2", &R::l2, &R::c2},    {"v3", &R::l3, &R::c3},
                              {"v4", &R::l4, &R::c4},    {"v5", &R::l5, &R::c5},    {"v6", &R::l6, &R::c6},
                              {"v7", &R::l7, &R::c7},    {"v8", &R::l8, &R::c8},    {"v9", &R::l9, &R::c9},
                              {"v10", &R::l10, &R::c10}, {"v11", &R::l11, &R::c11}, {"v12", &R::l12, &R::c12},
                              {"v13", &R::l13, &R::c13}, {"v14", &R::l14, &R::c14}, {"v15", &R::l15, &R::c15}};

std::string TopPlayers(const Request& request) {
  constexpr int kMaxListed = 100;
  const Json trophyRanges = Json::Parse(DocumentText("CRCD25"))["d"];
  JSON_Leagues reply;
  reply.result = true;
  reply.u = RowOf(request, request.Player());
  std::vector<const Account*> players = request.backend.accounts.All();
  std::ranges::stable_sort(players, std::ranges::greater(), [](const Account* each) { return each->info.trop; });
  for (const LeagueRow& league : kLeagues) {
    const auto& range = trophyRanges[league.rangeKey].Items();
    if (range.size() != 2) continue;
    const int from = range[0].Int(), to = range[1].Int();
    for (const Account* player : players) {
      if (player->info.trop < from || (to != 0 && player->info.trop >= to)) continue;
      if ((reply.*league.count)++ < kMaxListed) (reply.*league.players).push_back(RowOf(request, *player));
    }
  }
  return ToJson(reply);
}

// Replies with the best players of the last day before today on which there were battles.
std::string BestPlayers(const Request& request) {
  const std::vector<const Account*> players = request.backend.accounts.All();
  int latest = 0;
  for (const Account* player : players) {
    for (const Account::Day& day : player->days) {
      if (day.day < Today()) latest = std::max(latest, day.day);
    }
  }
  JSON_DailyBestUsers reply;
  reply.result = true;
  for (const Account* player : players) {
    const auto day = std::ranges::find(player->days, latest, &Account::Day::day);
    if (latest == 0 || day == player->days.end()) continue;
    reply.yb.push_back({.i = player->Id(),
                        .un = player->info.un,
                        .ctag = RowOf(request, *player).ct,
                        .e = day->experience,
                        .k = day->kills,
                        .d = day->dominations,
                        .h = day->headShots,
                        .a = day->assists,
                        .cid = player->profile.cid,
                        .lid = player->profile.lid});
  }
  return ToJson(reply);
}

const Endpoints kRatingEndpoints{
    {UrlType::TOP_RATING_LEAGUE_URL, &TopPlayers},
    {UrlType::TOP_YESTERDAY_BEST_URL, &BestPlayers},
};

}  // namespace

}  // namespace backend::web
