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

// A clan with all that its members see. The local user's own clan lives as long as he is in it.
//
// Two sources keep it current: events of the clan server, one by one, and whole loads from the web server. An event
// that is older than what it would change is not applied; one of the same second is. What an event method answers is
// for the windows; null or false means that the clan did not change.
class ClanExtended : public Clan, public IItemWithDuration {
 public:
  explicit ClanExtended(const JSON_Clan& json) : Clan(json) {}
  explicit ClanExtended(const JSON_ClanExtended& json);

  std::map<int, std::shared_ptr<ClanMember>> Members;                       // by user id
  std::vector<std::shared_ptr<ClanRequest>> Requests;                       // in arrival order
  std::map<int, std::shared_ptr<ClanBlueprintRequest>> BlueprintsRequests;  // by the asking member
  static constexpr size_t kKeptLines = 100;                                 // of each member
  std::map<int, std::vector<ClanChatMessage>> ChatMessages;                 // by sender
  std::vector<ClanInvitationAcceptedEvent> InvitationAcceptedEvents;
  std::vector<ClanMemberLeftEvent> MemberLeftEvents;
  std::vector<ClanMemberRemovedEvent> MemberRemovedEvents;

  ClanMember* GetMember(int memberID) const;  // or null
  // Until the local user may ask for blueprints again.
  bool CanMakeBlueprintsRequest() const {
    return !_blueprintRequestCooldown || _blueprintRequestCooldown->IsFinished();
  }
  std::optional<::Duration>& Duration() override { return _blueprintRequestCooldown; }
  int HashForDurationManager() const override { return ClanID; }
  std::string ToString() const override { return "[ClanExtended] ClanID=" + std::to_string(ClanID); }

  // Takes over a fresh load of the same clan. Chat and log stay.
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

  // These also answer the new entry of the log, which may come without a change: a load may know the news already.
  template <class Entry>
  using MemberChange = std::pair<std::shared_ptr<ClanMember>, std::optional<Entry>>;
  // The request that was accepted; its member is null when he is in the clan already.
  std::tuple<std::shared_ptr<ClanRequest>, std::shared_ptr<ClanMember>, std::optional<ClanInvitationAcceptedEvent>>
  ProcessEntraceRequestAccepted(const clan::EvAcceptInvite& data);
  MemberChange<ClanInvitationAcceptedEvent> ProcessJoiningToClan(const clan::EvJoin& data);
  MemberChange<ClanMemberLeftEvent> ProcessMemberLeaving(const clan::EvLeave& data);
  MemberChange<ClanMemberRemovedEvent> ProcessMemberRemoval(const clan::EvRemove& data);

 private:
  std::string NameOf(int userID) const;
  std::shared_ptr<ClanMember> AddMember(const clan::IClanMemberInfoContainer& data);  // null when he is one already
  std::shared_ptr<ClanMember> RemoveMember(int memberID);                             // null when he is none
  // Both say in the log why they refuse.
  template <class Record>
  bool IsRequestNews(const Record& data, const char* method) const;
  template <class Record>
  std::shared_ptr<ClanRequest> TakeRequest(int invitedID, const Record& data, const char* method);
  bool HasMissedGift(const ClanExtended& fresh) const;  // one that the local user has given or got
  void SetLoadTimes();

  std::optional<::Duration> _blueprintRequestCooldown;

  // When the web server's lists were loaded, and when single values changed last.
  ClanServerTime _blueprintsRequestsTime, _entranceRequestsTime, _membersTime;
  ClanServerTime _nameTime, _descTime, _logoTime, _upgradeTime, _accessRulesTime;
};
