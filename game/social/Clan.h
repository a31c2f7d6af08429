#pragma once

#include <cstdint>
#include <string>

#include "game/net/protocol/ClanRecords.h"
#include "game/records/JsonClan.h"
#include "game/social/ClanServerTime.h"

// The summary of a clan, for lists of clans.
class Clan : public engine::Object {
 public:
  explicit Clan(const JSON_Clan& json);

  int ClanID = 0;
  int FounderID = 0;
  std::string FounderName;
  int ClanLevel = 0;
  int LogoID = 0;
  // How players join, and the level and trophies that they need.
  ::ClanAccessType ClanAccessType = ::ClanAccessType::Disable;
  int MinUserLevelToEnterClan = 0, MinUserTropiesToEnterClan = 0;
  int MembersCount = 0, MaxMembersCount = 0;
  bool IsFull() const { return MembersCount >= MaxMembersCount; }
  int ClanTropiesCount = 0;  // the sum over all members
  std::string Name, Desc, Tag, TagColor;

  std::string ToString() const;
};

// The following is visible to members only. All times are Unix seconds on the clan server's clock.

// A user's request to join the clan.
struct ClanRequest {
  explicit ClanRequest(const JSON_ClanRequest& json);
  explicit ClanRequest(const clan::EvAddInvite& data);

  int InvitedUserID = 0;
  int InviterID = 0;
  int64_t RequestTime = 0;
  std::string UserName;
  int UserTropies = 0, UserLevel = 0;
};

struct ClanChatMessage {
  int SenderID = 0;
  std::string SenderName;
  std::string MessageText;
  int64_t MessageTime = 0;
  int Arrival = 0;  // orders messages of the same second
  // Detects messages that the server repeats. Ignores the name, because the sender may have changed it.
  bool operator==(const ClanChatMessage& other) const {
    return SenderID == other.SenderID && MessageTime == other.MessageTime && MessageText == other.MessageText;
  }
};

// A member's request for copies of a blueprint.
class ClanBlueprintRequest {
 public:
  explicit ClanBlueprintRequest(const JSON_BlueprintRequests& json);
  explicit ClanBlueprintRequest(const clan::EvBlueprintRequest& data);

  int UserID = 0;
  int RequestID = 0;
  int BlueprintID = 0;
  int DonatedByLocalUser = 0;
  int CurrentCount = 0, MaxCount = 0;  // copies of the blueprint: received, and requested
  int64_t RequestTime = 0;

  bool IsLocalUserRequest() const;
  bool IsRequestDone() const { return CurrentCount == MaxCount; }
  // Adds the donated copies. Returns false if `CurrentCount` includes them already.
  bool ProcessDonation(const clan::EvDonateBlueprint& donation);

 private:
  ClanServerTime _lastCurrentCountUpdatingTime;
};

// --- Entries of the clan's log, which the chat shows between the messages.

struct ClanInvitationAcceptedEvent {
  int InvitedUserID = 0;
  std::string InvitedUserName;
  int InvitedUserTropies = 0;
  int64_t Time = 0;
  bool operator==(const ClanInvitationAcceptedEvent& other) const {
    return InvitedUserID == other.InvitedUserID && InvitedUserTropies == other.InvitedUserTropies && Time == other.Time;
  }
};

struct ClanMemberLeftEvent {
  int LeftUserID = 0;
  std::string LeftMemberName;
  int64_t Time = 0;
  bool operator==(const ClanMemberLeftEvent& other) const {
    return LeftUserID == other.LeftUserID && Time == other.Time;
  }
};

struct ClanMemberRemovedEvent {
  int RemovedMemberID = 0;
  std::string RemovedMemberName;
  int RemoverID = 0;
  std::string RemoverName;
  int64_t Time = 0;
  bool operator==(const ClanMemberRemovedEvent& other) const {
    return RemovedMemberID == other.RemovedMemberID && RemoverID == other.RemoverID && Time == other.Time;
  }
};
