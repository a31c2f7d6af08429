#include "engine/net/Server.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/net/Link.h"
#include "engine/net/Message.h"

namespace engine {

namespace {

// Seconds. A client that loads a map says nothing for a while.
constexpr double kLongestSilence = 60;
constexpr double kLongestGoodbye = 1;

uint32_t Milliseconds() {
  return static_cast<uint32_t>(static_cast<int64_t>(Time::RealSinceStart() * 1000));
}

}  // namespace

ServerClient::ServerClient(std::unique_ptr<Link> link) : _link(std::move(link)), _lastHeard(Time::RealSinceStart()) {}
ServerClient::~ServerClient() = default;

void ServerClient::Send(const OperationResponse& response, bool isReliable) {
  Send(MakeMessage(MessageKind::Response, response.code, response.returnCode, Value(response.debugMessage),
                   Value(response.parameters)),
       isReliable, 0);
}

void ServerClient::Send(const EventData& event, bool isReliable, uint8_t channel) {
  Send(MakeMessage(MessageKind::Event, event.code, Value(event.parameters)), isReliable, channel);
}

void ServerClient::Send(std::string_view message, bool isReliable, uint8_t channel) {
  if (_isLeaving || _link->GetState() != Link::State::Open) return;
  if (_isWelcome) {
    _link->Send(message, isReliable, channel);
  } else {
    _early.emplace_back(message);
  }
}

void ServerClient::Welcome(int serverTime) {
  _isWelcome = true;
  Send(MakeMessage(MessageKind::Welcome, serverTime), true, 0);
  for (const std::string& message : std::exchange(_early, {})) Send(message, true, 0);
}

void ServerClient::Disconnect(StatusCode reason) {
  if (_isLeaving || _link->GetState() != Link::State::Open) return;
  _link->Send(MakeMessage(MessageKind::Goodbye, reason), true, 0);
  _link->Close();
  _isLeaving = true;
  _lastHeard = Time::RealSinceStart();
}

Server::Server() : _faults(std::make_shared<NetworkFaults>()) {}
Server::~Server() = default;

bool Server::ListenInProcess(const std::string& address) {
  std::unique_ptr<Door> door = OpenLocalDoor(address, _faults, [this] { Service(); });
  if (!door) return false;
  _doors.push_back(std::move(door));
  return true;
}

int Server::Listen(PeerProtocol protocol, int port) {
  uint16_t taken = static_cast<uint16_t>(port);
  std::unique_ptr<Door> door = protocol == PeerProtocol::Udp ? OpenUdpDoor(taken) : OpenTcpDoor(taken);
  if (!door) return 0;
  _doors.push_back(std::move(door));
  return taken;
}

void Server::Stop() {
  // A handler that stops its server still returns to a client.
  _isStopping = _isServing;
  if (_isServing) return;
  _doors.clear();
  _clients.clear();
}

void Server::Service() {
  // A client of another server that works inside a handler of this one comes back here.
  if (_isServing) return;
  _isServing = true;
  for (const std::unique_ptr<Door>& door : _doors) {
    while (std::unique_ptr<Link> link = door->Accept()) {
      _clients.push_back(std::unique_ptr<ServerClient>(new ServerClient(std::move(link))));
    }
  }
  for (size_t i = 0; i < _clients.size() && !_isStopping; ++i) Serve(*_clients[i]);
  std::erase_if(_clients, [](const std::unique_ptr<ServerClient>& client) { return client->_isGone; });
  _isServing = false;
  if (std::exchange(_isStopping, false)) Stop();
}

void Server::Serve(ServerClient& client) {
  Link& link = *client._link;
  const double now = Time::RealSinceStart();
  link.Poll();
  for (std::string message; !client._isLeaving && link.Receive(message);) {
    client._lastHeard = now;
    if (!RemoveSum(message)) {
      client.Disconnect(StatusCode::Exception);
      break;
    }
    try {
      Take(client, message);
    } catch (const std::exception& error) {
      Log::Exception("Server." + client._application, error);
    }
  }
  link.Flush();
  const double longest = client._isLeaving ? kLongestGoodbye : kLongestSilence;
  if (link.GetState() != Link::State::Closed && now - client._lastHeard <= longest) return;
  client._isGone = true;
  if (!client._isWelcome) return;
  const auto& onDisconnect = applications[client._application].onDisconnect;
  if (onDisconnect) onDisconnect(client);
}

void Server::Take(ServerClient& client, std::string_view message) {
  MessageReader reader(message);
  const MessageKind kind = reader.Number<MessageKind>();
  if (kind == MessageKind::Hello && !client._isWelcome) {
    const bool isKnownVersion = reader.Number<uint8_t>() == kMessageVersion;
    const std::string application = reader.Any().As<std::string>();
    const Value authentication = reader.Any();
    reader.Finish();
    if (!authentication.IsNull()) client._authentication = authentication.As<Dictionary>();
    if (!isKnownVersion || !applications.contains(application)) {
      return client.Disconnect(StatusCode::DisconnectByServerLogic);
    }
    client._application = application;
    const auto& onConnect = applications[application].onConnect;
    const StatusCode answer = onConnect ? onConnect(client) : StatusCode::Connect;
    if (answer != StatusCode::Connect) return client.Disconnect(answer);
    client.Welcome(TimeInMilliseconds());
  } else if (kind == MessageKind::Ping) {
    client.Send(MakeMessage(MessageKind::Pong, reader.Number<uint32_t>(), TimeInMilliseconds()), false, 1);
  } else if (kind == MessageKind::Operation && client._isWelcome) {
    OperationRequest request{.code = reader.Number<uint8_t>(), .parameters = reader.Parameters()};
    reader.Finish();
    const auto& onOperation = applications[client._application].onOperation;
    if (onOperation) onOperation(client, request);
  } else {
    throw WireError(Format("{0} has no place here", kind));
  }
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
  return static_cast<int>(Milliseconds() + _clockOffset);
}
void Server::SetTimeInMilliseconds(int time) {
  _clockOffset = static_cast<uint32_t>(time) - Milliseconds();
}

}  // namespace engine
