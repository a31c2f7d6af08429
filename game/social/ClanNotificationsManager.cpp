/*
 * Turns clan events into two counts of unseen entries and one stored piece of news about the
 * player's own membership. Each count, and the news, is stored before OnSomeChangesOccurred is
 * raised, so that a handler reads the new value. Times are compared strictly: an event of the
 * starting second itself is not counted.
 */
#include "game/social/ClanNotificationsManager.h"

#include "engine/base/Format.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/ClanExtended.h"
#include "game/social/LocalUserClan.h"

using engine::Format;

ClanNotificationsManager::ClanNotificationsManager() : _startTime(ClanServerTime::Now()) {}

void ClanNotificationsManager::ProcessChatEvent(const clan::EventBase& data) {
  if (data.Time <= _startTime.Seconds() || data.UserID == LocalUser::UserID()) return;
  ++_newClanChatEventsCount;
  OnSomeChangesOccurred(EventType::NewClanChatEvents, nullptr);
}

void ClanNotificationsManager::ProcessMemberRemoved(const clan::EvRemove& data, const Clan& clan) {
  // A removal counts as a chat entry too. The time is tested again below because ProcessChatEvent
  // returns nothing, and because it looks at who caused the event, not at who was removed.
  ProcessChatEvent(data);
  if (data.Time > _startTime.Seconds() && data.MemberID == LocalUser::UserID()) {
    OnLocalUserExcluded(clan);
  }
}

void ClanNotificationsManager::ProcessInvitationAdded(const clan::EvAddInvite& data) {
  const ClanExtended* clan = LocalUserClan::Clan();
  const ClanMember* localUser = clan ? clan->GetMember(LocalUser::UserID()) : nullptr;
  const bool canHandleRequests = localUser && localUser->MemberAccessLevel() >= MemberAccessLevel::Moder;
  if (data.Time <= _startTime.Seconds() || !canHandleRequests) return;
  ++_newClanEntranceRequestsCount;
  OnSomeChangesOccurred(EventType::NewClanEntranceRequests, nullptr);
}

void ClanNotificationsManager::OnLocalUserJoinRequestAccepted(const Clan& clan) {
  NotifyLocalUser(EventType::LocalUserEntranceRequestAccepted, clan);
}

void ClanNotificationsManager::OnLocalUserJoinedOpenClan(const Clan& clan) {
  NotifyLocalUser(EventType::LocalUserHasBeenJoinedOpenedClan, clan);
}

void ClanNotificationsManager::OnLocalUserExcluded(const Clan& clan) {
  NotifyLocalUser(EventType::LocalUserHasBeenExcludedFromClan, clan);
}

void ClanNotificationsManager::OnClanChatEventsHaveBeenSeen() {
  _newClanChatEventsCount = 0;
  OnSomeChangesOccurred(EventType::ClanChatEventsHaveBeenSeen, nullptr);
}

void ClanNotificationsManager::OnClanEntranceRequestsHaveBeenSeen() {
  _newClanEntranceRequestsCount = 0;
  OnSomeChangesOccurred(EventType::ClanEntranceRequestsHaveBeenSeen, nullptr);
}

void ClanNotificationsManager::NotifyLocalUser(EventType event, const Clan& clan) {
  // News that has not been taken yet is replaced. Tag "ABC" and name "Wolves" give "[ABC] Wolves".
  _membershipNews = {event, Format("[{0}] {1}", clan.Tag, clan.Name)};
  OnSomeChangesOccurred(event, &clan);
}

void ClanNotificationsManager::Clean() {
  _newClanChatEventsCount = 0;
  // The types for new events are raised here with a count of 0, so a handler has to read the count
  // and not assume that something is new.
  OnSomeChangesOccurred(EventType::NewClanChatEvents, nullptr);
  _newClanEntranceRequestsCount = 0;
  OnSomeChangesOccurred(EventType::NewClanEntranceRequests, nullptr);
}
