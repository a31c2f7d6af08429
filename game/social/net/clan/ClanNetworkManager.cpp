/*
 * Keeps the local copy of the player's clan in step with the clan server and turns its messages
 * into events for the windows. Subscribe attaches handlers to the listener, so Init has to come
 * first; Dispose detaches them and disconnects. Listener events change the clan piece by piece,
 * while ClansAjaxManager delivers it whole when the player joins, enters the room, or an event
 * disagrees with the member list. Handlers and web replies share `_subscriptions`, so ending it
 * silences them together. The last reply with the members' states is kept, because a freshly
 * loaded clan needs it again.
 */
#include "game/social/net/clan/ClanNetworkManager.h"

#include <set>

#include "engine/base/Log.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/UnixTime.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/ProfileParts.h"
#include "game/social/ChatText.h"
#include "game/social/ClanExtended.h"
#include "game/social/ClansAjaxManager.h"
#include "game/social/LocalUserClan.h"
#include "game/social/clans/ClanUtils.h"

using namespace engine;
using namespace clan;

namespace {

// Clears the count of new entrance requests if the player has none left to answer, because other leaders have answered
// them, or because he has lost his rank. He could not open them to clear it himself.
void ForgetAnsweredRequests(ClanNotificationsManager& news) {
  const ClanExtended* const clan = LocalUserClan::Clan();
  // Without a clan there is nothing to answer either, so the count is also cleared for a player
  // who has none.
  const bool hasAny =
      clan && !clan->Requests.empty() && ClanUtils::CanMemberHandleRequests(LocalUserClan::ClanMember());
  if (!hasAny && news.NewClanEntranceRequestsCount() > 0) news.OnClanEntranceRequestsHaveBeenSeen();
}

}  // namespace

ClanNetworkManager::ClanNetworkManager()
    : SceneSingleton({.type = ServerNetworkType::Clan,
                      .application = "Clan",
                      .disconnectionsBeforeSwitch = 2,
                      .logName = "ClanNetworkManager",
                      .emptyListLog = "[ClanNetworkManager] Connect Clan list is empty",
                      .switchLog = "[ClanNetworkManager.OnDisconnect] Try to connect to other clan server. reason={0}",
                      .allFailedLog = "[ClanNetworkManager] All clan servers not avail totalDisconnectCounter: {0}"}) {}

void ClanNetworkManager::Init() {
  // A second call keeps the existing listener, because the manager's handlers are attached to its
  // events and would be lost with it.
  if (_listener) {
    Log::Error("[ClanNetworkManager] Init. Listener is not null!");
    return;
  }
  _listener = std::make_unique<ClanListener>(PeerProtocol::Udp);
}

void ClanNetworkManager::Subscribe() {
  if (!_listener) {
    Log::Error("[ClanNetworkManager.Subscribe()] Listener is null!");
    return;
  }
  // Restart calls Subscribe again. Without this line each handler would then be attached twice,
  // and one message would be applied twice.
  _subscriptions.End();
  _listener->OnConnectedEvent.Add(_subscriptions, [this] { OnConnected(); });
  _listener->OnDisconnectedEvent.Add(_subscriptions, [this](const std::string& reason) { OnDisconnect(reason); });
  _listener->OnEnteredRoom.Add(_subscriptions, [this] { OnEnteredRoom(); });
  // This event and the next are static and do not belong to the listener. They are added under the
  // same owner, so that End also stops them from calling this manager.
  GMNetworkManager::OnProfileUpToDate.Add(_subscriptions, [this] { CheckClan(); });
  LocalUserClan::OnClanHasBeenRemovedEvent.Add(_subscriptions, [this] { NotificationManager.Clean(); });
  SubscribeToClan();
}

void ClanNetworkManager::Unsibscribe() {
  // A missing listener is logged but does not stop the method, because some subscriptions are not
  // the listener's and still have to end.
  if (!_listener) Log::Error("[ClanNetworkManager.Unsibscribe()] Listener is null!");
  _subscriptions.End();
  // The replies still under way are now ignored, so they will not count themselves down. A
  // leftover count would make CheckMember reload the clan after each join or leave.
  _pendingReloads = 0;
}

void ClanNetworkManager::Dispose() {
  NotificationManager.Clean();
  NotificationManager.TakeMembershipNews();  // discards the news, so that the next player does not see them
  // Otherwise ExchangeStates would report the previous player's battle room for the next one.
  _roomID = _serverIPV4 = 0;
  // Has to precede Disconnect: with the handlers gone, this intended disconnection neither reaches
  // CountDisconnection nor raises OnDisconnectedFromServerEvent.
  Unsibscribe();
  StopReconnecting();
  Disconnect();
}

bool ClanNetworkManager::Connect() {
  // The level is checked first, so for a player below the minimum no connection is attempted. A
  // player exactly at the minimum passes.
  return LocalUser::Level() >= Configuration::MinLevelToEnterClan && ServerConnection::Connect();
}

// A connection alone does not bring clan events: the web server is asked to let the player into
// the clan's room, and the listener's OnEnteredRoom then continues the work.
void ClanNetworkManager::OnConnected() {
  CountConnection();
  OnConnectedServerEvent();
  const auto onReply = [this](bool isLetIn) {
    // A refusal may mean that the player is no longer a member, which ReloadClan finds out. If the
    // connection has dropped meanwhile, the next OnConnected asks again.
    if (!isLetIn && Connected()) ReloadClan();
  };
  ClansAjaxManager::Instance().JoinRoom(LocalUserClan::Clan(), {_subscriptions, onReply});
  if (!LocalUserClan::Clan())
    GMNetworkManager::Instance().ReloadProfile();  // the player may have joined a clan meanwhile
}

// Reloads the clan, because events between its load and this moment were not received.
void ClanNetworkManager::OnEnteredRoom() {
  // The two replies may arrive in either order. OnMemberStatesUpdated stores the states, and the
  // reload applies the stored ones to the new member list.
  ExchangeStates();
  ReloadClan();
}

void ClanNetworkManager::OnDisconnect(const std::string& reason) {
  OnDisconnectedFromServerEvent();
  CountDisconnection(reason);
}

// Requests the player's clan again, and removes it if the reply shows that the player is no longer a member.
void ClanNetworkManager::ReloadClan() {
  const ClanExtended* const own = LocalUserClan::Clan();
  if (!own) return;
  const auto take = [this](std::shared_ptr<ClanExtended> clan) {
    // Comes before the returns below, so that a failed or outdated reply is also counted down.
    --_pendingReloads;
    const ClanExtended* const current = LocalUserClan::Clan();
    // The clan may have changed while the request was under way. If clan 7 was requested and the
    // player is now in clan 9, the reply is dropped, since it would put the old clan back.
    if (!clan || !current || current->ClanID != clan->ClanID) return;
    if (!clan->GetMember(LocalUser::UserID())) {
      // The player was excluded, or has left by himself. The profile shows which, see CheckClan. The servers are not
      // notified here, because they would then forget the exclusion.
      LocalUserClan::RemoveClan(false);
      return GMNetworkManager::Instance().ReloadProfile();
    }
    // Has to come before the calls below, because they read the clan through LocalUserClan.
    LocalUserClan::SetClan(clan, true);
    ForgetAnsweredRequests(NotificationManager);
    ApplyStates();  // the clan may have new members
    OnMembersStatesUpdatedEvent();
  };
  // Counted before the request is made, so that even an immediate reply finds its own count to
  // take back.
  ++_pendingReloads;
  ClansAjaxManager::Instance().GetClanInfo(own->ClanID, {_subscriptions, take});
}

// Called after an event about a member who has joined or left. Reloads the clan if its list of members contradicts the
// event, or if a reload is pending, because its reply may be older than the event.
void ClanNetworkManager::CheckMember(int userID, bool isMember) {
  const ClanExtended* const clan = LocalUserClan::Clan();
  // After a join of user 42, a list with 42 gives true != true, and nothing happens; a list
  // without 42 gives false != true, and the clan is reloaded. After a leave, `isMember` is false
  // and the test works the other way round.
  if (clan && (_pendingReloads > 0 || (clan->GetMember(userID) != nullptr) != isMember)) ReloadClan();
}

// Compares the clan with that of the profile, because the player may have been accepted or excluded while the clan
// server was not connected.
void ClanNetworkManager::CheckClan() {
  const ProfileParts::Document::JSON_ClanInfo& known = ProfileParts::ClanInDocument;
  // A zero id with a name left over marks an exclusion. The name and the tag are enough to build a
  // Clan for the notification.
  if (known.cid == 0 && !known.n.empty()) {
    NotificationManager.OnLocalUserExcluded(Clan(JSON_Clan{.n = known.n, .t = known.t}));
    ClansAjaxManager::Instance().SendSetClanToGM(nullptr);  // until then, each profile document repeats the exclusion
  }
  const ClanExtended* const own = LocalUserClan::Clan();
  // Equal ids, or no clan on both sides, need no work.
  if (known.cid == (own ? own->ClanID : 0)) return;
  // The profile alone does not remove a clan. If it says 9 and the local clan is 7, clan 7 is
  // reloaded first; if the reply lacks the player, ReloadClan removes it and reloads the profile,
  // and the next check finds no local clan and accepts 9.
  own ? ReloadClan() : OnLocalUserAccepted({.ClanID = known.cid});
}

// --- operations

bool ClanNetworkManager::SendRequest(OperationCode requestCode, int clanID, const std::string& req) {
  return _listener->OperationRequest(requestCode, clanID, req);
}

void ClanNetworkManager::SendSetClan(const std::string& sig) {
  GMNetworkManager::Instance().SetClanRequest(sig);
}

bool ClanNetworkManager::SendChatMessage(std::string message) {
  constexpr ChatLimit kLimit{"MAX_CHAT_MESSAGE_LENGTH", MAX_CHAT_MESSAGE_LENGTH};
  // The order matters: a text that PrepareChatText rejects does not reach the rate limit, and a
  // line that the limit stops is not sent.
  return PrepareChatText(message, kLimit, "ClanNetworkManager.SendChatMessage") &&
         _chatRateLimit.Allows(LocalUser::UserID()) && _listener->OperationChatMessage(message);
}

bool ClanNetworkManager::SendMemberChangedState(int roomID, int serverIPV4) {
  // Stored before sending, so that a state which could not be sent is repeated by ExchangeStates
  // when the player enters the room.
  _roomID = roomID;
  _serverIPV4 = serverIPV4;
  return ResendState();
}

// --- replies and events

void ClanNetworkManager::SubscribeToClan() {
  // The same owner as in Subscribe, so that one End also removes the handlers added here.
  const Object* const owner = _subscriptions;
  // Subscribes to an event that needs the local user's clan.
  const auto follow = [owner]<class News, class Apply>(Event<const News&>& listenerEvent, const char* handler,
                                                       Apply apply) {
    // The clan is looked up when the event arrives, not when the handler is added, because SetClan
    // can replace it in between. `handler` is kept as a bare pointer, so pass a string literal.
    // Without a clan the event is logged and dropped.
    listenerEvent.Add(owner, [handler, apply](const News& data) {
      if (ClanExtended* clan = LocalUserClan::Clan()) return apply(*clan, data);
      Log::Error("[ClanNetworkManager.{0}] Local user clan is null. data={1}", handler, data);
    });
  };
  ClanListener& server = *_listener;

  follow(server.OnChatMessage, "OnChatMessageReceived", [this](ClanExtended& clan, const EvChatMessage& data) {
    // An empty result from the clan's method stops both the notification and the window event. The
    // handlers below follow the same pattern.
    if (const auto message = clan.ProcessChatMessage(data)) {
      NotificationManager.ProcessChatEvent(data);
      OnMessageReceivedEvent(*message);
    }
  });
  follow(server.OnBlueprintRequest, "OnBlueprintRequestReceived",
         [this](ClanExtended& clan, const EvBlueprintRequest& data) {
           if (const auto request = clan.AddBlueprintRequest(data)) {
             NotificationManager.ProcessChatEvent(data);
             OnBlueprintRequestedEvent(*request);
           }
         });
  follow(server.OnDonateBlueprint, "OnBlueprintDonated", [this](ClanExtended& clan, const EvDonateBlueprint& data) {
    if (const auto request = clan.ProcessBlueprintDonation(data)) {
      NotificationManager.ProcessChatEvent(data);
      OnBlueprintDonatedEvent(data, *request);
    }
  });

  follow(server.OnAddInvite, "OnInviteAdded", [this](ClanExtended& clan, const EvAddInvite& data) {
    if (const auto request = clan.ProcessEntranceRequest(data)) {
      NotificationManager.ProcessInvitationAdded(data);
      OnInviteAddedEvent(*request);
    }
  });
  follow(server.OnAcceptInvite, "OnInviteAccepted", [this](ClanExtended& clan, const EvAcceptInvite& data) {
    // The request and the log entry are checked separately, because one can be present without the
    // other. `member` may be null even if there is a request.
    const auto [request, member, entry] = clan.ProcessEntraceRequestAccepted(data);
    if (request) {
      NotificationManager.ProcessChatEvent(data);
      OnInviteAcceptedEvent(*request, member.get());
    }
    if (entry) OnAddedInviteAcceptedEvent(*entry);
    ForgetAnsweredRequests(NotificationManager);
    // Has to follow the clan's own processing of the event. Checked earlier, the new member would
    // still be missing from the list and cause a needless reload.
    CheckMember(data.MemberID, true);
  });
  follow(server.OnDeclineInvite, "OnInviteRejected", [this](ClanExtended& clan, const EvDeclineInvite& data) {
    if (const auto request = clan.ProcessEntranceRequestRejected(data)) OnInviteRejectedEvent(*request);
    ForgetAnsweredRequests(NotificationManager);
  });

  follow(server.OnChangeNameTag, "OnChangeNameTag", [this](ClanExtended& clan, const EvChangeNameTag& data) {
    if (clan.ProcessNameAndTagChanging(data)) OnNameAndTagChangedEvent();
  });
  follow(server.OnChangeDescription, "OnChangeDescription",
         [this](ClanExtended& clan, const EvChangeDescription& data) {
           if (clan.ProcessDescriptionChanging(data)) OnDescChangedEvent();
         });
  follow(server.OnChangeAccess, "OnClanAccessTypeChanged", [this](ClanExtended& clan, const EvChangeAccess& data) {
    if (clan.ProcessClanAccessRulesChanging(data)) OnClanAccessRulesChangedEvent();
  });
  follow(server.OnChangeLogo, "OnChangeLogo", [this](ClanExtended& clan, const EvChangeLogo& data) {
    Log::Info("[ClanNetworkManager.OnChangeLogo] data={0}", data);
    if (clan.ProcessLogoChanging(data)) OnLogoChangedEvent();
  });
  follow(server.OnUpgradeClan, "OnClanUpgrade", [this](ClanExtended& clan, const EvUpgradeClan& data) {
    Log::Info("[ClanNetworkManager.OnClanUpgrade] data={0}", data);
    if (clan.ProcessClanUpgrading(data)) OnClanUpgradedEvent();
  });

  follow(server.OnChangeMemberLevel, "OnChangeMemberLevel",
         [this](ClanExtended& clan, const EvChangeMemberLevel& data) {
           if (ClanMember* const member = clan.ProcessMemberAccessLevelChanging(data)) {
             OnMemberAccessLevelChangedEvent(*member);
           }
           // Stands outside the condition above. The change may concern the player himself, who
           // can lose the right to answer requests with it.
           ForgetAnsweredRequests(NotificationManager);
         });
  follow(server.OnLeave, "OnMemberLeft", [this](ClanExtended& clan, const EvLeave& data) {
    const auto [member, entry] = clan.ProcessMemberLeaving(data);
    if (member) {
      NotificationManager.ProcessChatEvent(data);
      // If the player himself has left, this removes the clan. Handlers of the events below then
      // find no local clan, and CheckMember does nothing.
      OnMemberGone(*member);
      OnClanMemberLeftEvent(*member);
    }
    if (entry) OnAddedClanMemberLeftEvent(*entry);
    CheckMember(data.UserID, false);
  });
  follow(server.OnRemove, "OnMemberRemoved(...)", [this](ClanExtended& clan, const EvRemove& data) {
    const auto [member, entry] = clan.ProcessMemberRemoval(data);
    if (member) {
      // This call and the exclusion event both receive the clan, so they have to run before
      // OnMemberGone removes it.
      NotificationManager.ProcessMemberRemoved(data, clan);
      if (member->UserID == LocalUser::UserID()) OnLocalUserExcludedEvent(&clan);
      OnMemberGone(*member);
      OnClanMemberRemovedEvent(*member);
    }
    if (entry) OnAddedClanMemberRemovedEvent(*entry);
    CheckMember(data.MemberID, false);
  });
  follow(server.OnChangeState, "OnStateChanged", [this](ClanExtended& clan, const EvChangeState& data) {
    ClanMember* const member = clan.GetMember(data.UserID);
    if (!member) {
      Log::Error("[ClanNetworkManager.OnStateChanged] Cant find member with id {0} in clan {1}", data.UserID, clan);
    } else if (member->UpdateState(true, data.RoomId, data.ServerIpV4, data.Time)) {
      OnMemberStateChangedEvent(*member);
    }
  });
  follow(server.OnUnjoin, "OnMemberBecomeOffline", [this](ClanExtended& clan, const EvUnjoin& data) {
    ClanMember* const member = clan.GetMember(data.UserID);
    // Offline members have no battle room, hence the zeros. An unknown member is passed over
    // without an error, as he may have left the clan before going offline.
    if (member && member->UpdateState(false, 0, 0, data.Time)) OnMemberStateChangedEvent(*member);
  });

  // These three do not use `follow`, because they can arrive while the player has no clan: the
  // first two can bring him one, and the third checks for it itself.
  server.OnJoin.Add(owner, [this](const EvJoin& data) { OnJoinedToClan(data); });
  server.OnLocalUserJoinRequestAcceptedEvent.Add(owner, [this](const auto& data) { OnLocalUserAccepted(data); });
  server.OnGetStates.Add(owner, [this](const GetStatesResponse& data) { OnMemberStatesUpdated(data); });
}

void ClanNetworkManager::OnMemberGone(const ClanMember& member) {
  // Passes true, unlike ReloadClan, so the servers are notified of this removal.
  if (member.UserID == LocalUser::UserID()) LocalUserClan::RemoveClan(true);
}

void ClanNetworkManager::OnJoinedToClan(const EvJoin& data) {
  if (LocalUserClan::Clan()) {
    ProcessNewMember(data);
    return;
  }
  // Without a local clan, the clan is loaded first and the same event is applied to it afterwards.
  // `data` is captured by value because the reply outlives this call.
  ClansAjaxManager::Instance().GetClanInfo(data.ClanID,
                                           {_subscriptions, [this, data](std::shared_ptr<ClanExtended> clan) {
                                              if (!clan) return;
                                              // Has to come first: ProcessNewMember uses the clan
                                              // without a null check, and OnMemberStatesUpdated
                                              // ignores states while there is no clan.
                                              LocalUserClan::SetClan(clan, true);
                                              ExchangeStates();
                                              ProcessNewMember(data);
                                            }});
}

void ClanNetworkManager::ProcessNewMember(const EvJoin& data) {
  // The clan must exist here; both paths in OnJoinedToClan ensure it.
  const auto [member, entry] = LocalUserClan::Clan()->ProcessJoiningToClan(data);
  if (member) {
    NotificationManager.ProcessChatEvent(data);
    OnNewMemberJoinedEvent(*member);
  }
  if (entry) OnAddedNewMemberJoinedEvent(*entry);
  CheckMember(data.MemberID, true);
}

// Loads the clan, then asks for its room, and sets the clan only once the room is granted; after a
// refusal the player stays without it. Only ClanID is read from `data`, so CheckClan can call this
// with that field alone.
void ClanNetworkManager::OnLocalUserAccepted(const LocalUserJoinRequestAcceptedResponse& data) {
  NotificationManager.Clean();
  ClansAjaxManager& web = ClansAjaxManager::Instance();
  web.GetClanInfo(data.ClanID, {_subscriptions, [this, &web](std::shared_ptr<ClanExtended> clan) {
                                  web.JoinRoom(clan.get(), {_subscriptions, [this, clan](bool isDone) {
                                                              if (!isDone) return;
                                                              LocalUserClan::SetClan(clan, true);
                                                              NotificationManager.OnLocalUserJoinRequestAccepted(*clan);
                                                            }});
                                }});
}

void ClanNetworkManager::OnMemberStatesUpdated(const GetStatesResponse& data) {
  // ApplyStates needs a clan. A reply that arrives without one is not stored either.
  if (!LocalUserClan::Clan()) return;
  _states = data;
  // Taken from the clan server's clock, since it is compared with the times that events carry.
  _statesTime = UnixTime::CurrentClanServerTime();
  ApplyStates();
  OnMembersStatesUpdatedEvent();
}

// Applies the last reply with the members' states. Members who are not in the reply are offline. Their state gets the
// time of the previous second, so that it does not override the event of a member who connects in this second.
void ClanNetworkManager::ApplyStates() const {
  // The player counts as present from the start, so a reply that leaves him out does not turn him
  // offline.
  std::set<int> present = {LocalUser::UserID()};
  const ClanExtended& clan = *LocalUserClan::Clan();
  for (const GetStatesItemResponse& state : _states.States) {
    present.insert(state.MemberId);
    if (ClanMember* const member = clan.GetMember(state.MemberId))
      member->UpdateState(true, state.RoomId, state.ServerIpv4, _statesTime);
  }
  for (const auto& [id, member] : clan.Members) {
    // With a reply stamped 1000, absent members are marked offline at 999, so a connection event
    // stamped 1000 is newer and prevails. A reload applies the stored reply with its old time, not
    // the current one.
    if (!present.contains(id)) member->UpdateState(false, 0, 0, _statesTime - 1);
  }
}
