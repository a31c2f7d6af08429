#pragma once

#include <map>
#include <memory>
#include <optional>
#include <tuple>
#include <utility>
#include <vector>

#include "game/profile/items/Duration.h"
#include "game/social/Clan.h"
#include "game/social/ClanMember.h"
#include "game/social/ClanServerTime.h"

// A clan with everything that its members see. The local user's clan exists as long as the user is a member.
//
// Two sources update it: single events of the clan server, and complete loads from the web server. An event is ignored
// if it is older than the value that it would change; an event of the same second is applied. The event methods return
// what the windows need; null or false means that the clan did not change.
class ClanExtended : public Clan, public IItemWithDuration {
 public:
  explicit ClanExtended(const JSON_Clan& json) : Clan(json) {}
  explicit ClanExtended(const JSON_ClanExtended& json);

  std::map<int, std::shared_ptr<ClanMember>> Members;                       // by user id
  std::vector<std::shared_ptr<ClanRequest>> Requests;                       // in arrival order
  std::map<int, std::shared_ptr<ClanBlueprintRequest>> BlueprintsRequests;  // by the requesting member's id
  static constexpr size_t kMaxStoredLines = 100;             // maximum number of chat lines for each member
  std::map<int, std::vector<ClanChatMessage>> ChatMessages;  // by the sender's id
  std::vector<ClanInvitationAcceptedEvent> InvitationAcceptedEvents;
  std::vector<ClanMemberLeftEvent> MemberLeftEvents;
  std::vector<ClanMemberRemovedEvent> MemberRemovedEvents;

  ClanMember* GetMember(int memberID) const;  // null if the user is not a member
  // Whether the local user's cooldown for blueprint requests is over.
  bool CanMakeBlueprintsRequest() const {
    return !_blueprintRequestCooldown || _blueprintRequestCooldown->IsFinished();
  }
  std::optional<::Duration>& Duration() override { return _blueprintRequestCooldown; }
  int HashForDurationManager() const override { return ClanID; }
  std::string ToString() const override { return "[ClanExtended] ClanID=" + std::to_string(ClanID); }

  // Replaces the clan's data by newly loaded data. Keeps the chat and the log.
  void UpdateInfo(const ClanExtended& fresh);

  std::optional<ClanChatMessage> ProcessChatMessage(const clan::EvChatMessage& data);
  std::shared_ptr<ClanBlueprintRequest> AddBlueprintRequest(const clan::EvBlueprintRequest& data);
  std::shared_ptr<ClanBlueprintRequest> ProcessBlueprintDonation(const clan::EvDonateBlueprint& data);
  std::shared_ptr<ClanRequest> ProcessEntranceRequest(const clan::EvAddInvite& data);
  std::shared_ptr<ClanRequest> ProcessEntranceRequestRejected(const clan::EvDeclineInvite& data);
  bool ProcessNameAndTagChanging(const clan::EvChangeNameTag& data);
  bool ProcessDescriptionChanging(const clan::EvChangeDescription& data);
  bool ProcessLogoChanging(const clan::EvChangeLogo& data);
  bool ProcessClanAccessRulesChanging(const clan::EvChangeAccess& data);
  bool ProcessClanUpgrading(const clan::EvUpgradeClan& data);
  ClanMember* ProcessMemberAccessLevelChanging(const clan::EvChangeMemberLevel& data);

  // A member who has joined or left, and the new entry of the clan's log. The member is null if a load from the web
  // server has already applied the change.
  template <class Entry>
  using MemberChange = std::pair<std::shared_ptr<ClanMember>, std::optional<Entry>>;
  // Returns the accepted request, the new member and the log entry. The member is null if the user is in the clan
  // already.
  std::tuple<std::shared_ptr<ClanRequest>, std::shared_ptr<ClanMember>, std::optional<ClanInvitationAcceptedEvent>>
  ProcessEntraceRequestAccepted(const clan::EvAcceptInvite& data);
  MemberChange<ClanInvitationAcceptedEvent> ProcessJoiningToClan(const clan::EvJoin& data);
  MemberChange<ClanMemberLeftEvent> ProcessMemberLeaving(const clan::EvLeave& data);
  MemberChange<ClanMemberRemovedEvent> ProcessMemberRemoval(const clan::EvRemove& data);

 private:
  std::string NameOf(int userID) const;
  // Returns null if the user is already a member.
  std::shared_ptr<ClanMember> AddMember(const clan::IClanMemberInfoContainer& data);
  std::shared_ptr<ClanMember> RemoveMember(int memberID);  // null if the user is not a member
  // IsRequestNews and TakeRequest log the reason if they return false or null.
  template <class Record>
  bool IsRequestNews(const Record& data, const char* method) const;
  template <class Record>
  std::shared_ptr<ClanRequest> TakeRequest(int invitedID, const Record& data, const char* method);
  // Whether `fresh` may include a donation from or to the local user that this clan does not include yet.
  bool HasUnappliedDonation(const ClanExtended& fresh) const;
  void SetLoadTimes();

  std::optional<::Duration> _blueprintRequestCooldown;

  // When each list was last loaded, and when each single value last changed.
  ClanServerTime _blueprintsRequestsTime, _entranceRequestsTime, _membersTime;
  ClanServerTime _nameTime, _descTime, _logoTime, _upgradeTime, _accessRulesTime;
};
