#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>

#include "game/net/realtime/Listener.h"

// A listener that loses no operation. Operations without a connection wait, and are sent in the same order after the
// next connection. The same applies to operations that had no response when the connection was lost: the server may
// have executed them already, but it never executes one twice. All listeners share the queue, which survives restarts
// of the game. Operations of another account are dropped.
class QueuedListener : public Listener {
 public:
  using Listener::Listener;

  // Sends an operation. Returns false if it has to wait; it is then sent with the dictionary's contents at that later
  // time.
  bool OpCustom(uint8_t customOpCode, std::shared_ptr<const engine::Dictionary> customOpParameters, bool sendReliable,
                std::optional<uint8_t> channelId = {}, std::optional<bool> encrypt = {});

  // Call this after connecting: sends the waiting operations.
  void ProcessEnqueuedOperations();
  // Whether every operation has its response.
  bool IsQuiet() const { return _unanswered.empty() && _notSentOperationsQueue.empty(); }

 protected:
  // Derived classes call these functions when the server has responded to an operation, and when the connection has
  // ended.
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

  std::deque<OpData> _unanswered;  // sent over the current connection, still without a response
  static inline std::deque<OpData> _notSentOperationsQueue;
};
