#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/describe/ClassInfo.h"

class BattleManager;
class PopupInfoV2;

// Functions for a process that runs one client, which a Player or a MeetingPlayer controls.

namespace soak {

// Settings for the process.
struct ClientOptions {
  std::string server, folder;
  int seed = 0;
  int pace = 1;                  // speed of the client's actions; 1: as fast as a real player
  bool quitsNowAndThen = false;  // whether the client quits now and then, and is started again
  static void Describe(engine::ClassBuilder<ClientOptions>& is);
};

// Runs the real game without a window until it ends. The last argument is the ClientOptions as JSON.
int RunClient(std::vector<std::string> arguments, const std::function<void(const ClientOptions&)>& onStart);

// Loads the data that all clients need and none of them changes: models, clips, templates and images. Clients that
// start as copies of this process share this data, which is more than half of their memory.
void ReadForAllClients();

// Sends one line to the parent process.
void Say(std::string_view word, std::string_view rest = {});

PopupInfoV2* TopPopup();             // null without a popup
bool IsInLobby();                    // whether the lobby is shown without a popup over it
const BattleManager* ReadyBattle();  // the current battle once it is initialised; otherwise null
std::string Place();                 // "lobby", or the scene and its popup

}  // namespace soak
