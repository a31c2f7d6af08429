#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "engine/net/Peer.h"

// The realtime client's peer with the clock as the game reads it.
class RealtimePeer : public engine::Peer {
 public:
  using Peer::Peer;
  // The server's clock in milliseconds, 31 bits: never negative.
  int GetServerTime() const { return ServerTimeInMilliseconds() & 0x7fffffff; }
};

// Base of every long-lived connection to a back-end server: it owns the peer, decodes what arrives, and raises what its
// owner needs to know. All of it happens inside Service, on the main thread.
class Listener : public engine::Object, public engine::PeerListener {
 public:
  // The transport may be changed on the peer before each connect.
  explicit Listener(engine::PeerProtocol protocol);

  // True when an attempt has started. `host` is "host:port", `appid` the application's name on that server.
  virtual bool Connect(const std::string& host, const std::string& appid,
                       const std::optional<engine::Dictionary>& custom = {});
  virtual void Disconnect();
  void Service() { _peer.Service(); }

  RealtimePeer& Peer() { return _peer; }
  const RealtimePeer& Peer() const { return _peer; }
  bool IsPeerConnected() const { return _peer.State() == engine::PeerState::Connected; }
  int GetServerTimestamp() const { return _peer.GetServerTime(); }

  engine::Event<> OnConnectedEvent;
  engine::Event<const std::string&> OnConnectionErrorEvent;  // the reason
  engine::Event<const std::string&> OnDisconnectedEvent;

  void DebugReturn(engine::PeerDebugLevel level, const std::string& message) override;
  void OnOperationResponse(const engine::OperationResponse&) override {}
  void OnEvent(const engine::EventData&) override {}
  // Raises the connected event, and the disconnected one once for each end.
  void OnStatusChanged(engine::StatusCode statusCode) override;

 private:
  RealtimePeer _peer;
};
