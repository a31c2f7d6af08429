#pragma once

#include "engine/debug/Console.h"

namespace backend {

// Faults that tests and testers cause on purpose.
struct Faults {
  // Each of these is the number of web requests that will have this fault, beginning with the next one.
  engine::ConsoleVariable<int> dropRequests{"BackendDropRequests", 0};        // no response
  engine::ConsoleVariable<int> loseReplies{"BackendLoseReplies", 0};          // carried out, but the reply is lost
  engine::ConsoleVariable<int> truncateReplies{"BackendTruncateReplies", 0};  // only half of the reply arrives
  engine::ConsoleVariable<int> answerBusy{"BackendAnswerBusy", 0};            // replies that the server is busy
  engine::ConsoleVariable<bool> isMaintenance{"BackendMaintenance", false};
  // Refuses logins because the client's version is too old.
  engine::ConsoleVariable<bool> requireUpdate{"BackendRequireUpdate", false};
  // Error code with which logins are refused; 97: no such account.
  engine::ConsoleVariable<int> loginError{"BackendLoginError", 0};

  // For the web server only: the delay of each response, and faults of every n-th request. 0: no such fault.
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
  engine::ConsoleVariable<float> roundTripSeconds{"BackendRoundTripSeconds", 0};  // seconds; both directions together
  engine::ConsoleVariable<float> corruptionRate{"BackendCorruptionRate", 0};  // fraction of messages with one wrong bit
};

}  // namespace backend
