#pragma once

#include <string>

#include "game/startup/steps/BaseLoadManager.h"

// Selects the region, and so the web server: the one that the player has chosen, otherwise the one that the server
// suggests. Completes even if the server refuses or does not reply.
class UserCheckRegionLoadManager : public BaseLoadManager {
 public:
  UserCheckRegionLoadManager() : BaseLoadManager(LoadManagerType::UserCheckRegion) {}

  static std::string GetUserSavedRegionKey();  // preferences key of the player's choice

 private:
  void Run() override;
  void InitServer_OnResponse(const std::string& result);

  std::string _savedRegion;
};
