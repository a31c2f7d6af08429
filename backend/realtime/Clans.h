#pragma once

#include <deque>
#include <map>

#include "backend/realtime/Application.h"
#include "game/net/protocol/ActionRateLimit.h"
#include "game/net/protocol/ClanRecords.h"

namespace backend {

// The application "Clan": a room for each clan, with its chat and the members' online states. The web server decides
// who may enter. If it changes the clan, it notifies the room.
class Clans : public Application {
 public:
  explicit Clans(Accounts& accounts) : Application(accounts, "Clan") {}

  // Returns the signed text that a member needs to enter the room.
  std::string ApproveEntry(const Account& member) const;

  static clan::EventBase About(int user);  // an event about the user, with the current time
  void SendToRoom(int clan, const engine::EventData& event) const;
  // Notifies a player whose request to join was accepted. The client then enters the room.
  void SendAdmission(const Account& member) const;
  void RemoveFromRoom(int user) { _places.erase(user); }
  void ForgetChat(int clan) { _lines.erase(clan); }

  // Limits how often a player can join a clan, because all of its members are notified each time.
  ActionRateLimit joinRateLimit{10'000, 10};

 protected:
  void OnOperation(engine::ServerClient& client, Account& account, const engine::OperationRequest& request) override;
  void OnLeave(Account& account) override;

 private:
  struct Place {
    int clan;
    int room, server;  // the member's battle room and its server; 0: none
  };

  void Enter(engine::ServerClient& client, const Account& account, const engine::OperationRequest& request);
  void Chat(const Account& account, const std::string& line);
  // Creates an event about a user's presence. Each one has a later second than the one before, because clients ignore
  // the second of two events with the same time.
  clan::EventBase PresenceOf(int user);

  std::map<int, Place> _places;  // by player id
  std::map<int, int64_t> _lastPresence;
  std::map<int, std::deque<engine::EncodedEvent>> _lines;  // the latest chat lines of each clan, by clan id
  ActionRateLimit _chatRateLimit, _stateRateLimit;
};

}  // namespace backend
