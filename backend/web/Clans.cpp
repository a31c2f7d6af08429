// Clans and their members.

#include "backend/Backend.h"
#include "backend/web/Endpoint.h"
#include "engine/json/Json.h"
#include "game/records/JsonClan.h"

using namespace engine;
using Code = ErrorInfo::CODE;

namespace backend::web {

namespace {

std::string EnterClanRoom(const Request& request) {
  if (request.Number("cid") != request.Player().clan) return Refuse(Code::CLAN_ACCESS_DENIED);
  JSON_ClanResponse reply;
  reply.result = true;
  reply.req = request.backend.clans.ApproveEntry(request.Player());
  return ToJson(reply);
}

std::string ClanInfo(const Request& request) {
  Accounts& accounts = request.backend.accounts;
  const Clan* const clan = accounts.FindClan(request.Number("cid"));
  if (!clan) return Refuse(Code::CLAN_ACCESS_DENIED);
  JSON_ClanExtended reply{.i = clan->Summary()};
  for (const Account* member : accounts.Members(*clan)) {
    const bool isFounder = member->Id() == clan->founder;
    reply.m.push_back({.uid = member->Id(),
                       .mlvl = static_cast<int>(isFounder ? MemberAccessLevel::Owner : MemberAccessLevel::User),
                       .n = member->info.un,
                       .utr = member->info.trop,
                       .ul = member->info.lvl});
    reply.i.tr += member->info.trop;
    if (isFounder) reply.i.fn = member->info.un;
  }
  reply.i.mcnt = static_cast<int>(reply.m.size());
  return ToJson(reply);
}

// The game-logic server learns from the client which clan the player is in.
std::string SetClan(const Request& request) {
  if (request.Number("cid") != request.Player().clan) return Refuse(Code::CLAN_ACCESS_DENIED);
  return Approve(request, gamelogic::OperationCode::SetClan, {});
}

const Endpoints kClansEndpoints{
    {UrlType::CLAN_JOIN_ROOM_URL, &EnterClanRoom},
    {UrlType::CLAN_GET_CLAN_INFO_URL, &ClanInfo},
    {UrlType::CLAN_SEND_CHANGES_TO_GM_URL, &SetClan},
};

}  // namespace

}  // namespace backend::web
