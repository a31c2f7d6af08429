#pragma once

#include <any>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/net/Peer.h"

namespace engine {

class LinkListener;
class Link;
class MessageReader;

// An event that is sent to many clients, so it is encoded only once.
class EncodedEvent {
 public:
  explicit EncodedEvent(const EventData& event);

 private:
  friend class ServerClient;
  std::string _message;
};

// A client's connection, as the server sees it. The server disconnects a client that does not receive its messages, or
// that sends too many invalid ones. Over a socket, the size of a client's messages is limited to kMaxClientMessageSize.
class ServerClient : public Object {
 public:
  ~ServerClient() override;

  const std::string& ApplicationName() const { return _application; }
  // The data that the client sent to identify itself.
  const std::optional<Dictionary>& Authentication() const { return _authentication; }
  double SilenceSeconds() const;  // real time since the client's last message

  // Sends a response. The server may also send one without a request.
  void Send(const OperationResponse& response, bool isReliable = true);
  void Send(const EventData& event, bool isReliable = true, uint8_t channel = 0);
  void Send(const EncodedEvent& event, bool isReliable = true, uint8_t channel = 0);
  // Postpones the decision whether to accept the client. Call it in `onConnect` if another server has to be asked
  // first, for example. The client keeps connecting until LetIn or Disconnect is called.
  void Hold() { _isHeld = true; }
  void LetIn() { _isHeld = false; }
  // Closes the connection. The client receives `reason` after everything that was sent before.
  void Disconnect(StatusCode reason = StatusCode::DisconnectByServer);

  std::any state;  // for the application's own data about this client

 private:
  friend class Server;
  explicit ServerClient(std::unique_ptr<Link> link);
  void Send(std::string_view message, bool isReliable, uint8_t channel);
  void Welcome(int serverTime);

  std::unique_ptr<Link> _link;
  std::string _application;
  std::optional<Dictionary> _authentication;
  std::vector<std::string> _earlyMessages;  // messages sent before the client was accepted
  bool _isHeld = false, _isWelcome = false, _isLeaving = false, _isReplyLost = false, _isGone = false;
  bool _isAnonymous = true;
  int _operations = 0;       // number of operations while the client is anonymous
  double _invalidUntil = 0;  // each invalid message moves it further ahead of the clock; seconds of real time
  double _pingsUntil = 0;    // the same for pings, see LimitPings
  double _lastReceived;      // when the last message arrived, in seconds of real time
};

// One named application of a server, such as "GM" or "PING". Callbacks may be left empty.
struct ServerApplication {
  // Return StatusCode::Connect to accept the client. Any other code refuses it with that reason.
  std::function<StatusCode(ServerClient&)> onConnect;
  // Throw an exception if the operation is invalid.
  std::function<void(ServerClient&, const OperationRequest&)> onOperation;
  std::function<void(ServerClient&)> onDisconnect;
  // Whether clients of this application do not identify themselves. Each of them may send only a few operations. If
  // there are too many such clients, the oldest ones are disconnected.
  bool isForAnonymousClients = false;
};

// Simulated faults of the connection between an in-process server and its clients. Tests may change them at any time.
struct NetworkFaults {
  double delay = 0;    // seconds, one way
  double jitter = 0;   // maximum deviation from `delay`, in seconds
  double loss = 0;     // fraction of messages that are lost; reliable ones arrive later instead
  double damage = 0;   // fraction of messages in which one bit is flipped
  bool isCut = false;  // nothing arrives, and neither side is notified
  // The fraction of all messages from clients at which the server closes the connection. Unlike the other faults, it
  // also affects sockets. Half of these messages are still processed, but their reply is lost.
  double breakOff = 0;
};

// The server side of the realtime connections, for the game's servers and for tests.
//
//   Server server;
//   server.applications["GM"].onOperation = [](ServerClient& client, const OperationRequest& request) {
//     client.Send(OperationResponse{.code = request.code});
//   };
//   server.ListenInProcess("gm.inproc:4530");
//
// A Peer that connects to an address under ".inproc" reaches the server of this process that listens there. The
// messages are encoded as for a socket, and timed by engine::Time. Such a server runs whenever one of its clients calls
// Service. With no delay set, the reply arrives within the same call that sends the operation.
class Server : public Object {
 public:
  Server();
  ~Server() override;

  // Listens for clients in this process. A server may listen at several addresses and ports, for the same applications.
  // Returns false if the address is taken.
  bool ListenInProcess(const std::string& address);
  // Returns the port, or 0 if it is taken or `address` is not an IPv4 address of this machine. With port 0, the system
  // chooses a free port.
  int Listen(PeerProtocol protocol, int port = 0, const std::string& address = "127.0.0.1");
  // Closes all connections without notifying the clients, as if the process had crashed. Clients can connect again
  // after the next Listen.
  void Stop();

  // Accepts clients, processes their messages, and detects lost connections.
  void Service();
  // Like Service, but without Flush, for callers that have more to send. Sending everything together needs fewer
  // datagrams.
  void Receive();
  // Sends all queued messages now, instead of in the next Service.
  void Flush();
  // The sockets to wait on for incoming data, see WaitForAny.
  std::vector<int> Handles() const;
  // The maximum time to wait on the sockets before the next Service. It is shorter while there is data to send or
  // resend.
  int MSecToNextService() const;
  std::vector<ServerClient*> Clients(const std::string& application) const;
  size_t ClientCount() const { return _clients.size(); }  // including clients that are still connecting or leaving
  bool IsEmpty() const { return _clients.empty(); }

  // The clock that clients synchronise with, in milliseconds; it wraps.
  int TimeInMilliseconds() const;
  void SetTimeInMilliseconds(int time);

  std::map<std::string, ServerApplication> applications;
  int maxUdpClients = 256;  // for the next Listen; a higher limit makes Service a little slower
  NetworkFaults& Faults() { return *_faults; }

 private:
  void Serve(ServerClient& client);
  static void LimitPings(ServerClient& client);
  void Take(ServerClient& client, std::string_view message);
  void TakeHello(ServerClient& client, MessageReader& reader);
  void LimitInvalidMessages(ServerClient& client, const std::exception& error);
  bool MayLogInvalidMessage();
  void DropOldAnonymousClients();
  void Forget(ServerClient& client);

  std::shared_ptr<NetworkFaults> _faults;
  std::vector<std::unique_ptr<LinkListener>> _listeners;
  std::vector<std::unique_ptr<ServerClient>> _clients;
  uint32_t _clockOffset = 0;
  double _nextInvalidLog = 0;  // when the next invalid message may be logged, in seconds on the real clock
  bool _isServing = false, _isStopping = false;
};

}  // namespace engine
