#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "game/net/protocol/ClanRecords.h"
#include "game/social/ClanServerTime.h"

class Clan;

// Counts unseen clan events since the start of the game, for the menu's badges.
class ClanNotificationsManager {
 public:
  ENGINE_NESTED_ENUM(EventType, int32_t, None, NewClanChatEvents, ClanChatEventsHaveBeenSeen, NewClanEntranceRequests,
                     ClanEntranceRequestsHaveBeenSeen, LocalUserEntranceRequestAccepted,
                     LocalUserHasBeenExcludedFromClan, LocalUserHasBeenJoinedOpenedClan);
  // The second argument is the clan for the event types that begin with "LocalUser", otherwise null.
  engine::Event<EventType, const Clan*> OnSomeChangesOccurred;

  // The latest change of the player's own membership. Kept until it is taken, because the player may be in a battle.
  struct MembershipNews {
    EventType event = EventType::None;
    std::string clan;
  };
  MembershipNews TakeMembershipNews() { return std::exchange(_membershipNews, {}); }

  ClanNotificationsManager();

  int NewClanChatEventsCount() const { return _newClanChatEventsCount; }
  int NewClanEntranceRequestsCount() const { return _newClanEntranceRequestsCount; }

  // Counts an entry of the clan's chat, unless the local user caused it.
  void ProcessChatEvent(const clan::EventBase& data);
  void ProcessMemberRemoved(const clan::EvRemove& data, const Clan& clan);
  void ProcessInvitationAdded(const clan::EvAddInvite& data);
  void OnLocalUserJoinRequestAccepted(const Clan& clan);
  void OnLocalUserJoinedOpenClan(const Clan& clan);
  void OnLocalUserExcluded(const Clan& clan);
  // Reset the counts when the player has seen the events.
  void OnClanChatEventsHaveBeenSeen();
  void OnClanEntranceRequestsHaveBeenSeen();
  void Clean();

 private:
  void NotifyLocalUser(EventType event, const Clan& clan);

  ClanServerTime _startTime;  // when this object was created; earlier events are not counted
  int _newClanChatEventsCount = 0;
  int _newClanEntranceRequestsCount = 0;
  MembershipNews _membershipNews;
};
