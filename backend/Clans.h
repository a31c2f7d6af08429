#pragma once

#include <map>

#include "backend/Application.h"
#include "game/net/protocol/ClanRecords.h"

namespace backend {

// "Clan": the room of each clan, where its members chat and see who is on line. The web server says who may enter.
class Clans : public Application {
 public:
  explicit Clans(Accounts& accounts) : Application(accounts, "Clan") {}

  // The signed text with which a member enters the room.
  std::string ApproveEntry(const Account& member) const;

 protected:
  void OnOperation(engine::ServerClient& client, Account& account, const engine::OperationRequest& request) override;
  void OnLeave(Account& account) override;

 private:
  void Enter(engine::ServerClient& client, const Account& account, const engine::OperationRequest& request);
  void TellRoom(int clan, const auto& event) const;

  struct Place {
    int clan;
    int room, server;  // of the battle that the member is in; 0: none
  };
  std::map<int, Place> _places;  // of the players in their clans' rooms, by id
};

}  // namespace backend
