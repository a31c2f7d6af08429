#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/describe/ClassInfo.h"

class BattleManager;
class PopupInfoV2;

// What the process of a client needs, whoever sits before it.

namespace soak {

// What the process is told when it starts.
struct ClientOptions {
  std::string server, folder;
  int seed = 0;
  int pace = 1;                  // so many times as fast as a player
  bool quitsNowAndThen = false;  // quits now and then
  static void Describe(engine::ClassBuilder<ClientOptions>& is);
};

// The real game without a window, to its end. The last argument is the ClientOptions as JSON.
int RunClient(std::vector<std::string> arguments, const std::function<void(const ClientOptions&)>& onStart);

// Reads what each client would read and none changes: models, clips, templates, pictures. Clients that begin as copies
// of this process then share that memory, which is more than half of theirs.
void ReadForAllClients();

// One line to the process that has started this one.
void Say(std::string_view word, std::string_view rest = {});

PopupInfoV2* TopPopup();             // or null
bool IsInLobby();                    // with no popup over it
const BattleManager* ReadyBattle();  // or null
std::string Place();                 // "lobby", or the scene and its popup

}  // namespace soak
