#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <variant>

#include "engine/base/Enum.h"
#include "engine/base/Object.h"
#include "engine/wire/Value.h"

// This folder carries realtime messages: a client's peer, a server, and the links between them over UDP, TCP or within
// the process.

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
// Also sent by a server that was not asked.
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

// Receives everything from a peer, always inside the peer's service call. An exception that leaves one of these is
// logged and fails that message alone.
class PeerListener {
 public:
  virtual ~PeerListener() = default;
  virtual void DebugReturn(PeerDebugLevel level, const std::string& message) = 0;
  virtual void OnOperationResponse(const OperationResponse& response) = 0;
  virtual void OnEvent(const EventData& event) = 0;
  virtual void OnStatusChanged(StatusCode status) = 0;
};

// The client's end of one long-lived connection to a named application on a realtime server.
//
// Every attempt and every connection ends in exactly one status 1025, delivered with the state already Disconnected, so
// that a listener may connect again from inside it. The reason, if there is one, comes before: 1023 where nobody
// listens, 1026 when the connection broke off, 1040 when the server fell silent, 1041 to 1043 when it said goodbye.
//
// Inside any callback the listener may do whatever it likes: disconnect, connect, or destroy the peer.
class Peer : public Object {
 public:
  // The listener outlives the peer.
  Peer(PeerListener* listener, PeerProtocol protocol);
  ~Peer() override;

  // True when an attempt has started: "host:port", the application's name, and the table that authenticates the client.
  // A host under ".inproc" is a Server of this process. While the last connection is still ending, the attempt begins
  // once that one's end has been told.
  virtual bool Connect(const std::string& address, const std::string& application,
                       const std::optional<Dictionary>& authentication = {});
  // What was sent before still arrives; nothing more is received. The end comes later, as a status.
  void Disconnect();

  // Sends what is queued, receives, and delivers.
  void Service();
  // The two halves: each does one message and answers whether there is more.
  bool SendOutgoingCommands();
  bool DispatchIncomingCommands();
  int Handle() const;  // the TCP socket on which something may arrive; -1: none

  // False when not connected. There are two channels, each with an order of its own. Nothing is encrypted: an operation
  // that asks for it is refused unless the server is on this very machine.
  bool OpCustom(uint8_t code, const Dictionary& parameters, bool sendReliable, uint8_t channel = 0,
                bool encrypt = false);
  bool OpCustom(auto code, const Dictionary& parameters, bool sendReliable, uint8_t channel = 0,
                bool encrypt = false) requires std::is_enum_v<decltype(code)> {
    return OpCustom(static_cast<uint8_t>(code), parameters, sendReliable, channel, encrypt);
  }

  PeerState State() const;
  PeerProtocol Protocol() const { return _protocol; }
  void SetProtocol(PeerProtocol protocol) { _protocol = protocol; }  // for the next connect
  int RoundTripTime() const { return _roundTripTime; }               // milliseconds
  int ConnectionTime() const;                                        // milliseconds since connected
  int ServerTimeInMilliseconds() const;                              // the server's clock; it wraps
  // Compares the clocks anew, for instance after the machine slept.
  void FetchServerTimestamp();
  PeerDebugLevel debugOut = PeerDebugLevel::ERROR;
  double pingSeconds = 1;  // between two looks whether the server is still there, and how far away

 private:
  struct Connection;
  using Delivery = std::variant<StatusCode, std::string>;  // or a message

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
  std::unique_ptr<Connection> _next;        // asked for while that one was ending
  std::deque<Delivery> _deliveries;
  int _roundTripTime = 0;
  uint32_t _clockOffset = 0;  // from the real clock to the server's, in milliseconds
  int _clockRoundTrip = 0;    // of the answer that has set it: half of that is the most by which it is wrong
};

}  // namespace engine
