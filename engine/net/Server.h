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

// An event that goes to many clients, as it travels: it is encoded once.
class EncodedEvent {
 public:
  explicit EncodedEvent(const EventData& event);

 private:
  friend class ServerClient;
  std::string _message;
};

// A client as the server sees it. One that does not read what it is sent, or that sends much nonsense, is cut off.
// Over a socket, its messages may be as long as kMaxClientMessageSize.
class ServerClient : public Object {
 public:
  ~ServerClient() override;

  const std::string& ApplicationName() const { return _application; }
  // The table that the client connected with.
  const std::optional<Dictionary>& Authentication() const { return _authentication; }

  // Also without a request.
  void Send(const OperationResponse& response, bool isReliable = true);
  void Send(const EventData& event, bool isReliable = true, uint8_t channel = 0);
  void Send(const EncodedEvent& event, bool isReliable = true, uint8_t channel = 0);
  // From onConnect, where somebody else must be asked first: the client goes on connecting until LetIn or Disconnect.
  void Hold() { _isHeld = true; }
  void LetIn() { _isHeld = false; }
  // The client is told why, after everything sent before.
  void Disconnect(StatusCode reason = StatusCode::DisconnectByServer);

  std::any state;  // whatever the application keeps about this client

 private:
  friend class Server;
  explicit ServerClient(std::unique_ptr<Link> link);
  void Send(std::string_view message, bool isReliable, uint8_t channel);
  void Welcome(int serverTime);

  std::unique_ptr<Link> _link;
  std::string _application;
  std::optional<Dictionary> _authentication;
  std::vector<std::string> _early;  // sent before the client was welcome
  bool _isHeld = false, _isWelcome = false, _isLeaving = false, _isMuted = false, _isGone = false;
  bool _isStranger = true;
  int _operations = 0;        // of a stranger
  double _nonsenseUntil = 0;  // when all that could not be served is forgotten, on the real clock
  double _pingsUntil = 0;     // the same for his pings
  double _lastHeard;          // seconds on the real clock
};

// One named application of a server, such as "GM" or "PING". What is not set does nothing.
struct ServerApplication {
  // StatusCode::Connect lets the client in; any other refuses it with that reason.
  std::function<StatusCode(ServerClient&)> onConnect;
  // An exception says that the operation is nonsense.
  std::function<void(ServerClient&, const OperationRequest&)> onOperation;
  std::function<void(ServerClient&)> onDisconnect;
  // The application asks nobody who he is. So it answers each a few times only, and few stay connected at once.
  bool isForStrangers = false;
};

// What is wrong with the way between an in-process server and its clients. A test sets it and may change it at any
// moment.
struct NetworkFaults {
  double delay = 0;    // seconds, one way
  double jitter = 0;   // a message takes up to so many seconds more or less
  double loss = 0;     // share of messages that get lost; reliable ones then arrive later
  double damage = 0;   // share of messages of which one bit is wrong
  bool isCut = false;  // nothing passes, and nobody is told
  // On sockets, too: the share of the clients' messages with which their connection breaks off. Half of them are
  // served, and their answer is lost.
  double breakOff = 0;
};

// The servers' end of the realtime connections: for the local back end, and for tests.
//
//   Server server;
//   server.applications["GM"].onOperation = [](ServerClient& client, const OperationRequest& request) {
//     client.Send(OperationResponse{.code = request.code});
//   };
//   server.ListenInProcess("gm.inproc:4530");
//
// A Peer that connects to an address under ".inproc" reaches the server of this process that listens there. The same
// bytes travel as over a socket, on the clocks of engine::Time, and the server works whenever one of its clients is
// serviced: with no delay set, an operation is answered in the service call that sends it.
class Server : public Object {
 public:
  Server();
  ~Server() override;

  // Any number of ways lead to the same applications. False when the address or port is taken.
  bool ListenInProcess(const std::string& address);
  // Returns the port, or 0 when it is taken or the IPv4 address is none of this machine's; port 0 lets the system
  // choose one.
  int Listen(PeerProtocol protocol, int port = 0, const std::string& address = "127.0.0.1");
  // As if the process had died: every connection breaks off, and nobody listens until the next Listen.
  void Stop();

  // Lets clients in, takes their messages, and notices who is gone.
  void Service();
  // The same for whoever has more to say to them: what was sent leaves with his Flush, in fewer datagrams.
  void Receive();
  // What was sent outside of Service leaves now, and not with the next one.
  void Flush();
  // The sockets on which something for it may arrive: who has nothing else to do waits for them, and for his next task.
  std::vector<int> Handles() const;
  // How long the server may wait for them before the next Service: less while it has something to repeat or to send on.
  int MSecToNextService() const;
  std::vector<ServerClient*> Clients(const std::string& application) const;
  size_t ClientCount() const { return _clients.size(); }  // with those that come or go
  bool IsEmpty() const { return _clients.empty(); }

  // The clock that the clients see, in milliseconds; it wraps.
  int TimeInMilliseconds() const;
  void SetTimeInMilliseconds(int time);

  std::map<std::string, ServerApplication> applications;
  int mostUdpClients = 256;  // for the next Listen; every place costs a little in each Service
  NetworkFaults& Faults() { return *_faults; }

 private:
  void Serve(ServerClient& client);
  static void CountPing(ServerClient& client);
  void Take(ServerClient& client, std::string_view message);
  void TakeHello(ServerClient& client, MessageReader& reader);
  static void CountNonsense(ServerClient& client, const std::exception& error);
  void DropOldStrangers();
  void Forget(ServerClient& client);

  std::shared_ptr<NetworkFaults> _faults;
  std::vector<std::unique_ptr<LinkListener>> _listeners;
  std::vector<std::unique_ptr<ServerClient>> _clients;
  uint32_t _clockOffset = 0;
  bool _isServing = false, _isStopping = false;
};

}  // namespace engine
