#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/debug/Console.h"
#include "engine/scene/Component.h"

class ResponseRoom;

// Every way into a battle, for testers: the search, a room of one's own, the room list, watching, and the squad's
// start.
class BattleConsole : public engine::Component {
 public:
  void OnStart() override;

 private:
  void FindBattle() const;
  void MakeRoom() const;
  void DrawBots();
  void AskForRooms(engine::Callback<> then);
  void WithListedRoom(engine::Callback<const ResponseRoom&> then);

  engine::ConsoleVariable<std::string> _mode{"BattleMode", "TEAM_DEATHMATCH"};
  engine::ConsoleVariable<std::string> _map{"BattleMap", ""};  // any that has the mode
  engine::ConsoleVariable<int> _roomID{"Room", 0};             // 0: the first of the list
  engine::ConsoleVariable<int> _watchedUser{"WatchedUser", 0};
  engine::ConsoleVariable<bool> _showsBots{"ShowBots", false};  // what each of this client's is doing
  // Of a room that is made.
  engine::ConsoleVariable<int> _players{"RoomPlayers", 8};
  engine::ConsoleVariable<bool> _hasBots{"RoomBots", false};
  engine::ConsoleVariable<bool> _isHidden{"RoomHidden", false};
};
