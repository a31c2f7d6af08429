#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"
#include "game/profile/user/Player.h"

// This folder has the player's company: friends, his squad, and what lists of people and talks are made of.

class PlayerRowView;
class SmallNotificationViewV2;
namespace engine {
class Image;
}

// Somebody in a list of people, and how he is: "Menu/UserRow". Its lists are refilled as a whole whenever anything
// changes, and know their rows by the user's id.
class BaseUsersListPanelScrollItemV2 : public engine::Component {
 public:
  // All hear the user's id. The two buttons are the template's.
  struct Callbacks {
    engine::Callback<int> onClicked, onFirst, onSecond;
  };

  int UserID() const { return _userID; }
  void Fill(const Player& user, const Callbacks& callbacks);
  void UpdateMemberStatus(UserOnlineStatus status, bool isInSquadLobbyNow);
  void ShowNumber();  // instead of how he is, where nobody knows that
  void SetSelectedState(bool selected);

  void OnItemClicked() { Answer(_callbacks.onClicked); }
  void OnFirstBtnClicked() { Answer(_callbacks.onFirst); }
  void OnSecondBtnClicked() { Answer(_callbacks.onSecond); }
  static void Describe(engine::ClassBuilder<BaseUsersListPanelScrollItemV2>& is);

 private:
  engine::Ref<PlayerRowView> _row;
  // Once for a double click, whatever lies below the pointer by its second half.
  void Answer(const engine::Callback<int>& button);

  Callbacks _callbacks;
  int _userID = 0;
  double _touched = -1;  // when it was last pressed, or began to stand for somebody else
};

// A friend: a click opens the talk with him, the button what else can be done.
class FriendsListPanelScrollItemV2 : public BaseUsersListPanelScrollItemV2 {
 public:
  void SetUnreadMessages(int count);
  static void Describe(engine::ClassBuilder<FriendsListPanelScrollItemV2>& is);

 private:
  engine::Ref<SmallNotificationViewV2> _msgMarker;
};

// Somebody who wants to be a friend; the buttons say yes and no.
class FriendsWindowRequestsTabScrollItemV2 : public BaseUsersListPanelScrollItemV2 {
 public:
  static void Describe(engine::ClassBuilder<FriendsWindowRequestsTabScrollItemV2>& is);
};

// Somebody whom a search has found; the button asks him to be friends.
class FriendsWindowSearchTabScrollItemV2 : public BaseUsersListPanelScrollItemV2 {
 public:
  void SetAsked(bool isAsked);
  static void Describe(engine::ClassBuilder<FriendsWindowSearchTabScrollItemV2>& is);

 private:
  engine::Ref<engine::SceneObject> _addToFriendBtn, _asked;
};

// Whether somebody can be invited to the squad.
ENGINE_ENUM(PotentialSquadMemberStatus, int32_t, None, InviteHasBeenSent, InviteHasNotBeenSent, InBattle,
            CantSendInvitation);

// Somebody who could join the squad.
class OnlineUsersPanelScrollListItemV2 : public BaseUsersListPanelScrollItemV2 {
 public:
  void SetStatus(PotentialSquadMemberStatus status);
  static void Describe(engine::ClassBuilder<OnlineUsersPanelScrollListItemV2>& is);

 private:
  engine::Ref<engine::SceneObject> _sendInviteMarker, _inviteHasBeenSentMarker;
};
