#pragma once

#include "game/battle/session/loading/IPreloadingController.h"

// The weapons that a mode itself hands out. Each player may soon hold any of them: one model for the player's own
// hands, and one for everybody else in the room.
class GameModePreloadingController : public IPreloadingController {
 public:
  // Ids of the catalogue. A second call adds to the first.
  void Init(const std::vector<int>& weaponsIDs, int maxPlayers);
  const std::vector<int>& WeaponsIDs() const { return _weaponsIDs; }
  int ThirdPlayerCount() const { return _thirdPlayerCount; }

 private:
  void PrepareDataToLoad() override;

  std::vector<int> _weaponsIDs;
  int _thirdPlayerCount = 1;
};

class GunGamePreloadingController : public GameModePreloadingController {};             // the mode's ladder
class PickWeaponGameModePreloadingController : public GameModePreloadingController {};  // what lies on the map
class CS_BaseGameModePreloadingController : public GameModePreloadingController {};     // the mode's shop

// The tutorial's weapons, which only the player holds.
class TutorialPreloadingController : public IPreloadingController {
 public:
  explicit TutorialPreloadingController(std::vector<std::string> weaponsSystemNames)
      : _weaponsSystemNames(std::move(weaponsSystemNames)) {}

 private:
  void PrepareDataToLoad() override;

  const std::vector<std::string> _weaponsSystemNames;
};
