#pragma once

#include "engine/debug/Console.h"

namespace backend {

// What goes wrong on purpose: a test sets it, and a tester finds it in the console. The numbers say how many of the
// next web requests it happens to.
struct Faults {
  engine::ConsoleVariable<int> dropRequests{"BackendDropRequests", 0};        // nobody answers
  engine::ConsoleVariable<int> loseReplies{"BackendLoseReplies", 0};          // it is done, and the reply gets lost
  engine::ConsoleVariable<int> truncateReplies{"BackendTruncateReplies", 0};  // half of the reply arrives
  engine::ConsoleVariable<int> answerBusy{"BackendAnswerBusy", 0};            // the server is busy and says so
  engine::ConsoleVariable<bool> isMaintenance{"BackendMaintenance", false};
  engine::ConsoleVariable<bool> requireUpdate{"BackendRequireUpdate", false};  // this version may not sign in any more
  engine::ConsoleVariable<int> loginError{"BackendLoginError", 0};  // logins are refused with it; 97: no such account

  // Like clockwork, of the web server alone: seconds until its answer, and of how many requests one is hit.
  engine::ConsoleVariable<float> webDelaySeconds{"BackendWebDelaySeconds", 0};
  engine::ConsoleVariable<int> dropEveryNth{"BackendDropEveryNth", 0};            // 5: nobody answers each fifth
  engine::ConsoleVariable<int> denyEveryNth{"BackendDenyEveryNth", 0};            // it says no, for a reason of its own
  engine::ConsoleVariable<int> loseReplyEveryNth{"BackendLoseReplyEveryNth", 0};  // it is done, and the reply gets lost

  // By chance. The share of web requests that get lost, whose reply gets lost or is cut short, or that find the server
  // busy; and that of realtime messages with which their connection breaks off.
  engine::ConsoleVariable<float> webFailureRate{"BackendWebFailureRate", 0};
  engine::ConsoleVariable<float> disconnectRate{"BackendDisconnectRate", 0};

  // On all ways within the process.
  engine::ConsoleVariable<float> roundTripSeconds{"BackendRoundTripSeconds", 0};  // seconds, there and back again
  engine::ConsoleVariable<float> corruptionRate{"BackendCorruptionRate", 0};      // share of messages
};

}  // namespace backend
