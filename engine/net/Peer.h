#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Object.h"
#include "engine/wire/Value.h"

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
// Status 1025 is delivered with the state already Disconnected, so that a listener may connect again from inside it;
// each of 1040..1043 is followed by one 1025.
class Peer : public Object {
 public:
  Peer(PeerListener* listener, PeerProtocol protocol);
  ~Peer() override;

  // True when an attempt has started: "host:port", the application's name, and the table that authenticates the client.
  virtual bool Connect(const std::string& address, const std::string& application,
                       const std::optional<Dictionary>& authentication = {});
  // The end arrives later, as a status.
  void Disconnect();

  // Sends what is queued, receives, and delivers.
  void Service();
  // The two halves: each does one packet or message and answers whether there is more.
  bool SendOutgoingCommands();
  bool DispatchIncomingCommands();

  // False when not connected.
  bool OpCustom(uint8_t code, const Dictionary& parameters, bool sendReliable, uint8_t channel = 0,
                bool encrypt = false);

  PeerState State() const;
  PeerProtocol Protocol() const;
  void SetProtocol(PeerProtocol protocol);  // for the next connect; only while disconnected
  int RoundTripTime() const;                // milliseconds
  int ConnectionTime() const;               // milliseconds since connected
  int ServerTimeInMilliseconds() const;     // the server's clock, wraps
  void FetchServerTimestamp();
  PeerDebugLevel debugOut = PeerDebugLevel::ERROR;

 private:
  struct Connection;
  std::unique_ptr<Connection> _connection;
};

}  // namespace engine
