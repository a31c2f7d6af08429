#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"
#include "game/profile/user/Player.h"

// This folder contains the windows of friends and squads, and the parts of player lists and chats.

class PlayerRowView;
class SmallNotificationViewV2;
namespace engine {
class Image;
}

// A player in a list, with the online state, from the template "Menu/UserRow". Lists are refilled completely after any
// change, and identify their rows by user id.
class BaseUsersListPanelScrollItemV2 : public engine::Component {
 public:
  // All callbacks receive the user's id. The template defines the two buttons.
  struct Callbacks {
    engine::Callback<int> onClicked, onFirst, onSecond;
  };

  int UserID() const { return _userID; }
  void Fill(const Player& user, const Callbacks& callbacks);
  void UpdateMemberStatus(UserOnlineStatus status, bool isInSquadLobbyNow);
  void ShowNumber();  // shows the user id instead of the online state, if that is unknown
  void SetSelectedState(bool selected);

  void OnItemClicked() { Answer(_callbacks.onClicked); }
  void OnFirstBtnClicked() { Answer(_callbacks.onFirst); }
  void OnSecondBtnClicked() { Answer(_callbacks.onSecond); }
  static void Describe(engine::ClassBuilder<BaseUsersListPanelScrollItemV2>& is);

 private:
  engine::Ref<PlayerRowView> _row;
  // Ignores the second half of a double click, even if the row shows another user by then.
  void Answer(const engine::Callback<int>& button);

  Callbacks _callbacks;
  int _userID = 0;
  double _lastChangeTime = -1;  // game time in seconds of the last click, or of the last change of `_userID`
};

// A friend. A click opens the private chat, the button opens the action menu.
class FriendsListPanelScrollItemV2 : public BaseUsersListPanelScrollItemV2 {
 public:
  void SetUnreadMessages(int count);
  static void Describe(engine::ClassBuilder<FriendsListPanelScrollItemV2>& is);

 private:
  engine::Ref<SmallNotificationViewV2> _msgMarker;
};

// A friend request, with buttons to accept and decline it.
class FriendsWindowRequestsTabScrollItemV2 : public BaseUsersListPanelScrollItemV2 {
 public:
  static void Describe(engine::ClassBuilder<FriendsWindowRequestsTabScrollItemV2>& is);
};

// A search result, with a button that sends a friend request.
class FriendsWindowSearchTabScrollItemV2 : public BaseUsersListPanelScrollItemV2 {
 public:
  void SetAsked(bool isAsked);
  static void Describe(engine::ClassBuilder<FriendsWindowSearchTabScrollItemV2>& is);

 private:
  engine::Ref<engine::SceneObject> _addToFriendBtn, _asked;
};

// Whether a player can be invited to the squad.
ENGINE_ENUM(PotentialSquadMemberStatus, int32_t, None, InviteHasBeenSent, InviteHasNotBeenSent, InBattle,
            CantSendInvitation);

// A player who can be invited to the squad.
class OnlineUsersPanelScrollListItemV2 : public BaseUsersListPanelScrollItemV2 {
 public:
  void SetStatus(PotentialSquadMemberStatus status);
  static void Describe(engine::ClassBuilder<OnlineUsersPanelScrollListItemV2>& is);

 private:
  engine::Ref<engine::SceneObject> _sendInviteMarker, _inviteHasBeenSentMarker;
};
