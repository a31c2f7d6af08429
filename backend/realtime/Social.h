#pragma once

#include <map>

#include "backend/realtime/Application.h"
#include "game/net/protocol/ActionRateLimit.h"
#include "game/net/protocol/SocialRecords.h"

namespace backend {

// The application "Social": friends, friend requests, private chat, online states, and squads.
class Social : public Application {
 public:
  explicit Social(Accounts& accounts);

  // Returns the members' user ids. Empty unless `owner` owns this squad.
  std::vector<int> MembersOfSquad(int squad, int owner) const;
  size_t SquadCount() const { return _squads.size(); }
  void SendRemoval(int user, const std::vector<int>& friends);  // notifies the friends of a deleted account

 protected:
  void OnEnter(Account& account) override;
  void OnOperation(engine::ServerClient& client, Account& account, const engine::OperationRequest& request) override;
  void OnLeave(Account& account) override;

 private:
  // An operation in progress. Send the reply before the events that it causes.
  struct Call {
    engine::ServerClient& client;
    Account& account;
    const engine::OperationRequest& request;

    int OtherUser() const;
    void Refuse(social::ReturnCode code) const;
    void Answer(const auto& response) const {
      client.Send(engine::OperationResponse{.code = request.code, .parameters = engine::WriteRecord(response)});
    }
  };
  struct Squad {
    int id = 0;
    int owner = 0;  // 0: the owner has left, so the clients of the members will leave, too
    social::SquadLobbyType type = social::SquadLobbyType::Open;
    GameModeType mode = GameModeType::NONE;
    std::string map;
    std::vector<social::SquadPlayerEntry> members;

    size_t Capacity() const;
    bool HasPlace() const { return owner != 0 && members.size() < Capacity(); }
  };
  struct Invitation {
    int squad = 0;
    int64_t time = 0;
  };

  void ListFriends(const Call& call) const;
  void ChangeFriends(const Call& call);
  void SendPrivateMessage(const Call& call);
  void ChangeState(const Call& call);
  bool MaySay(const Account& account, const std::string& line);
  UserOnlineStatus StateOf(int user) const;
  engine::EventData StateEventOf(int user, UserOnlineStatus state);
  void SendState(const Account& account, UserOnlineStatus state);
  void LeaveAll(const Account& account);  // removes the player from battle and squad
  engine::Dictionary EntryOf(int user) const;

  void CreateSquad(const Call& call);
  void JoinSquad(const Call& call);
  void LeaveSquad(const Call& call);
  void ChangeSquad(const Call& call);
  void InviteToSquad(const Call& call, const Squad& squad);
  void ChangeSquadAsOwner(const Call& call, Squad& squad);
  void ChangeMember(const Call& call, Squad& squad);
  bool IsInvited(int user, int squad) const;
  // Returns the player's entry in a squad. It comes from his account, because his client could send false data.
  social::SquadPlayerEntry SquadEntryOf(const Account& account) const;
  social::JoinSquadEvent JoinEventOf(const Squad& squad, const social::SquadPlayerEntry& member);
  // Sends the members whose profiles have changed to the squad. Uses JoinSquadEvent, because clients take a second one
  // for the same member as an update.
  void UpdateMembers(Squad& squad);
  void RemoveMember(Squad& squad, int member);
  Squad* SquadOf(int member);
  void SendToSquad(const Squad& squad, const engine::EventData& event) const;

  // Returns the current time, but never the same one twice. Clients would drop the second of two chat lines with the
  // same text and time.
  int64_t Now();

  std::map<int, int> _rooms;  // battle room of each player who is in one, by user id
  std::map<int, Squad> _squads;
  std::map<int, std::vector<Invitation>> _invitations;  // by the invited user's id
  ActionRateLimit _chatRateLimit, _stateRateLimit;
  ActionRateLimit _inviteRateLimit{1000, 10};  // enough for an owner who invites a whole squad with quick clicks
  ActionRateLimit _squadRateLimit{200, 20};    // limits the operations of squad owners
  int _lastSquad = 0;
  int64_t _lastTime = 0;
  const engine::Object _listener;
};

}  // namespace backend
