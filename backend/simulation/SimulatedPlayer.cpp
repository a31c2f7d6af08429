/*
 * Acts as one game client: it signs in on the web server, connects to a battle server and keeps a
 * picture of its room. Each request is a chain of callbacks, in which OnceSignedIn and
 * OnceConnected run the next step when the reply or connection arrives. Service, called by the
 * frame loop, drives web requests and the peer, and _state tells how far the chain is. In a room,
 * EnterRoom starts an empty _battle, the game state fills it, and later events update it.
 */
#include "backend/simulation/SimulatedPlayer.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/scene/FrameLoop.h"
#include "engine/web/Http.h"
#include "game/core/config/Configuration.h"
#include "game/net/battle/events/PlayerEvents.h"
#include "game/net/battle/events/RoomEvents.h"
#include "game/net/battle/operations/RoomOperations.h"
#include "game/net/battle/responses/WeaponResponses.h"
#include "game/net/battle/state/GameState.h"
#include "game/net/protocol/WebUrls.h"

using namespace engine;
using namespace battle;

namespace backend {

SimulatedPlayer::SimulatedPlayer(std::string webServer, std::string device)
    : _webServer(std::move(webServer)), _device(std::move(device)) {
  FrameLoop::OnInput.Add(this, &SimulatedPlayer::Service);
}

SimulatedPlayer::~SimulatedPlayer() = default;

void SimulatedPlayer::Service() {
  if (_request && _request->IsDone()) {
    // The request and its handler are moved out before the handler runs, because the handler may
    // call AskWeb and store new ones. A sign-in during Search does this. For the same reason the
    // state becomes Idle first, so that the handler's new state remains. After an error the
    // handler is not run and the chain ends.
    const std::unique_ptr<HttpRequest> done = std::move(_request);
    _state = State::Idle;
    if (!done->Error().empty()) return Log::Error("[SimulatedPlayer] {0}: {1}", _device, done->Error());
    std::exchange(_onReply, nullptr)(Json::Parse(done->Body()));
  }
  if (_state == State::InBattle) Live();
  if (_peer) _peer->Service();
}

// --- connecting to a server

void SimulatedPlayer::AskWeb(const std::string& target, HttpRequest::Form form, std::function<void(const Json&)> then) {
  // This state covers every web request, the match search included. OnStatusChanged depends on it.
  // There is one slot for a request, so a new one replaces a request that is still waiting.
  _state = State::SigningIn;
  _request = HttpRequest::Post(_webServer + target, form);
  _onReply = std::move(then);
}

void SimulatedPlayer::OnceSignedIn(Step then) {
  // A known user id means that an earlier sign-in succeeded, so the step runs immediately, inside
  // this call.
  if (_userID != 0) return then();
  AskWeb(std::string(WebUrls::Path(UrlType::REGISTER_URL)), {{"data[did]", _device}}, [this, then](const Json& reply) {
    _userID = reply["user_id"].Int();
    if (_userID == 0) return Log::Error("[SimulatedPlayer] {0} cannot sign in", _device);
    _sessionKey = reply["key"].Text();
    _battleServers = FromJson<std::vector<JSON_SrvItem>>(reply["srvs"].Write());
    // The battleServer numbers passed to Search and JoinSquad are positions in this filtered list,
    // not in the full list of the reply.
    std::erase_if(_battleServers,
                  [](const JSON_SrvItem& item) { return ServerNetworkType{item.t} != ServerNetworkType::Battle; });
    then();
  });
}

void SimulatedPlayer::OnceConnected(int battleServer, Step then) {
  const JSON_SrvItem& server = _battleServers.at(battleServer);
  _battleServer = battleServer;
  _state = State::Connecting;
  // Stored before connecting, since OnStatusChanged takes the step from here and runs it.
  _onConnected = std::move(then);
  // Replacing the peer destroys a previous connection, so the player has at most one.
  _peer = std::make_unique<Peer>(static_cast<PeerListener*>(this), PeerProtocol::Udp);
  Dictionary login{{ParameterKey::AuthID, _userID},
                   {ParameterKey::AuthKey, _sessionKey},
                   {ParameterKey::ApplicationVersion, Configuration::ApplicationIntVersion()}};
  if (!runsBots) login.Set(ParameterKey::GuestMode, true);
  _peer->Connect(Format("{0}:{1}", server.h, server.udp), "BATTTLE", login);
}

// --- requests

void SimulatedPlayer::SignIn() {
  OnceSignedIn([] {});
}

void SimulatedPlayer::Search(GameModeType mode, int battleServer, int mapID) {
  OnceSignedIn([=, this] {
    // The web server answers with a signature and its expiry, and the battle server gets both as
    // the first request after connecting. The lambdas copy their values because they run long
    // after Search has returned.
    const std::string target = Format("{0}&ccid={1}&cckey={2}&m={3:D}&mi={4}",
                                      WebUrls::Path(UrlType::MATCH_MAKER_BATTLE), _userID, _sessionKey, mode, mapID);
    AskWeb(target, {}, [=, this](const Json& reply) {
      const MatchMakerRequest request{.Signature = reply["s"].Text(), .Expiry = reply["t"].Int()};
      OnceConnected(battleServer, [=, this] { Send(request); });
    });
  });
}

void SimulatedPlayer::JoinSquad(int battleSquadID, int battleServer) {
  OnceSignedIn(
      [=, this] { OnceConnected(battleServer, [=, this] { Send(JoinSquadRequest{.SquadId = battleSquadID}); }); });
}

void SimulatedPlayer::Chat(const std::string& text, BattleTeam team) {
  Send(ChatMessageRequest{.Message = text, .Team = static_cast<uint8_t>(team)});
}

void SimulatedPlayer::Leave() {
  // Leave must be sent while the peer is still connected. The state becomes Idle at once, although
  // the disconnection may take longer.
  Send(OperationCode::Leave);
  if (_peer) _peer->Disconnect();
  _state = State::Idle;
}

bool SimulatedPlayer::IsOffline() const {
  // Idle alone is not enough, because after Leave the peer still needs calls of Service until it
  // is disconnected.
  return _state == State::Idle && (!_peer || _peer->State() == PeerState::Disconnected);
}

void SimulatedPlayer::LoseConnection() {
  // Drops the connection without sending Leave. _battle and _battleServer are kept, so Return can
  // still find the room.
  _peer.reset();
  _state = State::Idle;
}

void SimulatedPlayer::Return() {
  Return(_battle.properties.RoomID);
}
void SimulatedPlayer::Return(int roomID) {
  OnceSignedIn([=, this] { OnceConnected(_battleServer, [=, this] { Send(ReconnectRequest{.GameId = roomID}); }); });
}

void SimulatedPlayer::Send(OperationCode code, const Dictionary& parameters, Delivery delivery) {
  // Without a peer the message is dropped silently, so Leave can also be called before the first
  // connection.
  if (_peer) _peer->OpCustom(code, parameters, delivery.isReliable, delivery.channel);
}

// --- in a room

void SimulatedPlayer::EnterRoom(const std::optional<RoomProperties>& properties, uint8_t actor, RoomState state) {
  // Replaces the whole battle, so no fighters or chat lines remain from the last room. `value`
  // throws if the reply has no room properties.
  _battle = {.properties = properties.value(), .actor = actor};
  _goal.reset();
  _nextSpawns.clear();
  _state = State::InRoom;
  // If the room is not in play yet, the RoomStateUpdated event sends this request later.
  if (state == RoomState::Play) Send(OperationCode::GameStateRequest);
}

void SimulatedPlayer::AddFighter(uint8_t actor, const PlayerDataDataContract& data) {
  // A bot is stored under its own number. With actor 3 and BotActorID 9, fighter 9 gets owner 3.
  // If both are 9, the owner is 0. Without a BotActorID, fighter 3 has no owner, which is how
  // others recognise a player who is not a bot.
  const uint8_t own = data.BotActorID.value_or(actor);
  _battle.fighters[own] = {.user = data.AuthID,
                           .name = data.UserName,
                           .team = data.ActorInfo.value().Team,
                           .owner = data.BotActorID ? std::optional(own == actor ? uint8_t{0} : actor) : std::nullopt,
                           .kit = data.ActorInfo->CurrentKit};
}

// --- received messages

void SimulatedPlayer::OnStatusChanged(StatusCode status) {
  // A Disconnect of the old peer can arrive after Leave, when the next search is already waiting
  // for the web server. It must not reset the state of that new request.
  if (status == StatusCode::Disconnect && _state != State::SigningIn) _state = State::Idle;
  if (status != StatusCode::Connect) return;
  _state = State::Searching;
  // The step is cleared before it runs, so it is used for one connection only.
  std::exchange(_onConnected, nullptr)();
}

void SimulatedPlayer::OnOperationResponse(const OperationResponse& response) {
  if (response.returnCode != 0) {
    lastRefusal = ReturnCode{response.returnCode};
    // A refusal during the search ends the attempt. In a room it is only remembered in lastRefusal
    // and the player stays.
    if (_state == State::Searching) Leave();
    return;
  }
  const OperationCode code{response.code};
  if (code == OperationCode::JoinRoom) {
    const auto joined = Decode<JoinRoomResponse>(response.parameters);
    EnterRoom(joined.CurrentGameProperties, static_cast<uint8_t>(joined.ActorNr), joined.RoomState);
  } else if (code == OperationCode::Reconnect) {
    const auto back = Decode<ReconnectRoomResponse>(response.parameters);
    EnterRoom(back.CurrentGameProperties, back.ActorNr, back.RoomState);
  } else if (code == OperationCode::MatchMakerCancel) {
    Leave();
  } else if (code == OperationCode::ReloadWeapon) {
    Fighter& self = _battle.fighters.at(_battle.actor);
    // A response without LoadedAmmo leaves the count unchanged.
    self.loaded = DecodeResponse<ReloadWeaponResponse>(response).LoadedAmmo.value_or(self.loaded);
  }
}

void SimulatedPlayer::OnEvent(const EventData& event) {
  const Dictionary& parameters = event.parameters;
  switch (EventCode{event.code}) {
    case EventCode::RoomStateUpdated:
      if (Decode<RoomStateUpdatedEvent>(parameters).RoomState == RoomState::Play) Send(OperationCode::GameStateRequest);
      return;
    case EventCode::GameStateRequest: {
      const auto state = Decode<GameStateRequestEvent>(parameters);
      AddFighter(state.ActorID, state.ActorData);
      for (const auto& [actor, data] : state.JoinRoomActors) AddFighter(static_cast<uint8_t>(actor), data);
      TakeScores(state.Scores);
      _battle.worldState = state.GameModeData.WorldState;
      // Set only after the fighters are known, because Service calls Live as soon as the player is
      // in battle.
      _state = State::InBattle;
      return;
    }
    case EventCode::PlayerDataReady: {
      const auto arrival = Decode<PlayerDataReadyEvent>(parameters);
      return AddFighter(arrival.ActorID, arrival);
    }
    case EventCode::Leave:
      _battle.fighters.erase(Decode<ActorLeaveEvent>(parameters).ActorNr);
      return;
    case EventCode::PassBot: {
      const auto passed = Decode<PassBotEvent>(parameters);
      // The bot keeps its number and data, and only its owner changes. `at` throws for a bot that
      // has not been added.
      _battle.fighters.at(passed.PassedBotActorID).owner = passed.ActorID;
      return;
    }
    case EventCode::Chat: {
      const auto line = Decode<ChatEvent>(parameters);
      // The sender may be missing from the fighters, for example after leaving. His line is then
      // kept under the name "?".
      const auto sender = _battle.fighters.find(line.ActorNr);
      _battle.chat.push_back(
          Format("{0}: {1}", sender != _battle.fighters.end() ? sender->second.name : "?", line.Message));
      return;
    }
    default:
      return OnFightEvent(event);
  }
}

void SimulatedPlayer::DebugReturn(PeerDebugLevel, const std::string& message) {
  Log::Error("[SimulatedPlayer] {0}: {1}", _device, message);
}

}  // namespace backend
