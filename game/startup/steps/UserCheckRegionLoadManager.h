#pragma once

#include <string>

#include "game/startup/steps/BaseLoadManager.h"

// Settles which region's web server the game talks to: the one that the player has chosen, else the one that the server
// picks. It completes whatever the server says, and when it says nothing.
class UserCheckRegionLoadManager : public BaseLoadManager {
 public:
  UserCheckRegionLoadManager() : BaseLoadManager(LoadManagerType::UserCheckRegion) {}

  static std::string GetUserSavedRegionKey();  // of the player's choice among the preferences

 private:
  void Run() override;
  void InitServer_OnResponse(const std::string& result);

  std::string _savedRegion;
};
