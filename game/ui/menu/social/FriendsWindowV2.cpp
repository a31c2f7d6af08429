/*
 * Runs the friends window: it picks the tab to open, passes the chosen friend between the list and
 * the chat, and refreshes all parts together. Social events, tab changes and clicks on friends all
 * end in Fill, which reads the managers afresh and so needs no details of what changed. OnEnable
 * subscribes to the news and OnDisable ends that subscription, so a hidden window isn't refreshed
 * by it.
 */
#include "game/ui/menu/social/FriendsWindowV2.h"

#include "game/social/FriendsManager.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/RecentlyUnlockedFunctionalityManager.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/social/FriendsListPanelV2.h"
#include "game/ui/menu/social/FriendsTabs.h"
#include "game/ui/menu/social/SocialNews.h"
#include "game/ui/menu/social/SquadWindowV2.h"
#include "game/uikit/views/SmallNotificationViewV2.h"

using namespace engine;

ENGINE_DESCRIBE(FriendsWindowV2) {
  using Self = FriendsWindowV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_messageNotificationView, &Self::_requestsNotificationView, &Self::_friendsListPanel, &Self::_tabs,
            &Self::_chatTab, &Self::_requestsTab, &Self::_searchTab, &Self::_activeState, &Self::_inactiveState,
            &Self::_createSquadBtn>();
  is.Methods<&Self::OnCreateSquadBtnClicked>();
}

void FriendsWindowV2::OpenChat(int userID) {
  // The id is captured by value, because the callback may run after OpenChat has returned.
  WindowsManagerV2::Instance()->Show(WindowType::Friends, {kNoOwner, [userID](WindowBaseV2& window) {
                                                             dynamic_cast<FriendsWindowV2&>(window).ShowChat(userID);
                                                           }});
}

void FriendsWindowV2::OnCreateSquadBtnClicked() {
  SquadWindowV2::Open();
}

void FriendsWindowV2::OnEnable() {
  _createSquadBtn->SetActive(SquadWindowV2::CanOpen());
  _friendsListPanel->OnFriendClicked = {this, &FriendsWindowV2::ShowChat};
  _friendsListPanel->OnMessageWanted = {this, &FriendsWindowV2::WriteTo};
  const FriendsManager& friends = FriendsManager::Instance();
  // The flag is cleared even when unread messages decide the tab, so later openings without new
  // messages keep the tab last used.
  const bool isFirstShowing = std::exchange(_isFirstShowing, false);
  if (friends.NotificationsManager.GetUserWithNewMessages()) {
    _tabs->ShowTab(Chat);
  } else if (isFirstShowing) {
    // On the first showing, waiting requests come first; without them, a player with no friends
    // gets Search and others get Chat.
    _tabs->ShowTab(!friends.InboxRequests().empty() ? Requests : friends.Friends().empty() ? Search : Chat);
  }
  // OnEnable runs at each opening, but OnDisable doesn't end this subscription. Without the
  // removal, receivers would pile up and one tab change would fill the window several times.
  _tabs->OnChanged.RemoveReceiver(*this);
  _tabs->OnChanged.Add(this, [this](int) { Fill(); });
  FollowFriends(_news, [this] { Fill(); });
  // No event reports a friend's new name or level, so request the list again.
  SocialNetworkManager& server = ConnectionManager::SocialNetworkManager();
  if (server.Connected()) server.SendOpInitFriendlyList();
  Fill();
  RecentlyUnlockedFunctionalityManager::OnInspected(RecentlyUnlockedFunctionalityManager::Feature::Friends);
}

void FriendsWindowV2::ShowChat(int userID) {
  // The friend must be set before the tab changes, because that can call Fill, which would choose
  // an unread sender if no friend were active. The Fill below covers a new friend chosen while
  // Chat is already open.
  _chatTab->SetFriend(userID);
  _tabs->ShowTab(Chat);
  Fill();
}

void FriendsWindowV2::WriteTo(int userID) {
  ShowChat(userID);
  _chatTab->Write();
}

void FriendsWindowV2::Fill() {
  FriendsManager& friends = FriendsManager::Instance();
  const bool isConnected = ConnectionManager::SocialNetworkManager().Connected();
  _activeState->SetActive(isConnected);
  _inactiveState->SetActive(!isConnected);

  if (_tabs->Index() == Chat && !_chatTab->ActiveFriend())
    _chatTab->SetFriend(friends.NotificationsManager.GetUserWithNewMessages());
  // Mark the open conversation as read. This raises an event, which fills the window again.
  const int reading = _tabs->Index() == Chat ? _chatTab->ActiveFriend() : 0;
  // The early return relies on the event to do the filling. The unread count must be 0 by then, or
  // Fill would enter this branch again without end.
  if (reading && friends.NotificationsManager.GetNewMessagesCount(reading) > 0) {
    return friends.NotificationsManager.OnChatWithUserHasBeenSeen(reading);
  }
  _chatTab->Fill();
  _requestsTab->Fill();
  _searchTab->Fill();
  // The chat tab is filled before the list, since it resets the active friend to 0 if that friend
  // is gone, and the list must not select a removed friend.
  _friendsListPanel->Fill(_chatTab->ActiveFriend());
  _messageNotificationView->SetCount(friends.NotificationsManager.GetNewMessagesCount());
  _requestsNotificationView->SetCount(static_cast<int>(friends.InboxRequests().size()));
}
