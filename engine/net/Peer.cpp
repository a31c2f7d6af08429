#include "engine/net/Peer.h"

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "engine/net/Link.h"
#include "engine/net/Message.h"

namespace engine {

namespace {

constexpr double kMaxSilenceSeconds = 10;  // maximum time without a reply from the server
constexpr double kMaxGoodbyeSeconds = 1;
constexpr double kNever = std::numeric_limits<double>::infinity();

// A pong updates the clock offset only if its round trip is this many milliseconds shorter than that of the last
// update.
constexpr int kMinClockGainMSec = 20;

uint32_t Milliseconds() {
  return static_cast<uint32_t>(static_cast<int64_t>(Time::RealSinceStart() * 1000));
}

std::unique_ptr<Link> OpenLink(PeerProtocol protocol, const std::string& address) {
  const size_t colon = address.rfind(':');
  if (colon == std::string::npos) return nullptr;
  std::string host = address.substr(0, colon);
  if (host.starts_with('[') && host.ends_with(']')) host = host.substr(1, host.size() - 2);
  if (host.ends_with(".inproc")) return OpenLocalLink(address);
  const uint16_t port = ParseNumber<uint16_t>(address.substr(colon + 1)).value_or(0);
  if (port == 0) return nullptr;
  if (protocol == PeerProtocol::Udp) return OpenUdpLink(host, port);
  if (protocol == PeerProtocol::Tcp) return OpenTcpLink(host, port);
  return nullptr;
}

// Names a failed message for the log, for example "Peer.Event 95".
std::string NameOf(const std::string& message) {
  const auto byte = [&](size_t index) -> uint8_t { return index < message.size() ? message[index] : 0; };
  return Format("Peer.{0} {1}", MessageKind{byte(0)}, byte(1));
}

}  // namespace

std::string OperationRequest::ToString() const {
  return Format("[OperationRequest] Code={0}, Parameters={1}", code, parameters);
}
std::string OperationResponse::ToString() const {
  return Format("[OperationResponse] Code={0}, ReturnCode={1}, DebugMessage={2}, Parameters={3}", code, returnCode,
                debugMessage, parameters);
}
std::string EventData::ToString() const {
  return Format("[EventData] Code={0}, Parameters={1}", code, parameters);
}

struct Peer::Connection {
  struct Outgoing {
    std::string message;
    bool isReliable;
    uint8_t channel;
  };

  std::unique_ptr<Link> link;
  std::string hello;  // the encoded Hello message; empty after it was sent
  PeerState state = PeerState::Connecting;
  bool isWelcome = false;  // whether the server has accepted the client; the listener may not have been notified yet
  bool isOver = false;     // whether the connection has ended; the listener may not have been notified yet
  double since = Time::RealSinceStart();  // when the current state began
  std::deque<Outgoing> outgoing;

  double pingSent = 0;
  double unansweredSince = kNever;
  double lastReceived = 0;  // when the last message of any kind arrived
  bool isFetchingClock = false;

  void Send(std::string_view message, bool isReliable, uint8_t channel) {
    if (link->GetState() == Link::State::Open) link->Send(message, isReliable, channel);
  }
  void Enter(PeerState next) {
    state = next;
    since = Time::RealSinceStart();
  }
};

Peer::Peer(PeerListener* listener, PeerProtocol protocol) : _listener(listener), _protocol(protocol) {}

Peer::~Peer() {
  // Also sends what is still queued.
  Disconnect();
}

bool Peer::Connect(const std::string& address, const std::string& application,
                   const std::optional<Dictionary>& authentication) {
  if (_connection && _connection->state != PeerState::Disconnecting) {
    Debug(PeerDebugLevel::WARNING, Format("Cannot connect to {0} while {1}", address, State()));
    return false;
  }
  std::unique_ptr<Link> link = OpenLink(_protocol, address);
  if (!link) {
    Debug(PeerDebugLevel::ERROR, Format("No way to {0} over {1}", address, _protocol));
    return false;
  }
  _next = std::make_unique<Connection>();
  _next->link = std::move(link);
  _next->hello = MakeMessage(MessageKind::Hello, kMessageVersion, Value(application),
                             authentication ? Value(*authentication) : Value());
  BeginNext();
  return true;
}

void Peer::BeginNext() {
  if (_connection || !_next) return;
  _deliveries.clear();
  _connection = std::move(_next);
  _connection->Enter(PeerState::Connecting);
}

void Peer::Disconnect() {
  _next = nullptr;
  if (!_connection) return;
  if (_connection->isOver) {
    // The connection has already ended, but the listener has not been notified yet. Discard the waiting messages, and
    // only notify it of the end.
    _connection->Enter(PeerState::Disconnecting);
    _deliveries = {StatusCode::Disconnect};
    return;
  }
  if (_connection->state == PeerState::Disconnecting) return;
  while (SendOutgoingCommands()) {
  }
  _connection->Enter(PeerState::Disconnecting);
  _connection->link->Close();
  _deliveries.clear();
}

void Peer::Service() {
  const Ref<Peer> self = this;
  while (SendOutgoingCommands()) {
  }
  Receive();
  if (!self || _deliveries.empty()) return;
  // Deliver only the messages that have already arrived. If a callback causes new ones, the next call delivers them.
  for (size_t count = _deliveries.size(); count > 0 && self && !_deliveries.empty(); --count) {
    DispatchIncomingCommands();
  }
  while (self && SendOutgoingCommands()) {
  }
}

bool Peer::SendOutgoingCommands() {
  if (!_connection) return false;
  if (_connection->outgoing.empty()) {
    _connection->link->Flush();  // also sends pending acknowledgements
    return false;
  }
  const Connection::Outgoing next = std::move(_connection->outgoing.front());
  _connection->outgoing.pop_front();
  _connection->Send(next.message, next.isReliable, next.channel);
  if (!_connection->outgoing.empty()) return true;
  PingIfDue();
  _connection->link->Flush();
  return false;
}

bool Peer::DispatchIncomingCommands() {
  const Ref<Peer> self = this;
  if (_deliveries.empty()) Receive();
  if (!self || _deliveries.empty()) return false;
  const Delivery next = std::move(_deliveries.front());
  _deliveries.pop_front();
  Deliver(next);
  if (self) BeginNext();
  return self && !_deliveries.empty();
}

bool Peer::OpCustom(uint8_t code, const Dictionary& parameters, bool sendReliable, uint8_t channel, bool encrypt) {
  if (State() != PeerState::Connected || _connection->isOver) return false;
  if (channel >= kLinkChannels || (encrypt && !_connection->link->IsPrivate())) {
    Debug(PeerDebugLevel::ERROR, Format("Operation {0} needs what the connection does not offer: channel {1}{2}", code,
                                        channel, encrypt ? ", encryption" : ""));
    return false;
  }
  const std::string_view message = MakeMessage(MessageKind::Operation, code, Value(parameters));
  _connection->outgoing.push_back({std::string(message), sendReliable, channel});
  return true;
}

int Peer::Handle() const {
  return _connection ? _connection->link->Handle() : -1;
}

PeerState Peer::State() const {
  return _connection ? _connection->state : PeerState::Disconnected;
}

int Peer::RoundTripTime() const {
  if (State() != PeerState::Connected) return _roundTripTime;
  // While other messages arrive, only a ping was lost.
  const double silentSince = std::max(_connection->unansweredSince, _connection->lastReceived);
  const double silentSeconds = std::clamp(Time::RealSinceStart() - silentSince, 0.0, kMaxSilenceSeconds);
  return std::max(_roundTripTime, static_cast<int>(silentSeconds * 1000));
}

int Peer::ConnectionTime() const {
  if (State() != PeerState::Connected) return 0;
  return static_cast<int>((Time::RealSinceStart() - _connection->since) * 1000);
}

int Peer::ServerTimeInMilliseconds() const {
  return static_cast<int>(Milliseconds() + _clockOffset);
}

void Peer::FetchServerTimestamp() {
  if (State() != PeerState::Connected || _connection->isOver) return;
  _connection->isFetchingClock = true;
  Ping();
}

void Peer::PingIfDue() {
  const bool isOpen = _connection->isWelcome && !_connection->isOver && _connection->state != PeerState::Disconnecting;
  if (isOpen && Time::RealSinceStart() - _connection->pingSent >= pingSeconds) Ping();
}

void Peer::Ping() {
  Connection& connection = *_connection;
  connection.pingSent = Time::RealSinceStart();
  connection.unansweredSince = std::min(connection.unansweredSince, connection.pingSent);
  connection.Send(MakeMessage(MessageKind::Ping, Milliseconds()), false, kUnorderedChannel);
  connection.link->Flush();
}

void Peer::Receive() {
  if (!_connection || _connection->isOver) return;
  Connection& connection = *_connection;
  Link& link = *connection.link;
  link.Poll();
  if (!connection.hello.empty() && link.GetState() == Link::State::Open) {
    link.Send(std::exchange(connection.hello, {}), true, 0);
    connection.pingSent = Time::RealSinceStart();
    link.Flush();
    link.Poll();
  }
  for (std::string message; !connection.isOver && link.Receive(message);) {
    const Ref<Peer> self = this;
    Take(std::move(message));
    if (!self) return;  // the listener destroyed the peer when it was notified of an invalid message
  }
  if (connection.isOver) return;

  const double now = Time::RealSinceStart();
  const bool isClosed = link.GetState() == Link::State::Closed;
  if (connection.state == PeerState::Disconnecting) {
    if (isClosed || now - connection.since > kMaxGoodbyeSeconds) End(std::nullopt);
  } else if (isClosed) {
    End(connection.isWelcome ? StatusCode::Exception : StatusCode::ExceptionOnConnect);
  } else if (now - (connection.isWelcome ? connection.unansweredSince : connection.since) > kMaxSilenceSeconds) {
    End(StatusCode::TimeoutDisconnect);
  } else {
    PingIfDue();
  }
}

void Peer::Take(std::string message) {
  Connection& connection = *_connection;
  if (connection.state == PeerState::Disconnecting) return;
  connection.lastReceived = Time::RealSinceStart();
  if (!RemoveChecksum(message)) return End(StatusCode::Exception);
  try {
    MessageReader reader(message);
    switch (reader.Number<MessageKind>()) {
      case MessageKind::Welcome:
        if (connection.isWelcome) throw WireError("a second welcome");
        _roundTripTime = static_cast<int>((Time::RealSinceStart() - connection.pingSent) * 1000);
        SetClock(reader.Number<uint32_t>());
        connection.isWelcome = true;
        _deliveries.emplace_back(StatusCode::Connect);
        break;
      case MessageKind::Goodbye:
        return End(reader.Number<StatusCode>());
      case MessageKind::Pong: {
        connection.unansweredSince = kNever;
        _roundTripTime = static_cast<int>(Milliseconds() - reader.Number<uint32_t>());
        const uint32_t serverTime = reader.Number<uint32_t>();
        // If the clocks differ by more than latency can explain, one of the two machines was suspended.
        const int64_t gap = static_cast<int>(serverTime + _roundTripTime / 2 - (Milliseconds() + _clockOffset));
        const bool wasSuspended = std::abs(gap) > (int64_t{_roundTripTime} + _clockRoundTrip) / 2 + kMinClockGainMSec;
        // The first reply may have been late because of a lost message or a busy client. The fastest reply gives the
        // most accurate time.
        if (std::exchange(connection.isFetchingClock, false) || wasSuspended ||
            _roundTripTime < _clockRoundTrip - kMinClockGainMSec)
          SetClock(serverTime);
        break;
      }
      default:
        // Messages of all other kinds are delivered to the listener, in the order of their arrival.
        _deliveries.emplace_back(std::move(message));
    }
  } catch (const WireError& error) {
    Debug(PeerDebugLevel::ERROR, Format("A message that makes no sense was dropped: {0}", error.what()));
  }
}

void Peer::SetClock(uint32_t serverTime) {
  _clockRoundTrip = _roundTripTime;
  _clockOffset = serverTime + _roundTripTime / 2 - Milliseconds();
}

// Stops receiving. The listener is notified after the messages that have already arrived.
void Peer::End(std::optional<StatusCode> reason) {
  _connection->isOver = true;
  _connection->Enter(PeerState::Disconnecting);
  _connection->link->Close();
  if (reason) _deliveries.emplace_back(*reason);
  _deliveries.emplace_back(StatusCode::Disconnect);
}

void Peer::Deliver(const Delivery& delivery) {
  try {
    if (const StatusCode* status = std::get_if<StatusCode>(&delivery)) {
      if (*status == StatusCode::Connect) _connection->Enter(PeerState::Connected);
      if (*status == StatusCode::Disconnect) _connection = nullptr;
      _listener->OnStatusChanged(*status);
    } else {
      DeliverMessage(std::get<std::string>(delivery));
    }
  } catch (const std::exception& error) {
    const StatusCode* status = std::get_if<StatusCode>(&delivery);
    Log::Exception(status ? Format("Peer.{0}", *status) : NameOf(std::get<std::string>(delivery)), error);
  }
}

void Peer::DeliverMessage(std::string_view message) {
  MessageReader reader(message);
  const MessageKind kind = reader.Number<MessageKind>();
  if (kind == MessageKind::Event) {
    EventData event{.code = reader.Number<uint8_t>(), .parameters = reader.Parameters()};
    reader.Finish();
    _listener->OnEvent(event);
  } else if (kind == MessageKind::Response) {
    OperationResponse response;
    response.code = reader.Number<uint8_t>();
    response.returnCode = reader.Number<int16_t>();
    response.debugMessage = reader.Any().As<std::string>();
    response.parameters = reader.Parameters();
    reader.Finish();
    _listener->OnOperationResponse(response);
  } else {
    throw WireError("not for a client");
  }
}

void Peer::Debug(PeerDebugLevel level, const std::string& text) {
  if (level <= debugOut) _listener->DebugReturn(level, text);
}

}  // namespace engine
