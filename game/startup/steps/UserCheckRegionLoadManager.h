#pragma once

#include <string>

#include "game/profile/records/Response.h"
#include "game/startup/steps/BaseLoadManager.h"

// The region that the web server picks for a player.
struct RegionResponse : JSON_Response {
  std::string region;
  std::string uc;  // the player's country, which the client keeps and sends back
  int pas = 0;     // the age that the country's law asks about
  int ardsm = 0;
  static void Describe(engine::ClassBuilder<RegionResponse>& is);
};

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
