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

// A small lobby of players who go into one battle together, as the social server tells it. SquadController changes it.
class Squad : public engine::Object {
 public:
  using LobbyType = social::SquadLobbyType;

  class Member : public engine::Object {
   public:
    explicit Member(const social::SquadPlayerEntry& entry);

    const int UserID;
    const std::string Name, ClanTag;
    const int ClanLogoID, CardID, LogoID, UserLevel, Trophies;
    std::string FullName() const;  // with his clan; his number where he has no name

    int Team() const { return _team; }  // 1 or 2; 0 until the owner has chosen
    void SetTeam(int team);
    // The local user first, and then those who have been longest where they are.
    bool operator<(const Member& other) const;

   private:
    int _team;
    double _localTimeOfChanging;
  };
  struct ChatMessage {
    int SenderID = 0;
    std::string SenderName;
    std::string Text;
    int64_t MessageTime = 0;  // on the server's clock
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
  void SetOptions(GameModeType mode, const std::string& mapSystemName);  // as the social server tells them

  // The short mode where the catalogue has a map for it.
  static GameModeType GetDefaultMapMode();
  static int GetMaxSquadCapacity(LobbyType type, GameModeType mode);
  int MaxCapacty() const { return GetMaxSquadCapacity(Type, MyRoomSettings.GameMode()); }
  int MaxSquadTeamCapacity() const { return (MaxCapacty() + 1) / 2; }
  bool IsFull() const { return std::ssize(_members) >= MaxCapacty(); }
  // The local user is among the members. One that he has just made lacks him for a moment.
  bool IsInited() const;
  bool IsLocalUserSquadOwner() const;

  // Whether the owner may choose this: it is open to him, and another than now.
  bool CanSetLobbyType(LobbyType type) const { return IsLocalUserSquadOwner() && type != Type; }
  bool CanSetGameMode(GameModeType mode) const;
  bool CanSetMap(const Map& map) const;

  const std::vector<std::unique_ptr<Member>>& Members() const { return _members; }  // in the order in which they came
  int CountTeam(int team) const;
  Member* FindMember(int userID) const;                      // or null
  Member* AddMember(const social::SquadPlayerEntry& entry);  // null when he is there already, or there is no place
  std::unique_ptr<Member> RemoveMember(int userID);          // null when he is not there

  // The last ones, by their time.
  static constexpr size_t kKeptLines = 200;
  const std::vector<ChatMessage>& ChatMessages() const { return _chatMessages; }
  bool AddChatMessage(ChatMessage message);  // false for one that is there already

  std::string ToString() const;

 private:
  std::vector<std::unique_ptr<Member>> _members;
  std::vector<ChatMessage> _chatMessages;
};
