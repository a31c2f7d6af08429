#pragma once

#include <map>
#include <vector>

#include "game/core/singletons/Singleton.h"
#include "game/core/types/GameModeType.h"

// The weapons that a mode itself hands out. Each player may soon hold any of them.
class GameModePreloadingController {
 public:
  void Init(std::vector<int> weaponsIDs, int maxPlayers) {
    _weaponsIDs = std::move(weaponsIDs);
    _thirdPlayerCount = maxPlayers - 1;
  }
  const std::vector<int>& WeaponsIDs() const { return _weaponsIDs; }
  int ThirdPlayerCount() const { return _thirdPlayerCount; }  // the others in the room

 private:
  std::vector<int> _weaponsIDs;
  int _thirdPlayerCount = 1;
};

// Knows what must be there before a battle's map appears.
class PreloadingControllersManager : public Singleton<PreloadingControllersManager> {
 public:
  GameModePreloadingController& GetGameModePreloadingController(GameModeType gameMode) { return _gameModes[gameMode]; }
  void CleanUp() { _gameModes.clear(); }

 private:
  std::map<GameModeType, GameModePreloadingController> _gameModes;
};
