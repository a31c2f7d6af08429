#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Object.h"
#include "game/maps/settings/MyRoomSettings.h"
#include "game/net/protocol/SocialProtocol.h"

// A small lobby of players who go into one battle together.
class Squad : public engine::Object {
 public:
  using LobbyType = social::SquadLobbyType;

  struct Member : engine::Object {
    int UserID = 0;
    std::string Name;
    int Team = 0;  // in a battle of their own: 1 or 2; 0 until the owner has chosen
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
  void SetOptions(GameModeType mode, const std::string& mapSystemName);             // as the social server tells them
  const std::vector<std::unique_ptr<Member>>& Members() const { return _members; }  // in the order in which they came

  // The short mode where the catalogue has a map for it.
  static GameModeType GetDefaultMapMode();

  Member* FindMember(int userID) const;              // or null
  Member* AddMember(int userID, std::string name);   // null when he is there already
  std::unique_ptr<Member> RemoveMember(int userID);  // null when he is not there

  std::string ToString() const;

 private:
  std::vector<std::unique_ptr<Member>> _members;
};
