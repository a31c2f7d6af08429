#include "engine/net/Server.h"

#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/base/Time.h"
#include "engine/net/Link.h"
#include "engine/net/Message.h"

namespace engine {

namespace {

constexpr double kMaxClientSilenceSeconds = 60;  // long, because clients send nothing while they load a map
constexpr double kMaxGreetingSeconds = 15;
constexpr double kMaxClientGoodbyeSeconds = 1;

constexpr size_t kMaxBacklogSize = 2 * kMaxMessageSize;
constexpr size_t kMaxGreetingSize = 4096;
// The limits for anonymous clients: those that have not identified themselves.
constexpr size_t kMaxAnonymousClients = 128;
constexpr int kMaxAnonymousOperations = 8;
constexpr int kMaxInvalidMessages = 16;
constexpr double kInvalidMessageSeconds = 1;  // on average, a client may send one invalid message in this time

uint32_t ServerMilliseconds() {
  return static_cast<uint32_t>(static_cast<int64_t>(Time::RealSinceStart() * 1000));
}

}  // namespace

EncodedEvent::EncodedEvent(const EventData& event)
    : _message(MakeMessage(MessageKind::Event, event.code, Value(event.parameters))) {}

ServerClient::ServerClient(std::unique_ptr<Link> link)
    : _link(std::move(link)), _lastReceived(Time::RealSinceStart()) {}
ServerClient::~ServerClient() = default;

double ServerClient::SilenceSeconds() const {
  return Time::RealSinceStart() - _lastReceived;
}

void ServerClient::Send(const OperationResponse& response, bool isReliable) {
  Send(MakeMessage(MessageKind::Response, response.code, response.returnCode, Value(response.debugMessage),
                   Value(response.parameters)),
       isReliable, 0);
}

void ServerClient::Send(const EventData& event, bool isReliable, uint8_t channel) {
  Send(MakeMessage(MessageKind::Event, event.code, Value(event.parameters)), isReliable, channel);
}

void ServerClient::Send(const EncodedEvent& event, bool isReliable, uint8_t channel) {
  Send(event._message, isReliable, channel);
}

void ServerClient::Send(std::string_view message, bool isReliable, uint8_t channel) {
  if (_isLeaving || _isReplyLost || _link->GetState() != Link::State::Open) return;
  if (_isWelcome) {
    _link->Send(message, isReliable, channel);
  } else {
    _earlyMessages.emplace_back(message);
  }
}

void ServerClient::Welcome(int serverTime) {
  _isWelcome = true;
  _lastReceived = Time::RealSinceStart();
  Send(MakeMessage(MessageKind::Welcome, serverTime), true, 0);
  for (const std::string& message : std::exchange(_earlyMessages, {})) Send(message, true, 0);
}

void ServerClient::Disconnect(StatusCode reason) {
  if (_isLeaving || _link->GetState() != Link::State::Open) return;
  for (const std::string& message : std::exchange(_earlyMessages, {})) _link->Send(message, true, 0);
  _link->Send(MakeMessage(MessageKind::Goodbye, reason), true, 0);
  _link->Close();
  _isLeaving = true;
  _lastReceived = Time::RealSinceStart();
}

Server::Server() : _faults(std::make_shared<NetworkFaults>()) {}
Server::~Server() = default;

bool Server::ListenInProcess(const std::string& address) {
  std::unique_ptr<LinkListener> listener = OpenLocalListener(address, _faults, [this] { Service(); });
  if (!listener) return false;
  _listeners.push_back(std::move(listener));
  return true;
}

int Server::Listen(PeerProtocol protocol, int port, const std::string& address) {
  uint16_t taken = static_cast<uint16_t>(port);
  std::unique_ptr<LinkListener> listener =
      protocol == PeerProtocol::Udp ? OpenUdpListener(address, taken, maxUdpClients) : OpenTcpListener(address, taken);
  if (!listener) return 0;
  _listeners.push_back(std::move(listener));
  return taken;
}

void Server::Stop() {
  // If a message handler calls this function, the server stops later, at the end of Receive. The handler still uses its
  // client, which would be destroyed here.
  _isStopping = _isServing;
  if (_isServing) return;
  _listeners.clear();
  _clients.clear();
}

void Server::Service() {
  // Ignores recursive calls. A client in this process runs its server. If two servers are clients of each other, this
  // function would call itself.
  if (_isServing) return;
  Receive();
  Flush();
}

void Server::Receive() {
  if (_isServing) return;
  _isServing = true;
  for (const std::unique_ptr<LinkListener>& listener : _listeners) {
    for (size_t taken = 0; taken < kMaxAnonymousClients / 2; ++taken) {
      std::unique_ptr<Link> link = listener->Accept();
      if (!link) break;
      _clients.push_back(std::unique_ptr<ServerClient>(new ServerClient(std::move(link))));
    }
  }
  for (size_t i = 0; i < _clients.size() && !_isStopping; ++i) Serve(*_clients[i]);
  DropOldAnonymousClients();
  std::erase_if(_clients, [](const std::unique_ptr<ServerClient>& client) { return client->_isGone; });
  _isServing = false;
  if (!std::exchange(_isStopping, false)) return;
  Flush();
  Stop();
}

// Limits the number of clients that have not logged in, by disconnecting the oldest ones. Otherwise somebody could open
// many connections, and no player could connect any more.
void Server::DropOldAnonymousClients() {
  size_t anonymousClients = 0;
  for (size_t i = _clients.size(); i-- > 0;) {
    ServerClient& client = *_clients[i];
    if (client._isAnonymous && !client._isGone && ++anonymousClients > kMaxAnonymousClients) Forget(client);
  }
}

void Server::Flush() {
  for (const std::unique_ptr<ServerClient>& client : _clients) client->_link->Flush();
  for (const std::unique_ptr<LinkListener>& listener : _listeners) listener->Flush();
}

std::vector<int> Server::Handles() const {
  std::vector<int> handles;
  for (const std::unique_ptr<LinkListener>& listener : _listeners) handles.push_back(listener->Handle());
  // Leave out clients that are disconnecting, because their data is no longer read.
  for (const std::unique_ptr<ServerClient>& client : _clients) {
    if (!client->_isLeaving) handles.push_back(client->_link->Handle());
  }
  return handles;
}

int Server::MSecToNextService() const {
  constexpr int kBusyMSec = 50, kIdleMSec = 1000;
  const bool isBusy =
      std::ranges::any_of(_clients,
                          [](const auto& client) {
                            return !client->_isWelcome || client->_isLeaving || client->_link->Backlog() > 0;
                          }) ||
      std::ranges::any_of(_listeners, [](const auto& listener) { return listener->HasPendingClient(); });
  return isBusy ? kBusyMSec : kIdleMSec;
}

void Server::Serve(ServerClient& client) {
  Link& link = *client._link;
  const double now = Time::RealSinceStart();
  link.Poll();
  const auto welcome = [&] {
    const bool isWaiting = !client._application.empty() && !client._isWelcome && !client._isLeaving;
    if (isWaiting && !client._isHeld) client.Welcome(TimeInMilliseconds());
  };
  welcome();
  for (std::string message; !client._isLeaving && link.Receive(message);) {
    if (client._isWelcome) client._lastReceived = now;
    if (!RemoveChecksum(message)) {
      client.Disconnect(StatusCode::Exception);
      break;
    }
    const float chance = _faults->breakOff > 0 ? Random::Value() : 1;
    if (chance < _faults->breakOff / 2) return Forget(client);
    const bool isReplyLost = chance < _faults->breakOff;
    client._isReplyLost = isReplyLost;
    try {
      Take(client, message);
    } catch (const std::exception& error) {
      LimitInvalidMessages(client, error);
    }
    if (isReplyLost) return Forget(client);
    welcome();
  }
  if (link.Backlog() > kMaxBacklogSize) {
    Log::Warning("[Server.{0}] A client that does not read is cut off", client._application);
    return Forget(client);
  }
  const double maxSilenceSeconds = client._isLeaving   ? kMaxClientGoodbyeSeconds
                                   : client._isWelcome ? kMaxClientSilenceSeconds
                                                       : kMaxGreetingSeconds;
  if (link.GetState() == Link::State::Closed || now - client._lastReceived > maxSilenceSeconds) Forget(client);
}

void Server::LimitInvalidMessages(ServerClient& client, const std::exception& error) {
  const double now = Time::RealSinceStart();
  client._invalidUntil = std::max(client._invalidUntil, now) + kInvalidMessageSeconds;
  const bool isTooMuch = client._invalidUntil - now > (kMaxInvalidMessages - 1) * kInvalidMessageSeconds;
  if (MayLogInvalidMessage()) {
    Log::Error("[Server.{0}] A message is dropped{1}: {2}", client._application,
               isTooMuch ? ", and its client is cut off" : "", error.what());
  }
  if (isTooMuch) client.Disconnect(StatusCode::DisconnectByServerLogic);
}

// Allows one log line a second, so that a flood of invalid messages does not fill the disk.
bool Server::MayLogInvalidMessage() {
  const double now = Time::RealSinceStart();
  if (now < _nextInvalidLog) return false;
  _nextInvalidLog = now + 1;
  return true;
}

// Throws WireError if the client sends too many pings. A client sends one a second, and a few more to synchronise its
// clock. After an interruption, the pings of a whole minute may arrive at once.
void Server::LimitPings(ServerClient& client) {
  constexpr double kPingSeconds = 0.05, kMaxPings = 200;  // kMaxPings at once, then one every kPingSeconds
  const double now = Time::RealSinceStart();
  if (client._pingsUntil - now > kMaxPings * kPingSeconds) throw WireError("too many pings");
  client._pingsUntil = std::max(client._pingsUntil, now) + kPingSeconds;
}

void Server::Forget(ServerClient& client) {
  client._isGone = true;
  if (!client._isWelcome) return;
  const auto& onDisconnect = applications[client._application].onDisconnect;
  if (onDisconnect) Log::Guard("Server." + client._application, [&] { onDisconnect(client); });
}

void Server::Take(ServerClient& client, std::string_view message) {
  MessageReader reader(message);
  const MessageKind kind = reader.Number<MessageKind>();
  if (kind == MessageKind::Hello && client._application.empty()) {
    if (message.size() > kMaxGreetingSize) return client.Disconnect(StatusCode::DisconnectByServerLogic);
    TakeHello(client, reader);
  } else if (kind == MessageKind::Ping) {
    LimitPings(client);
    const uint32_t clock = reader.Number<uint32_t>();
    if (client._isWelcome) {
      client.Send(MakeMessage(MessageKind::Pong, clock, TimeInMilliseconds()), false, kUnorderedChannel);
    }
  } else if (kind == MessageKind::Operation && client._isWelcome) {
    if (client._isAnonymous && ++client._operations > kMaxAnonymousOperations) return client.Disconnect();
    OperationRequest request{.code = reader.Number<uint8_t>(), .parameters = reader.Parameters()};
    reader.Finish();
    const auto& onOperation = applications[client._application].onOperation;
    if (onOperation) onOperation(client, request);
  } else {
    throw WireError(Format("{0} has no place here", kind));
  }
}

void Server::TakeHello(ServerClient& client, MessageReader& reader) {
  const bool isKnownVersion = reader.Number<uint8_t>() == kMessageVersion;
  const std::string application = reader.Any().As<std::string>();
  const Value authentication = reader.Any();
  reader.Finish();
  if (!authentication.IsNull()) client._authentication = authentication.As<Dictionary>();
  if (!isKnownVersion || !applications.contains(application)) {
    return client.Disconnect(StatusCode::DisconnectByServerLogic);
  }
  client._application = application;
  client._isAnonymous = applications[application].isForAnonymousClients;
  const auto& onConnect = applications[application].onConnect;
  StatusCode answer = StatusCode::DisconnectByServerLogic;
  try {
    answer = onConnect ? onConnect(client) : StatusCode::Connect;
  } catch (const std::exception& error) {
    if (MayLogInvalidMessage()) Log::Error("[Server.{0}] A client is refused: {1}", application, error.what());
  }
  if (answer != StatusCode::Connect) client.Disconnect(answer);
}

std::vector<ServerClient*> Server::Clients(const std::string& application) const {
  std::vector<ServerClient*> clients;
  for (const std::unique_ptr<ServerClient>& client : _clients) {
    if (client->_isWelcome && !client->_isLeaving && !client->_isGone && client->_application == application) {
      clients.push_back(client.get());
    }
  }
  return clients;
}

int Server::TimeInMilliseconds() const {
  return static_cast<int>(ServerMilliseconds() + _clockOffset);
}
void Server::SetTimeInMilliseconds(int time) {
  _clockOffset = static_cast<uint32_t>(time) - ServerMilliseconds();
}

}  // namespace engine
