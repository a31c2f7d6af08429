#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/debug/Console.h"
#include "engine/scene/Component.h"

class ResponseRoom;

// Console commands for testers for all ways into a battle: searching, creating a room, the room list, watching, and
// starting with a squad.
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
  engine::ConsoleVariable<std::string> _map{"BattleMap", ""};  // empty: any map with this mode
  engine::ConsoleVariable<int> _roomID{"Room", 0};             // id of a room; 0: the first room in the list
  engine::ConsoleVariable<int> _watchedUser{"WatchedUser", 0};
  engine::ConsoleVariable<bool> _showsBots{"ShowBots", false};  // shows what each bot of this client is doing
  // Settings for a new room.
  engine::ConsoleVariable<int> _players{"RoomPlayers", 8};
  engine::ConsoleVariable<bool> _hasBots{"RoomBots", false};
  engine::ConsoleVariable<bool> _isHidden{"RoomHidden", false};
};
