#pragma once

#include "engine/ui/List.h"
#include "game/ui/menu/social/ActionMenuV2.h"
#include "game/ui/menu/social/UserRows.h"

class Friend;

// What can be done with a friend.
class FriendActionMenuV2 : public ActionMenuV2 {
 public:
  engine::Callback<int> OnMsgBtnClicked;  // the talk with him is wanted
  void Show(const Friend& other);
  static void Describe(engine::ClassBuilder<FriendActionMenuV2>& is);

 private:
  static void AskToRemove(int userID);
};

// The friends at the side of their window: who is there, and who is not.
class FriendsListPanelV2 : public engine::Component {
 public:
  engine::Callback<int> OnFriendClicked, OnMessageWanted;
  void Fill(int selectedFriend);

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<FriendsListPanelV2>& is);

 private:
  engine::ListOf<FriendsListPanelScrollItemV2> _onlineFriendsGrid, _offlineFriendsGrid;
  engine::Ref<engine::Text> _onlineFriendsCountLabel, _offlineFriendsCountLabel;
  engine::Ref<engine::SceneObject> _onlineFriends, _offlineFriends;  // a list with its head
  engine::Ref<FriendActionMenuV2> _actionMenu;
};
