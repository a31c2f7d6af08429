/*
 * Keeps a loaded clan up to date. UpdateInfo merges a freshly loaded copy, and the Process methods
 * apply single events of the clan server between loads. Since an event may be older than the
 * loaded data or arrive twice, its time is compared with that of the last load or change, and the
 * logs are searched for an equal entry. The results tell the caller what to show as changed. Known
 * requests and members are changed in place, so shared pointers held elsewhere stay current.
 */
#include "game/social/ClanExtended.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/UnixTime.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;
using namespace clan;

namespace {

// Returns false if the event is older than the value's last change. Otherwise stores its time as that of the last
// change.
bool IsNews(const clan::EventBase& event, ClanServerTime& lastChange) {
  // The same second still counts as news, because several changes can fall into it: with a last
  // change at 100, an event from 99 is dropped and one from 100 is applied.
  if (event.Time < lastChange.Seconds()) return false;
  lastChange = event.Time;
  return true;
}

// Adds the entry to the log. Returns false if the log has it already, because the server may repeat an event.
template <class Entry>
bool AddOnce(std::vector<Entry>& log, const Entry& entry) {
  // The entry types leave names out of their comparison, so a repeat under a changed name is found
  // too.
  if (std::ranges::count(log, entry) > 0) return false;
  log.push_back(entry);
  return true;
}

ClanInvitationAcceptedEvent EntryOf(const IClanMemberInfoContainer& data) {
  return {data.MemberID, data.Name, data.Trophies, data.Time};
}

// `count` is signed: giving 3 copies to another member arrives as -3, receiving 3 copies as 3.
// Zero, or a blueprint missing from the catalogue, changes nothing.
void MoveCopies(int blueprintID, int count) {
  auto& catalogue = ShopManager::Instance().Blueprint;
  const auto blueprint = catalogue.find(blueprintID);
  if (count != 0 && blueprint != catalogue.end()) {
    blueprint->second.SetCurrentCount(blueprint->second.CurrentCount() + count);
  }
}

auto FindRequest(const auto& requests, int invitedID) {
  return std::ranges::find(requests, invitedID, [](const auto& request) { return request->InvitedUserID; });
}

}  // namespace

ClanExtended::ClanExtended(const JSON_ClanExtended& json) : Clan(json.i) {
  for (const JSON_ClanMember& member : json.m) Members[member.uid] = std::make_shared<ClanMember>(member);
  for (const JSON_ClanRequest& request : json.inv) Requests.push_back(std::make_shared<ClanRequest>(request));
  for (const JSON_BlueprintRequests& request : json.br) {
    BlueprintsRequests[request.uid] = std::make_shared<ClanBlueprintRequest>(request);
  }
  // One second is added to the wait: if `t` is 1000 and the time is 940, the cooldown starts with
  // 61 seconds.
  if (json.ui) _blueprintRequestCooldown.emplace(json.ui->t - UnixTime::CurrentPHPTime() + 1);
  SetLoadTimes();
}

// The loaded data is taken to include whatever happened before now, so older events must not be
// applied to it again.
void ClanExtended::SetLoadTimes() {
  _blueprintsRequestsTime = _entranceRequestsTime = _membersTime = _nameTime = _descTime = _accessRulesTime =
      ClanServerTime::Now();
}

// Merges a newly loaded copy of this clan. The donations are compared first, because the merge
// overwrites the old counts that the comparison needs. Entries missing from the copy are removed,
// known ones are updated in place, and new ones are shared with the copy. The chat and the log
// entries are not touched.
void ClanExtended::UpdateInfo(const ClanExtended& fresh) {
  // A clan without members has only the name and logo from the profile, so there are no requests to compare.
  if (!Members.empty() && HasUnappliedDonation(fresh)) GMNetworkManager::Instance().ReloadProfile();
  // Assigns the base class alone; assigning the whole object would replace the member objects and
  // the chat.
  Clan::operator=(fresh);

  std::erase_if(Members, [&](const auto& member) { return !fresh.Members.contains(member.first); });
  for (const auto& [id, member] : fresh.Members) {
    const auto [known, isNew] = Members.emplace(id, member);
    if (!isNew) known->second->UpdateMember(*member);
  }
  std::erase_if(Requests, [&](const auto& request) {
    return FindRequest(fresh.Requests, request->InvitedUserID) == fresh.Requests.end();
  });
  for (const auto& request : fresh.Requests) {
    const auto known = FindRequest(Requests, request->InvitedUserID);
    if (known == Requests.end()) {
      Requests.push_back(request);
    } else {
      **known = *request;
    }
  }
  std::erase_if(BlueprintsRequests,
                [&](const auto& request) { return !fresh.BlueprintsRequests.contains(request.first); });
  for (const auto& [id, request] : fresh.BlueprintsRequests) {
    const auto [known, isNew] = BlueprintsRequests.emplace(id, request);
    if (!isNew) *known->second = *request;
  }
  SetLoadTimes();

  _blueprintRequestCooldown.reset();
  // If the copy still forbids a request, its cooldown is dereferenced, so it must have one in that
  // case.
  if (!fresh.CanMakeBlueprintsRequest()) {
    _blueprintRequestCooldown.emplace(fresh._blueprintRequestCooldown->TotalSecLeft() + 1);
  }
}

// --- members

ClanMember* ClanExtended::GetMember(int memberID) const {
  const auto found = Members.find(memberID);
  return found == Members.end() ? nullptr : found->second.get();
}

std::string ClanExtended::NameOf(int userID) const {
  const ClanMember* member = GetMember(userID);
  return member ? member->Name : Format("UserID={0}", userID);
}

// Adjusts the totals along with the map. A known member returns null first, so nobody is counted
// twice.
std::shared_ptr<ClanMember> ClanExtended::AddMember(const IClanMemberInfoContainer& data) {
  if (GetMember(data.MemberID)) return nullptr;
  ClanTropiesCount += data.Trophies;
  ++MembersCount;
  return Members[data.MemberID] = std::make_shared<ClanMember>(data);
}

std::shared_ptr<ClanMember> ClanExtended::RemoveMember(int memberID) {
  // extract takes the node out of the map, so the member survives its removal and can be returned.
  // An unknown id gives an empty node.
  const auto found = Members.extract(memberID);
  if (!found) return nullptr;
  BlueprintsRequests.erase(memberID);
  ClanTropiesCount -= found.mapped()->Trophies;
  --MembersCount;
  return found.mapped();
}

ClanMember* ClanExtended::ProcessMemberAccessLevelChanging(const EvChangeMemberLevel& data) {
  ClanMember* const member = GetMember(data.MemberId);
  return member && member->ChangeMemberAccess(data) ? member : nullptr;
}

ClanExtended::MemberChange<ClanInvitationAcceptedEvent> ClanExtended::ProcessJoiningToClan(const EvJoin& data) {
  const auto entry = EntryOf(data);
  // Drop the request that the user may have sent before the clan became open.
  std::erase_if(Requests, [&](const auto& request) { return request->InvitedUserID == data.MemberID; });
  if (GetMember(data.MemberID) || !AddOnce(InvitationAcceptedEvents, entry)) return {};
  // A join older than the member list still gets its log entry, but the list already reflects it,
  // so the member is not added. Without a name, no member is added either.
  const bool isApplied = data.Time >= _membersTime.Seconds() && !data.Name.empty();
  return {isApplied ? AddMember(data) : nullptr, entry};
}

ClanExtended::MemberChange<ClanMemberLeftEvent> ClanExtended::ProcessMemberLeaving(const EvLeave& data) {
  const ClanMemberLeftEvent entry{data.UserID, data.Name, data.Time};
  if (!AddOnce(MemberLeftEvents, entry)) return {};
  // If a member left at 90, joined again and the clan was loaded at 100, the late event is logged
  // but does not remove the member.
  return {data.Time >= _membersTime.Seconds() ? RemoveMember(data.UserID) : nullptr, entry};
}

ClanExtended::MemberChange<ClanMemberRemovedEvent> ClanExtended::ProcessMemberRemoval(const EvRemove& data) {
  const ClanMemberRemovedEvent entry{data.MemberID, data.Name, data.UserID, NameOf(data.UserID), data.Time};
  if (!AddOnce(MemberRemovedEvents, entry)) return {};
  return {data.Time >= _membersTime.Seconds() ? RemoveMember(data.MemberID) : nullptr, entry};
}

// --- entrance requests

std::shared_ptr<ClanRequest> ClanExtended::ProcessEntranceRequest(const EvAddInvite& data) {
  if (!IsRequestNews(data, "ProcessEntranceRequest")) return nullptr;
  const auto known = FindRequest(Requests, data.InvitedId);
  if (known == Requests.end()) return Requests.emplace_back(std::make_shared<ClanRequest>(data));
  **known = ClanRequest(data);
  return *known;
}

// Returns the finished request, the new member and the log entry. A repeat returns none of them.
// An event from before the load returns just the entry, and so does one whose request is not
// found, because the member is added only together with a request.
std::tuple<std::shared_ptr<ClanRequest>, std::shared_ptr<ClanMember>, std::optional<ClanInvitationAcceptedEvent>>
ClanExtended::ProcessEntraceRequestAccepted(const EvAcceptInvite& data) {
  const auto entry = EntryOf(data);
  if (!AddOnce(InvitationAcceptedEvents, entry)) return {};
  if (!IsRequestNews(data, "ProcessEntraceRequestAccepted")) return {nullptr, nullptr, entry};
  const auto request = TakeRequest(data.MemberID, data, "ProcessEntraceRequestAccepted");
  return {request, request ? AddMember(data) : nullptr, entry};
}

std::shared_ptr<ClanRequest> ClanExtended::ProcessEntranceRequestRejected(const EvDeclineInvite& data) {
  if (!IsRequestNews(data, "ProcessEntranceRequestRejected")) return nullptr;
  return TakeRequest(data.InvitedId, data, "ProcessEntranceRequestRejected");
}

template <class Record>
bool ClanExtended::IsRequestNews(const Record& data, const char* method) const {
  if (data.Time >= _entranceRequestsTime.Seconds()) return true;
  Log::Error(
      "[ClanExtended.{0}] The event has been ignored because of time. data={1}, "
      "LastEntranceRequestsUpdatingByPHPTime={2}",
      method, data, _entranceRequestsTime.Seconds());
  return false;
}

template <class Record>
std::shared_ptr<ClanRequest> ClanExtended::TakeRequest(int invitedID, const Record& data, const char* method) {
  const auto found = FindRequest(Requests, invitedID);
  if (found == Requests.end()) {
    Log::Error("[ClanExtended.{0}] Cant find request. data={1}", method, data);
    return nullptr;
  }
  // Copies the pointer before erasing, or the request might be destroyed before it is returned.
  const auto request = *found;
  Requests.erase(found);
  return request;
}

// --- blueprints

std::shared_ptr<ClanBlueprintRequest> ClanExtended::AddBlueprintRequest(const EvBlueprintRequest& data) {
  if (data.Time < _blueprintsRequestsTime.Seconds()) return nullptr;
  auto& request = BlueprintsRequests[data.UserID];
  if (request) {
    *request = ClanBlueprintRequest(data);
  } else {
    request = std::make_shared<ClanBlueprintRequest>(data);
  }
  if (request->IsLocalUserRequest()) {
    // The wait starts when the server reports the user's own request, and lasts one second longer
    // than the configured minimum.
    _blueprintRequestCooldown.emplace(Configuration::MinSecBetweenBlueprintsRequestsInClan + 1);
    DurationManager::Instance().Add(this);
  }
  return request;
}

// Tells whether the copy shows donations that this clan has not counted. For the user's own
// request the received copies are compared, for others the copies that the user gave: 2 known and
// 5 loaded is news. A different RequestID is compared with 0, because it is a new request of the
// same member.
bool ClanExtended::HasUnappliedDonation(const ClanExtended& fresh) const {
  const auto isNews = [this](const auto& entry) {
    const ClanBlueprintRequest& now = *entry.second;
    const auto known = BlueprintsRequests.find(entry.first);
    const bool isKnown = known != BlueprintsRequests.end() && known->second->RequestID == now.RequestID;
    return now.IsLocalUserRequest() ? now.CurrentCount != (isKnown ? known->second->CurrentCount : 0)
                                    : now.DonatedByLocalUser != (isKnown ? known->second->DonatedByLocalUser : 0);
  };
  // A request that has disappeared is complete. The last copies may be a donation of the local user.
  const auto isGone = [&](const auto& entry) {
    const auto now = fresh.BlueprintsRequests.find(entry.first);
    return now == fresh.BlueprintsRequests.end() || now->second->RequestID != entry.second->RequestID;
  };
  return std::ranges::any_of(fresh.BlueprintsRequests, isNews) || std::ranges::any_of(BlueprintsRequests, isGone);
}

std::shared_ptr<ClanBlueprintRequest> ClanExtended::ProcessBlueprintDonation(const EvDonateBlueprint& data) {
  // The map is sorted by user, but the event names the request, hence the search through the
  // values.
  const auto found =
      std::ranges::find(BlueprintsRequests, data.RequestId, [](const auto& entry) { return entry.second->RequestID; });
  const bool isKnown = found != BlueprintsRequests.end();
  // The local user's copies are updated below. Reload the profile as well, because a profile that was loaded just
  // before this event may already include the donation, which would then count twice.
  if (data.UserID == LocalUser::UserID() || !isKnown || found->second->IsLocalUserRequest())
    GMNetworkManager::Instance().ReloadProfile();
  if (data.Time < _blueprintsRequestsTime.Seconds()) return nullptr;
  if (!isKnown) {
    Log::Info("[ClanExtended.ProcessBlueprintDonation(...)] Cant find request! donation={0}", data);
    return nullptr;
  }
  // Holds its own pointer, because a completed request is erased below and still used after that.
  const auto request = found->second;
  if (!request->ProcessDonation(data)) return nullptr;
  if (request->IsRequestDone()) BlueprintsRequests.erase(found);

  // Move the copies from the donor to the requesting member, if either is the local user.
  MoveCopies(request->BlueprintID,
             (request->IsLocalUserRequest() ? data.Count : 0) - (data.UserID == LocalUser::UserID() ? data.Count : 0));
  return request;
}

// --- chat and the clan's data

std::optional<ClanChatMessage> ClanExtended::ProcessChatMessage(const EvChatMessage& data) {
  // Shared by all clans and never reset, so a later arrival has the higher number. Repeats use up
  // numbers too, but just the order matters.
  static int arrivals = 0;
  // For a sender who has left the clan since, use the name in the event.
  const std::string name = GetMember(data.UserID) || data.Name.empty() ? NameOf(data.UserID) : data.Name;
  const ClanChatMessage message{data.UserID, name, data.Message, data.Time, ++arrivals};
  std::vector<ClanChatMessage>& lines = ChatMessages[data.UserID];
  if (!AddOnce(lines, message)) return std::nullopt;
  // The limit applies to each sender separately, since the lines are stored by sender.
  if (lines.size() > kMaxStoredLines) lines.erase(lines.begin());
  return message;
}

// Name and tag come in one event and share one time. The description has a time of its own, so a
// new name does not block an older change of the description.
bool ClanExtended::ProcessNameAndTagChanging(const EvChangeNameTag& data) {
  if (!IsNews(data, _nameTime)) return false;
  Name = data.Name;
  Tag = data.Tag;
  return true;
}

bool ClanExtended::ProcessDescriptionChanging(const EvChangeDescription& data) {
  if (!IsNews(data, _descTime)) return false;
  Desc = data.Description;
  return true;
}

bool ClanExtended::ProcessLogoChanging(const EvChangeLogo& data) {
  if (!IsNews(data, _logoTime)) return false;
  LogoID = data.Logo;
  return true;
}

// An event carries all three rules, so old and new values never mix.
bool ClanExtended::ProcessClanAccessRulesChanging(const EvChangeAccess& data) {
  if (!IsNews(data, _accessRulesTime)) return false;
  ClanAccessType = data.AccessType;
  MinUserLevelToEnterClan = data.AccessLevel;
  MinUserTropiesToEnterClan = data.AccessTrophy;
  return true;
}

bool ClanExtended::ProcessClanUpgrading(const EvUpgradeClan& data) {
  if (!IsNews(data, _upgradeTime)) return false;
  ClanLevel = data.ClanLevel;
  MaxMembersCount = data.MemberMaxCount;
  return true;
}
