/*
 * Fills and updates the rows of player lists, and passes their clicks on with the user's id. A
 * list calls Fill first, which stores the id and the callbacks and draws name, level, rank icon
 * and online state; the derived rows then add their own markers. The click handlers meet in
 * Answer, which drops clicks that follow too soon after the last accepted click or after a change
 * of user.
 */
#include "game/ui/menu/social/UserRows.h"

#include "engine/base/Time.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Theme.h"
#include "game/core/utils/UtilsText.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/PlayerRowView.h"
#include "game/uikit/views/SmallNotificationViewV2.h"

using namespace engine;

ENGINE_DESCRIBE(BaseUsersListPanelScrollItemV2) {
  using Self = BaseUsersListPanelScrollItemV2;
  is.Fields<&Self::_row>();
  is.Methods<&Self::OnItemClicked, &Self::OnFirstBtnClicked, &Self::OnSecondBtnClicked>();
}
ENGINE_DESCRIBE(FriendsListPanelScrollItemV2) {
  is.Base<BaseUsersListPanelScrollItemV2>();
  is.Fields<&FriendsListPanelScrollItemV2::_msgMarker>();
}
ENGINE_DESCRIBE(FriendsWindowRequestsTabScrollItemV2) {
  is.Base<BaseUsersListPanelScrollItemV2>();
}
ENGINE_DESCRIBE(FriendsWindowSearchTabScrollItemV2) {
  using Self = FriendsWindowSearchTabScrollItemV2;
  is.Base<BaseUsersListPanelScrollItemV2>();
  is.Fields<&Self::_addToFriendBtn, &Self::_asked>();
}
ENGINE_DESCRIBE(OnlineUsersPanelScrollListItemV2) {
  using Self = OnlineUsersPanelScrollListItemV2;
  is.Base<BaseUsersListPanelScrollItemV2>();
  is.Fields<&Self::_sendInviteMarker, &Self::_inviteHasBeenSentMarker>();
}

void BaseUsersListPanelScrollItemV2::Fill(const Player& user, const Callbacks& callbacks) {
  // Tests the callbacks of the previous Fill, so this must run before they are replaced. A new row
  // has none and can be clicked at once; a row that is reused for another user ignores clicks for
  // a moment.
  if (std::exchange(_userID, user.UserID) != user.UserID && _callbacks.onFirst) _lastChangeTime = Time::Now();
  _callbacks = callbacks;
  _row->Fill(user.Name, "", ToText(user.Level));
  _row->SetPicture({SpriteAtlasCache::Sign(UIUtils::GetUserRankIconSpriteName(user.Level))});
  UpdateMemberStatus(user.OnlineStatus(), false);
}

void BaseUsersListPanelScrollItemV2::Answer(const Callback<int>& button) {
  constexpr double kDoubleClickSec = 0.25;
  // After a click at 10.0 s, one at 10.2 s is ignored and one at 10.3 s passes. An ignored click
  // does not move the time, so steady clicking cannot block the row for good. The initial -1 lets
  // a click at time 0 through.
  if (Time::Now() < _lastChangeTime + kDoubleClickSec) return;
  _lastChangeTime = Time::Now();
  Callback<int>{button}(_userID);  // calls a copy, because the row may be filled again during the call
}

void BaseUsersListPanelScrollItemV2::UpdateMemberStatus(UserOnlineStatus status, bool isInSquadLobbyNow) {
  const Theme& theme = Theme::Current();
  switch (status) {
    case UserOnlineStatus::InBattle:
      return _row->SetNote("Clans/txtMemberIsInBattle", theme.bad);
    case UserOnlineStatus::Offline:
      return _row->SetNote("Clans/txtMemberIsOffline", theme.textSoft);
    case UserOnlineStatus::Online:
      // The squad lobby matters only here: a player in battle or offline is shown as such,
      // whatever the flag says.
      return isInSquadLobbyNow ? _row->SetNote("Clans/txtMemberIsSquadLobbyNow", theme.info)
                               : _row->SetNote("Clans/txtMemberIsOnline", theme.good);
  }
}

void BaseUsersListPanelScrollItemV2::ShowNumber() {
  _row->SetNote("Social/txtNumber", Theme::Current().textSoft, ToText(_userID));
}

void BaseUsersListPanelScrollItemV2::SetSelectedState(bool selected) {
  _row->SetHighlighted(selected);
}

void FriendsListPanelScrollItemV2::SetUnreadMessages(int count) {
  _msgMarker->SetCount(count);
}

void FriendsWindowSearchTabScrollItemV2::SetAsked(bool isAsked) {
  // Exactly one of the two objects is active after each call.
  _addToFriendBtn->SetActive(!isAsked);
  _asked->SetActive(isAsked);
}

void OnlineUsersPanelScrollListItemV2::SetStatus(PotentialSquadMemberStatus status) {
  // The other three states, None, InBattle and CantSendInvitation, hide both markers.
  _sendInviteMarker->SetActive(status == PotentialSquadMemberStatus::InviteHasNotBeenSent);
  _inviteHasBeenSentMarker->SetActive(status == PotentialSquadMemberStatus::InviteHasBeenSent);
}
