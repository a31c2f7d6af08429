#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>

#include "game/net/realtime/Listener.h"

// A listener that loses no operation: what the peer refuses while there is no connection waits, and is sent after the
// next one in the same order. So does what the server had not answered when a connection broke off: it may have done it
// already, and carries out nothing twice. The queue is shared by all of them and outlives restarts; an operation of
// another account is dropped.
class QueuedListener : public Listener {
 public:
  using Listener::Listener;

  // False when the operation waits. It is sent with what the dictionary holds at that time.
  bool OpCustom(uint8_t customOpCode, std::shared_ptr<const engine::Dictionary> customOpParameters, bool sendReliable,
                std::optional<uint8_t> channelId = {}, std::optional<bool> encrypt = {});

  // After a connection: sends what waits.
  void ProcessEnqueuedOperations();
  // Every operation has its answer.
  bool IsQuiet() const { return _unanswered.empty() && _notSentOperationsQueue.empty(); }

 protected:
  // For whoever hears the server: it has answered an operation; the connection is over.
  void OnAnswered(uint8_t customOpCode);
  void EnqueueUnanswered();

 private:
  struct OpData {
    uint32_t account;
    uint8_t customOpCode;
    std::shared_ptr<const engine::Dictionary> customOpParameters;
    bool sendReliable;
    std::optional<uint8_t> channelId;
    std::optional<bool> encrypt;
    std::string ToString() const;
  };
  bool Send(OpData operation);

  std::deque<OpData> _unanswered;  // of this connection
  static inline std::deque<OpData> _notSentOperationsQueue;
};
