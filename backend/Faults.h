#pragma once

#include "engine/debug/Console.h"

namespace backend {

// Faults that tests and testers cause on purpose.
struct Faults {
  // How many of the next web requests are affected.
  engine::ConsoleVariable<int> dropRequests{"BackendDropRequests", 0};        // no response
  engine::ConsoleVariable<int> loseReplies{"BackendLoseReplies", 0};          // carried out, but the reply is lost
  engine::ConsoleVariable<int> truncateReplies{"BackendTruncateReplies", 0};  // only half of the reply arrives
  engine::ConsoleVariable<int> answerBusy{"BackendAnswerBusy", 0};            // the server is busy and says so
  engine::ConsoleVariable<bool> isMaintenance{"BackendMaintenance", false};
  // Refuses logins because the client's version is too old.
  engine::ConsoleVariable<bool> requireUpdate{"BackendRequireUpdate", false};
  // Error code with which logins are refused; 97: no such account.
  engine::ConsoleVariable<int> loginError{"BackendLoginError", 0};

  // For the web server only: the delay of each response, and faults that affect every n-th request.
  engine::ConsoleVariable<float> webDelaySeconds{"BackendWebDelaySeconds", 0};
  engine::ConsoleVariable<int> dropEveryNth{"BackendDropEveryNth", 0};            // no response
  engine::ConsoleVariable<int> denyEveryNth{"BackendDenyEveryNth", 0};            // refused with SYSTEM_ERROR
  engine::ConsoleVariable<int> loseReplyEveryNth{"BackendLoseReplyEveryNth", 0};  // carried out, but the reply is lost

  // Random faults. `webFailureRate` is the fraction of web requests that fail: the request or its reply is lost, the
  // reply is cut short, or the server is busy. `disconnectRate` is the fraction of realtime messages that break their
  // connection.
  engine::ConsoleVariable<float> webFailureRate{"BackendWebFailureRate", 0};
  engine::ConsoleVariable<float> disconnectRate{"BackendDisconnectRate", 0};

  // The two faults below only affect connections inside this process.
  engine::ConsoleVariable<float> roundTripSeconds{"BackendRoundTripSeconds", 0};  // seconds, there and back again
  engine::ConsoleVariable<float> corruptionRate{"BackendCorruptionRate", 0};  // fraction of messages with one wrong bit
};

}  // namespace backend
