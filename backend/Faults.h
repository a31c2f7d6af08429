#pragma once

#include "engine/debug/Console.h"

namespace backend {

// What goes wrong on purpose: a test sets it, and a tester finds it in the console. The numbers say how many of the
// next web requests it happens to.
struct Faults {
  engine::ConsoleVariable<int> refused{"BackendRefused", 0};    // nobody answers
  engine::ConsoleVariable<int> unheard{"BackendUnheard", 0};    // it is done, and the reply gets lost
  engine::ConsoleVariable<int> cutShort{"BackendCutShort", 0};  // half of the reply arrives
  engine::ConsoleVariable<int> tryAgain{"BackendTryAgain", 0};  // the server is busy and says so
  engine::ConsoleVariable<bool> isMaintenance{"BackendMaintenance", false};
  engine::ConsoleVariable<bool> wantsUpdate{"BackendWantsUpdate", false};  // this version may not sign in any more
  engine::ConsoleVariable<int> loginError{"BackendLoginError", 0};  // logins are refused with it; 97: no such account

  // Like clockwork, of the web server alone: seconds until its answer, and of how many requests one is hit.
  engine::ConsoleVariable<float> webDelay{"BackendWebDelay", 0};
  engine::ConsoleVariable<int> refusesEach{"BackendRefusesEach", 0};  // 5: nobody answers each fifth
  engine::ConsoleVariable<int> deniesEach{"BackendDeniesEach", 0};    // it says no, for a reason of its own
  engine::ConsoleVariable<int> unheardEach{"BackendUnheardEach", 0};  // it is done, and the reply gets lost

  // By chance. The share of web requests that get lost, whose reply gets lost or is cut short, or that find the server
  // busy; and that of realtime messages with which their connection breaks off.
  engine::ConsoleVariable<float> webFailures{"BackendWebFailures", 0};
  engine::ConsoleVariable<float> breakOff{"BackendBreakOff", 0};

  // On all ways within the process.
  engine::ConsoleVariable<float> delay{"BackendDelay", 0};    // seconds, there and back again
  engine::ConsoleVariable<float> damage{"BackendDamage", 0};  // share of realtime messages with a wrong bit
};

}  // namespace backend
