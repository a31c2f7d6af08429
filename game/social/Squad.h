#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Object.h"
#include "game/core/types/GameModeType.h"

// A small lobby of players who go into one battle together.
class Squad : public engine::Object {
 public:
  // Open: the members enter a rating battle. Private: the owner puts them into teams for a battle of their own.
  ENGINE_NESTED_ENUM(LobbyType, int32_t, NotInited = -1, Open, Private);

  struct Member : engine::Object {
    int UserID = 0;
    std::string Name;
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
  const std::vector<std::unique_ptr<Member>>& Members() const { return _members; }  // in the order in which they came

  // The short mode where the catalogue has a map for it.
  static GameModeType GetDefaultMapMode();

  Member* FindMember(int userID) const;              // or null
  Member* AddMember(int userID, std::string name);   // null when he is there already
  std::unique_ptr<Member> RemoveMember(int userID);  // null when he is not there

 private:
  std::vector<std::unique_ptr<Member>> _members;
};
