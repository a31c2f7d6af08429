#pragma once

#include <deque>
#include <map>

#include "backend/realtime/Application.h"
#include "game/net/protocol/ActionRateLimit.h"
#include "game/net/protocol/ClanRecords.h"

namespace backend {

// "Clan": the room of each clan, where its members chat and see who is on line. The web server says who may enter, and
// tells the room what it has changed.
class Clans : public Application {
 public:
  explicit Clans(Accounts& accounts) : Application(accounts, "Clan") {}

  // The signed text with which a member enters the room.
  std::string ApproveEntry(const Account& member) const;

  static clan::EventBase About(int user);  // now
  void SendToRoom(int clan, const engine::EventData& event) const;
  // To one who has asked to be let in, and is a member now: his client then enters the room.
  void SendAdmission(const Account& member) const;
  void ShutOut(int user) { _places.erase(user); }  // of his clan's room

 protected:
  void OnOperation(engine::ServerClient& client, Account& account, const engine::OperationRequest& request) override;
  void OnLeave(Account& account) override;

 private:
  struct Place {
    int clan;
    int room, server;  // of the battle that the member is in; 0: none
  };

  void Enter(engine::ServerClient& client, const Account& account, const engine::OperationRequest& request);
  void Chat(const Account& account, const std::string& line);
  // Clients take only one news of a member in each second.
  clan::EventBase PresenceOf(int user);

  std::map<int, Place> _places;  // of the players in their clans' rooms, by id
  std::map<int, int64_t> _lastPresence;
  std::map<int, std::deque<engine::EventData>> _lines;  // the last ones of each clan's chat
  ActionRateLimit _chatRateLimit, _stateRateLimit;
};

}  // namespace backend
