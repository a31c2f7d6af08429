#include "engine/base/Log.h"
#include "engine/text/Localisation.h"
#include "game/core/diagnostics/GameError.h"
#include "game/core/services/StaticAndConstItems.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/ChatText.h"
#include "game/social/FriendsManager.h"
#include "game/social/SocialRefusal.h"
#include "game/social/net/SocialNetworkManager.h"

using namespace engine;
using namespace social;

namespace {

FriendsManager& Friends() {
  return FriendsManager::Instance();
}

// Returns whether the server agreed. Shows the reason of a refusal.
bool IsDone(ReturnCode returnCode, const char* handler, const auto& data) {
  if (returnCode != ReturnCode::Ok) ShowSocialRefusal(returnCode, Format("[{0}] data={1}", handler, data));
  return returnCode == ReturnCode::Ok;
}

// Same as IsDone, for requests that would give the player another friend. The server has no return code for a full list
// of friends.
bool IsFriendshipDone(ReturnCode returnCode, const char* handler, const auto& data) {
  if (returnCode != ReturnCode::InvalidOperation || Friends().CanAddOneMoreFriend()) {
    return IsDone(returnCode, handler, data);
  }
  Log::Error("[{0}] The list of friends is full. data={1}", handler, data);
  ShowGameError({.text = Localisation::Translate("Errors/Social_FriendsLimit",
                                                 {{"MAX_COUNT", ToText(FriendsManager::MAX_FRIENDS_COUNT)}})});
  return false;
}

}  // namespace

// --- operations

bool SocialNetworkManager::SendOpAddFriendRequest(int userID) {
  if (userID == LocalUser::UserID()) {
    Log::Error("[SendOpAddFriendRequest] You can`t add to friend yourself. userID={0}", userID);
    return false;
  }
  if (Friends().HaveOutboxRequest(userID)) {
    Log::Error("[SendOpAddFriendRequest] The outbox request for user {0} already exist.", userID);
    return false;
  }
  // The other user has already sent a request.
  if (Friends().HaveInboxRequest(userID)) return SendOpAcceptFriendRequest(userID);
  return _listener->OperationAddFriendRequest(userID);
}

bool SocialNetworkManager::SendOpSendPrivateChatMessageRequest(int userID, std::string text) {
  if (!Friends().IsFriend(userID)) {
    Log::Error("[SocialNetworkManager.SendOpSendPrivateChatMessageRequest] User={0} is not a friend.", userID);
    return false;
  }
  constexpr ChatLimit kLimit{"MAX_CHARS_LIMIT_FOR_SQUAD_OR_FRIEND_CHAT_MESSAGE",
                             StaticAndConstItems::MAX_CHARS_LIMIT_FOR_SQUAD_OR_FRIEND_CHAT_MESSAGE};
  if (!PrepareChatText(text, kLimit, "SocialNetworkManager.SendOpSendPrivateChatMessageRequest") ||
      !_chatRateLimit.Allows(LocalUser::UserID())) {
    return false;
  }
  Log::Info("SocialNetworkManager [SendOpSendPrivateChatMessageRequest]");
  return _listener->OperationPrivateChatMsgRequest(userID, text) &&
         Friends().AddLocalUserMessageToFriendConversation(userID, text);
}

bool SocialNetworkManager::SendMemberChangedState(int roomID, int serverIPV4) {
  Log::Info("[SocialNetworkManager.SendMemberChangedState(...)] roomID={0}, serverIPV4={1}", roomID, serverIPV4);
  _roomID = roomID;
  _serverIPV4 = serverIPV4;
  return _listener->OperationChangeState(roomID, serverIPV4);
}

// --- replies and events

void SocialNetworkManager::SubscribeToFriends() {
  const Object* const owner = _subscriptions;

  // Passes each `listenerEvent` to the method `take` of FriendsManager. If this changes anything, raises `managerEvent`
  // with the other user.
  const auto forwardEvent = [&]<class News, class Change, class Other>(Event<const News&>& listenerEvent,
                                                                       Change (FriendsManager::*take)(const News&),
                                                                       const Event<Other&>& managerEvent) {
    listenerEvent.Add(owner, [take, &managerEvent](const News& data) {
      if (const auto other = (Friends().*take)(data)) managerEvent(*other);
    });
  };
  // Like `forwardEvent`, for replies to the player's own operations.
  const auto forwardReply = [&]<class News, class Change, class Other>(
                                Event<const News&, ReturnCode>& listenerEvent, const char* handler,
                                Change (FriendsManager::*take)(const News&), const Event<Other&>& managerEvent) {
    listenerEvent.Add(owner, [handler, take, &managerEvent](const News& data, ReturnCode rc) {
      if (!IsDone(rc, handler, data)) return;
      if (const auto other = (Friends().*take)(data)) managerEvent(*other);
    });
  };

  SocialListener& server = *_listener;
  server.OnFriendsListInitOpDone.Add(owner, [this](const FriendlyListResponse& data, ReturnCode rc) {
    if (!IsDone(rc, "Op_OnFriendsListInitOpDone", data)) return;
    Friends().InitFriendsList(data);
    OnFriendsListInitedOpDone();
  });
  server.OnFriendInboxRequestAcceptanceOpDone.Add(owner, [this](const OperationFriendResponse& data, ReturnCode rc) {
    if (!IsFriendshipDone(rc, "Op_OnFriendInboxRequestAcceptanceOpDone", data)) return;
    if (const auto request = Friends().ProcessInboxRequestAcceptance(data)) {
      OnFriendInboxRequestAcceptanceOpDone(*request);
    }
  });
  forwardReply(server.OnFriendInboxRejectionOpDone, "Op_OnFriendInboxRejectionOpDone",
               &FriendsManager::ProcessInboxRequestRejection, OnFriendInboxRequestRejectionOpDone);
  forwardReply(server.OnFriendRemovalOpDone, "Op_OnFriendRemovalOpDone", &FriendsManager::ProcessFriendRemoval,
               OnFriendRemovalOpDone);
  forwardReply(server.OnOutboxFriendRequestCanceledOpDone, "Op_OnOutboxFriendRequestCanceledEvent",
               &FriendsManager::ProcessOutboxRequestCancellation, OnOutboxFriendRequestCanceledEvent);
  server.OnFriendOutboxRequestSendOpDone.Add(owner, [this](const AddFriendRequestResponse& data, ReturnCode rc) {
    if (!IsFriendshipDone(rc, "Op_OnFriendOutboxRequestSendOpDone", data)) return;
    if (Friends().ProcessOutboxRequestSending(data)) OnFriendOutboxRequestSendOpDone();
  });
  server.OnFriendPrivateMsgSendOpDone.Add(owner, [this](const OperationFriendResponse& data, ReturnCode rc) {
    IsDone(rc, "Op_OnFriendPrivateMsgSendOpDone", data);
    if (Friend* const to = Friends().FindFriend(data.UserId)) {
      OnFriendPrivateMsgSendOpDone(*to, to->GetLastMessageFromLocalUser());
    }
  });

  forwardEvent(server.OnOutboxFriendRequestRejectedEvent, &FriendsManager::ProcessOutboxRequestRejection,
               OnOutboxFriendRequestRejectedEvent);
  forwardEvent(server.OnInboxFriendRequestReceivedEvent, &FriendsManager::ProcessInboxRequestReception,
               OnInboxFriendRequestReceivedEvent);
  forwardEvent(server.OnInboxFriendRequestCanceledEvent, &FriendsManager::ProcessInboxRequestCancellation,
               OnInboxFriendRequestCanceledEvent);
  forwardEvent(server.OnRemovedFromFriends, &FriendsManager::ProcessRemovingFromFriends, OnRemovedFromFriendsEvent);
  forwardEvent(server.OnFriendOnlineStateChangedEvent, &FriendsManager::ProcessFriendOnlineStatusChanging,
               OnFriendOnlineStatusChangedEvent);
  server.OnOutboxFriendRequestAcceptedEvent.Add(owner, [this](const AcceptFriendEvent& data) {
    const auto [request, made] = Friends().ProcessOutboxRequestAcceptance(data);
    if (made) OnOutboxFriendRequestAcceptedEvent(*request, *made);
  });
  server.OnPrivateChatMsgReceivedEvent.Add(owner, [this](const PrivateChatMsgEvent& data) {
    if (Friend* const from = Friends().ProcessPrivateMessageReception(data)) {
      OnPrivateChatMsgReceivedEvent(*from, from->Conversation().back());
    }
  });
}
