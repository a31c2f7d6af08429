/*
 * Fills the three tabs of the friends window: private chat, incoming requests and player search.
 * Each Fill rebuilds its tab from the current state of FriendsManager. The accept, reject and add
 * buttons just send an operation to the social server; the rows change when the window, told of
 * the result, calls Fill again. The chat tab stores the friend's id, not a pointer, and looks the
 * friend up at each filling. A search goes out as a web request instead, and its results stay in
 * the tab, where each later Fill filters them again.
 */
#include "game/ui/menu/social/FriendsTabs.h"

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/json/Json.h"
#include "engine/text/Unicode.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "game/core/diagnostics/GameError.h"
#include "game/core/utils/UtilsText.h"
#include "game/net/protocol/WebUrls.h"
#include "game/net/web/Ajax.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/FriendsManager.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/profile/PlayerInfoWindowV2.h"
#include "game/ui/menu/social/ChatView.h"
#include "game/ui/menu/widgets/SmallWidgets.h"
#include "game/uikit/popups/WaitingPopupV2.h"

using namespace engine;

ENGINE_DESCRIBE(FriendsWindowChatTabV2) {
  using Self = FriendsWindowChatTabV2;
  is.Base<TabViewBaseV2>();
  is.Fields<&Self::_friendRow, &Self::_chatPanel, &Self::_chat, &Self::_addFriendsToUseChatWarningMsg,
            &Self::_selectAnyFriendToUseChatMsg>();
}
ENGINE_DESCRIBE(FriendsWindowRequestsTabV2) {
  is.Base<TabViewBaseV2>();
  is.Fields<&FriendsWindowRequestsTabV2::_grid>();
}
ENGINE_DESCRIBE(FriendsWindowSearchTabV2) {
  using Self = FriendsWindowSearchTabV2;
  is.Base<TabViewBaseV2>();
  is.Fields<&Self::_queryInput, &Self::_searchingResultsGrid, &Self::_emptyResultsState, &Self::_ownID>();
  is.Methods<&Self::OnSearchBtnClicked, &Self::OnOwnIDClicked>();
}

namespace {

SocialNetworkManager& SocialServer() {
  return ConnectionManager::SocialNetworkManager();
}

const Callback<int>& ToProfile() {
  // The callback captures nothing and has no owner, so one static instance can serve the rows of
  // all three tabs.
  static const Callback<int> open{kNoOwner, [](int userID) { PlayerInfoWindowV2::Open(userID); }};
  return open;
}

}  // namespace

// --- private chat

void FriendsWindowChatTabV2::OnCreate() {
  // The lambda reads _friendID when a text is written, not when the tab is created, so the message
  // goes to the friend chosen at that moment.
  _chatPanel->OnWritten = [this](const std::string& text) {
    return SocialServer().SendOpSendPrivateChatMessageRequest(_friendID, text);
  };
}

void FriendsWindowChatTabV2::SetFriend(int userID) {
  // Choosing the same friend again must change nothing, or a refresh would wipe a half-written
  // message. For a different friend the input is cleared, so that a draft can't go to the wrong
  // person.
  if (std::exchange(_friendID, userID) == userID) return;
  _chatPanel->ClearInput();
  _chatPanel->ScrollToNewest();
}

void FriendsWindowChatTabV2::Write() {
  _chatPanel->Write();
}

void FriendsWindowChatTabV2::Fill() {
  const FriendsManager& friends = FriendsManager::Instance();
  const Friend* const other = friends.FindFriend(_friendID);
  // The chosen friend may have been removed since the last filling. Resetting the id to 0 makes
  // ActiveFriend report that nobody is chosen.
  if (!other) SetFriend(0);
  _addFriendsToUseChatWarningMsg->SetActive(friends.Friends().empty());
  // One of three views is shown: the warning if the player has no friends, the hint if there are
  // friends but none is chosen, otherwise the conversation.
  _selectAnyFriendToUseChatMsg->SetActive(!other && !friends.Friends().empty());
  _chat->SetActive(other);
  if (!other) return;

  _friendRow->Fill(*other, {.onClicked = ToProfile()});
  std::vector<ChatView::Line> lines;
  for (const FriendChatMessage& message : other->Conversation()) {
    const bool isOwn = message.SenderID == LocalUser::UserID();
    lines.push_back({message.SenderID, isOwn ? LocalUser::Name() : other->Name, message.Text});
  }
  _chatPanel->Fill(lines);
  const bool isThere = other->OnlineStatus() != UserOnlineStatus::Offline;
  // An offline friend's conversation stays readable, but the input is closed and its text gives
  // the reason.
  _chatPanel->SetWritable(isThere, isThere ? "Gui/txtWriteAMessage" : "Gui/txtYouCantWriteMsgToOfflineFriend");
}

// --- requests

void FriendsWindowRequestsTabV2::Fill() {
  const BaseUsersListPanelScrollItemV2::Callbacks callbacks = {
      .onClicked = ToProfile(),
      .onFirst = {this, [](int userID) { SocialServer().SendOpAcceptFriendRequest(userID); }},
      .onSecond = {this, [](int userID) { SocialServer().SendOpRejectFriendRequest(userID); }}};
  const auto& requests = FriendsManager::Instance().InboxRequests();
  FillList(_grid, static_cast<int>(requests.size()),
           [&](int index, FriendsWindowRequestsTabScrollItemV2& row) { row.Fill(*requests[index], callbacks); });
}

// --- search

void FriendsWindowSearchTabV2::OnCreate() {
  _queryInput->SetCharacterLimit(static_cast<int>(kMaxQueryLength));
  _queryInput->OnSubmit.Add(this, [this](const std::string&) { OnSearchBtnClicked(); });
}

void FriendsWindowSearchTabV2::OnSearchBtnClicked() {
  Search(_queryInput->GetText());
}

void FriendsWindowSearchTabV2::OnOwnIDClicked() {
  CopyText(ToText(LocalUser::UserID()), *_ownID);
}

bool FriendsWindowSearchTabV2::Search(std::string name) {
  static const Regex marks(R"(\[(.*?)\])");
  // Search can be called with text that didn't come from the input field, so blank names are
  // refused here and the length limit is applied again below.
  if (Trim(name).empty()) return false;
  // Removes bracketed parts before cutting, so that they don't use up the 30 UTF-16 units:
  // "[GULL]Anna" is searched as "Anna". The match is non-greedy, so "[A]x[B]" leaves "x".
  name = CutUtf16(marks.Replace(Trim(name), ""), kMaxQueryLength);
  const auto request = Ajax::GetRequest(WebUrls::GetUrl(UrlType::SEARCH_PLAYER_URL), name, Ajax::Form{{"v", name}});
  request->OnComplete.Add(this, [this](const std::string& reply, AjaxRequest&) { OnSearchCompleted(reply); });
  request->OnFail.Add(this, [this](const std::string&, AjaxRequest&) {
    _isSearching = false;
    ShowGameError(GameError::Of(ErrorInfo::CODE::TRY_AGAIN));
  });
  if (!Ajax::Request(request)) return false;
  _isSearching = true;
  // The popup stays for as long as _isSearching is true, so both the completion and the failure
  // handler must clear the flag.
  WaitingPopupV2::ShowPopupWhile({this, [this] { return _isSearching; }}, 300);
  return true;
}

void FriendsWindowSearchTabV2::OnSearchCompleted(const std::string& reply) {
  _isSearching = false;
  // The old results go before the reply is parsed, so an unreadable or negative reply leaves an
  // empty list instead of the previous players.
  _found.clear();
  Log::Guard("FriendsWindowSearchTab", [&] {
    auto answer = FromJson<JSON_FindUsers>(reply);
    if (answer.result) _found = std::move(answer.names);
  });
  // Players who can't be asked are dropped just once, when the reply arrives. Fill must not repeat
  // this, because a player asked from this list also fails the test and has to stay visible.
  std::erase_if(_found,
                [](const JSON_Friend& user) { return !FriendsManager::Instance().CanSendFriendRequest(user.i); });
  _emptyResultsState->SetTerm("Social/txtNobodyFound");
  Fill();
}

// Lists the players that the search has found. Those who have received a friend request stay in the list with a mark,
// until they accept it.
void FriendsWindowSearchTabV2::Fill() {
  const auto isFriend = [](const JSON_Friend& user) { return FriendsManager::Instance().IsFriend(user.i); };
  // If a found player has become a friend, an empty list no longer means that nobody was found, so
  // the text for it changes.
  if (std::erase_if(_found, isFriend) > 0) _emptyResultsState->SetTerm("Social/txtFindFriends");
  _ownID->SetParameter("VALUE", ToText(LocalUser::UserID()));
  const BaseUsersListPanelScrollItemV2::Callbacks callbacks = {
      .onClicked = ToProfile(), .onFirst = {this, [](int userID) { SocialServer().SendOpAddFriendRequest(userID); }}};
  FillList(_searchingResultsGrid, static_cast<int>(_found.size()),
           [&](int index, FriendsWindowSearchTabScrollItemV2& row) {
             const JSON_Friend& found = _found[index];
             Player user;
             user.UserID = found.i;
             user.Name = found.n;
             user.Level = found.l;
             row.Fill(user, callbacks);
             row.ShowNumber();
             // What survived the filter in OnSearchCompleted could be asked at that time, so a
             // player who can't be asked now gets the mark.
             row.SetAsked(!FriendsManager::Instance().CanSendFriendRequest(found.i));
           });
}
