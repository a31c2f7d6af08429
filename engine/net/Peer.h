#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <variant>

#include "engine/base/Enum.h"
#include "engine/base/Object.h"
#include "engine/wire/Value.h"

// This folder carries realtime messages: the client's Peer, the Server, and the links between them over UDP, TCP or
// within the process.

namespace engine {

ENGINE_ENUM(PeerProtocol, uint8_t, Udp = 0, Tcp = 1, WebSocket = 4, WebSocketSecure = 5);
ENGINE_ENUM(PeerState, uint8_t, Disconnected = 0, Connecting = 1, Connected = 3, Disconnecting = 4,
            InitializingApplication = 10);
ENGINE_ENUM(PeerDebugLevel, uint8_t, OFF = 0, ERROR = 1, WARNING = 2, INFO = 3, ALL = 5);
ENGINE_ENUM(StatusCode, int32_t, SecurityExceptionOnConnect = 1022, ExceptionOnConnect = 1023, Connect = 1024,
            Disconnect = 1025, Exception = 1026, SendFailed = 1030, ReceiveFailed = 1039, TimeoutDisconnect = 1040,
            DisconnectByServer = 1041, DisconnectByServerUserLimit = 1042, DisconnectByServerLogic = 1043,
            EncryptionEstablished = 1048, EncryptionFailed = 1049);

struct OperationRequest {
  uint8_t code = 0;
  Dictionary parameters;
  std::string ToString() const;
};
// The server's reply to an operation. The server may also send one without a request.
struct OperationResponse {
  uint8_t code = 0;
  int16_t returnCode = 0;
  std::string debugMessage;
  Dictionary parameters;
  std::string ToString() const;
};
struct EventData {
  uint8_t code = 0;
  Dictionary parameters;
  std::string ToString() const;
};

// Receives everything from a peer, always from inside Peer::Service. An exception that leaves one of these is logged,
// and only affects that message.
class PeerListener {
 public:
  virtual ~PeerListener() = default;
  virtual void DebugReturn(PeerDebugLevel level, const std::string& message) = 0;
  virtual void OnOperationResponse(const OperationResponse& response) = 0;
  virtual void OnEvent(const EventData& event) = 0;
  virtual void OnStatusChanged(StatusCode status) = 0;
};

// The client's end of a connection to a named application on a realtime server.
//
// Every attempt and every connection ends with exactly one StatusCode::Disconnect. The state is already Disconnected
// then, so the listener may connect again from inside the callback. If there is a reason, its status comes first:
// ExceptionOnConnect if no server listens, Exception if the connection broke, TimeoutDisconnect if the server stopped
// replying, or one of the DisconnectByServer codes if the server closed it.
//
// The listener may call anything from its callbacks, including Disconnect and Connect, and may destroy the peer.
class Peer : public Object {
 public:
  // The listener must outlive the peer.
  Peer(PeerListener* listener, PeerProtocol protocol);
  ~Peer() override;

  // Starts to connect to "host:port". Returns false if the address is invalid, or if the peer is already connected.
  // `application` is the application's name, and `authentication` the data that identifies the client. A host that ends
  // in ".inproc" is a Server of this process. If the previous connection is still closing, the attempt starts after its
  // Disconnect status was delivered.
  virtual bool Connect(const std::string& address, const std::string& application,
                       const std::optional<Dictionary>& authentication = {});
  // Closes the connection. Messages sent before still arrive, but nothing more is received. The Disconnect status
  // follows in a later Service.
  void Disconnect();

  // Sends queued messages, receives, and calls the listener. Call it regularly.
  void Service();
  // Service calls these two functions. SendOutgoingCommands sends one queued message, and DispatchIncomingCommands
  // delivers one received message. Both return whether there are more.
  bool SendOutgoingCommands();
  bool DispatchIncomingCommands();
  int Handle() const;  // the TCP socket to wait on for incoming data; -1: none

  // Sends an operation. Returns false if not connected. There are two channels; messages are only in order within one.
  // Connections are not encrypted, so `encrypt` is refused unless the server is on this machine.
  bool OpCustom(uint8_t code, const Dictionary& parameters, bool sendReliable, uint8_t channel = 0,
                bool encrypt = false);
  bool OpCustom(auto code, const Dictionary& parameters, bool sendReliable, uint8_t channel = 0,
                bool encrypt = false) requires std::is_enum_v<decltype(code)> {
    return OpCustom(static_cast<uint8_t>(code), parameters, sendReliable, channel, encrypt);
  }

  PeerState State() const;
  PeerProtocol Protocol() const { return _protocol; }
  void SetProtocol(PeerProtocol protocol) { _protocol = protocol; }  // used by the next Connect
  // The last measured round trip in milliseconds. While the server is silent, at least the time that it has owed a
  // reply.
  int RoundTripTime() const;
  int ConnectionTime() const;            // milliseconds since the connection was accepted
  int ServerTimeInMilliseconds() const;  // the server's clock; it wraps
  // Synchronises the clock with the server again, for instance after the machine was suspended.
  void FetchServerTimestamp();
  PeerDebugLevel debugOut = PeerDebugLevel::ERROR;
  double pingSeconds = 1;  // interval of the pings that measure the round trip and detect a lost server

 private:
  struct Connection;
  using Delivery = std::variant<StatusCode, std::string>;  // a status, or a message from the server

  void Receive();
  void Take(std::string message);
  void BeginNext();
  void Ping();
  void PingIfDue();
  void SetClock(uint32_t serverTime);
  void End(std::optional<StatusCode> reason);
  void Deliver(const Delivery& delivery);
  void DeliverMessage(std::string_view message);
  void Debug(PeerDebugLevel level, const std::string& text);

  PeerListener* _listener;
  PeerProtocol _protocol;
  std::unique_ptr<Connection> _connection;  // null while disconnected
  std::unique_ptr<Connection> _next;        // the next connection, while the previous one is still closing
  std::deque<Delivery> _deliveries;
  int _roundTripTime = 0;
  uint32_t _clockOffset = 0;  // the server's clock minus the local one, in milliseconds
  int _clockRoundTrip = 0;    // round trip of the last clock update; the clock is wrong by at most half of it
};

}  // namespace engine
