#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/net/protocol/ServerRecords.h"
#include "game/records/Response.h"

// The reply to a registration and to a login.
struct JSON_Auth : JSON_Response {
  uint32_t user_id = 0;  // 0: no session
  std::string key;       // of the session; empty: no session
  std::string v;         // the newest version of the client that must be installed
  int error = 0;         // an ErrorInfo::CODE
  // The registration that the device is to keep; both or none.
  std::optional<std::string> reguid, regtoken;
  bool ig = false;                 // the account is a guest's
  bool ipv6 = false;               // the request came over IPv6
  std::vector<JSON_SrvItem> srvs;  // the realtime servers
  bool oam = false;                // all modes and maps are open there, whatever a player's level
  static void Describe(engine::ClassBuilder<JSON_Auth>& is);
};

// The region that the web server picks for a player.
struct RegionResponse : JSON_Response {
  std::string region;
  std::string uc;  // the player's country, which the client keeps and sends back
  int pas = 0;     // the age that the country's law asks about
  int ardsm = 0;
  static void Describe(engine::ClassBuilder<RegionResponse>& is);
};
