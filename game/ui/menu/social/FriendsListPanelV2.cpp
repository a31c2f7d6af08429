/*
 * Lists the friends in two groups, online and offline, and offers a menu of actions for one of
 * them. Fill sorts the friends into the groups and gives every row the same callbacks; a row's
 * onFirst callback opens the menu. The menu and the callbacks carry only user ids and look the
 * friend up again when needed, since the friends can change between filling and a click. A wish to
 * write a message goes from the menu through the panel to OnMessageWanted.
 */
#include "game/ui/menu/social/FriendsListPanelV2.h"

#include "engine/ui/Text.h"
#include "game/core/utils/UtilsText.h"
#include "game/social/FriendsManager.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/profile/PlayerInfoWindowV2.h"
#include "game/ui/menu/social/SquadWindowV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/PromptPopupV2.h"

using namespace engine;

ENGINE_DESCRIBE(FriendActionMenuV2) {
  is.Base<ActionMenuV2>();
}
ENGINE_DESCRIBE(FriendsListPanelV2) {
  using Self = FriendsListPanelV2;
  is.Fields<&Self::_onlineFriendsGrid, &Self::_offlineFriendsGrid, &Self::_onlineFriendsCountLabel,
            &Self::_offlineFriendsCountLabel, &Self::_onlineFriends, &Self::_offlineFriends, &Self::_actionMenu>();
}

// --- actions

void FriendActionMenuV2::Show(const Friend& other) {
  // The callbacks below outlive this call, so they capture the id and not the reference to the
  // friend.
  const int userID = other.UserID;
  const auto action = [&](auto run) { return Callback<>{this, run}; };
  // Only the squad entry can be disabled: it needs a friend who is not offline and a squad window
  // that can open. The other entries keep the default of MenuAction, which is enabled.
  ActionMenuV2::Show(other.Name,
                     {{"Chat", "Social/btnMessage", action([this, userID] { OnMsgBtnClicked(userID); })},
                      {"Squad", "Social/btnInviteToSquad", action([userID] { SquadWindowV2::OpenFor(userID); }),
                       other.OnlineStatus() != UserOnlineStatus::Offline && SquadWindowV2::CanOpen()},
                      {"Player", "Social/btnProfile", action([userID] { PlayerInfoWindowV2::Open(userID); })},
                      {"Close", "Social/btnRemoveFriend", action([userID] { AskToRemove(userID); })}});
}

void FriendActionMenuV2::AskToRemove(int userID) {
  // The friend may be gone by the time of the choice; then no question is asked.
  const Friend* const other = FriendsManager::Instance().FindFriend(userID);
  PromptPopupV2* const question = other ? PopupManagerV2::Instance().Show<PromptPopupV2>() : nullptr;
  if (!question) return;
  question->FillWithLocalization("Gui/doYouReallyWantToRemoveFriend_title", "Gui/doYouReallyWantToRemoveFriend_desc",
                                 {{"NAME", other->Name}});
  question->FillButtonsWithLocalization("Gui/doYouReallyWantToRemoveFriend_confirmBtn",
                                        "Gui/doYouReallyWantToRemoveFriend_cancelBtn");
  question->SwapButtons();
  // The popup is its own receiver, as this function has no menu object to tie the listener to.
  // Closing it with a result other than yes leaves the friend in place.
  question->AddDestroyEventListener(question, [userID](const std::string& result, const std::any&) {
    if (result == PromptPopupV2::YES_BTN_CLICKED) {
      ConnectionManager::SocialNetworkManager().SendOpRemoveFriendRequest(userID);
    }
  });
}

// --- the lists

void FriendsListPanelV2::OnCreate() {
  // OnMessageWanted is read at the click, so its owner may set it after the panel is created.
  _actionMenu->OnMsgBtnClicked = {this, [this](int userID) { OnMessageWanted(userID); }};
}

void FriendsListPanelV2::Fill(int selectedFriend) {
  const FriendsManager& friends = FriendsManager::Instance();
  // Only the status Offline leads to the second group, so friends in battle are listed as online.
  // The order within a group is that of the manager.
  std::vector<const Friend*> online, offline;
  for (const auto& each : friends.Friends()) {
    (each->OnlineStatus() == UserOnlineStatus::Offline ? offline : online).push_back(each.get());
  }
  const BaseUsersListPanelScrollItemV2::Callbacks callbacks = {
      .onClicked = OnFriendClicked, .onFirst = {this, [this](int userID) {
                                                  // Looked up at the click; if the friend has been
                                                  // removed since the list was filled, no menu opens.
                                                  const Friend* const other =
                                                      FriendsManager::Instance().FindFriend(userID);
                                                  if (other) _actionMenu->Show(*other);
                                                }}};
  const auto fill = [&](const auto& list, const std::vector<const Friend*>& group, SceneObject& area, Text& count) {
    // An empty group is hidden with its area, but its list is still filled with 0 rows. Of 5
    // friends with 2 offline, the counts show 3 and 2.
    area.SetActive(!group.empty());
    count.SetText(ToText(group.size()));
    FillList(list, static_cast<int>(group.size()), [&](int index, FriendsListPanelScrollItemV2& row) {
      const int userID = group[index]->UserID;
      row.Fill(*group[index], callbacks);
      row.SetUnreadMessages(friends.NotificationsManager.GetNewMessagesCount(userID));
      // An id that matches no friend leaves all rows unselected.
      row.SetSelectedState(userID == selectedFriend);
    });
  };
  fill(_onlineFriendsGrid, online, *_onlineFriends, *_onlineFriendsCountLabel);
  fill(_offlineFriendsGrid, offline, *_offlineFriends, *_offlineFriendsCountLabel);
}
