#pragma once

#include <map>

#include "backend/realtime/Application.h"
#include "game/net/protocol/ActionRateLimit.h"
#include "game/net/protocol/SocialRecords.h"

namespace backend {

// "Social": friends and their requests, private chat, who is on line, and the squads that gather before a battle.
class Social : public Application {
 public:
  explicit Social(Accounts& accounts) : Application(accounts, "Social") {}

  // The members' user ids; none unless this owner has that squad.
  std::vector<int> MembersOfSquad(int squad, int owner) const;
  size_t SquadCount() const { return _squads.size(); }
  void SendRemoval(int user, const std::vector<int>& friends);  // his account is gone

 protected:
  void OnEnter(Account& account) override;
  void OnOperation(engine::ServerClient& client, Account& account, const engine::OperationRequest& request) override;
  void OnLeave(Account& account) override;

 private:
  // An operation under way. The client gets its answer before the events that follow from it.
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
    int owner = 0;  // 0: he has left, and the others follow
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
  void LeaveAll(const Account& account);  // battle and squad
  engine::Dictionary EntryOf(int user) const;

  void CreateSquad(const Call& call);
  void JoinSquad(const Call& call);
  void LeaveSquad(const Call& call);
  void ChangeSquad(const Call& call);
  void InviteToSquad(const Call& call, const Squad& squad);
  void ChangeSquadAsOwner(const Call& call, Squad& squad);
  void ChangeMember(const Call& call, Squad& squad);
  bool IsInvited(int user, int squad) const;
  // As his account tells, whatever his client says of him.
  social::SquadPlayerEntry Introduce(const Account& account) const;
  social::JoinSquadEvent JoinEventOf(const Squad& squad, const social::SquadPlayerEntry& member);
  void RemoveMember(Squad& squad, int member);
  Squad* SquadOf(int member);
  void SendToSquad(const Squad& squad, const engine::EventData& event) const;

  // Players may send two lines in one moment: each gets a time of its own.
  int64_t Now();

  std::map<int, int> _rooms;  // in which battle room a player is, by his id
  std::map<int, Squad> _squads;
  std::map<int, std::vector<Invitation>> _invitations;  // by who is invited
  ActionRateLimit _chatRateLimit, _stateRateLimit;
  ActionRateLimit _squadRateLimit{200, 20};  // its leader's clicks
  int _lastSquad = 0;
  int64_t _lastTime = 0;
};

}  // namespace backend
