/*
 * Keeps the lists of friends, inbox requests and outbox requests in step with the server.
 * InitFriendsList fills them from a full snapshot, and the Process methods then apply single
 * changes: an accepted request is taken out of its list and copied into a new Friend, while a
 * rejected or cancelled one is just handed to the caller. The lists own their entries, so a raw
 * pointer returned from here is valid only until that entry is taken or the lists are refilled or
 * cleaned.
 */
#include "game/social/FriendsManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;
using namespace social;

namespace {

// The search is linear. The pointer it returns survives growth of the list, because a reallocation
// moves only the unique_ptr and not the user, but it dangles once the entry is destroyed.
template <class T>
T* Find(const FriendsManager::List<T>& list, int userID) {
  const auto found = std::ranges::find(list, userID, [](const auto& user) { return user->UserID; });
  return found == list.end() ? nullptr : found->get();
}

// Removes the user from the list and returns the entry. If the user is not in the list, logs an error with the name of
// the handler and returns null.
template <class T>
std::unique_ptr<T> Take(FriendsManager::List<T>& list, int userID, const char* handler, const auto& data) {
  const auto found = std::ranges::find(list, userID, [](const auto& user) { return user->UserID; });
  if (found == list.end()) {
    Log::Error("[FriendsManager.{0}] Can't find the user! data={1}", handler, data);
    return nullptr;
  }
  std::unique_ptr<T> taken = std::move(*found);
  list.erase(found);
  return taken;
}

template <std::derived_from<Player> T>
std::unique_ptr<T> MakeUser(const Dictionary& entry) {
  const auto read = ReadRecord<FriendEntry>(entry);
  auto user = std::make_unique<T>();
  user->UserID = read.UserId;
  user->Name = read.Name;
  user->Level = read.UserLevel;
  user->Trophies = read.Trophy;
  user->SetOnlineStatus(static_cast<UserOnlineStatus>(read.State));
  return user;
}

// The try sits inside the loop so that a bad entry costs only itself: of three entries with a bad
// second one, the first and third are stored. An absent list gives an empty one.
template <class T>
void Fill(FriendsManager::List<T>& list, const std::optional<Entries>& entries, const FriendlyListResponse& data) {
  list.clear();
  for (size_t i = 0; entries && i < entries->size(); ++i) {
    try {
      list.push_back(MakeUser<T>((*entries)[i]));
    } catch (const WireError& error) {
      Log::Error("[FriendsManager.InitFriendsList] Entry {0} is no user: {1}. data={2}", i, error.what(), data);
    }
  }
}

}  // namespace

const FriendChatMessage* Friend::GetLastMessageFromLocalUser() const {
  // Searching backwards meets the newest line first. The result points into the vector, so the
  // next AddMessage may invalidate it.
  const auto last = std::find_if(_conversation.rbegin(), _conversation.rend(), [](const FriendChatMessage& message) {
    return message.SenderID == LocalUser::UserID();
  });
  return last == _conversation.rend() ? nullptr : &*last;
}

Friend* FriendsManager::FindFriend(int friendID) const {
  return Find(_friends, friendID);
}
bool FriendsManager::CanSendFriendRequest(int userID) const {
  // An inbox request from the user does not block sending, so one user can be in both request
  // lists.
  return userID != LocalUser::UserID() && !IsFriend(userID) && !HaveOutboxRequest(userID);
}
bool FriendsManager::HaveInboxRequest(int userID) const {
  return Find(_inboxFriendRequest, userID);
}
bool FriendsManager::HaveOutboxRequest(int userID) const {
  return Find(_outboxFriendRequest, userID);
}

void FriendsManager::InitFriendsList(const FriendlyListResponse& data) {
  // MakeUser builds friends without chat lines, so the old list must outlive the refill for its
  // conversations to be carried over. Friends who are no longer listed are destroyed with it on
  // return, chat included.
  const List<Friend> before = std::move(_friends);
  Fill(_friends, data.Friends, data);
  for (const auto& each : _friends) {
    if (Friend* const known = Find(before, each->UserID)) each->TakeConversationOf(*known);
  }
  Fill(_outboxFriendRequest, data.OutboxRequests, data);
  Fill(_inboxFriendRequest, data.InboxRequests, data);
  // Must follow the refill: Subscribe drops the message counters of users who fail IsFriend, and
  // while _friends is empty that would be everyone.
  NotificationsManager.Subscribe();
  _isInited = true;
}

void FriendsManager::Clean() {
  _friends.clear();
  _inboxFriendRequest.clear();
  _outboxFriendRequest.clear();
  NotificationsManager.Clean();
  NotificationsManager.Unsubscribe();
  _isInited = false;
}

bool FriendsManager::AddLocalUserMessageToFriendConversation(int friendID, const std::string& localUserMsg) {
  Friend* const other = FindFriend(friendID);
  if (!other) {
    Log::Error("[FriendsManager.AddLocalUserMessageToFriendConversation] Can't find friend {0}!", friendID);
    return false;
  }
  other->AddMessage({LocalUser::UserID(), localUserMsg});
  return true;
}

Friend* FriendsManager::MakeFriend(const Player& request) {
  if (IsFriend(request.UserID)) {
    Log::Error("[FriendsManager] Friend {0} already exist!", request.UserID);
    return nullptr;
  }
  // Only the Player part of the request is copied, so the conversation starts empty.
  return _friends.emplace_back(std::make_unique<Friend>(request)).get();
}

std::unique_ptr<InboxFriendRequest> FriendsManager::ProcessInboxRequestAcceptance(const OperationFriendResponse& data) {
  auto request = Take(_inboxFriendRequest, data.UserId, "ProcessInboxRequestAcceptance", data);
  // The request is already out of the inbox here. If the user turns out to be a friend, MakeFriend
  // gives null, and the request is destroyed instead of returned.
  return request && MakeFriend(*request) ? std::move(request) : nullptr;
}

std::unique_ptr<InboxFriendRequest> FriendsManager::ProcessInboxRequestRejection(const OperationFriendResponse& data) {
  return Take(_inboxFriendRequest, data.UserId, "ProcessInboxRequestRejection", data);
}

std::unique_ptr<Friend> FriendsManager::ProcessFriendRemoval(const OperationFriendResponse& data) {
  return Take(_friends, data.UserId, "ProcessFriendRemoval", data);
}

bool FriendsManager::ProcessOutboxRequestSending(const AddFriendRequestResponse& data) {
  try {
    auto request = MakeUser<OutboxFriendRequest>(data.Friend.value_or(Dictionary()));
    if (IsFriend(request->UserID)) {
      Log::Error("[FriendsManager.ProcessOutboxRequestSending] Friend {0} already exist!", request->UserID);
      return false;
    }
    _outboxFriendRequest.push_back(std::move(request));
    return true;
  } catch (const WireError& error) {
    Log::Error("[FriendsManager.ProcessOutboxRequestSending] {0}. data={1}", error.what(), data);
    return false;
  }
}

std::unique_ptr<OutboxFriendRequest> FriendsManager::ProcessOutboxRequestCancellation(
    const OperationFriendResponse& data) {
  return Take(_outboxFriendRequest, data.UserId, "ProcessOutboxRequestCancellation", data);
}

std::pair<std::unique_ptr<OutboxFriendRequest>, Friend*> FriendsManager::ProcessOutboxRequestAcceptance(
    const AcceptFriendEvent& data) {
  auto request = Take(_outboxFriendRequest, data.UserID, "ProcessOutboxRequestAcceptance", data);
  // MakeFriend reads the request, so it must run before the move below. An unknown request gives
  // two nulls; a user who is already a friend gives the request and a null friend.
  Friend* const made = request ? MakeFriend(*request) : nullptr;
  return {std::move(request), made};
}

std::unique_ptr<OutboxFriendRequest> FriendsManager::ProcessOutboxRequestRejection(const DeclineFriendEvent& data) {
  return Take(_outboxFriendRequest, data.UserID, "ProcessOutboxRequestRejection", data);
}

InboxFriendRequest* FriendsManager::ProcessInboxRequestReception(const AddFriendEvent& data) {
  // Take stops at the first match, so a second entry for the same user would stay behind after an
  // answer.
  if (HaveInboxRequest(data.UserID) || IsFriend(data.UserID)) {
    Log::Error("[FriendsManager.ProcessInboxRequestReception] The request or the friend already exist! data={0}", data);
    return nullptr;
  }
  try {
    auto request = MakeUser<InboxFriendRequest>(data.Friend.value_or(Dictionary()));
    return _inboxFriendRequest.emplace_back(std::move(request)).get();
  } catch (const WireError& error) {
    Log::Error("[FriendsManager.ProcessInboxRequestReception] {0}. data={1}", error.what(), data);
    return nullptr;
  }
}

std::unique_ptr<InboxFriendRequest> FriendsManager::ProcessInboxRequestCancellation(const RemoveInboxEvent& data) {
  return Take(_inboxFriendRequest, data.UserID, "ProcessInboxRequestCancellation", data);
}

std::unique_ptr<Friend> FriendsManager::ProcessRemovingFromFriends(const RemoveFriendEvent& data) {
  return Take(_friends, data.UserID, "ProcessRemovingFromFriends", data);
}

Friend* FriendsManager::ProcessPrivateMessageReception(const PrivateChatMsgEvent& data) {
  Friend* const other = FindFriend(data.UserID);
  if (other) {
    other->AddMessage({other->UserID, data.Message});
  } else {
    Log::Error("[FriendsManager.ProcessPrivateMessageReception] Can't find the friend! data={0}", data);
  }
  return other;
}

Friend* FriendsManager::ProcessFriendOnlineStatusChanging(const ChangePlayerStateEvent& data) {
  Friend* const other = FindFriend(data.UserID);
  // Each list holds its own Player object for the user, so all must be updated. For someone in
  // both request lists who is no friend, known is {null, outbox, inbox}: two nulls of three, so no
  // error is logged, both get the state, and null is returned.
  Player* const known[] = {other, Find(_outboxFriendRequest, data.UserID), Find(_inboxFriendRequest, data.UserID)};
  if (std::ranges::count(known, nullptr) == std::ssize(known)) {
    Log::Error("[FriendsManager.ProcessFriendOnlineStatusChanging] Can't find the user! data={0}", data);
  }
  for (Player* const player : known) {
    if (player) player->SetOnlineStatus(data.State);
  }
  return other;
}
