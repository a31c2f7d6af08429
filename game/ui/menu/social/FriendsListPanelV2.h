#pragma once

#include "engine/ui/List.h"
#include "game/ui/menu/social/ActionMenuV2.h"
#include "game/ui/menu/social/UserRows.h"

class Friend;

// The actions for a friend.
class FriendActionMenuV2 : public ActionMenuV2 {
 public:
  engine::Callback<int> OnMsgBtnClicked;  // opens the conversation with this friend
  void Show(const Friend& other);
  static void Describe(engine::ClassBuilder<FriendActionMenuV2>& is);

 private:
  static void AskToRemove(int userID);
};

// The lists of online and offline friends at the side of the friends window.
class FriendsListPanelV2 : public engine::Component {
 public:
  engine::Callback<int> OnFriendClicked, OnMessageWanted;
  void Fill(int selectedFriend);

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<FriendsListPanelV2>& is);

 private:
  engine::ListOf<FriendsListPanelScrollItemV2> _onlineFriendsGrid, _offlineFriendsGrid;
  engine::Ref<engine::Text> _onlineFriendsCountLabel, _offlineFriendsCountLabel;
  engine::Ref<engine::SceneObject> _onlineFriends, _offlineFriends;  // each list with its header
  engine::Ref<FriendActionMenuV2> _actionMenu;
};
