#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "game/net/protocol/ClanRecords.h"
#include "game/social/ClanServerTime.h"

class Clan;

// Counts what happened in the clan since the game started and the player has not looked at, for the badges of the menu.
class ClanNotificationsManager {
 public:
  ENGINE_NESTED_ENUM(EventType, int32_t, None, NewClanChatEvents, ClanChatEventsHaveBeenSeen, NewClanEntranceRequests,
                     ClanEntranceRequestsHaveBeenSeen, LocalUserEntranceRequestAccepted,
                     LocalUserHasBeenExcludedFromClan, LocalUserHasBeenJoinedOpenedClan);
  // What changed; the clan for the last three, else null.
  engine::Event<EventType, const Clan*> OnSomeChangesOccurred;

  // What has become of the player himself. It waits until it is taken, as he may be in a battle.
  struct OwnNews {
    EventType event = EventType::None;
    std::string clan;
  };
  OwnNews TakeOwnNews() { return std::exchange(_ownNews, {}); }

  ClanNotificationsManager();

  int NewClanChatEventsCount() const { return _newClanChatEventsCount; }
  int NewClanEntranceRequestsCount() const { return _newClanEntranceRequestsCount; }

  // Counts an entry of the clan's chat, unless the player wrote or did it himself.
  void ProcessChatEvent(const clan::EventBase& data);
  void ProcessMemberRemoved(const clan::EvRemove& data, const Clan& clan);
  void ProcessInvitationAdded(const clan::EvAddInvite& data);
  void OnLocalUserJoinRequestAccepted(const Clan& clan);
  void OnLocalUserJoinedOpenClan(const Clan& clan);
  // The player has looked at them.
  void OnClanChatEventsHaveBeenSeen();
  void OnClanEntranceRequestsHaveBeenSeen();
  void Clean();

 private:
  void TellLocalUser(EventType event, const Clan& clan);

  ClanServerTime _startTime;  // what happened before does not count
  int _newClanChatEventsCount = 0;
  int _newClanEntranceRequestsCount = 0;
  OwnNews _ownNews;
};
