#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Object.h"
#include "game/maps/settings/MyRoomSettings.h"
#include "game/net/protocol/SocialProtocol.h"

namespace social {
struct SquadPlayerEntry;
}

// A lobby of players who enter a battle together. SquadController updates it with the social server's events.
class Squad : public engine::Object {
 public:
  using LobbyType = social::SquadLobbyType;

  class Member : public engine::Object {
   public:
    explicit Member(const social::SquadPlayerEntry& entry);
    void UpdateProfile(const social::SquadPlayerEntry& entry);  // everything except the team

    const int UserID;
    std::string Name, ClanTag;
    int ClanLogoID = 0, CardID = 0, LogoID = 0;
    int UserLevel = 0;
    int Trophies = 0;
    std::string FullName() const;  // with the clan's tag; the user id if the name is empty

    int Team() const { return _team; }  // 1 or 2; 0 until the owner's client has chosen
    void SetTeam(int team);
    // Sorts the local user first, then by the time of the last change of team.
    bool operator<(const Member& other) const;

   private:
    int _team;
    double _teamChangeTime;
  };
  struct ChatMessage {
    int SenderID = 0;
    std::string SenderName;
    std::string Text;
    int64_t MessageTime = 0;  // milliseconds on the server's clock
    bool operator==(const ChatMessage&) const = default;
  };
  struct ReceivedInvitation {
    int SquadID = 0;
    int InviterID = 0;
    std::string InviterName, InviterClanTag;
  };
  struct SentInvitation {
    int SquadID = 0;
    int InvitedUserID = 0;
    bool operator==(const SentInvitation&) const = default;
  };

  Squad(int squadID, int ownerID, LobbyType type) : ID(squadID), OwnerID(ownerID), Type(type) {}

  const int ID;
  const int OwnerID;
  LobbyType Type;
  ::MyRoomSettings MyRoomSettings{RoomConnectionMode::Create};
  // Applies the options that the social server has sent.
  void SetOptions(GameModeType mode, const std::string& mapSystemName);

  // Short team deathmatch if the catalogue has a map for it, otherwise normal team deathmatch.
  static GameModeType GetDefaultMapMode();
  static int GetMaxSquadCapacity(LobbyType type, GameModeType mode);
  int MaxCapacty() const { return GetMaxSquadCapacity(Type, MyRoomSettings.GameMode()); }
  int MaxSquadTeamCapacity() const { return (MaxCapacty() + 1) / 2; }
  bool IsFull() const { return std::ssize(_members) >= MaxCapacty(); }
  // Whether the local user is among the members. In a new squad, the server adds the owner with a separate event.
  bool IsInited() const;
  bool IsLocalUserSquadOwner() const;

  // Whether the local user owns the squad and may choose this value, and the value differs from the current one.
  bool CanSetLobbyType(LobbyType type) const { return IsLocalUserSquadOwner() && type != Type; }
  bool CanSetGameMode(GameModeType mode) const;
  bool CanSetMap(const Map& map) const;

  const std::vector<std::unique_ptr<Member>>& Members() const { return _members; }  // in the order of joining
  int CountTeam(int team) const;
  Member* FindMember(int userID) const;                      // null if the user is not a member
  Member* AddMember(const social::SquadPlayerEntry& entry);  // null if already a member, or the squad is full
  std::unique_ptr<Member> RemoveMember(int userID);          // null if not a member

  // The latest messages are kept, up to this number, sorted by time.
  static constexpr size_t kMaxStoredLines = 200;
  const std::vector<ChatMessage>& ChatMessages() const { return _chatMessages; }
  bool AddChatMessage(ChatMessage message);  // false for a repeated message

  std::string ToString() const;

 private:
  std::vector<std::unique_ptr<Member>> _members;
  std::vector<ChatMessage> _chatMessages;
};
