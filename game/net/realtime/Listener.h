#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "engine/net/Peer.h"

// The engine's peer, with the server time in the game's format.
class RealtimePeer : public engine::Peer {
 public:
  using Peer::Peer;
  // Server time in milliseconds, limited to 31 bits so that it is never negative.
  int GetServerTime() const { return ServerTimeInMilliseconds() & 0x7fffffff; }
};

// Base class for every long-lived connection to a backend server. Owns the peer, decodes messages, and raises events
// for its owner. Messages are only received during calls of Service, on the main thread.
class Listener : public engine::Object, public engine::PeerListener {
 public:
  // `protocol` is only the initial one: the peer's protocol can be changed before each call of Connect.
  explicit Listener(engine::PeerProtocol protocol);

  // Returns true if a connection attempt has started. `host` is "host:port"; `appid` is the application's name on the
  // server.
  virtual bool Connect(const std::string& host, const std::string& appid,
                       const std::optional<engine::Dictionary>& custom = {});
  virtual void Disconnect();
  void Service() { _peer.Service(); }

  RealtimePeer& Peer() { return _peer; }
  const RealtimePeer& Peer() const { return _peer; }
  bool IsPeerConnected() const { return _peer.State() == engine::PeerState::Connected; }
  int GetServerTimestamp() const { return _peer.GetServerTime(); }

  engine::Event<> OnConnectedEvent;
  engine::Event<const std::string&> OnConnectionErrorEvent;  // the argument is the reason
  engine::Event<const std::string&> OnDisconnectedEvent;

  void DebugReturn(engine::PeerDebugLevel level, const std::string& message) override;
  void OnOperationResponse(const engine::OperationResponse&) override {}
  void OnEvent(const engine::EventData&) override {}
  // Raises OnConnectedEvent, and OnDisconnectedEvent once per disconnection.
  void OnStatusChanged(engine::StatusCode statusCode) override;

 private:
  RealtimePeer _peer;
};
