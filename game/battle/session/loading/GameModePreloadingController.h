#pragma once

#include "game/battle/session/loading/IPreloadingController.h"

// Loads the weapons that a game mode gives to the players. Any player may hold any of them, so it prepares one
// first-person model for the local player, and one third-person model for each other player in the room.
class GameModePreloadingController : public IPreloadingController {
 public:
  // `weaponsIDs` are catalogue ids. A second call adds to the first.
  void Init(const std::vector<int>& weaponsIDs, int maxPlayers);
  const std::vector<int>& WeaponsIDs() const { return _weaponsIDs; }
  int ThirdPlayerCount() const { return _thirdPlayerCount; }

 private:
  void PrepareDataToLoad() override;

  std::vector<int> _weaponsIDs;
  int _thirdPlayerCount = 1;
};

class GunGamePreloadingController : public GameModePreloadingController {};  // for a mode with a weapon ladder
class PickWeaponGameModePreloadingController : public GameModePreloadingController {};  // for weapons on the map
class CS_BaseGameModePreloadingController : public GameModePreloadingController {};  // for weapons in the mode's shop

// Loads the tutorial's weapons, which only the local player holds.
class TutorialPreloadingController : public IPreloadingController {
 public:
  explicit TutorialPreloadingController(std::vector<std::string> weaponsSystemNames)
      : _weaponsSystemNames(std::move(weaponsSystemNames)) {}

 private:
  void PrepareDataToLoad() override;

  const std::vector<std::string> _weaponsSystemNames;
};
