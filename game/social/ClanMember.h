#pragma once

#include <cstdint>

#include "game/net/protocol/ClanRecords.h"
#include "game/profile/user/Player.h"
#include "game/records/JsonClan.h"
#include "game/social/ClanServerTime.h"

class ClanMember : public Player {
 public:
  explicit ClanMember(const JSON_ClanMember& json);
  explicit ClanMember(const clan::IClanMemberInfoContainer& data);

  // The member's battle room and its server's address (see ServerConfig::ServerIPToInt). 0 outside a battle.
  int RoomID() const { return _roomID; }
  int ServerIPV4() const { return _serverIPV4; }
  UserOnlineStatus OnlineStatus() const override;
  // Returns false without a change unless the event is newer than the last one.
  bool UpdateState(bool online, int roomID, int serverIPV4, int64_t eventTime);

  ::MemberAccessLevel MemberAccessLevel() const { return _accessLevel; }
  // Returns false for an event that is older than the last change.
  bool ChangeMemberAccess(const clan::EvChangeMemberLevel& data);
  // Copies what the web server loads: rank, name, level and trophies.
  void UpdateMember(const ClanMember& fresh);

 private:
  void SetAccessLevel(::MemberAccessLevel level, ClanServerTime time);

  bool _isOnline = false;
  int _roomID = 0, _serverIPV4 = 0;
  ::MemberAccessLevel _accessLevel = ::MemberAccessLevel::None;
  ClanServerTime _lastOnlineStatusTime, _lastAccessLevelTime;
};
