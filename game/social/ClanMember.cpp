/*
 * Builds a clan member from a web record or a clan server record and applies later changes to it.
 * Rank and online status carry separate times, so news about one does not make an event about the
 * other look old.
 */
#include "game/social/ClanMember.h"

#include "engine/base/Log.h"

using namespace engine;

ClanMember::ClanMember(const JSON_ClanMember& json) {
  UserID = json.uid;
  Name = json.n;
  Level = json.ul;
  Trophies = json.utr;
  SetAccessLevel(static_cast<::MemberAccessLevel>(json.mlvl), ClanServerTime::Now());
}

ClanMember::ClanMember(const clan::IClanMemberInfoContainer& data) {
  UserID = data.MemberID;
  Name = data.Name;
  Level = data.UserLevel;
  Trophies = data.Trophies;
  SetAccessLevel(data.MemberLevel, ClanServerTime::Now());
}

UserOnlineStatus ClanMember::OnlineStatus() const {
  if (!_isOnline) return UserOnlineStatus::Offline;
  return _roomID != 0 && _serverIPV4 != 0 ? UserOnlineStatus::InBattle : UserOnlineStatus::Online;
}

bool ClanMember::UpdateState(bool online, int roomID, int serverIPV4, int64_t eventTime) {
  // The stored time starts at 0, so the first event with a positive time is applied.
  if (eventTime <= _lastOnlineStatusTime.Seconds()) return false;
  _lastOnlineStatusTime = eventTime;
  _isOnline = online;
  _roomID = roomID;
  _serverIPV4 = serverIPV4;
  return true;
}

void ClanMember::SetAccessLevel(::MemberAccessLevel level, ClanServerTime time) {
  _accessLevel = level;
  _lastAccessLevelTime = time;
}

bool ClanMember::ChangeMemberAccess(const clan::EvChangeMemberLevel& data) {
  if (data.Time < _lastAccessLevelTime.Seconds()) {
    Log::Error(
        "[ClanMember.ChangeMemberAccess(...)] Changing member access has been ignored because of time. Last updating "
        "time={0}, data={1}",
        _lastAccessLevelTime.Seconds(), data);
    return false;
  }
  SetAccessLevel(data.MemberLevel, data.Time);
  return true;
}

void ClanMember::UpdateMember(const ClanMember& fresh) {
  // Stamped with the present time, so that an event from before the load cannot bring back an old
  // rank. The online status is not copied: a member built from a web record counts as offline.
  SetAccessLevel(fresh._accessLevel, ClanServerTime::Now());
  Name = fresh.Name;
  Level = fresh.Level;
  Trophies = fresh.Trophies;
}
