// Tickets, which battle servers require from players who want to play.

#include <ranges>

#include "backend/Backend.h"
#include "backend/battle/Tickets.h"
#include "backend/web/Endpoint.h"
#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "game/records/Permission.h"

using namespace engine;

namespace backend::web {

namespace {

Ticket NewTicket() {
  return {.until = static_cast<int>(Time::UtcMilliseconds() / 1000 + Ticket::kValiditySeconds)};
}

std::string AdmitToBattle(const Request& request) {
  constexpr int kCreateRoom = 5, kJoinRoom = 6;
  const int purpose = request.Number("t");
  const battle::OperationCode operation = purpose == kCreateRoom ? battle::OperationCode::MatchMakerDev
                                          : purpose == kJoinRoom ? battle::OperationCode::JoinRoom
                                                                 : battle::OperationCode::MatchMaker;
  Permission permission;
  permission.Update(request.Player().rights);
  if (operation == battle::OperationCode::MatchMakerDev && !permission.CreateMap)
    return Json::Object({{"r", 0}}).Write();
  Ticket ticket = NewTicket();
  ticket.mode = GameModeType{request.Number("m")};
  ticket.map = request.Number("mi");
  const std::string signedText = request.backend.BattleTickets().Sign(request.Player().Id(), operation, ticket);
  return Json::Object({{"r", 1}, {"s", signedText}, {"t", ticket.until}}).Write();
}

// Returns the user ids in a list such as "5,7,12". Anything that is not a number becomes 0.
std::vector<int> UsersOf(const std::string& list) {
  std::vector<int> users;
  for (const auto& item : std::views::split(list, ',')) {
    users.push_back(ParseNumber<int>(std::string_view(item.begin(), item.end())).value_or(0));
  }
  return users;
}

// Signs a ticket for a squad. Only the squad's leader can start a battle for it, and only with its members.
std::string AdmitSquad(const Request& request, battle::OperationCode operation, const Ticket& ticket) {
  const int leader = request.Player().Id();
  std::vector<int> left = request.backend.social.MembersOfSquad(request.Number("sid"), leader);
  for (const std::vector<int>* team : {&ticket.team1, &ticket.team2}) {
    for (const int user : *team) {
      if (std::erase(left, user) == 0) return Refuse(ErrorInfo::CODE::USER_NOT_FOUND);
    }
  }
  if (ticket.team1.size() + ticket.team2.size() == 0 || std::ranges::count(left, leader) > 0) {
    return Refuse(ErrorInfo::CODE::USER_NOT_FOUND);
  }
  return Json::Object({{"result", true}, {"req", request.backend.BattleTickets().Sign(leader, operation, ticket)}})
      .Write();
}

std::string MakeSquad(const Request& request) {
  Ticket ticket = NewTicket();
  ticket.team1 = UsersOf(request["ids"]);
  return AdmitSquad(request, battle::OperationCode::MakeSquad, ticket);
}

std::string MakeCustomBattleSquad(const Request& request) {
  Ticket ticket = NewTicket();
  ticket.team1 = UsersOf(request["t1"]);
  ticket.team2 = UsersOf(request["t2"]);
  return AdmitSquad(request, battle::OperationCode::MakeCustomBattleSquad, ticket);
}

const Endpoints kMatchmakingEndpoints{{UrlType::MATCH_MAKER_BATTLE, &AdmitToBattle},
                                      {UrlType::MAKE_SQUAD_URL, &MakeSquad},
                                      {UrlType::MAKE_CUSTOM_BATTLE_SQUAD_URL, &MakeCustomBattleSquad}};

}  // namespace

}  // namespace backend::web
