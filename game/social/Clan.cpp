/*
 * Builds clan records from two sources, the JSON of a loaded clan and single events of the clan
 * server, and adds donations to blueprint requests. A request remembers when its count was last
 * set, because a loaded count may already include donations whose events arrive later.
 */
#include "game/social/Clan.h"

#include "engine/base/Log.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

Clan::Clan(const JSON_Clan& json)
    : ClanID(json.cid),
      FounderID(json.fid),
      FounderName(json.fn),
      ClanLevel(json.l),
      LogoID(json.lid),
      ClanAccessType(static_cast<::ClanAccessType>(json.a)),
      MinUserLevelToEnterClan(json.alvl),
      MinUserTropiesToEnterClan(json.atr),
      MembersCount(json.mcnt),
      MaxMembersCount(json.macnt),
      ClanTropiesCount(json.tr),
      Name(json.n),
      Desc(json.d),
      Tag(json.t),
      TagColor(json.tc) {}

std::string Clan::ToString() const {
  return Format("[Clan] ID={0}, Name={1}, Tag={2}, TagColor={3}, FounderID={4}", ClanID, Name, Tag, TagColor,
                FounderID);
}

ClanRequest::ClanRequest(const JSON_ClanRequest& json)
    : InvitedUserID(json.uid),
      InviterID(json.iuid),
      RequestTime(json.d),
      UserName(json.n),
      UserTropies(json.tr),
      UserLevel(json.l) {}

ClanRequest::ClanRequest(const clan::EvAddInvite& data)
    : InvitedUserID(data.InvitedId),
      InviterID(data.UserID),
      RequestTime(data.Time),
      UserName(data.Name),
      UserTropies(data.Trophy),
      UserLevel(data.UserLvl) {}

// The JSON brings a count that is current at loading, so the time of the count is now and not the
// request's own time.
ClanBlueprintRequest::ClanBlueprintRequest(const JSON_BlueprintRequests& json)
    : UserID(json.uid),
      RequestID(json.i),
      BlueprintID(json.bid),
      DonatedByLocalUser(json.uc),
      CurrentCount(json.c),
      MaxCount(json.mc),
      RequestTime(json.d),
      _lastCurrentCountUpdatingTime(ClanServerTime::Now()) {}

// A new request has no donations yet, so both counts keep their default of 0.
ClanBlueprintRequest::ClanBlueprintRequest(const clan::EvBlueprintRequest& data)
    : UserID(data.UserID),
      RequestID(data.RequestId),
      BlueprintID(data.BlueprintId),
      MaxCount(data.MaxCount),
      RequestTime(data.Time),
      _lastCurrentCountUpdatingTime(ClanServerTime::Now()) {}

bool ClanBlueprintRequest::IsLocalUserRequest() const {
  return UserID == LocalUser::UserID();
}

bool ClanBlueprintRequest::ProcessDonation(const clan::EvDonateBlueprint& donation) {
  // With a last update at 100, a donation from 99 is taken as already counted, while one from 100
  // is added.
  if (donation.Time < _lastCurrentCountUpdatingTime.Seconds()) {
    Log::Error(
        "[ClanBlueprintRequest.ProcessDonation(...)] Donation has been ignored because of its time. "
        "_lastCurrentCountUpdatingTime={0}, donation={1}",
        _lastCurrentCountUpdatingTime.Seconds(), donation);
    return false;
  }
  CurrentCount += donation.Count;
  // The local user's share is counted separately, but is part of CurrentCount too.
  if (donation.UserID == LocalUser::UserID()) DonatedByLocalUser += donation.Count;
  _lastCurrentCountUpdatingTime = donation.Time;
  return true;
}
